/*
 * Puts the triggers that ResignCommand took out of the match back into its pending list, behind
 * those that have gathered there by then.
 */
#include "logic/match/ResignAction.h"

#include "logic/model/GameState.h"

void ResignAction::Execute(GameState& gameState)
{
    gameState.pendingCommandTriggers.insert(gameState.pendingCommandTriggers.end(), PendingCommandTriggers.begin(),
                                            PendingCommandTriggers.end());
}

std::string ResignAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, ResignedPlayerId {2}, KickerPlayerId {3}, WasKicked {4})", ResignedPlayerId, KickerPlayerId,
                WasKicked);
}
