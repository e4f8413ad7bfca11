#pragma once

#include "logic/engine/ActionBase.h"

/// A player pays for an embassy in the capital of another.
class EstablishEmbassyAction : public Action<ActionType::EstablishEmbassy> {
public:
    uint8_t OpponentId = 0;

    EstablishEmbassyAction() = default;
    EstablishEmbassyAction(uint8_t playerId, uint8_t opponentId) : Action(playerId), OpponentId(opponentId) {}

    FIELDS_OF_DERIVED(EstablishEmbassyAction, ActionBase, OpponentId)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
