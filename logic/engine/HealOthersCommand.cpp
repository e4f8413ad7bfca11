/*
 * Validate and Execute throw NotBuilt, so no unit gains health through this code.
 */
#include "logic/engine/HealOthersCommand.h"

#include "logic/NotBuilt.h"

CommandError HealOthersCommand::Validate(const GameState&) const { throw NotBuilt("HealOthersCommand::IsValid"); }

void HealOthersCommand::Execute(GameState&) const { throw NotBuilt("HealOthersCommand::Execute"); }
