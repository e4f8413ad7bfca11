/*
 * Validate and Execute throw NotBuilt with the method's name, so no embassy comes about here.
 */
#include "logic/engine/EstablishEmbassyCommand.h"

#include "logic/NotBuilt.h"

CommandError EstablishEmbassyCommand::Validate(const GameState&) const { throw NotBuilt("EstablishEmbassyCommand::IsValid"); }

void EstablishEmbassyCommand::Execute(GameState&) const { throw NotBuilt("EstablishEmbassyCommand::Execute"); }
