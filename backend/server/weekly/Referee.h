#pragma once

#include "logic/model/GameState.h"

/// An attempt is replayed, not believed.
namespace Server::Referee {

/// Runs the commands of the claimed match in the world, which has none yet; nothing else of that match is read. False unless
/// every one could have been given, by whichever seat, and they end the match. Whether the computer would have chosen its moves
/// cannot be told: what it thinks of others is not saved, so a match that was resumed goes another way.
bool Replay(GameState& world, const GameState& claimed);

} // namespace Server::Referee
