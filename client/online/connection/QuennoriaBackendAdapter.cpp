/*
 * Sets up the single backend connection and keeps what belongs to it on this device: the platform
 * flags in the preferences and the sign-in token in the credential store. The constructor picks
 * logger, address and HTTP client; without an address it stops early, and the token code tests for
 * that. Closing the line or destroying the adapter also removes the stored token. Changes of
 * status and of the flags are raised as events once the new value is in place.
 */
#include "client/online/connection/QuennoriaBackendAdapter.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/events/SystemEvents.h"
#include "client/core/settings/Config.h"
#include "client/core/settings/PlayerPrefsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/online/connection/DebugConsoleLoggerProvider.h"
#include "client/online/signin/AccountManager.h"
#include "client/online/signin/CredentialStore.h"
#include "client/online/web/SwitchHttpClient.h"
#include "stage/system/Files.h"

namespace {

constexpr const char* SOCIAL_LOGIN_KEY = "has_social_login";
constexpr const char* CONSOLE_MEMBERSHIP_KEY = "quennoria_has_nso";

std::unique_ptr<QuennoriaBackendAdapter> theAdapter;

// An unchanged value costs neither a write to disk nor an event. A missing key reads as false, so
// storing false for the first time does nothing.
void StorePlatformFlag(const std::string& key, bool value)
{
    if (PlayerPrefsUtils::GetBoolValue(key, false) == value) return;
    PlayerPrefsUtils::SetBoolValue(key, value);
    Preferences::Save();
    SystemEvents::OnMultiplayerEnabledUpdated.Raise();
}

void RequireConsole(
    const char* message = "QuennoriaBackendAdapter.HasNintendoSwitchOnlineCached() is only allowed from switch builds")
{
    if (!SystemManager::IsSwitch()) throw std::logic_error(message);
}

} // namespace

// ---- Its life

QuennoriaBackendAdapter::QuennoriaBackendAdapter()
{
    UseLoggerProvider<DebugConsoleLoggerProvider>();
    ConfigureSignalRLogLevel(static_cast<LogLevel>(Config::signalRLogLevel.IntValue()));
    const std::string address = Config::GetBackendURI();
    // BackendUri stays unset from here on, which is what the destructor, CloseConnection and
    // LoadJwtToken test before they ask for TokenName.
    if (address.empty()) return;
    UseBackendUri(Uri(address));
    SystemManager::IsSwitch() ? UseHttpClient<SwitchHttpClient>() : UseHttpClient<::BackendHttpClient>();
    UseAs<QuennoriaBackendAdapter>(); // writes the address to the log
}

// The stored token does not outlive the adapter, so the next one finds none under this name.
QuennoriaBackendAdapter::~QuennoriaBackendAdapter()
{
    LetGo();
    if (BackendUri) CredentialStore::Remove(TokenName());
}

QuennoriaBackendAdapter& QuennoriaBackendAdapter::Instance()
{
    if (!theAdapter) theAdapter.reset(new QuennoriaBackendAdapter);
    return *theAdapter;
}

// The adapter goes first, while the account is still there. A later call of Instance makes a new
// one.
void QuennoriaBackendAdapter::Forget()
{
    theAdapter.reset();
    AccountManager::Forget();
}

void QuennoriaBackendAdapter::SetStatus(::ConnectionStatus status, bool showErrorOnFailure)
{
    // Stored before the event, so that a listener who asks the adapter sees the new status.
    ConnectionStatus = status;
    BackendEvents::BackendConnectionChanged(status, showErrorOnFailure);
}

// Not a coroutine: all of it has run when the call returns, even if nobody awaits the task, which
// stands only for the library's closing.
Task<> QuennoriaBackendAdapter::CloseConnection()
{
    // Both flags must be up before the library begins to close, or the close could be taken for a
    // broken line.
    IsUserTriggeredLogout = isClosedByUs = true;
    const Task<> closing = BackendAdapter::CloseConnection();
    ClientUserData.reset(); // also one whose token has run out
    if (BackendUri) CredentialStore::Remove(TokenName());
    // After the user data is gone, so that the account follows the signed-out state.
    AccountManager::FollowAccount();
    return closing;
}

