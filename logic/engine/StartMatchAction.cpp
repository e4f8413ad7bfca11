/*
 * Execute throws NotBuilt and leaves the game state unchanged.
 */
#include "logic/engine/StartMatchAction.h"

#include "logic/NotBuilt.h"

void StartMatchAction::Execute(GameState&) { throw NotBuilt("StartMatchAction::Execute"); }
