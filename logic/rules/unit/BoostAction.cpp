/*
 * Gives the Boosted effect to the unit on a tile; an empty tile is left alone.
 */
#include "logic/rules/unit/BoostAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"

void BoostAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (tile && tile->unit) tile->unit->AddEffect(UnitEffect::Boosted);
}
