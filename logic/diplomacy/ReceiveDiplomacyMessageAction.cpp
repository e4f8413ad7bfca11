/*
 * Takes one message out of a player's unread list and acts on its type. A peace request becomes a
 * pending trigger, which holds the actions of the current player back until
 * PeaceRequestResponseCommand answers it. News of an embassy needs no answer and is just removed.
 */
#include "logic/diplomacy/ReceiveDiplomacyMessageAction.h"

#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"

bool ReceiveDiplomacyMessageAction::IsValid(const GameState& gameState) const
{
    const PlayerState* player = gameState.TryGetPlayer(PlayerId);
    return player && PlayerDiplomacyExtensions::HasMessage(*player, MessageType, SenderId);
}

void ReceiveDiplomacyMessageAction::Execute(GameState& gameState)
{
    PlayerState* player = gameState.TryGetPlayer(PlayerId);
    // Removing the message first makes sure that it is handled once; if it is gone already, no
    // trigger is added.
    if (!player || !PlayerDiplomacyExtensions::TryRemoveMessage(*player, MessageType, SenderId)) return;
    if (MessageType == DiplomacyMessageType::PeaceRequest)
        gameState.AddPendingCommandTrigger(
            {.playerId = PlayerId, .opponentId = SenderId, .type = CommandTriggerType::PeaceRequest, .coordinates = {}});
    else if (MessageType != DiplomacyMessageType::EstablishEmbassy)
        throw DerevuvoException("Not implemented");
}

std::string ReceiveDiplomacyMessageAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, SenderId: {2}, MessageType {3})", SenderId, MessageType);
}
