#pragma once

#include "backend/records/MapPreset.h"
#include "base/Sort.h"
#include "logic/model/map/MapData.h"

struct GameState;
struct TribeData;

template<class M>
concept AnyMap = std::same_as<std::remove_const_t<M>, MapData>;
/// The tiles of a map that is only looked at can't be changed either.
template<AnyMap M> using TileOf = std::conditional_t<std::is_const_v<M>, const TileData, TileData>;
template<AnyMap M> using UnitOf = std::conditional_t<std::is_const_v<M>, const UnitState, UnitState>;
/// Tiles around a place; two steps in all directions need no memory.
template<AnyMap M> using Area = ShortList<TileOf<M>*, 25>;

/// Questions about the whole map. Lists that the caller gives are emptied first. Distances are in WorldCoordinates.h.
///
///     for (TileData* tile : MapDataExtensions::GetTileNeighbors(state.Map, coordinates)) …
namespace MapDataExtensions {

// ---- One tile

constexpr int32_t GetIndexUnsafe(const MapData& map, int32_t x, int32_t y) { return x + y * map.width; }
constexpr int32_t GetIndexUnsafe(const MapData& map, WorldCoordinates c) { return GetIndexUnsafe(map, c.x, c.y); }
/// -1 for a place off the map.
constexpr int32_t GetTileIndex(const MapData& map, WorldCoordinates c)
{
    return c.IsValid(map.width, map.height) ? GetIndexUnsafe(map, c) : -1;
}
/// Null for a place off the map.
template<AnyMap M> TileOf<M>* GetTile(M& map, WorldCoordinates c)
{
    const int32_t index = GetTileIndex(map, c);
    return index < 0 ? nullptr : &map.tiles[index];
}

// ---- The tiles around a place, those off the map left out

/// Asks the tiles of a square, column by column from the south-west, until one says yes. It makes no list.
template<AnyMap M, class F> bool AnyInArea(M& map, WorldCoordinates center, int32_t radius, bool includeCenter, F&& ask)
{
    // A radius may come from a saved match, so no step is made off the map.
    const int32_t west = std::max(-radius, -center.x), east = std::min(radius, map.width - 1 - center.x);
    const int32_t south = std::max(-radius, -center.y), north = std::min(radius, map.height - 1 - center.y);
    if (map.tiles.size() < static_cast<size_t>(map.width) * map.height)
        throw std::out_of_range("The map lacks some of its tiles");
    TileOf<M>* const tiles = map.tiles.data();
    const int32_t width = map.width;
    for (int32_t x = west; x <= east; ++x)
        for (int32_t y = south; y <= north; ++y)
            if ((includeCenter || x != 0 || y != 0) && ask(tiles[center.x + x + (center.y + y) * width])) return true;
    return false;
}

template<AnyMap M, class F> void ForEachInArea(M& map, WorldCoordinates center, int32_t radius, bool includeCenter, F&& visit)
{
    AnyInArea(map, center, radius, includeCenter, [&](TileOf<M>& tile) { return visit(tile), false; });
}

/// Column by column from the south-west. Without diagonals they form a diamond.
template<class List, AnyMap M>
void GetAreaPreallocated(M& map, List& list, WorldCoordinates center, int32_t radius, bool allowDiagonal, bool includeCenter)
{
    list.clear();
    AnyInArea(map, center, radius, includeCenter, [&list](TileOf<M>& tile) { return list.push_back(&tile), false; });
    if (allowDiagonal) return;
    const auto isFar = [&](const TileData* tile) { return ManhattanDistance(tile->coordinates, center) > radius; };
    list.erase(std::remove_if(list.begin(), list.end(), isFar), list.end());
}
template<AnyMap M> Area<M> GetArea(M& map, WorldCoordinates center, int32_t radius, bool allowDiagonal, bool includeCenter)
{
    Area<M> area;
    GetAreaPreallocated(map, area, center, radius, allowDiagonal, includeCenter);
    return area;
}
/// SW, W, NW, S, N, SE, E, NE.
template<AnyMap M> Area<M> GetTileNeighbors(M& map, WorldCoordinates coordinates)
{
    return GetArea(map, coordinates, 1, true, false);
}
/// Only tiles of these terrains; one that is named twice comes twice.
template<AnyMap M> Area<M> GetAreaFiltered(M& map, WorldCoordinates center, int32_t radius,
                                           const std::vector<const TerrainData*>& terrains, bool allowDiagonal,
                                           bool includeCenter)
{
    Area<M> area;
    for (TileOf<M>* tile : GetArea(map, center, radius, allowDiagonal, includeCenter))
        for (const TerrainData* terrain : terrains)
            if (terrain && terrain->type() == tile->terrain) area.push_back(tile);
    return area;
}
/// The nearest first, counted without diagonal steps, and equally near ones as the sort leaves them.
template<AnyMap M> Area<M> GetAreaSorted(M& map, WorldCoordinates center, int32_t radius, bool allowDiagonal, bool includeCenter)
{
    Area<M> area = GetArea(map, center, radius, allowDiagonal, includeCenter);
    ShortList<int32_t, 25> distances;
    for (const TileData* tile : area) distances.push_back(ManhattanDistance(tile->coordinates, center));
    SortByKeys(std::span(distances), std::span(area));
    return area;
}
template<AnyMap M> Area<M> GetTileNeighborsSorted(M& map, WorldCoordinates coordinates)
{
    return GetAreaSorted(map, coordinates, 1, true, false);
}

// ---- Edges and sizes

int32_t DistanceToEdgeX(const MapData& map, WorldCoordinates c);
int32_t DistanceToEdgeY(const MapData& map, WorldCoordinates c);
int32_t DistanceToEdge(const MapData& map, WorldCoordinates c);
int32_t GetMinimumMapSize(int32_t playerCount);
int32_t GetMaximumOpponentCountForMapSize(int32_t mapWidth, MapPreset mapPreset);

// ---- Whose is what

/// The tiles for which the function gives true, in the order of the map.
template<AnyMap M, class F> void SelectTiles(M& map, std::vector<TileOf<M>*>& list, F&& isWanted)
{
    list.clear();
    for (TileOf<M>& tile : map.tiles)
        if (isWanted(tile)) list.push_back(&tile);
}
template<AnyMap M> void GetPlayerCityTiles(M& map, uint8_t playerId, std::vector<TileOf<M>*>& list)
{
    SelectTiles(map, list,
                [&](const TileData& tile) { return tile.owner == playerId && tile.HasImprovement(ImprovementData::Type::City); });
}
template<AnyMap M> void GetPlayerEmpireTiles(M& map, uint8_t playerId, std::vector<TileOf<M>*>& list)
{
    SelectTiles(map, list, [&](const TileData& tile) { return tile.owner == playerId; });
}
template<AnyMap M> void GetPlayerVisibleTiles(M& map, uint8_t playerId, std::vector<TileOf<M>*>& list)
{
    SelectTiles(map, list, [&](const TileData& tile) { return tile.GetExplored(playerId); });
}
/// Passengers are left out.
template<AnyMap M> void GetPlayerUnits(M& map, uint8_t playerId, std::vector<UnitOf<M>*>& list)
{
    list.clear();
    for (TileOf<M>& tile : map.tiles)
        if (tile.unit && tile.unit->owner == playerId) list.push_back(tile.unit.TryGet());
}
int32_t GetCityUnitCount(const MapData& map, WorldCoordinates city);
bool CanSupportMoreUnits(const TileData& cityTile, const GameState& state);
int32_t CountCities(const GameState& state);
int32_t CountPlayerUnitsWithinOpponentBorders(const MapData& map, uint8_t playerId, uint8_t opponentId);
int32_t GetNumberOfFrozenTilesOwnedByPlayer(const GameState& state, uint8_t playerId);
int32_t CountIceTiles(const GameState& state);
/// NULL_COORDINATES when the owner has no city.
WorldCoordinates ClosestCity(const MapData& map, WorldCoordinates origin, uint8_t owner);
int32_t GetCityPotential(const GameState& state, const TileData& cityTile, const PlayerState& player);

// ---- Names of cities

std::string GenerateCityName(const GameState& state, WorldCoordinates coordinates, const TribeData& tribe, SkinType skin);
/// Out of syllables with commas between them.
std::string GenerateCityName(const GameState& state, WorldCoordinates coordinates, std::string_view language);

// ---- Trade

/// Takes all routes away and lists the tiles that had one.
void ResetRoutes(MapData& map, std::vector<TileData*>& list);
/// Works all routes out anew and adds the tiles that are different now.
void UpdateRoutes(GameState& state, std::vector<TileData*>& changedTiles);
/// Adds the cities that trade can reach from the player's capital; one may come twice.
void FindConnectedCities(const GameState& state, uint8_t playerId, std::vector<const TileData*>& connected);

// ---- Looks

/// Works out where shallow water meets land. Needed after every change of either.
void GenerateShoreLines(MapData& map);

} // namespace MapDataExtensions
