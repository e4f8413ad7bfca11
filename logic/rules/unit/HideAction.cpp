#include "logic/rules/unit/HideAction.h"

#include "logic/NotBuilt.h"

void HideAction::Execute(GameState&) { throw NotBuilt("HideAction::Execute"); }
