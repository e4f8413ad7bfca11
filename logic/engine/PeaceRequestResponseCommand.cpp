/*
 * Validate and Execute throw NotBuilt, so an answer to a peace request changes nothing in the
 * state here.
 */
#include "logic/engine/PeaceRequestResponseCommand.h"

#include "logic/NotBuilt.h"

CommandError PeaceRequestResponseCommand::Validate(const GameState&) const
{
    throw NotBuilt("PeaceRequestResponseCommand::IsValid");
}

void PeaceRequestResponseCommand::Execute(GameState&) const { throw NotBuilt("PeaceRequestResponseCommand::Execute"); }
