/*
 * Describes a move by its start, its target and the unit's id, but not by the path between them.
 */
#pragma once

#include "logic/engine/CommandBase.h"
#include "logic/model/map/WorldCoordinates.h"

struct UnitState;

/// Moves a unit to another tile.
class MoveCommand : public Command<CommandType::Move> {
public:
    WorldCoordinates From;
    WorldCoordinates To;
    // Validate compares it with the unit on From, and Execute finds the unit by it.
    uint32_t UnitId = 0;

    MoveCommand() = default;
    MoveCommand(uint8_t playerId, const UnitState& unit, WorldCoordinates target);

    FIELDS_OF_DERIVED(MoveCommand, CommandBase, From, To, UnitId)

    void Execute(GameState& gameState) const override;
    std::string ToString() const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
