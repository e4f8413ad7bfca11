/*
 * Lets friends and bots be picked for one lobby, and hands out the link to it. SetData has to come
 * before Show, since the header and the list's test of who takes part read lobbyData without
 * checking for null. A pick in the list runs through PlayerPickedCallback to one of the caller's
 * two handlers. While the popup is enabled, an update of the lobbies replaces the snapshot, and
 * header and rows are then drawn anew from it.
 */
#include "client/multiplayer/people/friends/InvitePopup.h"

#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/settings/SystemManager.h"
#include "client/input/InputManager.h"
#include "client/multiplayer/matches/popups/LobbyActions.h"
#include "client/multiplayer/people/Copying.h"
#include "client/multiplayer/people/friends/FriendsListComponent.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/lists/LobbyManager.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/PlayerNames.h"

static void OnCopyInviteLink(const LobbyGameViewModel& lobby)
{
    CopyAndTell(lobby.InviteLink.value_or(""), "onlineview.lobby.clipboard", "onlineview.lobby.clipboard.title");
}

void InvitePopup::Init()
{
    BasicPopup::Init();
    friendsListComponent->ListType = FriendsListType::FriendsPicker;
    friendsListComponent->PlayerPickedCallback = [this](const PlayerData& player) { PlayerPickedCallback(player); };
    // Looks at lobbyData when it is called, not at the lobby of this moment, so the answer follows
    // each later SetData.
    friendsListComponent->IsPicked = [this](const Guid& person) { return LobbyManager::IsUserParticipant(*lobbyData, person); };
    friendsListComponent->OnRebuilt.Add(*this, [this] { WireNavigation(); });
}

void InvitePopup::OnEnabled()
{
    BasicPopup::OnEnabled();
    // Kept so that OnDisabled can end it: lobbies are followed just while the popup is enabled.
    heardLobbies = BackendEvents::OnLobbiesUpdated.Add(*this, [this] { OnLobbiesUpdated(); });
}

void InvitePopup::OnDisabled()
{
    heardLobbies.End();
    BasicPopup::OnDisabled();
}

/// Others come and go meanwhile.
void InvitePopup::OnLobbiesUpdated()
{
    const LobbyGameViewModel* const listed = GameManager::GetLobbyManager().TryGetCachedLobby(lobbyData->Id);
    // A lobby that is not in the cache leaves the last snapshot on show.
    if (!listed) return;
    // First the data, since both the header and the rows read lobbyData.
    SetData(LobbyActions::Presented(*listed), maxPlayers);
    UpdateHeader();
    friendsListComponent->RefreshItems();
}

void InvitePopup::SetData(const LobbyGameViewModel& lobby, int32_t max)
{
    // A new object instead of a change to the old one: whoever still holds the earlier pointer, as
    // OnEnableInviteLink does, keeps the lobby with which it began.
    lobbyData = std::make_shared<const LobbyGameViewModel>(lobby);
    maxPlayers = max;
}

void InvitePopup::Show(Vec2 origin)
{
    if (IsShowing()) return;
    if (!SystemManager::IsSwitch()) {
        const auto share = [this](int, const Pointer*) { OnInviteLinkButtonClicked(); };
        SetTopButtonData(PopupButtonData("onlineview.lobby.share.button", PopupButtonData::States::None, share, -1, false));
    }
    // Buttons that the caller has set before Show are kept.
    if (buttonData().empty()) SetButtonData({PopupButtonData::Back()});
    UpdateHeader();
    BasicPopup::Show(origin);
    friendsListComponent->Show();
    SetCurrentSelectable(friendsListComponent->FirstSelectable());
}

void InvitePopup::UpdateHeader()
{
    SetHeader(
        Localization::Get("onlineview.lobby.invite.title", LobbyManager::GetActiveParticipatorsCount(*lobbyData), maxPlayers));
}

void InvitePopup::ResetPopup()
{
    BasicPopup::ResetPopup();
    // The popup is used again, so the next caller must not inherit these handlers.
    OnFriendClicked = nullptr;
    OnBotClicked = nullptr;
}

void InvitePopup::PlayerPickedCallback(const PlayerData& player)
{
    // A friend with version 89 gets the error popup, one with 90 is invited. Bots are sorted out
    // first, so their version is not looked at.
    constexpr int32_t LAST_VERSION_WITHOUT_LOBBIES = 89;
    // By copies, for hiding the popup lets go of both
    if (player.type == PlayerData::Type::Bot) {
        if (const auto add = OnBotClicked) add(static_cast<int32_t>(player.botDifficulty));
    } else if (player.profile.gameVersion > LAST_VERSION_WITHOUT_LOBBIES) {
        if (const auto invite = OnFriendClicked) invite(player);
    } else
        PopupManager::ShowErrorPopup(
            Localization::Get("friendlist.friend.update", PlayerDataExtensions::GetPresentableName(player)));
}

void InvitePopup::OnInviteLinkButtonClicked()
{
    if (lobbyData->IsSharable) return OnCopyInviteLink(*lobbyData);
    const PopupButtonData enable("buttons.enable", PopupButtonData::States::Selected,
                                 [this, lobby = lobbyData] { OnEnableInviteLink(lobby); });
    PopupManager::GetBasicPopup({Localization::Get("onlineview.lobby.share.title"),
                                 Localization::Get("onlineview.lobby.share.description"),
                                 {{"buttons.back"}, enable}})
        .Show(InputManager::GetInputPosition());
}

Task<> InvitePopup::OnEnableInviteLink(std::shared_ptr<const LobbyGameViewModel> lobby)
{
    OnCopyInviteLink(*lobby);
    const ActivateLobbyLinkInvitationsBindingModel request{.LobbyId = lobby->Id};
    const auto response = co_await QuennoriaBackendAdapter::Instance().ActivateLobbyLinkInvitations(request);
    // A success without data counts as a failure too, for the lines below read the data.
    if (!response.Success || !response.Data)
        co_return PopupManager::ShowBackendErrorPopup(Localization::GetErrorMessage(response));
    // The popup may have been given another lobby during the wait, which this answer must not
    // overwrite. The manager gets the updated lobby in either case.
    if (lobbyData->Id == lobby->Id) SetData(*response.Data, maxPlayers);
    GameManager::GetLobbyManager().AddOrUpdateLobby(*response.Data);
}
