/*
 * Builds the list of what this system needs before online play, each entry with its texts, its
 * present state and an action that sees to it. All picks the entries by platform and the factories
 * fill them in. The state is read once, while the entry is built, so a list kept after an action
 * has run is out of date and has to be made anew. The actions run later, on a click, and capture
 * nothing.
 */
#include "client/multiplayer/matches/checklist/Requirements.h"

#include "client/core/GameManager.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/menus/consent/ServerConsentContainer.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/LoginManager.h"
#include "client/platform/NativeHelpers.h"
#include "client/platform/messaging/IMessagingManager.h"
#include "client/ui/popups/Dialogs.h"

namespace {

std::string GameServiceName() { return Localization::Get(SystemManager::IsIOS() ? "gameservice.ios" : "gameservice.android"); }

Task<> SignInToGameService(LoginManager& logins)
{
    // The result is looked at only after the attempt has ended. On iOS a player who is still not
    // signed in is then told what to do; elsewhere nothing is said here.
    co_await logins.LoginAsync(false, true);
    if (SystemManager::IsIOS() && !QuennoriaBackendAdapter::Instance().IsAuthenticated())
        Dialogs::Tell(Localization::Get("onlineview.login.ios", GameServiceName()),
                      Localization::Get("onlineview.login.ios.info2"));
}

/// Who has refused them once is not asked again by the phone, and can only allow them in its settings.
Task<> AllowNotifications(GameManager& manager)
{
    // The phone's own question has to be answered first, since the check below reads the outcome
    // and opens the settings only if they are still off.
    co_await manager.GetMessagingManager().RequestPushNotificationPermissions();
    if (!GameManager::AreNotificationsEnabled()) NativeHelpers::OpenSettings();
}

} // namespace

Requirement Requirement::ServerConsent()
{
    const auto ask = [] {
        Dialogs::Show(PopupManager::GetServerConsentPopup(
            [](bool answer) { ServerConsentContainer::SetHasServerConsentAndLogin(answer, true); }));
    };
    return {Localization::Get("consent.serverapproval.title"), Localization::Get("consent.serverapproval.info2"),
            SettingsUtils::HasServerConsent.Get(), ask, "Missing server consent"};
}

Requirement Requirement::SocialLogin()
{
    const auto signIn = [] { SignInToGameService(GameManager::GetLoginManager()); };
    // Completion is judged by the cached login, so building the list does not wait for the server.
    // Without a server the action is empty and the row gets no button.
    return {Localization::Get("onlineview.login.ios", GameServiceName()),
            Localization::Get("onlineview.login.ios.info", GameServiceName()), QuennoriaBackendAdapter::HasSocialLoginCached(),
            SystemManager::HasServer() ? std::function(signIn) : nullptr, "Not authenticated"};
}

Requirement Requirement::NoRestriction()
{
    const auto explain = [] {
        Dialogs::Tell(Localization::Get("onlineview.multiplayerrestricted"),
                      Localization::Get("onlineview.multiplayerrestricted.info2"));
    };
    return {Localization::Get("onlineview.multiplayerrestricted"), Localization::Get("onlineview.multiplayerrestricted.info"),
            !NativeHelpers::IsMultiplayerRestricted(), explain, "Multiplayer Restricted"};
}

/// A desktop has no page on which they are switched on, so there is no button.
Requirement Requirement::Notifications()
{
    const auto allow = [] { AllowNotifications(*GameManager::Instance()); };
    return {Localization::Get("onlineview.notifications"), Localization::Get("onlineview.notifications.info"),
            GameManager::Instance() && GameManager::AreNotificationsEnabled(),
            SystemManager::IsMobile() ? std::function(allow) : nullptr, "Notifications not enabled"};
}

Requirement Requirement::ConsoleMembership(bool isCompleted)
{
    return {Localization::Get("onlineview.nintendo.nso"), Localization::Get("onlineview.nintendo.nso.info"), isCompleted,
            [] { QuennoriaBackendAdapter::Instance().EnsureNintendoSwitchOnlineSubscription(); },
            "Switch needs online subscription"};
}

// The action is empty, so this row only explains and offers no button.
Requirement Requirement::CarLogin()
{
    return {Localization::Get("onlineview.login.tesla"),
            Localization::Get("onlineview.login.tesla.info"),
            QuennoriaBackendAdapter::HasSocialLoginCached(),
            {},
            "Tesla needs login"};
}

std::vector<Requirement> Requirement::All()
{
    if (SystemManager::IsTesla()) return {CarLogin()};
    if (SystemManager::IsSwitch()) {
        // Membership is asked for only once a login is cached; until then the list is empty, which
        // reads as nothing missing.
        if (!QuennoriaBackendAdapter::HasSocialLoginCached()) return {};
        return {ConsoleMembership(QuennoriaBackendAdapter::HasNintendoSwitchOnlineCached())};
    }
    // The order here is the order of the rows. A phone that needs consent and has no restriction
    // gets consent, game service, notifications; a desktop without either of the first two gets
    // notifications alone.
    std::vector<Requirement> all;
    if (SystemManager::ShouldRequireServerConsent()) all.push_back(ServerConsent());
    if (SystemManager::IsMobile()) all.push_back(SocialLogin());
    // Added only while the restriction holds, so unlike the others it does not turn up as
    // completed.
    if (NativeHelpers::IsMultiplayerRestricted()) all.push_back(NoRestriction());
    all.push_back(Notifications());
    return all;
}