void QuennoriaBackendAdapter::SetParticipationFailedParseFireAndForget(SetParticipationHasFailedParseBindingModel model)
{
    SetParticipationFailedParse(model);
}

// ---- The platform

std::string QuennoriaBackendAdapter::ApplicationIdentifier()
{
    return Config::GetString("applicationIdentifier", std::string(BUNDLE_ID));
}

// Anything but Android reports itself as Steam. On Android the bundle id tells the alpha from the
// ordinary edition.
Platform QuennoriaBackendAdapter::GetCurrentPlatform()
{
    if (!SystemManager::IsAndroid()) return Platform::Steam;
    return ApplicationIdentifier() == BUNDLE_ID_ALPHA ? Platform::AndroidAlpha : Platform::Android;
}

bool QuennoriaBackendAdapter::HasSocialLoginCached() { return PlayerPrefsUtils::GetBoolValue(SOCIAL_LOGIN_KEY, false); }
void QuennoriaBackendAdapter::SetHasSocialLoginCached(bool has) { StorePlatformFlag(SOCIAL_LOGIN_KEY, has); }

bool QuennoriaBackendAdapter::HasNintendoSwitchOnlineCached()
{
    RequireConsole();
    return PlayerPrefsUtils::GetBoolValue(CONSOLE_MEMBERSHIP_KEY, false);
}

void QuennoriaBackendAdapter::SetHasNintendoSwitchOnlineCached(bool has)
{
    RequireConsole();
    StorePlatformFlag(CONSOLE_MEMBERSHIP_KEY, has);
}

Task<bool> QuennoriaBackendAdapter::EnsureNintendoSwitchOnlineSubscription()
{
    RequireConsole("EnsureNintendoSwitchOnlineSubscription method only available on Switch");
    // Where the server has said nothing about the membership, the last stored answer stands, and
    // false if there was none.
    if (ClientUserData && ClientUserData->HasNintendoSwitchOnline)
        SetHasNintendoSwitchOnlineCached(*ClientUserData->HasNintendoSwitchOnline);
    co_return HasNintendoSwitchOnlineCached();
}

Task<bool> QuennoriaBackendAdapter::ShowNintendoSwitchOnlineUpsell() { co_return HasNintendoSwitchOnlineCached(); }

// ---- What a sign-in leaves behind

/// Two games on one machine may have different data and different servers.
std::string QuennoriaBackendAdapter::TokenName() const
{
    // Needs an address, since value() throws without one. Server and data folder are both in the
    // name, so two copies of the game share a token only if they agree in both.
    return Format("quennoria:jwtToken:{0}:{1}", BackendUri.value().Authority(), DataFolder().string());
}

Task<> QuennoriaBackendAdapter::StoreJwtToken(std::string token)
{
    const DateTime now = Clock::ServerNow();
    // The end comes from the server, so it is measured against the server's time: at 12:00 there,
    // a token that ends at 12:30 is kept for 30 minutes. Without a known end the lifetime is zero.
    const DateTime end = ClientUserData ? ClientUserData->ExpiresAt.value_or(now) : now;
    ::Log::Verbose("{0} Storing jwtToken: {1}", LOG_PREFIX, TokenName());
    // A token that cannot be kept is only noted in the log; the sign-in does not fail over it.
    if (!CredentialStore::Store(TokenName(), token, end - now)) ::Log::Verbose("{0} The system does not keep it", LOG_PREFIX);
    co_return;
}

Task<std::optional<std::string>> QuennoriaBackendAdapter::LoadJwtToken()
{
    // No address and no stored token look the same to the caller: an empty optional.
    const std::optional<std::string> token = BackendUri ? CredentialStore::Load(TokenName()) : std::nullopt;
    if (token) ::Log::Verbose("{0} Loading jwtToken: {1}", LOG_PREFIX, TokenName());
    co_return token;
}

Task<> QuennoriaBackendAdapter::CacheUserProfileData(QuennoriaUserViewModel user)
{
    co_return AccountManager::CacheUserProfileData(std::move(user));
}
