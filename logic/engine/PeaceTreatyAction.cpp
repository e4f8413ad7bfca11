/*
 * Text fills {0} and {1} itself, so OpponentId lands in {2}; Execute throws NotBuilt.
 */
#include "logic/engine/PeaceTreatyAction.h"

#include "logic/NotBuilt.h"

void PeaceTreatyAction::Execute(GameState&) { throw NotBuilt("PeaceTreatyAction::Execute"); }

std::string PeaceTreatyAction::ToString() const { return Text("{0} (PlayerId: {1}, OpponentId: {2})", OpponentId); }
