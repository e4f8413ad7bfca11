/*
 * Spreads a boost from one unit to the neighbors that GetBoostOptions names. Each gets a
 * BoostAction of its own, which looks again whether a unit stands there.
 */
#include "logic/rules/unit/BoostOthersAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/unit/BoostAction.h"

void BoostOthersAction::Execute(GameState& gameState)
{
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!tile || !tile->unit) return;
    for (const WorldCoordinates neighbor : UnitDataExtensions::GetBoostOptions(*tile->unit, gameState))
        PushAction<BoostAction>(gameState, PlayerId, neighbor);
}
