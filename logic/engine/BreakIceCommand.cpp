/*
 * Checking and running the command both throw NotBuilt, so IsValid throws too.
 */
#include "logic/engine/BreakIceCommand.h"

#include "logic/NotBuilt.h"

CommandError BreakIceCommand::Validate(const GameState&) const { throw NotBuilt("BreakIceCommand::IsValid"); }

void BreakIceCommand::Execute(GameState&) const { throw NotBuilt("BreakIceCommand::Execute"); }
