/*
 * Decides where cities and capitals may stand, and turns chosen tiles into them. The tests read
 * improvements and owners from the map as it is at that moment, so each city founded through
 * SetTileAsCity or SetTileAsCapital narrows what the next test allows, and lists of spots made
 * earlier grow stale. The searches for cities, ruins and other improvements share one walk over a
 * square of tiles. A city with an owner counts as a capital here.
 */
#include "logic/data/GameLogicData.h"
#include "logic/mapgen/MapGenerator.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"

#include <cmath>

using enum ImprovementData::Type;

/// Whether one of the tiles around a place is what is asked for. Asked for nearly every tile of every world, so it makes no list.
template<class F> static bool IsAnyNear(const MapData& map, WorldCoordinates center, int32_t radius, F&& isWanted)
{
    // Clips the square to the map, so that GetIndexUnsafe gets no place outside it: x = 1 with
    // radius 2 on a map 11 wide runs from 0 to 3. Both ends are included, and so is the centre.
    const int32_t right = std::min(center.x + radius, map.width - 1), top = std::min(center.y + radius, map.height - 1);
    for (int32_t y = std::max(center.y - radius, 0); y <= top; ++y)
        for (int32_t x = std::max(center.x - radius, 0); x <= right; ++x)
            if (isWanted(map.tiles[MapDataExtensions::GetIndexUnsafe(map, x, y)])) return true;
    return false;
}

// Radius 2 is a square of 5 by 5 with the tile itself in it, so cities placed under this test lie
// at least 3 apart along x or y.
static bool HasImprovementNear(const MapData& map, const TileData& tile)
{
    return IsAnyNear(map, tile.coordinates, 2, [](const TileData& other) { return static_cast<bool>(other.improvement); });
}

// The width of one player's share when the map is cut into a square grid with room for everybody:
// 16 tiles and 5 players give a root of 2.24, rounded up to 3, and 16 / 3 = 5. With no players the
// division would be by zero.
int32_t MapGenerator::DomainSize(int32_t mapWidth, int32_t playerCount)
{
    return mapWidth / static_cast<int32_t>(std::ceil(std::sqrt(static_cast<double>(playerCount))));
}

int32_t MapGenerator::MinCapitalDistance(int32_t mapWidth, int32_t playerCount)
{
    return DomainSize(mapWidth - 1, playerCount) < DESIRED_DOMAIN_SIZE ? 3 : 4;
}

static bool IsNearAnyCapital(const GameState& gameState, const MapData& map, const TileData& tile)
{
    // One less than the distance, since the search includes its outer edge: a distance of 4 looks
    // 3 tiles out, and a capital 4 away is no hindrance.
    const int32_t radius = MapGenerator::MinCapitalDistance(map.width, gameState.PlayerCount()) - 1;
    return MapGenerator::IsNearCapital(map, tile, radius, true);
}

bool MapGenerator::IsNearCapital(const MapData& map, const TileData& tile, int32_t radius, bool includeCenter)
{
    return IsAnyNear(map, tile.coordinates, radius, [&](const TileData& other) {
        // The tile is left out by its address, so with includeCenter false it must be the one
        // inside map.tiles and no copy.
        return other.owner != 0 && other.HasImprovement(City) && (includeCenter || &other != &tile);
    });
}

bool MapGenerator::IsNearCity(const MapData& map, const TileData& tile, int32_t radius)
{
    return IsAnyNear(map, tile.coordinates, radius, [](const TileData& other) { return other.HasImprovement(City); });
}

bool MapGenerator::IsNearRuin(const MapData& map, const TileData& tile, int32_t radius)
{
    return IsAnyNear(map, tile.coordinates, radius, [](const TileData& other) { return other.HasImprovement(Ruin); });
}

bool MapGenerator::IsValidCityLocation(const TileData& tile, const MapData& map)
{
    const int32_t x = MapDataExtensions::DistanceToEdgeX(map, tile.coordinates);
    const int32_t y = MapDataExtensions::DistanceToEdgeY(map, tile.coordinates);
    // Distances of 2, 4 and more pass on either axis; 0, 1 and 3 do not.
    return !tile.IsWater() && x >= 2 && y >= 2 && x != 3 && y != 3 && !HasImprovementNear(map, tile);
}

bool MapGenerator::IsValidCapitalLocation(const GameState& gameState, const MapData& map, const TileData& tile)
{
    return IsValidCityLocation(tile, map) && !IsNearAnyCapital(gameState, map, tile);
}

