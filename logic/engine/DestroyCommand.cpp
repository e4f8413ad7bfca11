/*
 * Both steps of the command throw NotBuilt instead of returning normally.
 */
#include "logic/engine/DestroyCommand.h"

#include "logic/NotBuilt.h"

CommandError DestroyCommand::Validate(const GameState&) const { throw NotBuilt("DestroyCommand::IsValid"); }

void DestroyCommand::Execute(GameState&) const { throw NotBuilt("DestroyCommand::Execute"); }
