#include "logic/rules/unit/HealOthersAction.h"

#include "logic/NotBuilt.h"

void HealOthersAction::Execute(GameState&) { throw NotBuilt("HealOthersAction::Execute"); }
