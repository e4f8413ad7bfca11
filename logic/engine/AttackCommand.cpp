/*
 * Names a unit, where it stands and its target; checking and running the attack both throw
 * NotBuilt.
 */
#include "logic/engine/AttackCommand.h"

#include "logic/NotBuilt.h"
#include "logic/model/UnitState.h"

AttackCommand::AttackCommand(uint8_t playerId, const UnitState& unit, WorldCoordinates target)
    : Command(playerId), UnitId(unit.id), Origin(unit.coordinates), Target(target)
{}

CommandError AttackCommand::Validate(const GameState&) const { throw NotBuilt("AttackCommand::IsValid"); }

void AttackCommand::Execute(GameState&) const { throw NotBuilt("AttackCommand::Execute"); }

// Text fills {0} and {1} itself, so UnitId is {2} and Target {4}.
std::string AttackCommand::ToString() const
{
    return Text("{0} (PlayerId: {1}, UnitId: {2}, Origin: {3}, Target {4})", UnitId, Origin, Target);
}
