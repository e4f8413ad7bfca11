#pragma once

#include "logic/engine/ActionBase.h"

/// Marks that nothing of a defeated player is left. Changes nothing.
class WipePlayerEndAction : public Action<ActionType::WipePlayerEnd> {
public:
    uint8_t TargetPlayerId = 0;

    WipePlayerEndAction() = default;
    WipePlayerEndAction(uint8_t playerId, uint8_t targetPlayerId) : Action(playerId), TargetPlayerId(targetPlayerId) {}

    FIELDS_OF_DERIVED(WipePlayerEndAction, ActionBase, TargetPlayerId)

    std::string ToString() const override;
};
