/*
 * Validate and Execute throw NotBuilt; ToString passes only Type, which becomes {2} after Text's
 * own two values.
 */
#include "logic/engine/ResearchCommand.h"

#include "logic/NotBuilt.h"

CommandError ResearchCommand::Validate(const GameState&) const { throw NotBuilt("ResearchCommand::IsValid"); }

void ResearchCommand::Execute(GameState&) const { throw NotBuilt("ResearchCommand::Execute"); }

std::string ResearchCommand::ToString() const { return Text("{0} (PlayerId: {1}, Type: {2})", Type); }
