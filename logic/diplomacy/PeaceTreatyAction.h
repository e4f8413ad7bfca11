#pragma once

#include "logic/engine/ActionBase.h"

/// A player asks another for peace. The other reads it at the start of its turn.
class PeaceTreatyAction : public Action<ActionType::PeaceTreaty> {
public:
    uint8_t OpponentId = 0;

    PeaceTreatyAction() = default;
    PeaceTreatyAction(uint8_t playerId, uint8_t opponentId) : Action(playerId), OpponentId(opponentId) {}

    FIELDS_OF_DERIVED(PeaceTreatyAction, ActionBase, OpponentId)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
