/*
 * Validate and Execute throw NotBuilt; ToString passes Type and Coordinates for {2} and {3}, after
 * Text's own two.
 */
#include "logic/engine/TrainCommand.h"

#include "logic/NotBuilt.h"

CommandError TrainCommand::Validate(const GameState&) const { throw NotBuilt("TrainCommand::IsValid"); }

void TrainCommand::Execute(GameState&) const { throw NotBuilt("TrainCommand::Execute"); }

std::string TrainCommand::ToString() const { return Text("{0} (PlayerId: {1}, Type: {2}, Coordinates {3})", Type, Coordinates); }
