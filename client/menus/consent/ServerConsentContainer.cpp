#include "client/menus/consent/ServerConsentContainer.h"

#include "backend/client/BackendAdapter.h"
#include "client/core/app/GameManager.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/input/InputManager.h"
#include "client/ui/popups/BasicPopup.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/NetworkUtils.h"

Task<> ServerConsentContainer::SetHasServerConsentAndLogin(bool hasConsent, bool silent)
{
    SettingsUtils::HasServerConsent.Set(hasConsent);
    BackendAdapter* const backend = GameManager::Instance()->backend;
    if (!hasConsent || !backend) co_return;
    Token loader;
    if (!silent) {
        NetworkUtils::ShowLoader();
        loader = Token(&NetworkUtils::HideLoader);
    }
    co_await backend->Login(true, silent);
}

bool ServerConsentContainer::HasConsent() const { return SettingsUtils::HasServerConsent.Get(); }

void ServerConsentContainer::ApproveButton_OnClicked()
{
    PopupManager::GetServerConsentPopup([](bool answer) {
        SetHasServerConsentAndLogin(answer, true);
    }).Show(InputManager::GetInputPosition());
}

void ServerConsentContainer::RevokeButton_OnClicked()
{
    SettingsUtils::HasServerConsent.Set(false);
    if (BackendAdapter* const backend = GameManager::Instance()->backend) backend->CloseConnection();
}
