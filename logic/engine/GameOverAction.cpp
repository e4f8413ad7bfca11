/*
 * IsValid and Execute throw NotBuilt, so no verdict and no change result.
 */
#include "logic/engine/GameOverAction.h"

#include "logic/NotBuilt.h"

bool GameOverAction::IsValid(const GameState&) const { throw NotBuilt("GameOverAction::IsValid"); }

void GameOverAction::Execute(GameState&) { throw NotBuilt("GameOverAction::Execute"); }
