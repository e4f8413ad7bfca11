/*
 * Puts a resource on a tile, in place of one that may be there, and then has the surroundings
 * checked.
 */
#include "logic/rules/tile/CreateResourceAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"

void CreateResourceAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!tile) return;
    tile->resource.emplace(Type);
    // This comes after the resource is placed, so that the check finds it.
    ActionUtils::CheckSurroundingArea(gameState, PlayerId, *tile);
}

std::string CreateResourceAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Type: {2}, Coordinates: {3})", Type, Coordinates);
}
