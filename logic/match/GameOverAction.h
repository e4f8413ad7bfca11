#pragma once

#include "logic/engine/ActionBase.h"

/// Somebody has won. The match goes into its final turn, in which the players may still look around.
class GameOverAction : public Action<ActionType::GameOver> {
public:
    uint8_t WinningPlayerId = 0;

    GameOverAction() = default;
    GameOverAction(uint8_t playerId, uint8_t winningPlayerId) : Action(playerId), WinningPlayerId(winningPlayerId) {}

    /// Ends the match if it is decided. An old one in which time is up and nobody has a point goes on until somebody has.
    static void PushIfDecided(GameState& gameState, uint8_t playerId);

    FIELDS_OF_DERIVED(GameOverAction, ActionBase, WinningPlayerId)

    bool IsValid(const GameState& gameState) const override;
    void Execute(GameState& gameState) override;
};
