/*
 * Covers attacks, area damage, kills, spores and healing; each function throws NotBuilt with its
 * own name, and no unit or tile is changed.
 */
#include "logic/engine/ActionUtils.h"

#include "logic/NotBuilt.h"

namespace ActionUtils {

void PerformAttack(GameState&, uint8_t, WorldCoordinates, WorldCoordinates, int32_t)
{
    throw NotBuilt("ActionUtils::PerformAttack");
}

void AreaDamage(GameState&, const UnitState&, WorldCoordinates) { throw NotBuilt("ActionUtils::AreaDamage"); }

void KillUnit(GameState&, TileData&) { throw NotBuilt("ActionUtils::KillUnit"); }

void SpawnSporeResource(GameState&, const TileData&) { throw NotBuilt("ActionUtils::SpawnSporeResource"); }

// No amount comes back, not even zero.
uint16_t GetHealAmount(const GameState&, const TileData&) { throw NotBuilt("ActionUtils::GetHealAmount"); }

} // namespace ActionUtils
