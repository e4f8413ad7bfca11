#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// A unit walks along a path, and whatever waits at its end happens to it.
class MoveAction : public Action<ActionType::Move> {
public:
    /// Why the unit moves. A pushed unit may still move by itself.
    NESTED_ENUMERATION(MoveReason, uint8_t, Command = 0, Attack = 1, Push = 2);

    uint32_t UnitId = 0;
    std::vector<WorldCoordinates> Path; // from the destination back to the start
    bool ShouldAnimate = false;
    MoveReason Reason = MoveReason::Command;

    MoveAction() = default;
    MoveAction(uint8_t playerId, uint32_t unitId, std::vector<WorldCoordinates> path, MoveReason reason)
        : Action(playerId), UnitId(unitId), Path(std::move(path)), ShouldAnimate(reason != MoveReason::Attack), Reason(reason)
    {}
    MoveAction(uint8_t playerId, uint32_t unitId, std::vector<WorldCoordinates> path, bool shouldAnimate)
        : Action(playerId), UnitId(unitId), Path(std::move(path)), ShouldAnimate(shouldAnimate)
    {}

    FIELDS_OF_DERIVED(MoveAction, ActionBase, UnitId, Path | Counted<int32_t>(), ShouldAnimate, Reason)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
