/*
 * Runs the panel that shows the player's pass or offers to connect one, together with its rows.
 * Each new status goes through ShowStatus, which stores it, switches the parts on or off and then
 * tells the listeners of OnChanged. The connect button is locked from the press until the
 * connection attempt or the popup has reported back.
 */
#include "client/competitive/account/ChallengermodeConnection.h"

#include "client/competitive/account/ServerPages.h"
#include "client/competitive/tournaments/TournamentManager.h"
#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/platform/NativeHelpers.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/PlainName.h"
#include "stage/canvas/text/Label.h"

void CMAccountInfoRow::SetData(const UserViewModel& data)
{
    header->SetText(PlainName(data.UserName));
    picture->LoadProfileImage(data.PictureUrl, false);
    link = data.OverviewUrl.value_or("");
    // Without an address there is nothing to open; RaiseClick tests the link once more for itself.
    SetButtonEnabled(!link.empty());
}

void CMAccountInfoRow::RaiseClick(const Pointer*)
{
    if (!link.empty()) NativeHelpers::OpenURL(link);
}

void CMConnectInfoRow::OnCreated() { picture->OnClickedSignal.Add(*this, &ServerPages::OpenEvents); }

// ---- The panel

void ChallengermodeConnection::OnCreated()
{
    connectButton->buttonComp->OnClickedSignal.Add(*this, &ChallengermodeConnection::OnConnectButtonClicked);
}

void ChallengermodeConnection::OnEnabled()
{
    // Only a successful link is worth a new query. A refresh of the user, below, shows the held
    // status again, because the account data may have changed.
    heard.push_back(BackendEvents::OnAccountLinked.Add(*this, [this](bool success) {
        if (success) UpdateConnectionStatus();
    }));
    heard.push_back(BackendEvents::OnRefreshUser.Add(*this, [this](const auto&) {
        if (connectionStatus) ShowStatus(connectionStatus);
    }));
}

void ChallengermodeConnection::OnDisabled() { heard.clear(); }

Task<> ChallengermodeConnection::UpdateConnectionStatus()
{
    const PassStatus status = co_await GameManager::GetTournamentManager().GetConnectionStatus(false);
    ShowStatus(status);
}

void ChallengermodeConnection::ShowStatus(const PassStatus& status)
{
    // After a refresh of the user, status is this very field, and the assignment changes nothing.
    connectionStatus = status;
    const bool hasPass = status && status->IsConnected;
    const std::optional<UserViewModel> data = hasPass ? OwnPassData() : std::nullopt;
    // Without a status the connect row and the description are seen, but no button. With a status
    // and no pass it is the description and the button. With a pass only the account row is left,
    // provided there is data for it.
    connectInfoRow->object.SetActive(!status);
    accountInfoRow->SetActive(data.has_value());
    description->object.SetActive(!hasPass);
    connectButton->object.SetActive(status && !hasPass);
    if (data) accountInfoRow->SetData(*data);
    // No status at all counts as a failed connection, and the description is visible in that case
    // to say so.
    const std::string trouble = status ? TroubleOf(*status) : "challengermode.connect.connectionfailed";
    description->SetKey(trouble.empty() ? "onlineview.tournaments.info.description" : trouble);
    connectButton->buttonComp->SetKey(status && status->IsAnotherAccountConnected ? "challengermode.buttons.reconnectaccount"
                                                                                  : "challengermode.buttons.connectaccount");
    // Comes last, so that listeners find the rows and texts already in their new state. It is sent
    // on every call, even if nothing changed.
    OnChanged.Dispatch();
}

void ChallengermodeConnection::OnConnectButtonClicked()
{
    if (!connectionStatus || connectionStatus->IsConnected) return;
    // Locked before anything is awaited, so that a second press cannot start another attempt. Each
    // way out has to unlock it again: the callback for the popup, whatever its answer, or the end
    // of Reconnect.
    connectButton->buttonComp->SetButtonEnabled(false);
    if (connectionStatus->IsAnotherAccountConnected) return void(Reconnect());
    const auto enable = [button = connectButton->buttonComp](bool) {
        if (button) button->SetButtonEnabled(true);
    };
    PopupManager::ShowAccountConnectionPopup(enable, std::nullopt);
}

Task<> ChallengermodeConnection::Reconnect()
{
    co_await GameManager::GetTournamentManager().ConnectChallengermodeAccount(true, std::nullopt);
    // Not awaited, so the button is unlocked without waiting for the new status.
    UpdateConnectionStatus();
    connectButton->buttonComp->SetButtonEnabled(true);
}
