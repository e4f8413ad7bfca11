#include "logic/rules/unit/DisbandUnitAction.h"

#include "logic/NotBuilt.h"

void DisbandUnitAction::Execute(GameState&) { throw NotBuilt("DisbandUnitAction::Execute"); }
