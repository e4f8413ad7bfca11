/*
 * Execute throws NotBuilt without touching the game state, while ToString returns a text with the
 * target player.
 */
#include "logic/engine/WipePlayerAction.h"

#include "logic/NotBuilt.h"

void WipePlayerAction::Execute(GameState&) { throw NotBuilt("WipePlayerAction::Execute"); }

std::string WipePlayerAction::ToString() const { return Text("{0} (PlayerId: {1}, TargetPlayerId: {2})", TargetPlayerId); }
