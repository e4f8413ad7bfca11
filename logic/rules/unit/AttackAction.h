#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// One hit: the unit on a tile loses health, and perhaps its life. It need not come from a unit.
class AttackAction : public Action<ActionType::Attack> {
public:
    NESTED_ENUMERATION(AnimationType, int32_t, None = 0, Normal = 1, Splash = 2, Passive = 3);

    int32_t Damage = 0;
    WorldCoordinates Origin;
    WorldCoordinates Target;
    AnimationType Animation = AnimationType::None;
    bool ShouldMoveToTarget = false; // for the eye only; the walk is a MoveAction
    uint16_t Delay = 0;              // milliseconds

    AttackAction() = default;
    AttackAction(uint8_t playerId, WorldCoordinates origin, WorldCoordinates target, int32_t damage, bool shouldMoveToTarget,
                 AnimationType animation, uint16_t delay)
        : Action(playerId), Damage(damage), Origin(origin), Target(target), Animation(animation),
          ShouldMoveToTarget(shouldMoveToTarget), Delay(delay)
    {}

    FIELDS_OF_DERIVED(AttackAction, ActionBase, Damage, Origin, Target, Animation | As<uint16_t>(), ShouldMoveToTarget, Delay)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
