#pragma once

#include "base/Owner.h"
#include "base/Task.h"
#include "client/platform/analytics/AnalyticsValue.h"

class IFirebaseAnalytics;
enum class SettingsType : int32_t;

/// What the player does, told to the statistics of a phone, and only with the player's consent:
///
///     GameManager::GetAnalyticsManager().SendEvent("tribe_pick", {{"tribe", tribe}, {"game_type", "singleplayer"}});
///
/// The desktop has no such service, and sends nothing. EventTable.h lists all events with their keys.
class AnalyticsManager : public Owner {
public:
    AnalyticsManager();
    explicit AnalyticsManager(bool hasEngineAnalytics) : hasEngineAnalytics(hasEngineAnalytics) {}
    ~AnalyticsManager() override { LetGo(); }

    /// When the program starts, before the settings are known: nothing is collected.
    static void OnRunTimeMethodLoad();
    /// Once. From here on it follows the player's consent.
    Task<> Init();

    void SendEvent(std::string_view eventName, const AnalyticsParameters& parameters = {});
    void SendScreenView(std::string_view screenType) { SendEvent("screen_view", {{"screen_name", screenType}}); }
    /// Who the player is by the numbers, as it stands in the next frame. Nobody waits for it.
    Task<> SetFirebaseUserProperties();

    static bool IsAnalyticsEnabled();

    /// For whoever reads a crash: what the game was doing. Kept on this machine, whatever the player's consent.
    static void SetCrashMetaData(std::string_view key, std::string_view data);
    static void SetCrashMetaData(std::string_view key, int64_t number);

private:
    void OnGDPRConsentChanged(SettingsType type);
    void EnforceGDPRConsent();
    void EnforceGDPRConsentFirebase();
    Task<> InitFirebase();
    Task<> CacheInstallReferrerInfo();
    void SendFirebaseEvent(std::string_view eventName, const AnalyticsParameters& parameters);
    void SetFirebaseUserProperty(const std::string& propertyName, const AnalyticsValue& value);

    const bool hasEngineAnalytics;
    bool isEngineAnalyticsStarted = false;
    bool isFirebaseInitalized = false;         // or it was tried
    IFirebaseAnalytics* firebaseApp = nullptr; // once it is ready
};
