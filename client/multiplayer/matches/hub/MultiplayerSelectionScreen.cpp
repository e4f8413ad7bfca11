/*
 * Frames the match lists: the tabs switch between them, the tray leads to a new match,
 * tournaments, friends and the profile, and changes of the connection become banners. Show decides
 * which tabs and buttons are active, and SelectedTab, TopPadding and TrayButtons read that back
 * from the controls, so a list has to call Show before it asks them. Event subscriptions live in
 * heard from OnEnabled to OnDisabled. A list that is pulled down reads isConnectingBannerShowing,
 * so that it does not hide a banner about the connection.
 */
#include "client/multiplayer/matches/hub/MultiplayerSelectionScreen.h"

#include "backend/client/ConnectionStatus.h"
#include "base/Log.h"
#include "client/assets/backdrops/StartSceneBg.h"
#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/settings/GameSettingsExtensions.h"
#include "client/core/settings/SystemManager.h"
#include "client/multiplayer/matches/checklist/LoginOverlay.h"
#include "client/multiplayer/people/friends/FriendsList.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/buttons/PlayerButton.h"
#include "client/ui/lists/UIHorizontalList.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/widgets/NotificationBadge.h"
#include "stage/system/Preferences.h"

namespace {

/// Says why not.
bool IsAvailable(std::string_view headerKey, std::string_view whyNotKey)
{
    if (GameManager::CanCreateMultiplayerGame()) return true;
    // The refusal is explained here, so on false a caller has only to do nothing.
    Dialogs::Tell(Localization::Get(headerKey), Localization::Get(whyNotKey));
    return false;
}

} // namespace

// ---- Coming and going

void MultiplayerSelectionScreen::OnCreated()
{
    // The order of the keys is the order of IndexToScreen: 0 is ongoing, 1 is replays. The
    // callback is attached only afterwards, so nothing that SetData does reaches
    // OnScreenSelectionListChanged.
    screenSelectionList->SetData({"onlineview.ongoing", "onlineview.replays"}, {}, 0);
    screenSelectionList->IndexSelectedCallback = [this](int index) { OnScreenSelectionListChanged(index); };
    newGameButton->OnClickedSignal.Add(*this, &StartNewGame);
    tournamentsButton->OnClickedSignal.Add(*this, &MultiplayerSelectionScreen::TournamentsButton_OnClicked);
    friendsButton->OnClickedSignal.Add(*this, &MultiplayerSelectionScreen::FriendsButton_OnClicked);
    profileButton->OnClickedSignal.Add(*this, &MultiplayerSelectionScreen::ProfileButton_OnClicked);
}

void MultiplayerSelectionScreen::OnEnabled()
{
    StartSceneBg::SetBright(false);
    // What these two events carry is ignored; both handlers ask AccountManager for the present
    // state.
    heard.push_back(BackendEvents::OnRefreshFriends.Add(*this, [this](const auto&) { UpdateFriendsBadgeAsync(); }));
    heard.push_back(BackendEvents::OnRefreshUser.Add(*this, [this](const auto&) { ShowAvatar(); }));
    heard.push_back(BackendEvents::OnBackendConnectionChanged.Add(
        *this, [this](ConnectionChangeEvent change) { OnBackendConnectionChanged(change); }));
}

void MultiplayerSelectionScreen::OnDisabled()
{
    // The loader and its flag go together: a flag left true would keep a later pull from hiding
    // its own banner.
    NetworkUtils::HideLoader();
    isConnectingBannerShowing = false;
    heard.clear();
}

void MultiplayerSelectionScreen::Show(bool)
{
    const auto leadsTo = [](Screens screen) {
        return SystemManager::IsOnlineMultiplayerSupported() && UIManager::Instance->GetScreen(screen);
    };
    object.SetActive(true);
    // Tabs make sense only with both lists. Without a replays screen the whole row goes,
    // SelectedTab gives null and TopPadding falls from 170 to 100.
    screenSelectionList->object.SetActive(leadsTo(Screens::ReplaysScreen));
    tournamentsButton->SetActive(SystemManager::AreTournamentsEnabled() && leadsTo(Screens::TournamentScreen));
    friendsButton->SetActive(leadsTo(Screens::FriendsList));
    profileButton->SetActive(leadsTo(Screens::ProfileScreen));
    // Comes after the profile button is switched, since ShowAvatar does nothing while that button
    // is inactive.
    ShowAvatar();
}

void MultiplayerSelectionScreen::Hide(bool)
{
    const Screens current = UIManager::Instance->CurrentScreen();
    // Judged by the screen that is current at this moment: ReplaysScreen has index 1, so the hub
    // stays; GameSetup has −1, so it goes. LadderScreen has no tab either and has to be named to
    // keep the hub.
    if (ScreenToIndex(current) < 0 && current != Screens::LadderScreen) object.SetActive(false);
}

void MultiplayerSelectionScreen::SetCurrentSelectable(Control* control)
{
    // The comparison with this prevents endless recursion should the hub itself ever be the
    // current screen.
    if (UIScreenBase* const list = UIManager::Instance->GetCurrentScreen(); list && list != this)
        list->SetCurrentSelectable(control);
}

// ---- The tabs

Screens MultiplayerSelectionScreen::IndexToScreen(int index)
{
    // Any other index gives None, for which OnScreenSelectionListChanged opens nothing.
    return index == 0 ? Screens::MultiplayerScreen : index == 1 ? Screens::ReplaysScreen : Screens::None;
}

int MultiplayerSelectionScreen::ScreenToIndex(Screens screen)
{
    // The inverse of IndexToScreen. A new tab needs a case in both, and its key at the same
    // position in OnCreated.
    return screen == Screens::MultiplayerScreen ? 0 : screen == Screens::ReplaysScreen ? 1 : -1;
}

