/*
 * Tests a generated map for features it should not have, or should have only rarely. Each test
 * takes the match and returns true when the feature is present, and All lists the tests under the
 * names by which MapTools searches for them. They change nothing in the match, though the spawn
 * test also logs what it found.
 */
#include "client/diagnostics/inspectors/MapConditions.h"

#include "client/core/GameManager.h"
#include "logic/mapgen/MapGenerator.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"

namespace {

bool HasTile(const GameState& state, const auto& isMeant) { return std::ranges::any_of(state.Map.tiles, isMeant); }

// True for fish at an altitude other than -1, whatever the terrain, and for a water tile with no
// neighbour above altitude 0, which is water that touches no land.
bool CheckForShallowWaterThatShouldBeOcean(const GameState& state)
{
    return HasTile(state, [&](const TileData& tile) {
        if (tile.HasResource(ResourceData::Type::Fish) && tile.altitude != -1) return true;
        const auto sides = MapDataExtensions::GetArea(state.Map, tile.coordinates, 1, false, false);
        return tile.terrain == TerrainData::Type::Water &&
               std::ranges::none_of(sides, [](const TileData* side) { return side->altitude > 0; });
    });
}

bool CheckForCloseRuins(const GameState& state)
{
    constexpr auto IS_RUIN = [](const TileData* tile) { return tile->HasImprovement(ImprovementData::Type::Ruin); };
    return HasTile(state, [&](const TileData& tile) {
        // The area must not contain the tile itself, or every ruin would count as its own
        // neighbour.
        return IS_RUIN(&tile) &&
               std::ranges::any_of(MapDataExtensions::GetArea(state.Map, tile.coordinates, 2, true, false), IS_RUIN);
    });
}

bool CheckForEdgeSpawnOrTooCloseSpawn(const GameState& state)
{
    const MapData& map = state.Map;
    // The least distance depends on the map's width and the number of players, so the same layout
    // can pass in one match and fail in another.
    const int32_t least = MapGenerator::MinCapitalDistance(map.width, state.PlayerCount());
    for (const PlayerState& player : state.PlayerStates) {
        const TileData* const start = MapDataExtensions::GetTile(map, player.startTile);
        if (player.Id == PlayerState::NATURE_PLAYER_ID || !start) continue;
        // A start on the outermost row or on the one next to it counts as an edge spawn.
        if (MapDataExtensions::DistanceToEdge(map, player.startTile) < 2) {
            Log::Error("Edge spawn at {0} for player {1} map width {2}", player.startTile, player.Id, map.width);
            return true;
        }
        // Asks with one less than the minimum, so a capital at exactly that distance is still
        // allowed: a least of 5 makes it 4.
        if (MapGenerator::IsNearCapital(map, *start, least - 1, false)) {
            Log::Error("Too close spawn at {0} for player {1} map width {2} min dist {3}", player.startTile, player.Id, map.width,
                       least);
            return true;
        }
    }
    return false;
}

// Looks only at the local player's start and is true for no water tile or just one around it.
// Without a local player it is false, so a search would never end on it.
bool CheckForMissingWaterTilesVizodu(const GameState& state)
{
    const PlayerState* const player = GameManager::LocalPlayer();
    if (!player) return false;
    const auto around = MapDataExtensions::GetArea(state.Map, player->startTile, 1, true, true);
    return std::ranges::count(around, TerrainData::Type::Water, &TileData::terrain) < 2;
}

bool CheckForWhaleInWater(const GameState& state)
{
    return HasTile(state, [](const TileData& tile) {
        return tile.terrain == TerrainData::Type::Water && tile.HasResource(ResourceData::Type::Whale);
    });
}

} // namespace

std::span<const MapCondition> MapCondition::All()
{
    // Lives as long as the program. A search keeps a reference to its condition over many frames
    // and relies on that.
    static const MapCondition ALL[] = {
        {"ShallowWaterThatShouldBeOcean", &CheckForShallowWaterThatShouldBeOcean},
        {"CloseRuins", &CheckForCloseRuins},
        {"EdgeSpawnOrTooCloseSpawn", &CheckForEdgeSpawnOrTooCloseSpawn},
        {"MissingWaterTilesVizodu", &CheckForMissingWaterTilesVizodu},
        {"WhaleInWater", &CheckForWhaleInWater},
    };
    return ALL;
}
