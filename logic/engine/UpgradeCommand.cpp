/*
 * Validate and Execute both throw NotBuilt before they touch the game state; only ToString
 * returns, with type and coordinates.
 */
#include "logic/engine/UpgradeCommand.h"

#include "logic/NotBuilt.h"

CommandError UpgradeCommand::Validate(const GameState&) const { throw NotBuilt("UpgradeCommand::IsValid"); }

void UpgradeCommand::Execute(GameState&) const { throw NotBuilt("UpgradeCommand::Execute"); }

std::string UpgradeCommand::ToString() const
{
    return Text("{0} (PlayerId: {1}, Type: {2}, Coordinates {3})", Type, Coordinates);
}
