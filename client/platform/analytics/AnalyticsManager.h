#pragma once

#include "client/platform/analytics/AnalyticsValue.h"

/// What the player does, told to the statistics of a phone, and only with the player's consent:
///
///     GameManager::GetAnalyticsManager().SendEvent("tribe_pick", {{"tribe", tribe}, {"game_type", "singleplayer"}});
///
/// The desktop has no such service, and sends nothing. EventTable.h lists all events with their keys.
class AnalyticsManager {
public:
    void SendEvent(std::string_view eventName, const AnalyticsParameters& parameters = {});
    void SendScreenView(std::string_view screenType) { SendEvent("screen_view", {{"screen_name", screenType}}); }

    static bool IsAnalyticsEnabled();

    /// For whoever reads a crash: what the game was doing. Kept on this machine, whatever the player's consent.
    static void SetCrashMetaData(std::string_view key, std::string_view data);
    static void SetCrashMetaData(std::string_view key, int64_t number);
};
