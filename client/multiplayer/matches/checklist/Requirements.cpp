#include "client/multiplayer/matches/checklist/Requirements.h"

#include "client/core/app/GameManager.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/menus/consent/ServerConsentContainer.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/LoginManager.h"
#include "client/ui/popups/Dialogs.h"

namespace {

std::string GameServiceName() { return Localization::Get(SystemManager::IsIOS() ? "gameservice.ios" : "gameservice.android"); }

Task<> SignInToGameService(LoginManager& logins)
{
    co_await logins.LoginAsync(false, true);
    if (SystemManager::IsIOS() && !QuennoriaBackendAdapter::Instance().IsAuthenticated())
        Dialogs::Tell(Localization::Get("onlineview.login.ios", GameServiceName()),
                      Localization::Get("onlineview.login.ios.info2"));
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
    return {Localization::Get("onlineview.login.ios", GameServiceName()),
            Localization::Get("onlineview.login.ios.info", GameServiceName()), QuennoriaBackendAdapter::HasSocialLoginCached(),
            SystemManager::HasServer() ? std::function(signIn) : nullptr, "Not authenticated"};
}

// No system of ours has a page on which they are switched on, so there is no button.
Requirement Requirement::Notifications()
{
    return {Localization::Get("onlineview.notifications"),
            Localization::Get("onlineview.notifications.info"),
            GameManager::Instance() && GameManager::AreNotificationsEnabled(),
            {},
            "Notifications not enabled"};
}

Requirement Requirement::ConsoleMembership(bool isCompleted)
{
    return {Localization::Get("onlineview.nintendo.nso"), Localization::Get("onlineview.nintendo.nso.info"), isCompleted,
            [] { QuennoriaBackendAdapter::Instance().EnsureNintendoSwitchOnlineSubscription(); },
            "Switch needs online subscription"};
}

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
        if (!QuennoriaBackendAdapter::HasSocialLoginCached()) return {};
        return {ConsoleMembership(QuennoriaBackendAdapter::HasNintendoSwitchOnlineCached())};
    }
    std::vector<Requirement> all;
    if (SystemManager::ShouldRequireServerConsent()) all.push_back(ServerConsent());
    if (SystemManager::IsMobile()) all.push_back(SocialLogin());
    all.push_back(Notifications());
    return all;
}
