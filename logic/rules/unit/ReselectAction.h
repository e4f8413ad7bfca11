#pragma once

#include "logic/engine/ActionBase.h"

/// Tells the client to select a unit again. Changes nothing.
class ReselectAction : public Action<ActionType::Reselect> {
public:
    uint32_t UnitId = 0;

    ReselectAction() = default;
    ReselectAction(uint8_t playerId, uint32_t unitId) : Action(playerId), UnitId(unitId) {}

    FIELDS_OF_DERIVED(ReselectAction, ActionBase, UnitId)

    std::string ToString() const override;
};
