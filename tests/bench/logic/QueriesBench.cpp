#include "logic/engine/PathFinder.h"
#include "logic/engine/UnitDataExtensions.h"
#include "tests/bench/Yardstick.h"
#include "tests/support/LateMatch.h"

// Computer players ask these questions before every single command.

static std::vector<const UnitState*> UnitsOf(const GameState& state)
{
    std::vector<const UnitState*> units;
    for (const TileData& tile : state.Map.tiles)
        if (tile.unit) units.push_back(tile.unit.TryGet());
    return units;
}

static void MoveOptionsOfAllUnits(benchmark::State& state)
{
    const TestMatch match = MakeLateMatch();
    const std::vector<const UnitState*> units = UnitsOf(match);
    MeasureInSorts(state, 0.1, [&] {
        for (const UnitState* unit : units)
            benchmark::DoNotOptimize(
                UnitDataExtensions::GetMovementOptions(*unit, match, UnitDataExtensions::GetMovement(*unit, match)));
    });
}
BENCHMARK(MoveOptionsOfAllUnits)->Unit(benchmark::kMicrosecond);

/// From every side of the map to the other, by somebody whom no land stops.
static void HundredLongPaths(benchmark::State& state)
{
    TestMatch match = MakeLateMatch();
    const UnitState& dragon = match.AddUnit(1, UnitData::Type::FireDragon, 0, 0);
    const int32_t end = match.Map.width - 1;
    MeasureInSorts(state, 3, [&] {
        for (int32_t i = 0; i < 100; ++i) {
            const WorldCoordinates from(i % 2 ? 0 : i * end / 99, i % 2 ? i * end / 99 : 0);
            benchmark::DoNotOptimize(PathFinder::GetPath(match, from, WorldCoordinates(end, end) - from, 1000, dragon));
        }
    });
}
BENCHMARK(HundredLongPaths)->Unit(benchmark::kMicrosecond);

/// Four ports for each player.
static void UpdateRoutes(benchmark::State& state)
{
    TestMatch match = MakeLateMatch();
    for (PlayerState& player : match.PlayerStates) {
        if (player.Id == PlayerState::NATURE_PLAYER_ID) continue;
        player.availableTech.push_back(TechData::Type::Fishing);
        int32_t ports = 4;
        for (TileData& tile : match.Map.tiles)
            if (tile.owner == player.Id && tile.terrain == TerrainData::Type::Water && ports-- > 0)
                tile.improvement.emplace().type = ImprovementData::Type::Port;
    }
    MeasureInSorts(state, 0.25, [&] {
        std::vector<TileData*> changed;
        MapDataExtensions::UpdateRoutes(match, changed);
    });
}
BENCHMARK(UpdateRoutes)->Unit(benchmark::kMicrosecond);
