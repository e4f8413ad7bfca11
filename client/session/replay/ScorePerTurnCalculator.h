#pragma once

#include "base/Guid.h"
#include "base/Task.h"

#include <span>
#include <vector>

struct GameState;
struct PlayerState;

/// What a player's score was at the end of each own turn of a finished match, found by running the match again without showing it.
/// A table goes by the number of the turn, and has 0 where the player ended none. An empty one means that nothing is known.
namespace ScorePerTurnCalculator {

/// Of the first player of a match that the server keeps. A worker does the running.
Task<std::vector<int32_t>> GetScoresPerTurnForGameId(Guid gameId);
/// Throws when the bytes hold no match, and what the match throws.
std::vector<int32_t> GenerateScorePerTurnLookupTable(std::span<const uint8_t> initialStateData, const GameState& finalState,
                                                     const PlayerState& player);

} // namespace ScorePerTurnCalculator
