#pragma once

#include "logic/engine/ActionBase.h"

/// A request for peace is answered. If it is accepted, there is peace between the two.
class PeaceRequestResponseAction : public Action<ActionType::PeaceRequestResponse> {
public:
    uint8_t SenderId = 0;
    bool Accepted = false;

    PeaceRequestResponseAction() = default;
    PeaceRequestResponseAction(uint8_t playerId, uint8_t senderId, bool accepted)
        : Action(playerId), SenderId(senderId), Accepted(accepted)
    {}

    FIELDS_OF_DERIVED(PeaceRequestResponseAction, ActionBase, SenderId, Accepted)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
