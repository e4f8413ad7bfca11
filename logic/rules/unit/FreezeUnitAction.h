#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// The unit on a tile is hit and frozen.
class FreezeUnitAction : public Action<ActionType::FreezeUnit> {
public:
    int32_t Damage = 0;
    WorldCoordinates Origin; // NULL_COORDINATES for a frost without a hit
    WorldCoordinates Target;

    FreezeUnitAction() = default;
    FreezeUnitAction(uint8_t playerId, WorldCoordinates origin, WorldCoordinates target, int32_t damage)
        : Action(playerId), Damage(damage), Origin(origin), Target(target)
    {}

    FIELDS_OF_DERIVED(FreezeUnitAction, ActionBase, Damage, Origin, Target)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
