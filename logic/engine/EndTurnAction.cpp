/*
 * Execute throws NotBuilt, and the turn stays where it was.
 */
#include "logic/engine/EndTurnAction.h"

#include "logic/NotBuilt.h"

void EndTurnAction::Execute(GameState&) { throw NotBuilt("EndTurnAction::Execute"); }
