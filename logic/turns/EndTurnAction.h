#pragma once

#include "logic/engine/ActionBase.h"

/// The turn of a player is over, and the next living player begins.
class EndTurnAction : public Action<ActionType::EndTurn> {
public:
    using Action::Action;

    void Execute(GameState& gameState) override;
};
