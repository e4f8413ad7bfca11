/*
 * The check and the execution throw NotBuilt; the text form gives the player and the Coordinates
 * of the tile.
 */
#include "logic/engine/FreezeAreaCommand.h"

#include "logic/NotBuilt.h"

CommandError FreezeAreaCommand::Validate(const GameState&) const { throw NotBuilt("FreezeAreaCommand::IsValid"); }

void FreezeAreaCommand::Execute(GameState&) const { throw NotBuilt("FreezeAreaCommand::Execute"); }

std::string FreezeAreaCommand::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
