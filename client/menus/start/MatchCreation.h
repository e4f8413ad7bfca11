#pragma once

#include "base/Task.h"

#include <functional>

class GameManager;

/// Lowers the curtain, and then makes the match of the preliminary settings in that way. When it cannot be made, the player has been
/// told and the curtain rises over the screen that asked.
///
///     CreateMatchBehindCurtain(&GameManager::CreateSinglePlayerGame);
void CreateMatchBehindCurtain(Task<bool> (GameManager::*create)(), std::function<void()> onFailed = {});

/// There is one saved match alone at a time: who has one is asked before another takes its place.
void AskBeforeReplacing(std::function<void()> begin);
