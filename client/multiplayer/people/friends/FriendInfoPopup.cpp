/*
 * Drives the popup about one person: who he is, how he stands to the player, and what can be done
 * about it. SetData and SetLobbyData fill the same fields; ShowPerson draws face, numbers and
 * messages from them, and ShowButtons the actions. While the popup is enabled, backend events make
 * it fetch the person again or redraw him. Actions wait for the server, and compare the number of
 * the showing they began in with the present one before they touch the popup again.
 */
#include "client/multiplayer/people/friends/FriendInfoPopup.h"

#include "base/EnumCache.h"
#include "base/Text.h"
#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/settings/GameSettingsExtensions.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/multiplayer/people/FaceView.h"
#include "client/multiplayer/people/friends/WinRatioSlider.h"
#include "client/online/lists/FriendUtils.h"
#include "client/online/signin/AccountManager.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/ui/lists/Rows.h"
#include "client/ui/paper/PaperSheet.h"
#include "client/ui/popups/PopupLayout.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/PlainName.h"
#include "client/ui/text/PlayerNames.h"
#include "stage/canvas/text/Label.h"
#include "stage/system/Preferences.h"

namespace {

// Reads one of a person's tables of results, keyed by opponent, at the player's own account. A
// missing table and a missing entry both count as 0.
int32_t CountAgainstMe(const std::optional<SmallMap<Guid, int32_t>>& results)
{
    const int32_t* const count = results ? results->Find(AccountManager::PlayerAccountId()) : nullptr;
    return count ? *count : 0;
}

std::string StateMessage(PlayerData::State state, const std::string& name)
{
    // Rejected shares the message of None, just as ShowButtons offers the same new request for
    // both.
    if (state == PlayerData::State::Rejected) state = PlayerData::State::None;
    return Localization::Get(Format("friendlist.friendshipstate.{0}", ToLowerAscii(EnumText(state))), name);
}

} // namespace

// ---- Whom it shows

void FriendInfoPopup::ShowRequest(const PlayerData& asker)
{
    for (const Ref<PopupBase>& open : PopupManager::OpenPopups())
        if (const auto* const popup = dynamic_cast<FriendInfoPopup*>(open.Get()))
            if (popup->friendId == asker.profile.id && !popup->invitation) return;
    FriendInfoPopup& request = PopupManager::GetFriendInfoPopup(asker);
    request.Show();
    request.RefusePresses();
}

void FriendInfoPopup::SetData(Guid id, std::string name, PlayerData::State state, const AvatarState* avatar, PlayerData player)
{
    friendId = id;
    friendName = PlainName(name);
    friendshipState = state;
    avatarState = avatar ? std::optional(*avatar) : std::nullopt;
    playerData = std::move(player);
    // Has to come before ShowPerson, which reads the invitation for the header, the message and
    // the badge. One left over from a lobby would still be shown.
    invitation.reset();
    ShowPerson();
    ShowButtons();
}

void FriendInfoPopup::SetData(const PlayerData& player)
{
    SetData(player.profile.id, PlayerDataExtensions::GetPresentableName(player), player.state,
            player.profile.avatarState.TryGet(), player);
}

// Clears the top button but does not touch the row of buttons. Refill leaves the buttons alone,
// too, while an invitation is set.
void FriendInfoPopup::SetLobbyData(const PlayerData& player, PlayerInvitationState invitationState)
{
    Take(player);
    invitation = invitationState;
    ShowPerson();
    SetTopButtonData({});
}

// Only takes over the data: it neither draws nor changes the invitation, so a lobby popup stays
// one when Refill comes through here.
void FriendInfoPopup::Take(const PlayerData& player)
{
    friendId = player.profile.id;
    friendName = PlayerDataExtensions::GetPresentableName(player);
    friendshipState = player.state;
    avatarState = player.profile.avatarState ? std::optional(*player.profile.avatarState) : std::nullopt;
    playerData = player;
}

