/*
 * Checking and running the command both throw NotBuilt before the state is read.
 */
#include "logic/engine/BreakPeaceCommand.h"

#include "logic/NotBuilt.h"

CommandError BreakPeaceCommand::Validate(const GameState&) const { throw NotBuilt("BreakPeaceCommand::IsValid"); }

void BreakPeaceCommand::Execute(GameState&) const { throw NotBuilt("BreakPeaceCommand::Execute"); }
