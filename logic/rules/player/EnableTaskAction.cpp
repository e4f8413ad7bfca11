/*
 * Adds a task the player does not have yet, enables it, and then checks whether it is already
 * fulfilled.
 */
#include "logic/rules/player/EnableTaskAction.h"

#include "logic/model/GameState.h"

void EnableTaskAction::Execute(GameState& gameState)
{
    PlayerState* player = gameState.TryGetPlayer(PlayerId);
    if (!player || GameState::TryGetTask(*player, Type)) return;
    TaskBase& task = *player->tasks.emplace_back(TaskBase::GetTask(Type));
    task.EnableTask();
    gameState.CheckTask(*player, task);
}
