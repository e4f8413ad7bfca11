/*
 * Validate and Execute each throw NotBuilt, so neither yields a result.
 */
#include "logic/engine/StayCommand.h"

#include "logic/NotBuilt.h"

CommandError StayCommand::Validate(const GameState&) const { throw NotBuilt("StayCommand::IsValid"); }

void StayCommand::Execute(GameState&) const { throw NotBuilt("StayCommand::Execute"); }
