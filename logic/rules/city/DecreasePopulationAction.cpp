#include "logic/rules/city/DecreasePopulationAction.h"

#include "logic/NotBuilt.h"

void DecreasePopulationAction::Execute(GameState&) { throw NotBuilt("DecreasePopulationAction::Execute"); }

std::string DecreasePopulationAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Target: {2}, Delay: {3})", Target, Delay);
}
