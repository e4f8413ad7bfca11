#include "logic/rules/unit/BubbleAction.h"

#include "logic/NotBuilt.h"

void BubbleAction::Execute(GameState&) { throw NotBuilt("BubbleAction::Execute"); }
