/*
 * Validate throws NotBuilt instead of returning a CommandError, and Execute throws likewise.
 */
#include "logic/engine/DisembarkCommand.h"

#include "logic/NotBuilt.h"

CommandError DisembarkCommand::Validate(const GameState&) const { throw NotBuilt("DisembarkCommand::IsValid"); }

void DisembarkCommand::Execute(GameState&) const { throw NotBuilt("DisembarkCommand::Execute"); }
