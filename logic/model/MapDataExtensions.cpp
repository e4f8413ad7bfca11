/*
 * Each function here throws NotBuilt with its own qualified name and does nothing else. Arguments
 * are not read, which is why they have no names, and no state is kept or changed. A caller gets no
 * value back and has to be ready for the exception.
 */
#include "logic/model/MapDataExtensions.h"

#include "logic/NotBuilt.h"

int32_t MapDataExtensions::DistanceToEdgeX(const MapData&, WorldCoordinates)
{
    throw NotBuilt("MapDataExtensions::DistanceToEdgeX");
}
int32_t MapDataExtensions::DistanceToEdgeY(const MapData&, WorldCoordinates)
{
    throw NotBuilt("MapDataExtensions::DistanceToEdgeY");
}
int32_t MapDataExtensions::DistanceToEdge(const MapData&, WorldCoordinates)
{
    throw NotBuilt("MapDataExtensions::DistanceToEdge");
}
// Throws for any number alike, zero and negative ones included.
int32_t MapDataExtensions::GetMinimumMapSize(int32_t) { throw NotBuilt("MapDataExtensions::GetMinimumMapSize"); }
int32_t MapDataExtensions::GetMaximumOpponentCountForMapSize(int32_t, MapPreset)
{
    throw NotBuilt("MapDataExtensions::GetMaximumOpponentCountForMapSize");
}
int32_t MapDataExtensions::GetCityUnitCount(const MapData&, WorldCoordinates)
{
    throw NotBuilt("MapDataExtensions::GetCityUnitCount");
}
bool MapDataExtensions::CanSupportMoreUnits(const TileData&, const GameState&)
{
    throw NotBuilt("MapDataExtensions::CanSupportMoreUnits");
}
int32_t MapDataExtensions::CountCities(const GameState&) { throw NotBuilt("MapDataExtensions::CountCities"); }
int32_t MapDataExtensions::CountPlayerUnitsWithinOpponentBorders(const MapData&, uint8_t, uint8_t)
{
    throw NotBuilt("MapDataExtensions::CountPlayerUnitsWithinOpponentBorders");
}
int32_t MapDataExtensions::GetNumberOfFrozenTilesOwnedByPlayer(const GameState&, uint8_t)
{
    throw NotBuilt("MapDataExtensions::GetNumberOfFrozenTilesOwnedByPlayer");
}
int32_t MapDataExtensions::CountIceTiles(const GameState&) { throw NotBuilt("MapDataExtensions::CountIceTiles"); }
WorldCoordinates MapDataExtensions::ClosestCity(const MapData&, WorldCoordinates, uint8_t)
{
    throw NotBuilt("MapDataExtensions::ClosestCity");
}
int32_t MapDataExtensions::GetCityPotential(const GameState&, const TileData&, const PlayerState&)
{
    throw NotBuilt("MapDataExtensions::GetCityPotential");
}
// Both overloads hand the same name to NotBuilt, so the name alone does not tell which of them was
// called.
std::string MapDataExtensions::GenerateCityName(const GameState&, WorldCoordinates, const TribeData&, SkinType)
{
    throw NotBuilt("MapDataExtensions::GenerateCityName");
}
std::string MapDataExtensions::GenerateCityName(const GameState&, WorldCoordinates, std::string_view)
{
    throw NotBuilt("MapDataExtensions::GenerateCityName");
}
// Map and list come in as writable references but stay as they were, here and in UpdateRoutes.
void MapDataExtensions::ResetRoutes(MapData&, std::vector<TileData*>&) { throw NotBuilt("MapDataExtensions::ResetRoutes"); }
void MapDataExtensions::UpdateRoutes(GameState&, std::vector<TileData*>&) { throw NotBuilt("MapDataExtensions::UpdateRoutes"); }
// The list is neither cleared nor filled, so whatever the caller had in it is still there after
// the exception.
void MapDataExtensions::FindConnectedCities(const GameState&, uint8_t, std::vector<const TileData*>&)
{
    throw NotBuilt("MapDataExtensions::FindConnectedCities");
}
