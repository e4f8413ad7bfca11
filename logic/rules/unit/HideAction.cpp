/*
 * Makes the unit on the tile invisible and uses up its attack; without a unit nothing happens.
 */
#include "logic/rules/unit/HideAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"

void HideAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!tile || !tile->unit) return;
    tile->unit->attacked = true;
    tile->unit->AddEffect(UnitEffect::Invisible);
}
