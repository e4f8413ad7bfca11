/*
 * Running the action throws NotBuilt; its log line shows OpponentId as {2}.
 */
#include "logic/engine/BreakPeaceAction.h"

#include "logic/NotBuilt.h"

void BreakPeaceAction::Execute(GameState&) { throw NotBuilt("BreakPeaceAction::Execute"); }

std::string BreakPeaceAction::ToString() const { return Text("{0} (PlayerId: {1}, OpponentId: {2})", OpponentId); }
