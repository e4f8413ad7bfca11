#pragma once

#include "base/Task.h"

/// What differs between the editions of the game, one line for each difference. Everybody else asks here and knows nothing of
/// platforms. Players get the desktop's edition; the phone's is for its layout, in tests and pictures.
class SystemManager {
public:
    enum class Edition { Phone, Desktop };
    static inline Edition edition = Edition::Desktop;

    // What it runs on                                                phone   desktop
    static bool IsAndroid() { return Pick(true, false); }
    static bool IsIOS() { return Pick(false, false); }
    static bool IsMobile() { return Pick(true, false); }
    static bool IsSteam() { return Pick(false, true); } // the edition for computers, whatever shop it comes from
    static bool IsSwitch() { return Pick(false, false); }
    static bool IsTesla() { return Pick(false, false); }
    static bool IsAppleArcade() { return Pick(false, false); }
    static bool IsEditor() { return Pick(false, false); }
    /// The shop that brings a newer version, as it is put into a text. Empty where none does.
    static std::string_view GetUpdateDealer() { return Pick("Play store", ""); }

    /// An address of one is known.
    static bool HasServer();

    // What there is online: without a server nothing, so that no button leads nowhere and nobody is asked for a consent
    static bool IsServerAccessSupported() { return Pick(true, HasServer()); }
    static bool IsOnlineMultiplayerSupported() { return Pick(true, HasServer()); }
    static bool AreTournamentsEnabled() { return Pick(true, HasServer()); }
    static bool IsHighscoreSupported() { return Pick(true, HasServer()); }
    static bool IsNewsFeedEnabled() { return Pick(true, HasServer()); }
    static bool ShouldRequireServerConsent() { return Pick(false, HasServer()); }
    static bool ShouldSyncLocalGames() { return Pick(false, false); }
    /// What was played without a server belongs to the device. A phone changes hands, so there it belongs to the account.
    static bool DoAccountsShareMatches() { return Pick(false, true); }
    static bool IsFirebaseAnalyticsSupported() { return Pick(true, false); }
    static bool IsFirebaseMessagingSupported() { return Pick(true, false); }
    static bool IsEngineAnalyticsSupported() { return Pick(false, false); }

    // What the interface offers
    static bool IsAsianSupported() { return Pick(false, true); }
    static bool ShouldUseFriendCodes(); // in neither, unless a developer wants it
    static bool ShouldAllowFriendSearch() { return Pick(true, true); }
    static bool ShouldShowMultiplayerButton() { return Pick(true, true); } // several people at one device play there, too
    static bool ShouldShowQuitButton() { return Pick(false, true); }
    static bool ShouldShowSplash() { return Pick(true, true); }
    static bool ShouldUseMobileUI() { return Pick(true, false); }
    static bool ShouldUseTouchInterface() { return Pick(true, false); }
    static bool IsTouchScreenKeyboardSupported() { return Pick(true, false); }
    static bool ShouldShowMouseCursor() { return Pick(false, true); }
    /// A pad is there, so buttons show which of its own press them.
    static bool ShouldShowControllerIcons();

    // The pointer is a hand while something that can be pressed lies under it

    enum class CursorStyles : int { Default, Hover };
    static inline CursorStyles currentCursorStyle = CursorStyles::Default;

    static void IncreaseHoveredCounter();
    static void DecreaseHoveredCounter();
    /// From now on it is one of these two pictures from the extras.
    static Task<> LoadCursors(std::string arrow, std::string hand);

private:
    static void RefreshCursor();
    static void ShowCursor();
    static inline int hoverCounter = 0;

    template<class T> static T Pick(T phone, T desktop) { return edition == Edition::Phone ? phone : desktop; }
};
