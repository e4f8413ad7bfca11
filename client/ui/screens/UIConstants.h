#pragma once

#include "base/Enumeration.h"

#include <span>

/// Everything that fills the window. The numbers are stored, so they stay.
ENUMERATION(Screens, int32_t, None = 0, StartScreen = 1, Settings = 2, Highscore = 3, ThroneRoom = 4, About = 5, News = 6,
            GameMode = 7, TribeSelector = 8, GameSetup = 9, Hud = 10, TechTree = 11, IngameMenu = 12, StatsScreen = 13,
            LoadingScreen = 14, MultiplayerScreen = 15, PlayerPicker = 16, FriendsList = 17, BetaInfo = 18, ProfileScreen = 19,
            HotSeatOverlay = 20, PlayerSelectionScreen = 21, ReplaysScreen = 22, LadderScreen = 23, TournamentScreen = 25,
            WeeklyChallenges = 26);

namespace UIConstants {

using Screens = ::Screens;

/// Units of the interface for one of a sprite.
inline constexpr float UI_PIXELS_PER_UNIT = 100;
inline constexpr float SECTION_SPACING = 28;

/// The stack that a link to the target leaves, from the bottom; empty where no link leads.
std::span<const Screens> GetDeepLinkPath(Screens target);

} // namespace UIConstants

/// Leads straight to a screen, from wherever the player is.
struct UIDeepLinkData {
    Screens screen = Screens::None;
    int32_t payload = 0; // the screen knows what it means: a tribe, a week
};
