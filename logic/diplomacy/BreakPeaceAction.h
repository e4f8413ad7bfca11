#pragma once

#include "logic/engine/ActionBase.h"

/// A player breaks the peace with another. Units that stand in the other's land have to go.
class BreakPeaceAction : public Action<ActionType::BreakPeace> {
public:
    uint8_t OpponentId = 0;

    BreakPeaceAction() = default;
    BreakPeaceAction(uint8_t playerId, uint8_t opponentId) : Action(playerId), OpponentId(opponentId) {}

    FIELDS_OF_DERIVED(BreakPeaceAction, ActionBase, OpponentId)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
