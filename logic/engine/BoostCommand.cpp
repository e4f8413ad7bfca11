/*
 * Checking and running a boost both throw NotBuilt; only the log line, with Coordinates as {2},
 * gives a result.
 */
#include "logic/engine/BoostCommand.h"

#include "logic/NotBuilt.h"

CommandError BoostCommand::Validate(const GameState&) const { throw NotBuilt("BoostCommand::IsValid"); }

void BoostCommand::Execute(GameState&) const { throw NotBuilt("BoostCommand::Execute"); }

std::string BoostCommand::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
