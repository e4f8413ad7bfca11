/*
 * Gathers requests for new trade routes behind one flag in the game state. However often the flag
 * was raised, the first run lowers it and pushes a single update of connections and routes.
 */
#include "logic/turns/RunDeferredAction.h"

#include "logic/model/GameState.h"
#include "logic/rules/city/UpdateCityConnectionsAction.h"
#include "logic/rules/city/UpdateRoutesAction.h"

bool RunDeferredAction::IsValid(const GameState& gameState) const { return gameState.HasFlaggedNeedForUpdateRoutes; }

void RunDeferredAction::Execute(GameState& gameState)
{
    debugDidExecute = true;
    // Reads and lowers the flag in one step, before anything is pushed, so a second run finds
    // nothing to do.
    if (!std::exchange(gameState.HasFlaggedNeedForUpdateRoutes, false)) return;
    Log::Spam("[RunDeferredAction] Deferred updateRoutes executed");
    PushAction<UpdateCityConnectionsAction>(gameState, PlayerId, std::vector<uint8_t>{PlayerId});
    PushAction<UpdateRoutesAction>(gameState, PlayerId);
}

std::string RunDeferredAction::ToString() const
{
    return Text("{0} - has Executed:{2}, (PlayerId: {1})", debugDidExecute ? "true" : "false");
}
