#include "logic/rules/unit/RevealAction.h"

#include "logic/NotBuilt.h"

void RevealAction::Execute(GameState&) { throw NotBuilt("RevealAction::Execute"); }
