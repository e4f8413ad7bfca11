/*
 * Pushes one HealAction of the same amount for each patient that GetHealOptions finds for the
 * acting tile; health changes only when those actions run, and a missing tile heals nobody.
 */
#include "logic/rules/unit/HealOthersAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/TileDataExtensions.h"
#include "logic/rules/unit/HealAction.h"

static constexpr uint16_t HEAL_AMOUNT = 40;

void HealOthersAction::Execute(GameState& gameState)
{
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!tile) return;
    for (const TileData* patient : TileDataExtensions::GetHealOptions(*tile, PlayerId, gameState, false))
        PushAction<HealAction>(gameState, PlayerId, patient->coordinates, HEAL_AMOUNT);
}
