/*
 * Execute throws NotBuilt; ToString hands Amount to Text for the place {2}.
 */
#include "logic/engine/DecreaseScoreAction.h"

#include "logic/NotBuilt.h"

void DecreaseScoreAction::Execute(GameState&) { throw NotBuilt("DecreaseScoreAction::Execute"); }

std::string DecreaseScoreAction::ToString() const { return Text("{0} (PlayerId: {1}, Amount: {2})", Amount); }
