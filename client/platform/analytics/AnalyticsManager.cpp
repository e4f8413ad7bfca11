/*
 * Passes named events and player properties to two services, the engine's analytics and Firebase,
 * as long as the privacy setting allows it. Init applies the stored consent once and then listens
 * for changes, so a later change goes through EnforceGDPRConsent again. Firebase is set up on the
 * first consent; firebaseApp stays null until its dependencies are available, and so doubles as
 * the sign that it can be used. The origin of the installation is fetched on its own path, kept in
 * the preferences, and reaches Firebase as player properties.
 */
#include "client/platform/analytics/AnalyticsManager.h"

#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/online/records/ScoreManager.h"
#include "client/online/signin/AccountManager.h"
#include "client/platform/analytics/InstallReferrerInfo.h"
#include "client/platform/services/AnalyticsServices.h"
#include "client/platform/services/InstallReferrer.h"
#include "client/ui/text/StringUtils.h"
#include "stage/core/Waits.h"
#include "stage/system/CrashKeys.h"
#include "stage/system/Preferences.h"

#include <charconv>

AnalyticsManager::AnalyticsManager() : AnalyticsManager(SystemManager::IsEngineAnalyticsSupported()) {}

void AnalyticsManager::OnRunTimeMethodLoad() { PlatformServices::EngineAnalytics().Set({}); }

Task<> AnalyticsManager::Init()
{
    // Awaited before consent is applied, because EnforceGDPRConsent may call StartCollecting on
    // this service.
    if (hasEngineAnalytics) co_await PlatformServices::EngineAnalytics().Initialize();
    SettingsEvents::OnSettingsUpdated.Add(*this, &AnalyticsManager::OnGDPRConsentChanged);
    EnforceGDPRConsent();
    // Not awaited: Init ends without waiting for the shop's answer.
    CacheInstallReferrerInfo();
}

// ---- Consent

bool AnalyticsManager::IsAnalyticsEnabled() { return SettingsUtils::PrivacyConsent.Get(); }

void AnalyticsManager::OnGDPRConsentChanged(SettingsType type)
{
    if (type == SettingsType::PrivacyConsent) EnforceGDPRConsent();
}

void AnalyticsManager::EnforceGDPRConsent()
{
    const bool allowed = IsAnalyticsEnabled();
    IEngineAnalytics& engine = PlatformServices::EngineAnalytics();
    engine.Set(
        {.isEnabled = allowed, .sendsDeviceStatistics = allowed, .limitsUserTracking = !allowed, .reportsPerformance = allowed});
    Log::Info(allowed ? "Enabling analytics" : "Disabling analytics");
    // The exchange stores the new state and yields the old one, so the service is started or
    // stopped only on a change. Starting from false, a first consent gives false != true and
    // starts it; a repeated consent gives true != true and does nothing.
    if (hasEngineAnalytics && std::exchange(isEngineAnalyticsStarted, allowed) != allowed)
        allowed ? engine.StartCollecting() : engine.StopCollecting();
    // Not awaited, so firebaseApp can still be null on the next line. InitFirebase therefore
    // applies the consent itself once it has set the pointer.
    if (allowed) InitFirebase();
    EnforceGDPRConsentFirebase();
}

void AnalyticsManager::EnforceGDPRConsentFirebase()
{
    if (firebaseApp) firebaseApp->SetCollectionEnabled(IsAnalyticsEnabled());
}

Task<> AnalyticsManager::InitFirebase()
{
    // The flag is set before the first co_await, so a second consent during the dependency check
    // can't start a second setup. It also stays set when the check fails: this object doesn't try
    // again.
    if (!SystemManager::IsFirebaseAnalyticsSupported() || std::exchange(isFirebaseInitalized, true)) co_return;
    Log::Verbose("Initializing firebase");
    const DependencyStatus status = co_await PlatformServices::FirebaseAnalytics().CheckDependencies();
    if (status != DependencyStatus::Available) co_return Log::Error("Could not resolve all Firebase dependencies: {0}", status);
    firebaseApp = &PlatformServices::FirebaseAnalytics();
    // The player may have changed the consent while the check ran, so the setting is read afresh
    // here.
    EnforceGDPRConsentFirebase();
    SetFirebaseUserProperties();
}

// ---- Events

void AnalyticsManager::SendEvent(std::string_view eventName, const AnalyticsParameters& parameters)
{
    // Without consent an event is dropped, not kept for later.
    if (!IsAnalyticsEnabled()) return;
    Log::Verbose("sending event {0}", eventName);
    // Until Firebase is ready, events pass it by and reach only the engine's service.
    if (firebaseApp) SendFirebaseEvent(eventName, parameters);
    if (!hasEngineAnalytics) return;
    // A copy, since only this service needs the change and Firebase has to see the original kinds.
    // A uint32_t 7, an OtherInteger, becomes the text "7"; Int, Long, Float, Double, Bool and
    // Absent stay as they are.
    AnalyticsParameters custom = parameters; // this service knows fewer kinds of values
    for (auto& [key, value] : custom)
        if (value.type == AnalyticsValue::Type::OtherInteger || value.type == AnalyticsValue::Type::Other)
            value = AnalyticsValue(value.text);
    PlatformServices::EngineAnalytics().Record(std::string(eventName), custom);
}

