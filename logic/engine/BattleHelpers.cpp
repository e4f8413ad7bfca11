/*
 * Puts the outcome of a battle into a line for the log; the functions that work out battles throw
 * NotBuilt with their own names.
 */
#include "logic/engine/BattleHelpers.h"

#include "base/Format.h"
#include "logic/NotBuilt.h"

// Calls Format directly and not a command's Text, so the numbering starts with attackDamage at
// {0}.
std::string BattleResults::ToString() const
{
    return Format("BattleResults: attackDamage {0}, retaliationDamage {1}, shouldMoveToDefeatedEnemyTile {2}, "
                  "shouldResetPacifistTask {3}",
                  attackDamage, retaliationDamage, shouldMoveToDefeatedEnemyTile, shouldResetPacifistTask);
}

namespace BattleHelpers {

BattleResults GetBattleResults(const GameState&, const UnitState&, const UnitState&, bool)
{
    throw NotBuilt("BattleHelpers::GetBattleResults");
}

bool CanDefenderRetaliate(const GameState&, const UnitState&, const UnitState&)
{
    throw NotBuilt("BattleHelpers::CanDefenderRetaliate");
}

int32_t Round(int32_t) { throw NotBuilt("BattleHelpers::Round"); }

} // namespace BattleHelpers
