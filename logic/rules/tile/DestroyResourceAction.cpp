/*
 * Takes the resource off a tile and has the surroundings checked. If tile or resource is missing,
 * it writes a line to the log and changes nothing, so a second removal does no harm.
 */
#include "logic/rules/tile/DestroyResourceAction.h"

#include "base/Log.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"

void DestroyResourceAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!tile || !tile->resource) {
        Log::Verbose("Uh-oh, trying to remove resource that was already removed");
        return;
    }
    ActionUtils::CheckSurroundingArea(gameState, PlayerId, *tile); // what this pushes finds the resource gone
    tile->resource = nullptr;
}
