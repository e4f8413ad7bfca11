#pragma once

#include "backend/server/Dispatcher.h"

/// How a tournament is played out. A pair gets a lobby without owner as soon as both are known, and its winner goes on.
namespace Server::Rounds {

/// Without id, people and times. Refuses a time limit that cannot be.
Lobby LobbyFor(const std::string& name, const ExternalGameSettings& settings);

/// Seats and seeds those who have confirmed. With fewer than two it is cancelled.
void Begin(Call& call, const Guid& tournament);
/// Within a change of the tournament. Its lobbies and running matches go.
void Cancel(Call& call, Cup& cup);

// ---- What becomes of a pair's game

void HearOfStart(Call& call, const GameContext& context);
void HearOfEnd(Call& call, const GameContext& context, const Guid& winner);
/// Somebody has declined or left, and the lobby is gone.
void Forfeit(Call& call, const GameContext& context, const Guid& loser);

/// Starts or decides the lobbies whose time has come.
void DoWhatIsDue(Service& service, Dispatcher& dispatcher, DateTime now);
/// Those whose time came while the server was away get all of it again.
void RenewMissedLobbies(Store& store, DateTime now);

} // namespace Server::Rounds
