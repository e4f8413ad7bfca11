/*
 * Adds features to a map whose land and cities already exist: light houses, ruins and starfish,
 * and the changes to sea and land that some tribes need. The methods change the tiles in place and
 * read what earlier ones left there. Ruins keep away from cities and other ruins, starfish from
 * tiles with an improvement, and flooding compares land with a player's start tile. Cities and
 * climates therefore have to be set first.
 */
#include "logic/commands/ExamineRuinsCommand.h"
#include "logic/data/GameLogicData.h"
#include "logic/mapgen/MapGenerator.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/model/support/ArrayExtensions.h"
#include "logic/queries/PlayerExtensions.h"

/// Shallow water lies along land, ocean everywhere else. What can't live there any more is gone.
void MapGenerator::MakeOcean(GameState& gameState, bool shouldConvertShallows)
{
    MapData& map = gameState.Map;
    for (TileData& tile : map.tiles) {
        if (!tile.IsWater()) continue;
        // One neighbour that isn't water is enough to make the tile shallow, even if it was ocean.
        // A tile with water all around changes only when shouldConvertShallows is set.
        const auto sides = MapDataExtensions::GetArea(map, tile.coordinates, 1, false, false);
        if (!std::ranges::all_of(sides, &TileData::IsWater)) {
            tile.terrain = TerrainData::Type::Water;
            tile.altitude = -1;
        } else if (shouldConvertShallows) {
            tile.terrain = TerrainData::Type::Ocean;
            tile.altitude = -2;
        }
        // Checked once the terrain is settled, since a tile turned into ocean may no longer suit
        // its resource. Resources without data or without terrain requirements stay.
        if (!tile.resource) continue;
        const ResourceData* resource = gameState.GetGameLogicData().TryGetData(tile.resource->type);
        if (resource && !resource->resourceTerrainRequirements.empty() &&
            !tile.matchesAnyTerrain(resource->resourceTerrainRequirements))
            tile.resource = nullptr;
    }
}

void MapGenerator::AddLightHouseImprovements(GameState& gameState)
{
    for (const WorldCoordinates corner : ExploreLightHouseTask::GetCorners(gameState)) {
        TileData& tile = *MapDataExtensions::GetTile(gameState.Map, corner);
        // Replaces whatever improvement the corner had.
        ImprovementState& lighthouse = tile.improvement.emplace();
        lighthouse.type = ImprovementData::Type::LightHouse;
        lighthouse.level = 1;
        if (!tile.IsWater()) tile.terrain = TerrainData::Type::Field;
    }
}

/// Why no ruin may lie there, or nothing.
static std::string_view RefuseRuin(const MapData& map, const TileData& tile)
{
    // The first rule that applies gives the reason, a format string whose {0} the caller fills
    // with the coordinates. String literals live as long as the program, so a view of them may be
    // returned.
    if (MapGenerator::IsNearCity(map, tile, 1)) return "{0} ruin too close to a city";
    if (MapGenerator::IsNearRuin(map, tile, 2)) return "{0} ruin too close to a ruin";
    if (MapGenerator::IsNearCapital(map, tile, 2, true)) return "{0} ruin too close to a capital";
    if (tile.IsWater() && !ExamineRuinsCommand::ValidLostCityLocation(tile, map)) return "{0} water ruin no good";
    return {};
}

void MapGenerator::AddRuins(GameState& gameState, int32_t amount)
{
    Log::Verbose("Add ruins");
    MapData& map = gameState.Map;
    const auto corners = ExploreLightHouseTask::GetCorners(gameState);
    int32_t placed = 0;
    // RefuseRuin reads the map, so each new ruin counts at once for the tiles that follow.
    for (TileData* tile : ShuffleTiles(map)) {
        // A tile holds one improvement, and the corners belong to the light houses.
        if (ArrayExtensions::Contains(corners, tile->coordinates)) continue;
        if (const std::string_view reason = RefuseRuin(map, *tile); !reason.empty()) {
            Log::Verbose(reason, tile->coordinates);
            continue;
        }
        Log::Verbose("{0} add ruin {1}/{2}", tile->coordinates, placed, amount);
        ImprovementState& ruin = tile->improvement.emplace();
        ruin.type = ImprovementData::Type::Ruin;
        ruin.level = ruin.production = 1;
        if (++placed > amount) return;
    }
}

void MapGenerator::AddStarfish(MapData& map, float amount)
{
    int32_t placed = 0;
    // A failed draw uses up a try, so a map with little free water gets fewer starfish instead of
    // looping for ever. An amount of 2.5 allows three, since 2 is still below it.
    for (size_t tries = 0; tries < map.tiles.size() && static_cast<float>(placed) < amount; ++tries) {
        TileData& tile = map.tiles[random.Next(static_cast<int32_t>(map.tiles.size()))];
        if (!tile.IsWater() || tile.improvement) continue;
        const auto neighbors = MapDataExtensions::GetTileNeighbors(map, tile.coordinates);
        if (std::ranges::any_of(neighbors, [](const TileData* neighbor) {
                return neighbor->HasImprovement(ImprovementData::Type::City) ||
                       neighbor->HasResource(ResourceData::Type::Starfish);
            }))
            continue;
        tile.resource.emplace(ResourceData::Type::Starfish);
        ++placed;
    }
}

/// Wherever land looks like the capital of a tribe that lives on flooded land, it is flooded.
void MapGenerator::FloodClimates(GameState& gameState)
{
    using enum TerrainData::Type;
    for (const PlayerState& player : gameState.PlayerStates) {
        if (!PlayerExtensions::HasTribeAbility(&player, TribeAbility::Type::Flooded, gameState)) continue;
        const TileData* capital = MapDataExtensions::GetTile(gameState.Map, player.startTile);
        if (!capital) continue;
        // The whole map is compared, not just the land near the capital. Land of the same climate
        // but with another skin stays dry.
        for (TileData& tile : gameState.Map.tiles)
            if (tile.climate == capital->climate && tile.skin == capital->skin &&
                (tile.terrain == Forest || tile.terrain == Field))
                tile.Flood(player);
    }
}

/// Around the capital of the tribe that lives on ice, water is frozen.
void MapGenerator::PrepareAlienClimates(GameState& gameState)
{
    for (const PlayerState& player : gameState.PlayerStates) {
        // Both conditions are needed: another tribe with AlienClimate keeps its water, and so does
        // Vazorav without the ability.
        if (player.tribe != TribeData::Type::Vazorav ||
            !PlayerExtensions::HasTribeAbility(&player, TribeAbility::Type::AlienClimate, gameState))
            continue;
        for (TileData* tile : MapDataExtensions::GetArea(gameState.Map, player.startTile, 1, true, true))
            if (tile->IsWater()) tile->terrain = TerrainData::Type::Ice;
    }
}
