#pragma once

#include "logic/engine/ActionBase.h"

/// Somebody has won. The match goes into its final turn, in which the players may still look around.
class GameOverAction : public Action<ActionType::GameOver> {
public:
    uint8_t WinningPlayerId = 0;

    GameOverAction() = default;
    GameOverAction(uint8_t playerId, uint8_t winningPlayerId) : Action(playerId), WinningPlayerId(winningPlayerId) {}

    FIELDS_OF_DERIVED(GameOverAction, ActionBase, WinningPlayerId)

    bool IsValid(const GameState& gameState) const override;
    void Execute(GameState& gameState) override;
};
