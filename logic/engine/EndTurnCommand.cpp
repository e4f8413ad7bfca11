/*
 * Validate and Execute throw NotBuilt; ToString needs no arguments of its own, as it adds no
 * field.
 */
#include "logic/engine/EndTurnCommand.h"

#include "logic/NotBuilt.h"

CommandError EndTurnCommand::Validate(const GameState&) const { throw NotBuilt("EndTurnCommand::IsValid"); }

void EndTurnCommand::Execute(GameState&) const { throw NotBuilt("EndTurnCommand::Execute"); }

std::string EndTurnCommand::ToString() const { return Text("{0} (PlayerId: {1})"); }
