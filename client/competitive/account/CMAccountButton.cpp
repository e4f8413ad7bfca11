/*
 * Keeps the last known state of the player's pass and shows it as a picture with a badge.
 * UpdateConnectionStatus fetches the state and RefreshButton draws it, while a mere refresh of the
 * user draws again from what is held. A press leads either to the offer to connect or to the
 * account popup, and both report back by fetching the state anew.
 */
#include "client/competitive/account/CMAccountButton.h"

#include "client/assets/SpriteData.h"
#include "client/competitive/account/PassPopups.h"
#include "client/competitive/tournaments/TournamentManager.h"
#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/ui/popups/Dialogs.h"

void CMAccountButton::OnCreated()
{
    UIButtonBase::OnCreated();
    // Set once, before the first request: SetBadge only asks for an address, and the sprite
    // reaches the icon through here.
    badgeSpriteHandle.SetCompletion([this](SpriteHandle& handle) { badgeIcon->SetSprite(handle.sprite); });
    OnClickedSignal.Add(*this, &CMAccountButton::ShowPass);
}

void CMAccountButton::OnEnabled()
{
    UIButtonBase::OnEnabled();
    // Fetches again whatever the outcome of linking was. The subscriptions are held in a list so
    // that OnDisabled can drop them together.
    heard.push_back(BackendEvents::OnAccountLinked.Add(*this, [this](bool) { UpdateConnectionStatus(); }));
    heard.push_back(BackendEvents::OnRefreshUser.Add(*this, [this](const auto&) { RefreshButton(); }));
}

void CMAccountButton::OnDisabled()
{
    UIButtonBase::OnDisabled();
    heard.clear();
}

Task<> CMAccountButton::UpdateConnectionStatus()
{
    const PassStatus status = co_await GameManager::GetTournamentManager().GetConnectionStatus(false);
    connectionStatus = status;
    RefreshButton();
}

void CMAccountButton::RefreshButton()
{
    // The lines below dereference the status, so they need one.
    if (!connectionStatus) return picture->SetProfileImage(nullptr);
    if (connectionStatus->IsConnected) {
        // Data may be missing even with a connected pass; the picture then stays as it is, and the
        // badge still turns green.
        if (const std::optional<UserViewModel> data = OwnPassData()) picture->LoadProfileImage(data->PictureUrl, false);
        SetBadge(ICON_SUCCESS, ColorConstants::green);
    } else if (!TroubleOf(*connectionStatus).empty())
        SetBadge(ICON_ALERT, ColorConstants::red);
}

void CMAccountButton::SetBadge(const char* iconId, Color color)
{
    badgeBackground->object.SetActive(true);
    badgeBackground->SetTint(color);
    badgeSpriteHandle.Request(SpriteData::GetIconSpriteAddress(iconId));
}

void CMAccountButton::ShowPass()
{
    using States = PopupButtonData::States;
    if (!connectionStatus || !connectionStatus->IsConnected) {
        // The popup may outlive the button, so the callback holds a Ref and tests it before use.
        const auto refresh = [button = Ref(*this)](bool isOpen) {
            if (button && isOpen) button->UpdateConnectionStatus();
        };
        return PopupManager::ShowAccountConnectionPopup(refresh, std::nullopt);
    }
    ChallengermodeAccountPopup& popup = PopupManager::GetChallengermodeAccountPopup();
    // From here on the pass is connected, but it can still have a trouble. That decides between a
    // lone back button and an additional one for reconnecting.
    const std::string trouble = TroubleOf(*connectionStatus);
    popup.SetUserData(OwnPassData());
    popup.picture->SetProfileImage(picture->profileSprite);
    popup.SetConnectionStatus(trouble.empty() ? "" : Localization::Get(trouble));
    const auto reconnect = [button = Ref(*this)] {
        if (button) button->OnReconnectClicked();
    };
    if (trouble.empty())
        popup.SetButtonData({PopupButtonData::Back()});
    else
        popup.SetButtonData({{"buttons.back"}, {"buttons.reconnect", States::Selected, reconnect}});
    Dialogs::Show(popup);
}

Task<> CMAccountButton::OnReconnectClicked()
{
    // Passes true, where the first connection in PopupManager passes false. The result is not
    // looked at, because the status fetched next tells how it went.
    co_await GameManager::GetTournamentManager().ConnectChallengermodeAccount(true, std::nullopt);
    co_await UpdateConnectionStatus();
}
