#pragma once

#include "logic/engine/ActionBase.h"

/// A player has lost its last city: its units leave the map, and its embassies close.
class WipePlayerAction : public Action<ActionType::WipePlayer> {
public:
    uint8_t TargetPlayerId = 0;

    WipePlayerAction() = default;
    WipePlayerAction(uint8_t playerId, uint8_t targetPlayerId) : Action(playerId), TargetPlayerId(targetPlayerId) {}

    FIELDS_OF_DERIVED(WipePlayerAction, ActionBase, TargetPlayerId)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