// Looser than IsValidCapitalLocation: water passes, and so does a distance of 3 from the edge.
// SetTileAsCapital makes the tile a field and sets its altitude.
bool MapGenerator::IsCapitalPositionPossible(const GameState& gameState, const MapData& map, const TileData& tile)
{
    return MapDataExtensions::DistanceToEdge(map, tile.coordinates) >= 2 && !HasImprovementNear(map, tile) &&
           !IsNearAnyCapital(gameState, map, tile);
}

bool MapGenerator::IsValidForcedCityLocation(const TileData& tile, const MapData& map, bool respectContinents)
{
    if (MapDataExtensions::DistanceToEdge(map, tile.coordinates) < 1) return false;
    if (respectContinents) {
        bool touchesOwnContinent = false;
        for (const TileData* neighbor : MapDataExtensions::GetTileNeighbors(map, tile.coordinates)) {
            // Neighbours below altitude 0 are passed over. The others must all share the tile's
            // continent, and there must be at least one, so a tile ringed by sea is refused.
            if (neighbor->altitude < 0) continue;
            if (neighbor->continent != tile.continent) return false;
            touchesOwnContinent = true;
        }
        if (!touchesOwnContinent) return false;
    }
    return !HasImprovementNear(map, tile);
}

MapGenerator::Indices MapGenerator::GetAllValidCitySpotIndices(const MapData& map)
{
    Indices spots;
    for (const TileData& tile : map.tiles)
        if (IsValidCityLocation(tile, map)) spots.push_back(MapDataExtensions::GetIndexUnsafe(map, tile.coordinates));
    return spots;
}

MapGenerator::Indices MapGenerator::GetAllValidCapitalSpotIndices(const GameState& gameState, const MapData& map)
{
    Indices spots = GetAllValidCitySpotIndices(map);
    std::erase_if(spots, [&](int32_t spot) { return IsNearAnyCapital(gameState, map, map.tiles[spot]); });
    return spots;
}

static ImprovementState& FoundCity(TileData& tile)
{
    tile.terrain = TerrainData::Type::Field;
    tile.resource = nullptr;
    // Replaces whatever improvement stood here. The altitude is left to the caller.
    ImprovementState& city = tile.improvement.emplace();
    city.type = City;
    city.level = city.borderSize = city.production = 1;
    return city;
}

void MapGenerator::SetTileAsCity(TileData& tile)
{
    tile.owner = 0;
    FoundCity(tile);
}

static void GiveTribeBonus(GameState& gameState, const TribeData& tribe, TileData& capital)
{
    if (tribe.bonus == TribeData::BonusEnum::CityLevel3) capital.improvement->level = 2;
    if (tribe.bonus != TribeData::BonusEnum::Spores) return;
    const auto neighbors = MapDataExtensions::GetTileNeighbors(gameState.Map, capital.coordinates);
    const auto field = std::ranges::find(neighbors, TerrainData::Type::Field, &TileData::terrain);
    if (field == neighbors.end()) return;
    ImprovementState& fungi = (*field)->improvement.emplace();
    fungi.type = Fungi;
    fungi.founded = static_cast<uint16_t>(gameState.CurrentTurn);
    fungi.founder = (*field)->owner;
}

void MapGenerator::SetTileAsCapital(GameState& gameState, PlayerState& player, TileData& tile)
{
    // An unknown tribe ends the work before anything is written.
    const TribeData* tribe = gameState.GetGameLogicData().TryGetData(player.tribe);
    if (!tribe) return;
    player.cities = 0;
    player.startTile = tile.coordinates;
    Log::Verbose("{0} Set StartTile of player: {1} to: {2}", LOG_PREFIX, player.Id, tile.coordinates);

    ImprovementState& city = FoundCity(tile);
    city.name = MapDataExtensions::GenerateCityName(gameState, tile.coordinates, *tribe, player.skinType);
    tile.climate = tribe->climate;
    tile.altitude = 1;
    tile.skin = player.skinType;
    tile.unit = nullptr;
    tile.capitalOf = player.Id;
    // Comes after FoundCity, because the bonus may write into the improvement made there.
    GiveTribeBonus(gameState, *tribe, tile);
    ActionUtils::RuleArea(gameState, player, tile, false);
    ActionUtils::ExploreFromTile(gameState, player, tile, 2, false);
}
