#include "logic/rules/city/UpdateRoutesAction.h"

#include "logic/NotBuilt.h"

void UpdateRoutesAction::Execute(GameState&) { throw NotBuilt("UpdateRoutesAction::Execute"); }
