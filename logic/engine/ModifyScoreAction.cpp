/*
 * Execute throws NotBuilt, so no score changes here; only the text form returns.
 */
#include "logic/engine/ModifyScoreAction.h"

#include "logic/NotBuilt.h"

void ModifyScoreAction::Execute(GameState&) { throw NotBuilt("ModifyScoreAction::Execute"); }

std::string ModifyScoreAction::ToString() const { return Text("{0} (PlayerId: {1}, Amount: {2}, Source: {3})", Amount, Target); }
