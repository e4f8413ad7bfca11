#pragma once

#include "backend/records/Lobby.h"
#include "base/Task.h"

#include <functional>

struct PlayerData;

/// What can be done in a lobby. It is seen at once, in the list and in the lobby's popup if that is open, and taken back if the
/// server refuses. Each keeps its own lobby through every question and wait.
namespace LobbyActions {

/// With the changes of its seats that the server has yet to answer. Each counts once, also if its push has come already.
LobbyGameViewModel Presented(LobbyGameViewModel lobby);

void InviteFriend(const Guid& lobbyId, const PlayerData& player);
/// Nothing when the lobby is full.
void InviteBot(const Guid& lobbyId, int32_t difficulty);
void RemovePlayer(const Guid& lobbyId, const Guid& userId);
void RemoveBot(const Guid& lobbyId, int32_t difficulty);

/// By way of the choice of a tribe; also for one who was not invited.
void Accept(const LobbyGameViewModel& lobby);
/// Asks first where that loses a tournament.
void Decline(const LobbyGameViewModel& lobby);
void AskToLeave(const LobbyGameViewModel& lobby);
/// It asks first while somebody has not answered.
void Start(const LobbyGameViewModel& lobby);

/// For what a popup asks about a lobby in which the player has a seat (PopupBase::StillAsked).
std::function<bool()> WhileOpen(const Guid& lobbyId);
/// For when pushes may have been missed.
void FetchAgain(const Guid& lobbyId);

} // namespace LobbyActions
