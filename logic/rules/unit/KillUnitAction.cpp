/*
 * Passes the unit on the tile to ActionUtils::KillUnit, which does the actual work; a missing or
 * empty tile makes the action do nothing.
 */
#include "logic/rules/unit/KillUnitAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"

void KillUnitAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (tile && tile->unit) ActionUtils::KillUnit(gameState, *tile);
}

std::string KillUnitAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
