/*
 * Checking and running a build both throw NotBuilt; the log line shows Type as {2} and Coordinates
 * as {3}.
 */
#include "logic/engine/BuildCommand.h"

#include "logic/NotBuilt.h"

CommandError BuildCommand::Validate(const GameState&) const { throw NotBuilt("BuildCommand::IsValid"); }

void BuildCommand::Execute(GameState&) const { throw NotBuilt("BuildCommand::Execute"); }

std::string BuildCommand::ToString() const { return Text("{0} (PlayerId: {1}, Type: {2}, Coordinates: {3})", Type, Coordinates); }
