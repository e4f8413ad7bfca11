#include "logic/rules/unit/ScoutMoveAction.h"

#include "logic/NotBuilt.h"

void ScoutMoveAction::Execute(GameState&) { throw NotBuilt("ScoutMoveAction::Execute"); }
