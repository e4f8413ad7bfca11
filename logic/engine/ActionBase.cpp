#include "logic/engine/ActionBase.h"

#include "logic/model/GameState.h"

void PushAction(GameState& gameState, std::shared_ptr<ActionBase> action) { gameState.ActionStack.push_back(std::move(action)); }
