/*
 * Validating or executing this command throws NotBuilt, and the game state stays untouched.
 */
#include "logic/engine/DecomposeCommand.h"

#include "logic/NotBuilt.h"

CommandError DecomposeCommand::Validate(const GameState&) const { throw NotBuilt("DecomposeCommand::IsValid"); }

void DecomposeCommand::Execute(GameState&) const { throw NotBuilt("DecomposeCommand::Execute"); }
