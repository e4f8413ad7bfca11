#pragma once

#include "backend/server/Call.h"

namespace Server::Results {

/// How the ratings change, which are given from the first rank to the last. Each pair counts as one game.
std::vector<int32_t> RatingChanges(const std::vector<int32_t>& ratings);
/// The ranks of its players, still without ratings.
GameResultViewModel Of(const GameState& state);
/// Ends the match: ranks its players, and writes it into their accounts.
void Enter(Call& call, Match& match, const GameState& state);

} // namespace Server::Results
