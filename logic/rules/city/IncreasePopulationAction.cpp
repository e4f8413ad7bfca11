#include "logic/rules/city/IncreasePopulationAction.h"

#include "logic/NotBuilt.h"

void IncreasePopulationAction::Execute(GameState&) { throw NotBuilt("IncreasePopulationAction::Execute"); }

std::string IncreasePopulationAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Source: {2}, Target: {3}, Delay: {4})", Source, Target, Delay);
}
