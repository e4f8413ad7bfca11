#include "logic/rules/tile/BreakIceAction.h"

#include "logic/NotBuilt.h"

void BreakIceAction::Execute(GameState&) { throw NotBuilt("BreakIceAction::Execute"); }
