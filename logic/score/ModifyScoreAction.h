#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// Changes what a city or improvement itself is worth. The score of its owner follows by an action of its own.
class ModifyScoreAction : public Action<ActionType::ModifyScore> {
public:
    int16_t Amount = 0;
    WorldCoordinates Target;

    ModifyScoreAction() = default;
    ModifyScoreAction(uint8_t playerId, WorldCoordinates target, int16_t amount)
        : Action(playerId), Amount(amount), Target(target)
    {}

    FIELDS_OF_DERIVED(ModifyScoreAction, ActionBase, Amount, Target)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
