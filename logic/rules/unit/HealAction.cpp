/*
 * Cures a unit of poison or, if it has none, gives it health, and records in HealAmount what was
 * gained. One action never does both, so a poisoned unit needs a second one to regain health.
 */
#include "logic/rules/unit/HealAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"

void HealAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!tile || !tile->unit) return;
    UnitState& unit = *tile->unit;
    if (unit.HasEffect(UnitEffect::Poisoned)) {
        HealAmount = 0;
        unit.RemoveEffect(UnitEffect::Poisoned);
        // Since then the passenger is cured, too.
        if (unit.passengerUnit && gameState.Version >= VersionManager::SKIN_PACK_4_VERSION)
            unit.passengerUnit->RemoveEffect(UnitEffect::Poisoned);
        return;
    }
    int32_t health = unit.health + (FixedHealAmount != 0 ? FixedHealAmount : ActionUtils::GetHealAmount(gameState, *tile));
    // Before, one could be healed beyond full health.
    if (gameState.Version >= VersionManager::DIPLOMACY_VERSION_4)
        health = std::min(health, UnitDataExtensions::GetMaxHealth(unit, gameState));
    // A unit at 8 of 10 healed by 4 is capped at 10 and gains 2. One that stands at 12 of 10 drops
    // to 10, and the gain is kept at 0 instead of wrapping.
    HealAmount = static_cast<uint16_t>(std::max(health - unit.health, 0));
    unit.health = static_cast<uint16_t>(health);
}

std::string HealAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Target: {2}, MinHealAmount {3})", Coordinates, FixedHealAmount);
}
