/*
 * Ties the consent for the server to the connection: a yes leads to a login, a withdrawal closes
 * the connection. The answer from the popup goes through SetHasServerConsentAndLogin, while
 * RevokeButton_OnClicked acts without a question.
 */
#include "client/menus/consent/ServerConsentContainer.h"

#include "client/core/GameManager.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/input/InputManager.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/LoginManager.h"
#include "client/ui/popups/BasicPopup.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/NetworkUtils.h"

Task<> ServerConsentContainer::SetHasServerConsentAndLogin(bool hasConsent, bool silent)
{
    SettingsUtils::HasServerConsent.Set(hasConsent);
    if (!hasConsent) co_return;
    // Held by the coroutine until it ends, so the banner lasts as long as the login. A silent call
    // holds an empty token instead.
    const Token loader = silent ? Token() : NetworkUtils::HoldLoader();
    co_await GameManager::GetLoginManager().LoginAsync(silent, true);
}

bool ServerConsentContainer::HasConsent() const { return SettingsUtils::HasServerConsent.Get(); }

void ServerConsentContainer::ApproveButton_OnClicked()
{
    PopupManager::GetServerConsentPopup([](bool answer) {
        // A no takes this way too, but ends once it is stored.
        SetHasServerConsentAndLogin(answer, true);
    }).Show(InputManager::GetInputPosition());
}

void ServerConsentContainer::RevokeButton_OnClicked()
{
    SettingsUtils::HasServerConsent.Set(false);
    QuennoriaBackendAdapter::Instance().CloseConnection();
}
