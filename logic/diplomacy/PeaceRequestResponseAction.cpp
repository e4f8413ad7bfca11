/*
 * Writes an accepted peace into the state of the match; a refusal changes nothing.
 */
#include "logic/diplomacy/PeaceRequestResponseAction.h"

#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"

void PeaceRequestResponseAction::Execute(GameState& gameState)
{
    PlayerState* player = gameState.TryGetPlayer(PlayerId);
    PlayerState* sender = gameState.TryGetPlayer(SenderId);
    if (!Accepted || !player || !sender) return;
    // HasPeaceWith reads the record of one side only, so both must be written or the two would
    // disagree about the peace.
    PlayerDiplomacyExtensions::GetRelation(*player, SenderId).State = DiplomacyRelationState::Peace;
    PlayerDiplomacyExtensions::GetRelation(*sender, PlayerId).State = DiplomacyRelationState::Peace;
}

std::string PeaceRequestResponseAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, SenderId: {2} Accepted {3})", SenderId, Accepted);
}
