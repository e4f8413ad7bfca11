/*
 * Execute throws NotBuilt; ToString passes three values for {2} to {4}, after Text's own two.
 */
#include "logic/engine/ResignAction.h"

#include "logic/NotBuilt.h"

void ResignAction::Execute(GameState&) { throw NotBuilt("ResignAction::Execute"); }

std::string ResignAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, ResignedPlayerId {2}, KickerPlayerId {3}, WasKicked {4})", ResignedPlayerId, KickerPlayerId,
                WasKicked);
}
