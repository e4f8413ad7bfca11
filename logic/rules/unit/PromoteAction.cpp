/*
 * Raises the promotion level, that of the passenger if there is one, and then fills the outer
 * unit's health to the maximum worked out after the raise.
 */
#include "logic/rules/unit/PromoteAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"

void PromoteAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!tile || !tile->unit) return;
    UnitState& unit = *tile->unit;
    ++(unit.passengerUnit ? *unit.passengerUnit : unit).promotionLevel;
    unit.health = static_cast<uint16_t>(UnitDataExtensions::GetMaxHealth(unit, gameState));
}
