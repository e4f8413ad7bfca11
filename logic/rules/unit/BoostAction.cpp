#include "logic/rules/unit/BoostAction.h"

#include "logic/NotBuilt.h"

void BoostAction::Execute(GameState&) { throw NotBuilt("BoostAction::Execute"); }
