#include "logic/engine/ActionBase.h"

#include "logic/model/GameState.h"

void PushAction(GameState& gameState, std::shared_ptr<ActionBase> action)
{
    // They are saved with a count of 16 bits. A broken match could fill the memory with them.
    if (gameState.ActionStack.size() >= std::numeric_limits<uint16_t>::max())
        throw DerevuvoException("More actions wait than a match can hold");
    gameState.ActionStack.push_back(std::move(action));
}
