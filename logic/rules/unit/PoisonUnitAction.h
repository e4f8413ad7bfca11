/*
 * Describes a poisoning as an action with two tiles, Origin and Target. Both are listed among the
 * action's fields after those of ActionBase, and Target must hold the victim.
 */
#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// The unit on a tile is poisoned.
class PoisonUnitAction : public Action<ActionType::Poison> {
public:
    WorldCoordinates Origin;
    WorldCoordinates Target;

    PoisonUnitAction() = default;
    PoisonUnitAction(uint8_t playerId, WorldCoordinates origin, WorldCoordinates target)
        : Action(playerId), Origin(origin), Target(target)
    {}

    FIELDS_OF_DERIVED(PoisonUnitAction, ActionBase, Origin, Target)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
