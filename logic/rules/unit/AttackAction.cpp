#include "logic/rules/unit/AttackAction.h"

#include "logic/NotBuilt.h"

void AttackAction::Execute(GameState&) { throw NotBuilt("AttackAction::Execute"); }

std::string AttackAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Origin: {2}, Target: {3}, Damage: {4}, Delay {5})", Origin, Target, Damage, Delay);
}
