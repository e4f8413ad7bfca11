/*
 * Validate and Execute throw NotBuilt; the text form shows the player and the Coordinates of the
 * tile.
 */
#include "logic/engine/HideCommand.h"

#include "logic/NotBuilt.h"

CommandError HideCommand::Validate(const GameState&) const { throw NotBuilt("HideCommand::IsValid"); }

void HideCommand::Execute(GameState&) const { throw NotBuilt("HideCommand::Execute"); }

std::string HideCommand::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates {2})", Coordinates); }
