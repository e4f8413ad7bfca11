/*
 * Validate and Execute both throw NotBuilt; the text from Validate says IsValid.
 */
#include "logic/engine/StartMatchCommand.h"

#include "logic/NotBuilt.h"

CommandError StartMatchCommand::Validate(const GameState&) const { throw NotBuilt("StartMatchCommand::IsValid"); }

void StartMatchCommand::Execute(GameState&) const { throw NotBuilt("StartMatchCommand::Execute"); }
