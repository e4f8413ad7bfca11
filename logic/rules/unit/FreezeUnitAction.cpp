#include "logic/rules/unit/FreezeUnitAction.h"

#include "logic/NotBuilt.h"

void FreezeUnitAction::Execute(GameState&) { throw NotBuilt("FreezeUnitAction::Execute"); }

std::string FreezeUnitAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Origin: {2}, Target: {3}, Damage: {4})", Origin, Target, Damage);
}