// Succeeds only if the number uses up the whole text: "12" gives 12, while "12a" stops early and
// gives nothing. Empty text and a number too large for T give nothing either.
template<class T> static std::optional<T> ParseWhole(const std::string& text)
{
    T number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

/// A float goes by its text: 0.1 arrives as 0.1.
static IFirebaseAnalytics::Parameter ToFirebase(const std::string& key, const AnalyticsValue& value)
{
    using Type = AnalyticsValue::Type;
    if (value.type == Type::Absent) return {key, {}};
    if (value.type == Type::Float || value.type == Type::Double)
        if (const auto real = ParseWhole<double>(value.text)) return {key, *real};
    // An unsigned value beyond the range of int64_t fails to parse and falls through to the last
    // line, where it is sent as text instead of being cut short.
    if (value.type == Type::Int || value.type == Type::Long || value.type == Type::OtherInteger)
        if (const auto whole = ParseWhole<int64_t>(value.text)) return {key, *whole};
    return {key, value.text};
}

// Needs a firebaseApp that isn't null; SendEvent checks this before calling.
void AnalyticsManager::SendFirebaseEvent(std::string_view eventName, const AnalyticsParameters& parameters)
{
    std::vector<IFirebaseAnalytics::Parameter> converted;
    for (const auto& [key, value] : parameters) converted.push_back(ToFirebase(key, value));
    Log::Verbose("sending firebase event {0}", eventName);
    firebaseApp->LogEvent(std::string(eventName), std::move(converted));
}

// ---- The player

static int32_t CountGames()
{
    // NumMultiplayergames counts only when NumGames is absent, not when it is zero. Without a user
    // the count is 0.
    const QuennoriaUserViewModel* const user = AccountManager::UserModel();
    return user ? user->NumGames.value_or(user->NumMultiplayergames.value_or(0)) : 0;
}

Task<> AnalyticsManager::SetFirebaseUserProperties()
{
    co_await NextFrame();
    // CacheInstallReferrerInfo may get here before Firebase is ready. Nothing is lost by leaving,
    // as InitFirebase calls this again when it is done and the origins are by then in the
    // preferences.
    if (!firebaseApp) co_return;
    firebaseApp->SetUserId(HashGenerator::GenerateMd5Hash(AccountManager::PlayerAccountId().ToString()));
    const TopTribe best = ScoreManager::GetTopTribe();
    SetFirebaseUserProperty("user_highscore", best.Score);
    SetFirebaseUserProperty("highscore_tribe", best.TribeType);
    SetFirebaseUserProperty("games_played", CountGames());
    SetFirebaseUserProperty("total_playtime", Preferences::GetFloat("total_playtime"));
    SetFirebaseUserProperty("friends_added", AccountManager::GetFriendCount());
    SetFirebaseUserProperty("multiplayer_ready", GameManager::IsMultiplayerEnabled());
    for (const InstallReferrerInfo::Origin& origin : InstallReferrerInfo::ORIGINS)
        SetFirebaseUserProperty(origin.property, Preferences::GetText(origin.key));
}

// Values go out as their text, numbers included; an absent one is passed as nullopt, not as an
// empty text. Like SendFirebaseEvent it relies on its caller to have checked firebaseApp.
void AnalyticsManager::SetFirebaseUserProperty(const std::string& propertyName, const AnalyticsValue& value)
{
    firebaseApp->SetUserProperty(propertyName,
                                 value.type == AnalyticsValue::Type::Absent ? std::nullopt : std::optional(value.text));
}

Task<> AnalyticsManager::CacheInstallReferrerInfo()
{
    if (!SystemManager::IsFirebaseAnalyticsSupported() || InstallReferrerInfo::IsKnown()) co_return;
    Task<IInstallReferrer::Details> asking = PlatformServices::InstallReferrer().GetDetails();
    try {
        const IInstallReferrer::Details details = co_await asking;
        // The properties may already have gone out without the origins, so they are sent again
        // once Store has written something new.
        if (InstallReferrerInfo::Store(details)) SetFirebaseUserProperties();
    } catch (const Cancelled&) {
        // A cancelled task has to end as cancelled, not be logged as a failed request.
        throw;
    } catch (const std::exception& error) {
        // Whether the request or Store failed, the answer isn't marked as fetched, so the next
        // Init asks again.
        Log::Error("Failed to get install referrer {0}", error);
    }
}

// ---- Crashes

void AnalyticsManager::SetCrashMetaData(std::string_view key, std::string_view data) { CrashKeys::Set(key, data); }
void AnalyticsManager::SetCrashMetaData(std::string_view key, int64_t number) { CrashKeys::Set(key, number); }
