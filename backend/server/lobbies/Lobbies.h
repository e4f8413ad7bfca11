#pragma once

#include "backend/server/Dispatcher.h"

/// Where players come together before a match. The match takes the lobby's id, and the lobby is gone then.
namespace Server::Lobbies {

LobbyGameViewModel Create(Call& call, const CreateLobbyBindingModel& request);
LobbyGameViewModel Get(Call& call, const Guid& id);
GetLobbyInvitationsViewModel List(Call& call);
void Subscribe(Call& call, const SubscribeToLobbyBindingModel& request);

LobbyGameViewModel Respond(Call& call, const RespondToLobbyInvitation& request);
void ChangeTribe(Call& call, const ChangeTribeInLobbyModel& request);
void Leave(Call& call, const Guid& id);

void ModifyPlayers(Call& call, const ModifyPlayersInLobbyBindingModel& request);
void UpdateSettings(Call& call, const UpdateLobbySettingsBindingModel& request);
LobbyGameViewModel ActivateLink(Call& call, const Guid& id);
void Delete(Call& call, const Guid& id);
LobbyGameViewModel Start(Call& call, const Guid& id);

// ---- For the server itself

/// Without participators, and not yet in the store.
Lobby New(Call& call, int32_t version);
/// Those who do not take part yet. Checks the lobby and tells everybody.
LobbyGameViewModel Invite(Call& call, Lobby& lobby, const std::vector<Guid>& users, LobbyUpdatedReason reason);
/// Without a reason that clients show: the caller has more to tell.
void Dissolve(Call& call, const Guid& id);
void Remove(Call& call, Guid id, Guid user, LobbyUpdatedReason reason);
void LeaveAll(Call& call);
void Expire(Service& service, Dispatcher& dispatcher, DateTime now);

} // namespace Server::Lobbies
