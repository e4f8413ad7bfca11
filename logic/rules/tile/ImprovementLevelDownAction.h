/*
 * Declares the action that takes a number of levels off the improvement on one tile, for when what
 * supported it is gone.
 */
#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// An improvement loses levels and takes back what they gave.
class ImprovementLevelDownAction : public Action<ActionType::ImprovementLevelDown> {
public:
    WorldCoordinates Coordinates;
    uint16_t Amount = 0;

    ImprovementLevelDownAction() = default;
    ImprovementLevelDownAction(uint8_t playerId, WorldCoordinates coordinates, uint16_t amount)
        : Action(playerId), Coordinates(coordinates), Amount(amount)
    {}

    // A new field must join this list to get into the bytes; one left out is lost when the action
    // is stored.
    FIELDS_OF_DERIVED(ImprovementLevelDownAction, ActionBase, Coordinates, Amount)

    bool IsValid(const GameState& gameState) const override;
    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
