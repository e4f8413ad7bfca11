/*
 * Validate and Execute throw NotBuilt, so the match state is left as it was.
 */
#include "logic/engine/EndMatchCommand.h"

#include "logic/NotBuilt.h"

CommandError EndMatchCommand::Validate(const GameState&) const { throw NotBuilt("EndMatchCommand::IsValid"); }

void EndMatchCommand::Execute(GameState&) const { throw NotBuilt("EndMatchCommand::Execute"); }
