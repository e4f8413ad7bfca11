#pragma once

#include "logic/engine/ActionBase.h"

/// Does once at the end of a command what its actions only asked for: finding the trade routes anew.
class RunDeferredAction : public Action<ActionType::RunDeferred> {
public:
    // Not in the bytes.
    bool debugDidExecute = false;

    using Action::Action;

    bool IsValid(const GameState& gameState) const override;
    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
