/*
 * Sets the road flag of a tile and notes that tile as the one new piece of path; a missing tile
 * changes nothing.
 */
#include "logic/rules/tile/BuildRoadAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"

void BuildRoadAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!tile) return;
    tile->hasRoad = true;
    newTransportPathTiles = {Coordinates};
}

std::string BuildRoadAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
