/*
 * Holds a player's order to build one type of improvement at one place; made without arguments,
 * its type is None.
 */
#pragma once

#include "logic/data/ImprovementData.h"
#include "logic/engine/CommandBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// Builds an improvement on a tile.
class BuildCommand : public Command<CommandType::Build> {
public:
    ImprovementData::Type Type = ImprovementData::Type::None;
    WorldCoordinates Coordinates;

    BuildCommand() = default;
    BuildCommand(uint8_t playerId, ImprovementData::Type type, WorldCoordinates coordinates)
        : Command(playerId), Type(type), Coordinates(coordinates)
    {}

    // The type goes through the field list as a uint16_t, so its values have to fit into 16 bits.
    FIELDS_OF_DERIVED(BuildCommand, CommandBase, Type | As<uint16_t>(), Coordinates)

    void Execute(GameState& gameState) const override;
    std::string ToString() const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
