/*
 * Runs a lobby from its creation through invitations, players, tribes and settings to the start of
 * its game. Creating, fetching, starting, answering an invitation and activating link invitations
 * bring back the lobby, while the other changes and the subscription bring back only a
 * BoolResponseViewModel. No lobby is remembered here, so a caller that needs the new state after
 * such a change has to fetch it or learn of it elsewhere. Log lines are written before the request
 * goes out and do not show that it worked.
 */
#include "backend/client/operations/Calls.h"

PendingResponse<LobbyGameViewModel> BackendAdapter::CreateLobby(CreateLobbyBindingModel model)
{
    LogDebug("Creating lobby");
    return Call(Operations::CreateLobby, model);
}

PendingResponse<BoolResponseViewModel> BackendAdapter::DeleteLobby(DeleteLobbyBindingModel model)
{
    LogDebug("Deleting lobby");
    return Call(Operations::DeleteLobby, model);
}

PendingResponse<BoolResponseViewModel> BackendAdapter::ModifyPlayersInLobby(ModifyPlayersInLobbyBindingModel model)
{
    LogDebug("Modify players in lobby");
    return Call(Operations::ModifyPlayersInLobby, model);
}

PendingResponse<BoolResponseViewModel> BackendAdapter::SubscribeToLobby(SubscribeToLobbyBindingModel model)
{
    LogDebug("Subscribed to lobby");
    return Call(Operations::SubscribeToLobby, model);
}

PendingResponse<LobbyGameViewModel> BackendAdapter::GetLobby(GetLobbyBindingModel model)
{
    LogDebug("Get lobby");
    return Call(Operations::GetLobby, model);
}

// The leading :: is needed: inside the class the plain name finds this method and not the model
// type, and the parameter would not compile.
PendingResponse<LobbyGameViewModel> BackendAdapter::RespondToLobbyInvitation(::RespondToLobbyInvitation model)
{
    LogDebug("Respond to invitation lobby");
    return Call(Operations::RespondToLobbyInvitation, model);
}

PendingResponse<LobbyGameViewModel> BackendAdapter::ActivateLobbyLinkInvitations(ActivateLobbyLinkInvitationsBindingModel model)
{
    LogDebug("Activate link lobby invitations");
    return Call(Operations::ActivateLobbyLinkInvitations, model);
}

PendingResponse<BoolResponseViewModel> BackendAdapter::ChangeTribeInLobby(ChangeTribeInLobbyModel model)
{
    LogDebug("Change tribe in lobby");
    return Call(Operations::ChangeTribeInLobby, model);
}

// The one call here without an argument; its answer has a type of its own and is not a lobby.
PendingResponse<GetLobbyInvitationsViewModel> BackendAdapter::GetLobbiesInvitations()
{
    LogDebug("Get lobby invitations");
    return Call(Operations::GetLobbiesInvitations);
}

PendingResponse<BoolResponseViewModel> BackendAdapter::UpdateLobbySettings(UpdateLobbySettingsBindingModel model)
{
    LogDebug("Update lobby");
    return Call(Operations::UpdateLobbySettings, model);
}

PendingResponse<LobbyGameViewModel> BackendAdapter::StartLobbyGame(StartLobbyBindingModel model)
{
    LogDebug("Start lobby");
    return Call(Operations::StartLobbyGame, model);
}

// Takes the bare lobby id, where DeleteLobby wants a model.
PendingResponse<BoolResponseViewModel> BackendAdapter::LeaveLobby(Guid lobbyId)
{
    LogDebug("Leave lobby");
    return Call(Operations::LeaveLobby, lobbyId);
}
