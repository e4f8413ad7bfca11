#pragma once

#include "base/Enumeration.h"
#include "base/Event.h"

/// Which setting of the player changed.
ENUMERATION(SettingsType, int32_t, None = 0, Volume = 1, Language = 2, SoundEffects = 3, Ambience = 4, TribeMusic = 5,
            Suggestions = 6, InfoOnBuild = 7, ConfirmTurn = 8, PrivacyConsent = 9, UseCompactUI = 10, UseAntiAliasing = 11,
            ReplaySharedFog = 12, ReplayEnableFog = 13, ServerConsent = 14, ReplayEnableAutoFocus = 15);

/// The player changed a setting. Its new value is in force and saved.
struct SettingsEvents {
    static inline Event<SettingsType> OnSettingsUpdated;
};
