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

/// As the player has set up the last match online.
inline GameSettings OwnOnlineSettings()
{
    GameSettings settings;
    GameSettingsExtensions::TryLoadFromDisk(settings, GameType::Multiplayer, GameMode::Custom);
    return settings;
}

/// For the next time. Those of a lobby belong to it, but for the skins that were chosen there.
inline void KeepSettings(const GameSettings& settings)
{
    if (!VisitedSettings::AreInForce()) return GameSettingsExtensions::SaveToDisk(settings);
    GameSettings own = OwnOnlineSettings();
    own.selectedSkins = settings.selectedSkins;
    GameSettingsExtensions::SaveToDisk(own);
}

namespace GameTypeUtils {
/// Among friends only the owner may, in a competition nobody.
inline bool ShouldAllowChangingDisabledTribes(GameType type, std::optional<Guid> ownerId)
{
    return type == GameType::Multiplayer ? ownerId == AccountManager::PlayerAccountId() : type != GameType::Competitive;
}
} // namespace GameTypeUtils
