#pragma once

#include "client/core/app/GameManager.h"
#include "logic/model/GameState.h"

/// For which a tribe is chosen: those of the match, if one is open, else those of the next one.
inline GameSettings& SettingsInForce()
{
    GameState* const state = GameManager::GetGameState();
    return state ? state->Settings : GameManager::PreliminaryGameSettings();
}
