/*
 * Validate and Execute throw NotBuilt. ToString uses the same format as ResignAction, so both
 * print the same fields in the same order.
 */
#include "logic/engine/ResignCommand.h"

#include "logic/NotBuilt.h"

CommandError ResignCommand::Validate(const GameState&) const { throw NotBuilt("ResignCommand::IsValid"); }

void ResignCommand::Execute(GameState&) const { throw NotBuilt("ResignCommand::Execute"); }

std::string ResignCommand::ToString() const
{
    return Text("{0} (PlayerId: {1}, ResignedPlayerId {2}, KickerPlayerId {3}, WasKicked {4})", ResignedPlayerId, KickerPlayerId,
                WasKicked);
}
