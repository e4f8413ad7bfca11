/*
 * Describes a training order by the type of unit and the tile where it is to appear; its cost is
 * looked up in the game data when needed.
 */
#pragma once

#include "logic/data/UnitData.h"
#include "logic/engine/CommandBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// Trains a unit, mostly in a city.
class TrainCommand : public Command<CommandType::Train> {
public:
    UnitData::Type Type = UnitData::Type::None;
    WorldCoordinates Coordinates;

    TrainCommand() = default;
    TrainCommand(uint8_t playerId, UnitData::Type type, WorldCoordinates coordinates)
        : Command(playerId), Type(type), Coordinates(coordinates)
    {}

    // The type goes through 16 bits, so a new unit type needs a value that fits.
    FIELDS_OF_DERIVED(TrainCommand, CommandBase, Type | As<uint16_t>(), Coordinates)

    bool ShouldAskForConfirmation() const override { return true; }
    void Execute(GameState& gameState) const override;
    std::string ToString() const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
