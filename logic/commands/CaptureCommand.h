/*
 * Declares the order for a unit to take the city or village at the given coordinates.
 */
#pragma once

#include "logic/engine/CommandBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// A unit takes the city or village that it stands in.
class CaptureCommand : public Command<CommandType::Capture> {
public:
    // Looked up anew in Validate and in Execute, so the command holds no pointer that could
    // outlive the unit.
    uint32_t UnitId = 0;
    WorldCoordinates Coordinates;

    CaptureCommand() = default;
    CaptureCommand(uint8_t playerId, uint32_t unitId, WorldCoordinates coordinates)
        : Command(playerId), UnitId(unitId), Coordinates(coordinates)
    {}

    FIELDS_OF_DERIVED(CaptureCommand, CommandBase, UnitId, Coordinates)

    void Execute(GameState& gameState) const override;
    std::string ToString() const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
