#include "logic/rules/unit/RecoverAction.h"

#include "logic/NotBuilt.h"

void RecoverAction::Execute(GameState&) { throw NotBuilt("RecoverAction::Execute"); }
