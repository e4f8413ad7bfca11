/*
 * Validate and Execute throw NotBuilt, while ToString describes the command by player and by its
 * tile's Coordinates.
 */
#include "logic/engine/ExplodeCommand.h"

#include "logic/NotBuilt.h"

CommandError ExplodeCommand::Validate(const GameState&) const { throw NotBuilt("ExplodeCommand::IsValid"); }

void ExplodeCommand::Execute(GameState&) const { throw NotBuilt("ExplodeCommand::Execute"); }

std::string ExplodeCommand::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
