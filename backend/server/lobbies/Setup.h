#pragma once

#include "backend/server/Call.h"

/// What a match may be set up with, and the seats that come of it. Lobbies, the matchmaking and the older way share this.
namespace Server::Setup {

/// Refuses what cannot be played.
void Check(const Lobby& lobby);
/// Tribe 0 is one that is drawn at the start.
void CheckTribe(const Lobby& lobby, int32_t tribe, int32_t skin);
int32_t MaxOpponents(int32_t version, int32_t mapWidth, MapPreset preset);
/// Of a slow match.
int32_t MinutesOf(int32_t timeLimit);
/// Makes the computer players among them the lobby's, and gives the people besides the caller.
std::vector<Guid> TakeBots(Call& call, Lobby& lobby, const std::optional<std::vector<PlayerBindingModel>>& players);

/// Those who take part in their order, then the computer players, then nature. Nobody has a tribe yet.
GameState Seat(const Lobby& lobby);
/// Puts a match with the lobby's id and participators into the store and into their lists.
Match& AddMatch(Call& call, const Lobby& lobby);
/// Nobody has touched it for too long.
bool HasExpired(int32_t timeLimit, DateTime touched, DateTime now);

} // namespace Server::Setup
