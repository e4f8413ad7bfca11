/*
 * Sends a player's actions in a game and in matchmaking to the backend, one entry of Operations
 * per method. These are ordinary functions and not coroutines: each hands its argument to Call and
 * returns the pending answer at once, so the server's verdict is seen only by whoever awaits the
 * result. The model is a parameter that ends with the method, so whatever Call needs later it must
 * have taken before it returns.
 */
#include "backend/client/operations/Calls.h"

PendingResponse<ResponseViewModel> BackendAdapter::SendCommand(SendCommandBindingModel model)
{
    // Names the game only; the command itself stays out of the log.
    LogDebug("Sending command {0}", model.GameId);
    return Call(Operations::SendCommand, model);
}

PendingResponse<ResponseViewModel> BackendAdapter::PickTribe(PickTribeBindingModel model)
{
    LogDebug("Picking tribe. GameId: {0}, TribeType: {1}", model.GameId, model.TribeType);
    return Call(Operations::PickTribe, model);
}

PendingResponse<ResponseViewModel> BackendAdapter::StartGame(StartGameBindingModel model)
{
    LogDebug("Starting game. GameId: {0}", model.GameId);
    return Call(Operations::StartGame, model);
}

PendingResponse<ResponseViewModel> BackendAdapter::RespondToInvitation(RespondToInvitationBindingModel model)
{
    LogDebug("Responding to game invitation: {0} (accepted = {1})", model.GameId, model.Accepted);
    return Call(Operations::RespondToInvitation, model);
}

PendingResponse<ResponseViewModel> BackendAdapter::SkipTurn(SkipTurnBindingModel model)
{
    return Call(Operations::SkipTurn, model);
}

PendingResponse<ResponseViewModel> BackendAdapter::Resign(ResignBindingModel model) { return Call(Operations::Resign, model); }

PendingResponse<ResponseViewModel> BackendAdapter::Kick(KickBindingModel model) { return Call(Operations::Kick, model); }

PendingResponse<ResponseViewModel> BackendAdapter::RemindPlayer(RemindPlayerBindingModel model)
{
    return Call(Operations::RemindPlayer, model);
}

PendingResponse<ResponseViewModel> BackendAdapter::SetParticipationDone(SetParticipationDoneBindingModel model)
{
    return Call(Operations::SetParticipationDone, model);
}

PendingResponse<ResponseViewModel> BackendAdapter::SetParticipationFailedParse(SetParticipationHasFailedParseBindingModel model)
{
    return Call(Operations::SetParticipationFailedParse, model);
}

// The 64-bit id is the whole argument, with no binding model around it.
PendingResponse<ResponseViewModel> BackendAdapter::LeaveMatchmakingGame(int64_t matchmakingGameId)
{
    return Call(Operations::LeaveMatchmakingGame, matchmakingGameId);
}

// Sends no argument, so the caller cannot pick games here; LeaveMatchmakingGame is the one for a
// single game.
PendingResponse<ResponseViewModel> BackendAdapter::LeaveAllMatchmakingGames()
{
    return Call(Operations::LeaveAllMatchmakingGames);
}