Routine FriendInfoPopup::Refill()
{
    if (isWaitingForResponse || friendshipState == PlayerData::State::IsYou) co_return;
    const std::optional<PlayerData> known = co_await AccountManager::GetFriendPlayerDataWithId(friendId, false);
    // Asked again, because an action may have begun during the wait. Until the friends are loaded,
    // finding nobody proves nothing and must not turn a friend into a stranger.
    if (isWaitingForResponse || !AccountManager::HasLoadedFriends()) co_return;
    // None is assumed first, so whoever is no longer known loses his friendship here but keeps the
    // name and face already shown.
    const PlayerData::State before = std::exchange(friendshipState, PlayerData::State::None);
    if (known) Take(*known);
    ShowPerson();
    if (invitation || friendshipState == before) co_return; // a press that has begun is not lost
    ShowButtons();
    ReturnFocus();
}

void FriendInfoPopup::OnEnabled()
{
    heard.push_back(BackendEvents::OnRefreshFriends.Add(*this, [this](const auto&) { Refill(); }));
    // A change of status needs no new data about the person, so this redraws without fetching.
    heard.push_back(BackendEvents::OnPlayersStatusesUpdated.Add(*this, [this] { ShowPerson(); }));
    heard.push_back(BackendEvents::OnRefreshUser.Add(*this, [this](const QuennoriaUserViewModel& user) {
        if (user.QuennoriaId == friendId) Refill();
    }));
}

void FriendInfoPopup::OnDisabled()
{
    // Empties what OnEnabled has gathered, so that the next time it does not add a second set.
    heard.clear();
    BasicPopup::OnDisabled();
}

void FriendInfoPopup::ResetPopup()
{
    BasicPopup::ResetPopup();
    // The callbacks belong to one use of the popup. If they stayed, the next person's buttons
    // would still report to the former listener, or offer to pick him for a match.
    OnFriendActionComplete = nullptr;
    PlayerPickedCallback = nullptr;
    // An action that outlives its showing does not clear its own flag, so this has to be done
    // here, or the buttons would stay disabled.
    isWaitingForResponse = isRemoving = false;
}

// ---- How it looks

void FriendInfoPopup::ShowPerson()
{
    const bool isFriend = friendshipState == PlayerData::State::Accepted;
    const AvatarState* const avatar = avatarState ? &*avatarState : nullptr;
    const std::string title = FriendUtils::GetSpriteStringForFriendWithFormat(playerData, "{0} ") + friendName;
    // A name keeps its own spelling in the header.
    AutoCapitalizeHeader = false;
    SetHeader(isFriend && !invitation ? Format("{0} ({1})", title, Localization::Get("playerinfopopup.friend")) : title);
    ShowNumbers();
    avatarView->LoadAvatarState(avatar);
    ShowInvitation();

    // The sentence about the friendship is for strangers outside a lobby. The parent is switched,
    // so that whatever surrounds the label goes with it.
    innerMessage->object.Parent()->SetActive(!isFriend && !invitation);
    if (!isFriend) innerMessage->SetText(StateMessage(friendshipState, friendName));
    winRatioSlider->object.SetActive(isFriend);
    // With 3 defeats and 5 victories against this account in the friend's record, the player's
    // side gets 3 and the friend's side 5.
    if (isFriend) // the record is the friend's, so his defeats are one's own wins
        winRatioSlider->SetUp({AccountManager::GetAvatarState(), PlainName(AccountManager::Alias()),
                               CountAgainstMe(playerData.profile.defeats), avatar, friendName,
                               CountAgainstMe(playerData.profile.victories)});
    SetPopupHeightAccordingToState();
}

