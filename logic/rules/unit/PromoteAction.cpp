#include "logic/rules/unit/PromoteAction.h"

#include "logic/NotBuilt.h"

void PromoteAction::Execute(GameState&) { throw NotBuilt("PromoteAction::Execute"); }
