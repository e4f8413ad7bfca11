#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// A unit changes sides.
class ConvertAction : public Action<ActionType::Convert> {
public:
    WorldCoordinates Origin; // of the unit that converts
    WorldCoordinates Target; // of the unit that is converted

    // Not in the bytes.
    WorldCoordinates PreviousHomeTown;
    WorldCoordinates NewHomeTown;

    ConvertAction() = default;
    ConvertAction(uint8_t playerId, WorldCoordinates origin, WorldCoordinates target)
        : Action(playerId), Origin(origin), Target(target)
    {}

    FIELDS_OF_DERIVED(ConvertAction, ActionBase, Origin, Target)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
