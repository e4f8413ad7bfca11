/*
 * Says who builds what and where, and whether it has to be paid for. Execute looks all of this up
 * in the game state when it runs.
 */
#pragma once

#include "logic/data/ImprovementData.h"
#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// A player builds an improvement.
class BuildAction : public Action<ActionType::Build> {
public:
    ImprovementData::Type Type = ImprovementData::Type::None;
    WorldCoordinates Coordinates;
    // False makes the building free, as for one that is given away.
    bool DeductCost = false;

    BuildAction() = default;
    BuildAction(uint8_t playerId, ImprovementData::Type type, WorldCoordinates coordinates, bool deductCost)
        : Action(playerId), Type(type), Coordinates(coordinates), DeductCost(deductCost)
    {}

    // Type is written in 16 bits, so the value of a new improvement type has to fit in them.
    FIELDS_OF_DERIVED(BuildAction, ActionBase, Type | As<uint16_t>(), Coordinates, DeductCost)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
