#include "logic/rules/unit/ExplodeUnitAction.h"

#include "logic/NotBuilt.h"

void ExplodeUnitAction::Execute(GameState&) { throw NotBuilt("ExplodeUnitAction::Execute"); }