void FriendInfoPopup::ShowNumbers()
{
    const PlayerProfileState& profile = playerData.profile;
    const std::pair<ValueRow&, int32_t> numbers[] = {{*friendsRow, profile.numFriends},
                                                     {*gamesRow, profile.numMultiplayerGames},
                                                     {*ratingRow, profile.multiplayerRating},
                                                     {*versionRow, profile.gameVersion}};
    // A number of -1 is unknown and hides its row, while 0 is known and shown. Once all four are
    // unknown, the parent of the rows goes, too.
    bool knowsAny = false;
    for (const auto& [row, number] : numbers) {
        row.object.SetActive(number != -1);
        row.value->SetText(LocalizationUtils::FormatNumber(number));
        knowsAny |= number != -1;
    }
    friendsRow->object.Parent()->SetActive(knowsAny);
}

void FriendInfoPopup::ShowInvitation()
{
    // An empty invitation equals neither state, so outside a lobby the badge is hidden. Its
    // colours and text are set all the same, but are not seen.
    const bool hasAccepted = invitation == PlayerInvitationState::Accepted;
    invitationStateButton->object.SetActive(hasAccepted || invitation == PlayerInvitationState::Invited);
    invitationStateButton->SetTint(hasAccepted ? ColorConstants::green : ColorConstants::yellow);
    invitationStateButton->SetGreyPaper(hasAccepted);
    invitationStateLabel->SetTint(Color::Named(hasAccepted ? "White" : "Ink"));
    invitationStateLabel->SetText(
        Localization::Get(hasAccepted ? "onlineview.lobby.player.accepted" : "onlineview.lobby.player.invited"));
}

void FriendInfoPopup::SetPopupHeightAccordingToState()
{
    // The first case uses the same test as the slider in ShowPerson, so there is room for the
    // slider just when it is shown.
    object.Get<PopupLayout>()->SetMinHeight(friendshipState == PlayerData::State::Accepted ? POPUP_SIZE_WITH_WINRATIO
                                            : friendshipState == PlayerData::State::IsYou  ? POPUP_SIZE_CURRENT_PLAYER_INFO
                                                                                           : POPUP_SIZE_WITHOUT_WINRATIO);
}

// Back is always there. Strangers and those who declined can be asked, and a received request can
// be accepted or refused. Other ties, except to oneself, can be ended with the top button. A
// friend is also offered for the match being filled if PlayerPickedCallback is set, else for a new
// one.
void FriendInfoPopup::ShowButtons()
{
    using State = PlayerData::State;
    std::vector<PopupButtonData> row{PopupButtonData::Back()};
    std::optional<PopupButtonData> top;
    // Most actions do not close the popup by the press itself: they wait for the server or hide it
    // on their own. Only the new game closes at once.
    const auto offer = [&](const char* key, std::function<void()> action, bool closes = false) {
        row.emplace_back(key, PopupButtonData::States::Selected, std::move(action), -1, closes);
    };
    const auto offerToEnd = [&](const char* key) {
        top.emplace(
            key, PopupButtonData::States::None, [this](int, const Pointer*) { OnRejectFriend(); }, -1, false);
    };
    if (friendshipState == State::None || friendshipState == State::Rejected)
        offer("friendlist.new.button", [this] { OnFriendAction(); });
    else if (friendshipState == State::ReceivedRequest) {
        offer("friendlist.new.accept", [this] { OnFriendAction(); });
        offerToEnd("friendlist.new.reject");
    } else if (friendshipState != State::IsYou)
        offerToEnd("friendlist.unfriend");
    if (friendshipState == State::Accepted && PlayerPickedCallback)
        offer("playerpickerview.addplayer", [this] { PickFriend(); });
    else if (friendshipState == State::Accepted)
        offer(
            "startmenu.new_game", [this] { StartGameWithFriend(PlayerData(playerData)); }, true);
    SetButtonData(std::move(row));
    SetTopButtonData(std::move(top));
    // Comes last, since the buttons just set have to take on the state of a request that is under
    // way.
    EnableButtons();
}

