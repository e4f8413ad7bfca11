#include "logic/rules/unit/KillUnitAction.h"

#include "logic/engine/ActionUtils.h"
#include "logic/model/GameState.h"
#include "logic/model/MapDataExtensions.h"

void KillUnitAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (tile && tile->unit) ActionUtils::KillUnit(gameState, *tile);
}

std::string KillUnitAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