Control* MultiplayerSelectionScreen::SelectedTab() const
{
    return screenSelectionList->object.IsActive() ? screenSelectionList->GetCurrentSelectable() : nullptr;
}

void MultiplayerSelectionScreen::UpdateScreenSelectionListSelectedIndex(Screens screen)
{
    // A screen without a tab, or a hub without tabs, leaves the selection as it was; −1 never gets
    // to SelectItem.
    if (ScreenToIndex(screen) >= 0 && SelectedTab()) screenSelectionList->SelectItem(ScreenToIndex(screen), true);
}

void MultiplayerSelectionScreen::OnScreenSelectionListChanged(int index)
{
    if (IndexToScreen(index) == Screens::MultiplayerScreen) UIManager::OpenMultiplayerScreen();
    if (IndexToScreen(index) == Screens::ReplaysScreen) UIManager::OpenReplaysScreen();
}

// ---- The tray

std::vector<Control*> MultiplayerSelectionScreen::TrayButtons() const
{
    // This order is what NetworkListScreen links to the left and right, and its first entry is
    // where the focus goes when a list has no rows. Show never switches newGameButton off, which
    // keeps that first entry there.
    std::vector<Control*> offered{newGameButton->button(), tournamentsButton->button(), friendsButton->button(),
                                  profileButton->button()};
    // Hidden buttons are left out, so the neighbours close up: without tournaments, friends comes
    // right after the new game.
    std::erase_if(offered, [](const Control* button) { return !button->object.IsActive(); });
    return offered;
}

void MultiplayerSelectionScreen::ShowAvatar()
{
    if (profileButton->object.IsActive()) profileButton->SetAvatarState(AccountManager::GetAvatarState(), true);
}

Task<> MultiplayerSelectionScreen::UpdateFriendsBadgeAsync()
{
    const int32_t requests = co_await AccountManager::GetFriendRequestCount();
    // Set whatever the count is, zero included, so that an old number does not linger.
    friendsNotificationBadge->SetValue(requests);
}

bool MultiplayerSelectionScreen::TryLoadPreviousSettings(GameType type)
{
    GameSettings settings;
    const bool wereStored = GameSettingsExtensions::TryLoadFromDisk(settings, type, GameMode::Custom);
    // Handed on whether or not any were stored, so that the setup always has settings to begin
    // with. StartNewGame ignores the result for that reason.
    GameManager::SetPreliminaryGameSettings(settings);
    return wereStored;
}

void MultiplayerSelectionScreen::OnNewGameCommon()
{
    if (LoginOverlay* const overlay = LoginOverlay::Get()) overlay->Hide();
    UIManager::Instance->ShowScreen(Screens::GameSetup);
}

void MultiplayerSelectionScreen::StartNewGame()
{
    // Multiplayer is the default, so whoever has no stored choice counts as having played online.
    const bool wasOnline =
        Preferences::GetInt("previous_multiplayer_game_type", int(GameType::Multiplayer)) == int(GameType::Multiplayer);
    // Online needs both the last choice and a server: a stored Multiplayer without a server
    // becomes PassAndPlay, and a stored PassAndPlay stays that even with one.
    TryLoadPreviousSettings(wasOnline && SystemManager::HasServer() ? GameType::Multiplayer : GameType::PassAndPlay);
    OnNewGameCommon();
}

void MultiplayerSelectionScreen::TournamentsButton_OnClicked()
{
    if (IsAvailable("onlineview.tournaments", "onlineview.tournamentlist.available")) UIManager::OpenTournamentScreen();
}

void MultiplayerSelectionScreen::FriendsButton_OnClicked()
{
    if (IsAvailable("onlineview.friends", "onlineview.friendlist.available")) FriendsList::Open(FriendsListType::FriendsList);
}

void MultiplayerSelectionScreen::ProfileButton_OnClicked()
{
    if (IsAvailable("onlineview.profile", "onlineview.profile.available"))
        UIManager::Instance->ShowScreen(Screens::ProfileScreen);
}

// ---- The banner

void MultiplayerSelectionScreen::OnBackendConnectionChanged(ConnectionChangeEvent change)
{
    using enum ConnectionStatus;
    Log::Verbose("MultiplayerSelectionScreen :: OnBackendConnectionChanged :: status: {0}", change.Status);
    if (change.Status == None || change.Status == Connecting || change.Status == Reconnecting) {
        if (!change.ShowErrorOnFailure) return; // nobody has asked for it
        // From here on a cancelled pull in a list leaves the loader alone, since it now tells
        // about the connection.
        isConnectingBannerShowing = true;
        NetworkUtils::ShowLoader(Localization::Get("backend.connecting"), 0);
    } else if (change.Status == ConnectionFailed || change.Status == Disconnected) {
        // Without that nobody has tried to reach it, and the checklist says what is missing.
        if (change.ShowErrorOnFailure && GameManager::IsMultiplayerEnabled())
            NetworkUtils::ShowLoaderError(Localization::Get("backend.connecting.failed"), NetworkUtils::RESULT_DURATION);
        else
            NetworkUtils::HideLoader();
    } else if (change.Status == Connected || change.Status == Reconnected) {
        // The message of success no longer counts as a connecting banner, so a pull that ends may
        // hide it. It also comes after a silent attempt, as ShowErrorOnFailure is not asked here.
        isConnectingBannerShowing = false;
        NetworkUtils::ShowLoader(Localization::Get("backend.login.successful", AccountManager::Alias()), 0,
                                 NetworkUtils::RESULT_DURATION);
    }
}
