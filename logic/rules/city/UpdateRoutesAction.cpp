/*
 * Has the routes worked out anew and keeps the coordinates of the tiles reported as changed.
 */
#include "logic/rules/city/UpdateRoutesAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"

void UpdateRoutesAction::Execute(GameState& gameState)
{
    std::vector<TileData*> changed;
    MapDataExtensions::UpdateRoutes(gameState, changed);
    // Emptied first, so that a second run doesn't add to the tiles of the first.
    newRoutePathTiles.clear();
    for (const TileData* tile : changed) newRoutePathTiles.push_back(tile->coordinates);
}
