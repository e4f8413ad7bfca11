/*
 * Validate and Execute both throw NotBuilt; the text from Validate says IsValid.
 */
#include "logic/engine/PeaceTreatyCommand.h"

#include "logic/NotBuilt.h"

CommandError PeaceTreatyCommand::Validate(const GameState&) const { throw NotBuilt("PeaceTreatyCommand::IsValid"); }

void PeaceTreatyCommand::Execute(GameState&) const { throw NotBuilt("PeaceTreatyCommand::Execute"); }
