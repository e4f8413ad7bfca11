/*
 * Builds a move from a unit and a target; checking and executing it throw NotBuilt.
 */
#include "logic/engine/MoveCommand.h"

#include "logic/NotBuilt.h"
#include "logic/model/UnitState.h"

// Start and id both come from the same unit, so they agree when the command is made.
MoveCommand::MoveCommand(uint8_t playerId, const UnitState& unit, WorldCoordinates target)
    : Command(playerId), From(unit.coordinates), To(target), UnitId(unit.id)
{}

CommandError MoveCommand::Validate(const GameState&) const { throw NotBuilt("MoveCommand::IsValid"); }

void MoveCommand::Execute(GameState&) const { throw NotBuilt("MoveCommand::Execute"); }

std::string MoveCommand::ToString() const
{
    return Text("{0} (PlayerId: {1}, UnitId: {2}, From: {3}, To {4})", UnitId, From, To);
}
