#include "logic/rules/city/ModifyProductionAction.h"

#include "logic/NotBuilt.h"

void ModifyProductionAction::Execute(GameState&) { throw NotBuilt("ModifyProductionAction::Execute"); }

std::string ModifyProductionAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Amount: {2}, Source: {3})", Amount, Source);
}
