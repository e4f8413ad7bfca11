/*
 * Fills two popups: one asks whether the player wants a pass and reports yes or no through
 * callbacks, the other shows the pass there is. The second one keeps its own copy of the user
 * data, which its link button and Show read later, so SetUserData has to come before Show for the
 * picture to load.
 */
#include "client/competitive/account/PassPopups.h"

#include "client/competitive/account/ServerPages.h"
#include "client/platform/NativeHelpers.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/text/PlainName.h"
#include "stage/canvas/text/Label.h"

void ChallengermodeConnectPopup::Init()
{
    BasicPopup::Init();
    picture->OnClickedSignal.Add(*this, &ServerPages::OpenEvents);
}

void ChallengermodeConnectPopup::Offer(std::function<void()> onYes, std::function<void()> onNo)
{
    SetHeader(Localization::Get("challengermode.connect.header"));
    SetDescription(Localization::Get("challengermode.connect.description"));
    const auto accept = [this, onYes] {
        const std::function<void()> yes = onYes; // hiding lets go of it
        // Hide would otherwise run onNo as well, and a yes would also count as a no.
        HideCallback = nullptr;
        Hide();
        yes();
    };
    SetButtonData({{"buttons.back"}, {"buttons.connect", PopupButtonData::States::Selected, accept, -1, false}});
    HideCallback = std::move(onNo);
    Dialogs::Show(*this);
}

void ChallengermodeAccountPopup::Init()
{
    BasicPopup::Init();
    AutoCapitalizeHeader = false;
    profileLink->OnClickedSignal.Add(*this, [this] {
        if (userData) NativeHelpers::OpenURL(userData->OverviewUrl.value_or(""));
    });
}

void ChallengermodeAccountPopup::SetUserData(const std::optional<UserViewModel>& data)
{
    userData = data;
    SetHeader(data ? PlainName(data->UserName) : Localization::Get("esport.verifyaccount.service.cm"));
    SetDescription(Localization::Get("challengermode.account.description"));
    // Without an address there is nothing to open, so the button is switched off.
    profileLink->SetActive(data && !data->OverviewUrl.value_or("").empty());
}

void ChallengermodeAccountPopup::SetConnectionStatus(std::string text)
{
    connectionStatusLabel->object.SetActive(!text.empty());
    connectionStatusLabel->SetText(std::move(text));
}

void ChallengermodeAccountPopup::Show(Vec2 origin)
{
    BasicPopup::Show(origin);
    if (userData) picture->LoadProfileImage(userData->PictureUrl, false);
}
