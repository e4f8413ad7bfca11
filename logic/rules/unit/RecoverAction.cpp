/*
 * Marks the unit as having moved and attacked; its health is not touched here.
 */
#include "logic/rules/unit/RecoverAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"

void RecoverAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (tile && tile->unit) tile->unit->moved = tile->unit->attacked = true;
}
