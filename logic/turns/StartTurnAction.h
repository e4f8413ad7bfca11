#pragma once

#include "logic/engine/ActionBase.h"

/// A player's turn begins: income is paid, cities and improvements grow, messages arrive.
class StartTurnAction : public Action<ActionType::StartTurn> {
public:
    static constexpr int32_t START_TURN_DELAY = 500; // milliseconds that the client waits

    using Action::Action;

    void Execute(GameState& gameState) override;
};
