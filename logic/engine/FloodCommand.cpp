/*
 * Validate and Execute throw NotBuilt, while ToString names the player and the Coordinates of the
 * tile.
 */
#include "logic/engine/FloodCommand.h"

#include "logic/NotBuilt.h"

CommandError FloodCommand::Validate(const GameState&) const { throw NotBuilt("FloodCommand::IsValid"); }

void FloodCommand::Execute(GameState&) const { throw NotBuilt("FloodCommand::Execute"); }

std::string FloodCommand::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
