/*
 * Offers a button to the testers' chat and opens it only while the backend is connected.
 */
#include "client/menus/about/BetaInfoScreen.h"

#include "backend/client/BackendAdapter.h"
#include "client/assets/backdrops/StartSceneBg.h"
#include "client/core/GameManager.h"
#include "client/core/settings/BuildConfig.h"
#include "client/platform/NativeHelpers.h"
#include "client/ui/popups/BasicPopup.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/Localization.h"

void BetaInfoScreen::Init()
{
    UIScreenBase::Init();
    // Without an address in this build there is nothing to open, so the button is hidden.
    discordButton->SetActive(!URLs::Current().BETA_DISCORD.empty());
    discordButton->OnClickedSignal.Add(*this, &BetaInfoScreen::OpenDiscordLink);
}

void BetaInfoScreen::Show(bool instant)
{
    StartSceneBg::SetBright(false);
    UIScreenBase::Show(instant);
}

void BetaInfoScreen::OpenDiscordLink()
{
    const BackendAdapter* const backend = GameManager::Instance()->backend;
    // Tested at the click, not in Init, since the connection can come and go while the screen is
    // open. No backend counts as not connected, and both lead to the error popup.
    if (backend && backend->IsConnected())
        NativeHelpers::OpenURL(URLs::Current().BETA_DISCORD);
    else
        PopupManager::ShowErrorPopup(Localization::Get("beta.notloggedin"));
}
