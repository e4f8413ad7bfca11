/*
 * Validate and Execute each throw NotBuilt, so neither yields a result.
 */
#include "logic/engine/PromoteCommand.h"

#include "logic/NotBuilt.h"

CommandError PromoteCommand::Validate(const GameState&) const { throw NotBuilt("PromoteCommand::IsValid"); }

void PromoteCommand::Execute(GameState&) const { throw NotBuilt("PromoteCommand::Execute"); }
