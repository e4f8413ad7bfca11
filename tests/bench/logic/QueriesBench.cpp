/*
 * Times questions about movement, paths, routes and single units. The first three benchmarks work
 * on a late match and are held to limits in sorts; the last puts the same questions to a small and
 * a large map and judges the ratio, so it needs no sorts. Matches are prepared outside the
 * measured work, and answers go through DoNotOptimize, or the compiler could drop calls whose
 * results nobody reads.
 */
#include "logic/paths/PathFinder.h"
#include "logic/queries/UnitDataExtensions.h"
#include "tests/bench/Yardstick.h"
#include "tests/support/LateMatch.h"

#include <map>

// Computer players ask these questions before every single command.

static std::vector<const UnitState*> UnitsOf(const GameState& state)
{
    // The pointers lead into the tiles of the state, so they hold only while it lives and its
    // units stay where they are.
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
            // Even rounds start on the edge y = 0, odd ones on x = 0, spread over its length. With
            // end = 29, round 50 starts at (14, 0) and round 99 at (0, 29). Subtracting the start
            // from (end, end) mirrors it through the middle of the map: (14, 0) gives (15, 29).
            const WorldCoordinates from(i % 2 ? 0 : i * end / 99, i % 2 ? i * end / 99 : 0);
            benchmark::DoNotOptimize(PathFinder::GetPath(match, from, WorldCoordinates(end, end) - from, 1000, dragon));
        }
    });
}
BENCHMARK(HundredLongPaths)->Unit(benchmark::kMicrosecond);

/// Four ports for each player, a few steps from each other, on a map that is nearly all sea.
static void UpdateRoutes(benchmark::State& state)
{
    TestMatch match = MakeLateMatch();
    std::map<uint8_t, int32_t> ports;
    for (TileData& tile : match.Map.tiles) {
        // Tiles with an improvement keep it and their terrain; the others turn to water.
        if (tile.improvement) continue;
        tile.terrain = TerrainData::Type::Water;
        // The count comes last in the condition, so only places on the grid use it up: (4, 7)
        // counts for its owner, (5, 7) does not. An owner not met before starts at 0.
        const bool isPort = tile.coordinates.x % 3 == 1 && tile.coordinates.y % 3 == 1 && ports[tile.owner]++ < 4;
        if (isPort) tile.improvement.emplace().type = ImprovementData::Type::Port;
    }
    for (PlayerState& player : match.PlayerStates) player.availableTech.push_back(TechData::Type::Fishing);
    MeasureInSorts(state, 0.25, [&] {
        // A new list in each round, so it does not grow from one to the next. The match itself is
        // not reset between rounds.
        std::vector<TileData*> changed;
        MapDataExtensions::UpdateRoutes(match, changed);
    });
}
BENCHMARK(UpdateRoutes)->Unit(benchmark::kMicrosecond);

/// What is asked of one unit about another. It costs the same on the largest map as on the smallest.
static void AskOneUnit(benchmark::State& state)
{
    const auto makeMatch = [](int32_t size) {
        std::string row;
        for (int32_t x = 0; x < size; ++x) row += "f ";
        std::vector<std::string> rows(size, row);
        // The last row of text holds the first tiles of the map. Each "f " takes two characters,
        // so cutting four makes room for the two cities: on size 11, nine tiles remain and the row
        // is eleven long again.
        rows.back() = "f1/city+archer f2/city+warrior " + row.substr(4);
        return TestMatch(rows);
    };
    const TestMatch small = makeMatch(11), large = makeMatch(30);
    const auto ask = [](const TestMatch& match) {
        // The archer of player 1 and, right beside it, the warrior of player 2.
        const TileData &here = match.Map.tiles[0], &there = match.Map.tiles[1];
        const PlayerState& player = *match.TryGetPlayer(1);
        // A single question is too short to time well, so a thousand rounds are measured as one.
        for (int32_t i = 0; i < 1000; ++i) {
            benchmark::DoNotOptimize(UnitDataExtensions::GetAttackOptions(*here.unit, match, 2));
            benchmark::DoNotOptimize(UnitDataExtensions::GetDefence(*there.unit, match));
            benchmark::DoNotOptimize(UnitDataExtensions::GetMaxHealth(*there.unit, match));
            benchmark::DoNotOptimize(UnitDataExtensions::CanCapture(*here.unit, match, there, false, false));
            benchmark::DoNotOptimize(there.unit->HasActivePeaceTreaty(match, player));
            benchmark::DoNotOptimize(there.GetUnit(match, player.Id));
        }
    };
    double bestSmall = 1e9, bestLarge = 1e9;
    // Both maps are measured in each round, so a change in the speed of the machine meets them
    // alike, and the best of each is kept.
    for (auto _ : state) {
        bestSmall = std::min(bestSmall, MeasureSeconds([&] { ask(small); }));
        bestLarge = std::min(bestLarge, MeasureSeconds([&] { ask(large); }));
    }
    state.counters["large/small"] = bestLarge / bestSmall;
    state.counters["limit"] = 1.2;
    // The large map may take a fifth longer: 1.2 ms against 1 ms just passes.
    state.counters["ok"] = bestLarge <= 1.2 * bestSmall;
}
BENCHMARK(AskOneUnit)->Unit(benchmark::kMicrosecond);
