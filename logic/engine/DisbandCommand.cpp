/*
 * Neither the check nor the execution returns; both throw NotBuilt.
 */
#include "logic/engine/DisbandCommand.h"

#include "logic/NotBuilt.h"

CommandError DisbandCommand::Validate(const GameState&) const { throw NotBuilt("DisbandCommand::IsValid"); }

void DisbandCommand::Execute(GameState&) const { throw NotBuilt("DisbandCommand::Execute"); }
