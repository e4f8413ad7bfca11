/*
 * Declares the action that undoes an embassy, with a check of its own before it runs.
 */
#pragma once

#include "logic/engine/ActionBase.h"

/// A player's embassy in the capital of another is closed.
class DestroyEmbassyAction : public Action<ActionType::DestroyEmbassy> {
public:
    // The host; PlayerId of the base is the one whose embassy goes.
    uint8_t OpponentId = 0;

    DestroyEmbassyAction() = default;
    DestroyEmbassyAction(uint8_t playerId, uint8_t opponentId) : Action(playerId), OpponentId(opponentId) {}

    FIELDS_OF_DERIVED(DestroyEmbassyAction, ActionBase, OpponentId)

    bool IsValid(const GameState& gameState) const override;
    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
