/*
 * Spreads climates over the land and then lays the ground on it. AddClimates makes one continent
 * for each player and lets them grow in turns, a tile at a time; AddTerrain later deals out
 * fields, mountains and forests in the proportions of each continent. The two share the continents
 * stored in the map and the pointers from the tiles to them. Growing drops tiles from a
 * continent's list, so AddTerrain has patchContinents rebuild the lists from the tiles first.
 */
#include "logic/data/GameLogicData.h"
#include "logic/mapgen/MapGenerator.h"
#include "logic/mapgen/WorldContinent.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/model/support/ArrayExtensions.h"

#include <cmath>

/// Somebody has to spread over the land: when all players have an alien climate, they get an ordinary one.
static bool RequiresFallbackClimate(const GameState& gameState)
{
    // Nature and players whose tribe has no data do not count as ordinary, so a match of only
    // these and alien tribes needs the fallback too.
    return std::ranges::none_of(gameState.PlayerStates, [&](const PlayerState& player) {
        const TribeData* tribe = gameState.GetGameLogicData().TryGetData(player.tribe);
        return player.Id != PlayerState::NATURE_PLAYER_ID && tribe &&
               !ArrayExtensions::Contains(tribe->tribeAbilities, TribeAbility::Type::AlienClimate);
    });
}

/// The free neighbours of a tile, water only when there is no land.
static Area<MapData> FindFreeNeighbors(MapData& map, WorldCoordinates coordinates)
{
    // Climate 0 marks a free tile. The result is empty when all neighbours are taken, which tells
    // AddClimates that the tile is of no more use as a source.
    Area<MapData> land, water;
    for (TileData* tile : MapDataExtensions::GetTileNeighbors(map, coordinates))
        if (tile->climate == 0) (tile->altitude >= 0 ? land : water).push_back(tile);
    return land.empty() ? water : land;
}

// Land becomes a bare field of altitude 1, on which AddTerrain lays the final ground, while water
// keeps its terrain and altitude. A climate other than 0 also hides the tile from
// FindFreeNeighbors, so no other continent takes it.
static void ClaimTile(TileData& tile, WorldContinent& continent)
{
    tile.continent = &continent;
    tile.climate = continent.climate;
    tile.skin = continent.skinType;
    if (tile.altitude >= 0) {
        tile.terrain = TerrainData::Type::Field;
        tile.altitude = 1;
        tile.resource = nullptr;
    }
    continent.tiles.push_back(tile.coordinates);
}

void MapGenerator::AddClimates(GameState& gameState, const MapGeneratorSettings& settings)
{
    MapData& map = gameState.Map;
    for (TileData& tile : map.tiles) tile.continent = nullptr; // those that the land grew on go now
    map.continents.clear();
    const bool requiresFallbackClimate = RequiresFallbackClimate(gameState);
    for (int32_t player = 0; player < gameState.PlayerCount(); ++player) {
        WorldContinent& continent = *map.continents.emplace_back(std::make_shared<WorldContinent>());
        continent.SetPlayer(gameState.PlayerStates[player], gameState.Version, requiresFallbackClimate);
        if (settings.wetness == 0) continent.water = continent.ocean = continent.fish = continent.whale = 0;
    }

    // In turns, a tile at a time. What does not succeed costs from the budget, so it ends even where nobody can go on.
    const auto tileCount = static_cast<int32_t>(map.tiles.size());
    // One tile for each player counts as assigned from the start: 256 tiles and 4 players leave
    // 252 to hand out. The budget then allows 2560 misses.
    int32_t assigned = gameState.PlayerCount(), budget = 10 * tileCount;
    const auto goesOn = [&] { return assigned < tileCount && budget >= 1; };
    while (goesOn())
        for (const auto& continent : map.continents) {
            bool hasGrown = false;
            // A turn lasts until the continent has gained a tile, so a useless source costs budget
            // but not the turn. The limits are checked here too, because they may be reached in
            // the middle of a round.
            while (goesOn() && !hasGrown) {
                std::vector<WorldCoordinates>& tiles = continent->tiles;
                if (tiles.empty() || (continent->hasAlienClimate && !requiresFallbackClimate)) {
                    --budget;
                    break;
                }
                const auto source = tiles.begin() + random.Next(static_cast<int32_t>(tiles.size()));
                const auto candidates = FindFreeNeighbors(map, *source);
                if (candidates.empty()) {
                    // Tiles are not freed again while the climates grow, so an enclosed one can be
                    // dropped for good. Later draws then fall more often on the rim.
                    tiles.erase(source);
                    --budget;
                    continue;
                }
                ClaimTile(*candidates[random.Next(static_cast<int32_t>(candidates.size()))], *continent);
                ++assigned;
                hasGrown = true;
            }
        }
}

// Counts as land only tiles without an improvement, just those that AddTerrain lays ground on, so
// that its bag fits the number of draws.
static void patchContinents(MapData& map)
{
    for (const auto& continent : map.continents) {
        continent->tiles.clear();
        continent->LandTileCount = 0;
    }
    for (const TileData& tile : map.tiles) {
        if (!tile.continent) continue;
        tile.continent->tiles.push_back(tile.coordinates);
        if (!tile.IsWater() && !tile.improvement) ++tile.continent->LandTileCount;
    }
}

void MapGenerator::AddTerrain(MapData& map)
{
    using enum TerrainData::Type;
    patchContinents(map);
    for (size_t i = 0; i < map.continents.size(); ++i) {
        const WorldContinent& continent = *map.continents[i];
        Log::Verbose("Continent {0} ({1})", i, continent.LandTileCount);
        const float total = continent.field + continent.forest + continent.mountain;
        // Drawing lots without putting them back keeps the mixture close to the shares. If the
        // modifiers are 2, 1 and 1, 10 tiles give 5, 3 and 3 lots; rounding up leaves one over
        // rather than one short.
        std::vector<TerrainData::Type> bag;
        for (const TerrainData::Type terrain : {Field, Mountain, Forest}) {
            const float share = continent.GetModifier(terrain) / total * static_cast<float>(continent.LandTileCount);
            if (share > 0) bag.insert(bag.end(), static_cast<size_t>(std::ceil(share)), terrain); // 0 / 0 is not above 0
        }
        for (const WorldCoordinates coordinates : continent.tiles) {
            TileData& tile = *MapDataExtensions::GetTile(map, coordinates);
            if (tile.IsWater() || tile.improvement) continue;
            tile.altitude = 1;
            tile.resource = nullptr;
            // When no terrain has a share above 0, the land keeps the terrain it had.
            if (bag.empty()) break;
            const auto drawn = bag.begin() + random.Next(static_cast<int32_t>(bag.size()));
            tile.terrain = *drawn;
            if (tile.terrain == Mountain) tile.altitude = 2;
            bag.erase(drawn);
        }
    }
}
