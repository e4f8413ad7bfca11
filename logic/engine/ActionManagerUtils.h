#pragma once

struct GameState;

/// Runs waiting actions without a manager, for those who only want to know what comes of them.
namespace ActionManagerUtils {

/// Runs the top action. False when there is none, or when the current player owes a decision.
bool SimulateAction(GameState& gameState);
/// Runs them until there are none, or far too many. True when they came to an end.
bool PerformAllQueuedActions(GameState& gameState);

} // namespace ActionManagerUtils
