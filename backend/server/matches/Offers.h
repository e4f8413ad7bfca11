#pragma once

class CommandBase;
struct GameState;

namespace Server {

/// Whether a player's screen could offer the command now. The logic accepts more than it offers: by itself it would let any unit
/// explode, and a spy be trained anywhere. What is in no list, such as a move, is left to the command's own check.
bool IsOffered(const GameState& state, const CommandBase& command);

} // namespace Server
