/*
 * Applies one hit by passing it on to ActionUtils::PerformAttack. Animation, ShouldMoveToTarget
 * and Delay have no influence on the game state here.
 */
#include "logic/rules/unit/AttackAction.h"

#include "logic/rules/consequences/ActionUtils.h"

void AttackAction::Execute(GameState& gameState) { ActionUtils::PerformAttack(gameState, PlayerId, Origin, Target, Damage); }

std::string AttackAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Origin: {2}, Target: {3}, Damage: {4}, Delay {5})", Origin, Target, Damage, Delay);
}
