#include "logic/rules/unit/HealAction.h"

#include "logic/NotBuilt.h"

void HealAction::Execute(GameState&) { throw NotBuilt("HealAction::Execute"); }

std::string HealAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Target: {2}, MinHealAmount {3})", Coordinates, FixedHealAmount);
}