void FriendInfoPopup::EnableButtons()
{
    // Ending a friendship locks only the top button, so the row with Back stays usable. Waiting
    // for the answer to a friend action locks both.
    topButton->SetButtonEnabled(!isWaitingForResponse && !isRemoving);
    SetButtonsEnabled(!isWaitingForResponse);
}

// ---- What its buttons do

Task<> FriendInfoPopup::OnFriendAction()
{
    const uint32_t asked = ShowingNumber();
    // Action and name are kept from before the wait, as the popup may show somebody else when the
    // answer comes.
    const FriendActions action = FriendUtils::GetActionFromState(friendshipState);
    const std::string name = friendName;
    isWaitingForResponse = true;
    EnableButtons();
    Token waiting([this, asked] {
        if (!IsShowing(asked)) return;
        isWaitingForResponse = false;
        EnableButtons();
    });
    const bool success = co_await FriendUtils::PerformFriendActionAsync(friendId, action);
    // Has to come before Refill, which returns at once while isWaitingForResponse is set.
    waiting.End();
    // Told even if the popup has been closed meanwhile, because the request has gone out all the
    // same.
    if (success && action == FriendActions::Add) {
        GameManager::GetAnalyticsManager().SendEvent("friend_request_send");
        NotificationManager::Notify(Localization::Get("friendlist.requestsent.notification", name));
    }
    if (!IsShowing(asked)) co_return;
    // Called through a copy, as the listener may cause ResetPopup, which empties the member.
    if (const auto tell = OnFriendActionComplete) tell(action, success);
    if (success)
        Hide();
    else
        Refill();
}

// Refusing a request, withdrawing one's own and ending a friendship are all the same Remove. After
// a failure the popup stays open and its top button works again.
Task<> FriendInfoPopup::OnRejectFriend()
{
    const uint32_t asked = ShowingNumber();
    isRemoving = true;
    EnableButtons();
    Token waiting([this, asked] {
        if (!IsShowing(asked)) return;
        isRemoving = false;
        EnableButtons();
    });
    const bool success = co_await FriendUtils::PerformFriendActionAsync(friendId, FriendActions::Remove);
    waiting.End();
    if (success && IsShowing(asked)) OnHide(-1, nullptr);
}

void FriendInfoPopup::PickFriend()
{
    // Callback, person and showing are copied first, because the callback may close the popup or
    // fill it anew. Then it is no longer this showing, and it is not hidden a second time.
    const auto pick = PlayerPickedCallback;
    const PlayerData picked = playerData;
    const uint32_t pickedIn = ShowingNumber();
    pick(picked);
    if (IsShowing(pickedIn)) Hide();
}

void FriendInfoPopup::StartGameWithFriend(const PlayerData& player)
{
    UIManager& screens = *UIManager::Instance;
    // Tested before anything is removed, so without a setup screen the popup and the list stay as
    // they are.
    if (!screens.GetScreen(Screens::GameSetup)) return;
    const auto lastType = GameType(Preferences::GetInt("previous_multiplayer_game_type", int(GameType::Multiplayer)));
    GameSettings settings;
    // The result is not looked at: settings that cannot be loaded do not stop the new match. The
    // game type is set afterwards, so the loaded one cannot replace it.
    GameSettingsExtensions::TryLoadFromDisk(settings, lastType, GameMode::Custom);
    settings.gameType = GameType::Multiplayer;
    settings.AddPlayer(player);
    // In place before the setup screen is shown, so that it can start from them.
    GameManager::SetPreliminaryGameSettings(settings);
    PopupManager::RemoveAllPopups();
    screens.RemoveScreenFromStack(Screens::FriendsList);
    if (screens.CurrentScreen() == Screens::GameSetup)
        screens.GetCurrentScreen()->SetShowing(false, true); // it is for another match
    screens.ShowScreen(Screens::GameSetup);
    GameManager::GetAnalyticsManager().SendEvent("friends_add");
}
