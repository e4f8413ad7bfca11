/*
 * Validate and Execute each throw NotBuilt, so neither yields a result.
 */
#include "logic/engine/RecoverCommand.h"

#include "logic/NotBuilt.h"

CommandError RecoverCommand::Validate(const GameState&) const { throw NotBuilt("RecoverCommand::IsValid"); }

void RecoverCommand::Execute(GameState&) const { throw NotBuilt("RecoverCommand::Execute"); }
