/*
 * Runs waiting actions directly on a state, without a manager, its callbacks or queued commands.
 * Each step works like one of ActionManager, and it also stops while the current player owes a
 * decision.
 */
#include "logic/engine/ActionManagerUtils.h"

#include "logic/engine/ActionBase.h"
#include "logic/model/GameState.h"

namespace ActionManagerUtils {

bool SimulateAction(GameState& gameState)
{
    ActionList& actions = gameState.ActionStack;
    if (actions.empty() || gameState.TryGetPendingCommandTrigger(gameState.CurrentPlayer())) return false;
    const size_t top = actions.size() - 1;
    const std::shared_ptr<ActionBase> action = actions[top];
    const bool isValid = action->IsValid(gameState);
    Log::Spam("{0} {2,-24}\t: {1} ({3})", "ActionManager", *action, isValid ? "Simulating action" : "Sim Action is invalid", top);
    if (isValid) action->Execute(gameState);
    actions.erase(actions.begin() + static_cast<std::ptrdiff_t>(top)); // what it pushed lies above
    return true;
}

bool PerformAllQueuedActions(GameState& gameState)
{
    int32_t left = 1000;
    while (left >= 0 && SimulateAction(gameState)) --left;
    // True means that fewer than 1000 actions ran: 999 leave 1, while 1000 leave 0 and give false.
    // It does not prove the stack empty, as a pending decision ends the loop too.
    return left > 0;
}

} // namespace ActionManagerUtils
