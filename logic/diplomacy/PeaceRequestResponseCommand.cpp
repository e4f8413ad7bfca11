/*
 * Takes the answer to a peace request, which is allowed only while the current player has that
 * request pending. Execution clears the pending request and pushes the actions that carry the
 * answer out.
 */
#include "logic/diplomacy/PeaceRequestResponseCommand.h"

#include "logic/diplomacy/PeaceRequestResponseAction.h"
#include "logic/model/GameState.h"
#include "logic/rules/city/UpdateCityConnectionsAction.h"
#include "logic/rules/city/UpdateRoutesAction.h"

CommandError PeaceRequestResponseCommand::Validate(const GameState& gameState) const
{
    if (gameState.CurrentPlayer() != PlayerId) return VALIDATION_ERROR_PLAYER_MISMATCH;
    // Peace is made with the one who asked, and with nobody else.
    const CommandTrigger* trigger = gameState.TryGetPendingCommandTrigger(PlayerId, CommandTriggerType::PeaceRequest);
    if (!trigger || trigger->opponentId != OpponentId) return VALIDATION_ERROR_MISSING_COMMAND_TRIGGER;
    return {};
}

void PeaceRequestResponseCommand::Execute(GameState& gameState) const
{
    // A pending trigger of the current player holds all actions back, so it has to go before those
    // pushed below can run.
    gameState.PopPendingCommandTrigger(PlayerId, CommandTriggerType::PeaceRequest);
    if (Accepted) {
        // The stack runs from the top: the response pushed last sets the peace first, then come
        // the routes and finally the city connections.
        PushAction<UpdateCityConnectionsAction>(gameState, PlayerId, std::vector{PlayerId, OpponentId});
        PushAction<UpdateRoutesAction>(gameState, PlayerId);
        PushAction<UpdateRoutesAction>(gameState, OpponentId);
    }
    PushAction<PeaceRequestResponseAction>(gameState, PlayerId, OpponentId, Accepted);
}
