/*
 * Execute throws NotBuilt and leaves the game state unchanged.
 */
#include "logic/engine/StartTurnAction.h"

#include "logic/NotBuilt.h"

void StartTurnAction::Execute(GameState&) { throw NotBuilt("StartTurnAction::Execute"); }
