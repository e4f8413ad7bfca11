/*
 * Execute throws NotBuilt; the text form adds OpponentId after the player in place {2}.
 */
#include "logic/engine/EstablishEmbassyAction.h"

#include "logic/NotBuilt.h"

void EstablishEmbassyAction::Execute(GameState&) { throw NotBuilt("EstablishEmbassyAction::Execute"); }

std::string EstablishEmbassyAction::ToString() const { return Text("{0} (PlayerId: {1}, OpponentId: {2})", OpponentId); }
