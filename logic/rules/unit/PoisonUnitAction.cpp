#include "logic/rules/unit/PoisonUnitAction.h"

#include "logic/NotBuilt.h"

void PoisonUnitAction::Execute(GameState&) { throw NotBuilt("PoisonUnitAction::Execute"); }

std::string PoisonUnitAction::ToString() const { return Text("{0} (PlayerId: {1}, Origin: {2}, Target: {3})", Origin, Target); }
