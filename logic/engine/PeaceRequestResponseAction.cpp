/*
 * Execute throws NotBuilt; the text form gives SenderId and whether the request was Accepted after
 * the player.
 */
#include "logic/engine/PeaceRequestResponseAction.h"

#include "logic/NotBuilt.h"

void PeaceRequestResponseAction::Execute(GameState&) { throw NotBuilt("PeaceRequestResponseAction::Execute"); }

std::string PeaceRequestResponseAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, SenderId: {2} Accepted {3})", SenderId, Accepted);
}
