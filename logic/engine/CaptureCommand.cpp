/*
 * Checking and running a capture both throw NotBuilt; the log line shows UnitId as {2} and
 * Coordinates as {3}.
 */
#include "logic/engine/CaptureCommand.h"

#include "logic/NotBuilt.h"

CommandError CaptureCommand::Validate(const GameState&) const { throw NotBuilt("CaptureCommand::IsValid"); }

void CaptureCommand::Execute(GameState&) const { throw NotBuilt("CaptureCommand::Execute"); }

std::string CaptureCommand::ToString() const
{
    return Text("{0} (PlayerId: {1}, UnitId: {2}, Coordinates: {3})", UnitId, Coordinates);
}
