#include "logic/rules/unit/BoostOthersAction.h"

#include "logic/NotBuilt.h"

void BoostOthersAction::Execute(GameState&) { throw NotBuilt("BoostOthersAction::Execute"); }
