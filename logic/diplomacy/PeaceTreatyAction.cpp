/*
 * Delivers a request for peace as a message to the opponent, without touching any relation; an
 * opponent that does not exist gets none.
 */
#include "logic/diplomacy/PeaceTreatyAction.h"

#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"

void PeaceTreatyAction::Execute(GameState& gameState)
{
    if (PlayerState* opponent = gameState.TryGetPlayer(OpponentId))
        PlayerDiplomacyExtensions::SendMessage(*opponent, DiplomacyMessageType::PeaceRequest, PlayerId);
}

std::string PeaceTreatyAction::ToString() const { return Text("{0} (PlayerId: {1}, OpponentId: {2})", OpponentId); }
