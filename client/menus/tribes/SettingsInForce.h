#pragma once

#include "client/core/GameManager.h"
#include "client/core/VisitedSettings.h"
#include "client/core/settings/GameSettingsExtensions.h"
#include "client/online/signin/AccountManager.h"
#include "logic/model/GameState.h"

/// For which a tribe is chosen: those of the match, if one is open, else those of the next one.
inline GameSettings& SettingsInForce()
{
    GameState* const state = GameManager::GetGameState();
    return state ? state->Settings : GameManager::PreliminaryGameSettings();
}

/// For the next time; but those of a lobby belong to it.
inline void KeepSettings(const GameSettings& settings)
{
    if (!VisitedSettings::AreInForce()) GameSettingsExtensions::SaveToDisk(settings);
}

namespace GameTypeUtils {
/// Among friends only the owner may, in a competition nobody.
inline bool ShouldAllowChangingDisabledTribes(GameType type, std::optional<Guid> ownerId)
{
    return type == GameType::Multiplayer ? ownerId == AccountManager::PlayerAccountId() : type != GameType::Competitive;
}
} // namespace GameTypeUtils
