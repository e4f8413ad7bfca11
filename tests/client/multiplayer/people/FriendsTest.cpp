/*
 * Plays a signed-in player, Ada, who uses the friends list, its popups, the search, the
 * invitations and the profile, while other people act on the same backend through adapters of
 * their own. A test usually arranges friendships, opens a screen, presses its buttons and lets the
 * traffic settle before it compares what is shown with what the server or the account records
 * hold. Holding, cutting and mending the line decides when answers arrive. Screens, popups and
 * account data are reached through shared managers, so helpers clear away old popups and run a
 * frame before anything is read.
 */
#include "client/core/events/BackendEvents.h"
#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/menus/stats/rows/StatsRowView.h"
#include "client/multiplayer/people/friends/FriendInfoPopup.h"
#include "client/multiplayer/people/friends/FriendsCategoryContainer.h"
#include "client/multiplayer/people/friends/FriendsList.h"
#include "client/multiplayer/people/friends/FriendsListComponent.h"
#include "client/multiplayer/people/friends/InvitePopup.h"
#include "client/multiplayer/people/friends/SearchPopups.h"
#include "client/multiplayer/people/friends/WinRatioSlider.h"
#include "client/multiplayer/people/profile/AvatarPopups.h"
#include "client/multiplayer/people/profile/ProfileScreen.h"
#include "client/online/lists/Participators.h"
#include "client/ui/buttons/PlayerButton.h"
#include "client/ui/screens/UINavigationManager.h"
#include "logic/model/GameSettings.h"
#include "logic/model/players/PlayerDataUtils.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/canvas/controls/Scroller.h"
#include "stage/canvas/controls/TextField.h"
#include "stage/system/System.h"
#include "tests/support/OnlineTest.h"

#include <random>

namespace friends_test {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
using State = PlayerData::State;

// Stands in for the system as well, so that copied text lands in a member where the tests can read
// it.
class Friends : public OnlineTest, System {
protected:
    Friends()
    {
        System::Replace(this);
        SignIn("Ada");
    }
    // The replacement points at this fixture and has to be withdrawn before the fixture is gone.
    ~Friends() override { System::Replace(nullptr); }
    void SetClipboard(const std::string& text) override { clipboard = text; }

    // The player's id in the form in which the others address their requests to her.
    static FriendRequestBindingModel Me() { return {AccountManager::PlayerAccountId()}; }
    // Ada asks and the other accepts. Both steps must be granted, and settling lets the news reach
    // the game before the test goes on.
    void Befriend(const std::string& name)
    {
        Await(Granted(Backend().SendFriendRequest({Other(name).Id()})));
        Await(Granted(Other(name).AcceptFriendRequest(Me())));
        Settle();
    }
    // Leaves the request unanswered, so the player ends up with one she has received.
    void BeAskedBy(const std::string& name)
    {
        Await(Granted(Other(name).SendFriendRequest(Me())));
        Settle();
    }
    // Takes the record the game knows. For a stranger there is none, so one is built from that
    // person's own user data without any friendship status.
    PlayerData RecordOf(const std::string& name)
    {
        const auto known = Await(AccountManager::GetFriendPlayerDataWithId(Other(name).Id(), false));
        return known ? *known
                     : PlayerDataUtils::GetPlayerData(QuennoriaFriendViewModel{.User = Other(name).ClientUserData->User});
    }
    /// Only the game believes in them.
    std::vector<QuennoriaFriendViewModel> MakeUpFriends(int count)
    {
        std::vector<QuennoriaFriendViewModel> friends;
        // Counting from 100 gives each name three digits, so sorting by name and by number agree:
        // the friend at index 30 is "Friend 130".
        for (int i = 0; i < count; ++i)
            friends.push_back({.User = QuennoriaUserViewModel{.QuennoriaId = Guid::New(), .Alias = Format("Friend {0}", 100 + i)},
                               .FriendshipStatus = FriendshipStatus::Accepted});
        // Goes straight into the account records and past the server, which makes hundreds of
        // friends cheap.
        AccountManager::UpdateFriends(friends);
        Settle();
        return friends;
    }

    FriendsListComponent& OpenList()
    {
        // A popup left from an earlier step would otherwise lie over the list and still be the
        // current one.
        PopupManager::RemoveAllPopups();
        FriendsList::Open(FriendsListType::FriendsList);
        Run(FRAME);
        return List();
    }
    // Works only while the friends list is the current screen, as the result is followed
    // unchecked.
    static FriendsListComponent& List() { return *UIManager::Instance->TryGetCurrentScreen<FriendsList>()->friendsListComponent; }
    /// "friends: Bo Cy"
    static std::vector<std::string> Shown(const FriendsListComponent& list = List())
    {
        // One line for each category, in the order on screen, with the names of its buttons behind
        // the colon. A list without categories gives an empty vector.
        std::vector<std::string> lines;
        for (const Ref<FriendsCategoryContainer>& category : list.Categories()) {
            lines.push_back(category->object.name + ':');
            for (const PlayerButton* const button : category->object.Below<PlayerButton>())
                lines.back() += ' ' + button->object.name;
        }
        return lines;
    }
    // Popups are reused, so the reference may show somebody else after the next call. The frame
    // lets the layout be worked out before anything is measured.
    FriendInfoPopup& OpenPopup(const PlayerData& player)
    {
        FriendInfoPopup& popup = PopupManager::GetFriendInfoPopup(player);
        popup.Show();
        Run(FRAME);
        return popup;
    }
    static void Press(UIButtonBase& button) { button.OnButtonClicked(); }
    // Null when the popup on top is of another type, or when there is none.
    static BasicPopup* Question() { return PopupManager::GetCurrentPopup<BasicPopup>(); }

    std::string clipboard;
};

// ---- The popup

TEST_F(Friends, ThePopupOffersWhatFitsTheFriendship)
{
    // An empty top or action means that the button must not be there. Where picks is set, the
    // popup has been opened to choose a player, and a friend is then added instead of starting a
    // new game.
    const struct {
        State state;
        bool picks;
        std::string top, action;
    } CASES[] = {{State::None, false, "", "friendlist.new.button"},
                 {State::IsYou, false, "", ""},
                 {State::Accepted, true, "friendlist.unfriend", "playerpickerview.addplayer"},
                 {State::Accepted, false, "friendlist.unfriend", "startmenu.new_game"},
                 {State::SentRequest, true, "friendlist.unfriend", ""},
                 {State::ReceivedRequest, false, "friendlist.new.reject", "friendlist.new.accept"},
                 {State::Rejected, false, "", "friendlist.new.button"}};
    for (const auto& [state, picks, top, action] : CASES) {
        SCOPED_TRACE(Format("{0}", state));
        FriendInfoPopup& popup = PopupManager::GetFriendInfoPopup();
        // Set only where it is needed. The accepted friend without picks comes right after the one
        // with it, so a callback that survived from the earlier round would show up as the wrong
        // action.
        if (picks) popup.PlayerPickedCallback = [](const PlayerData&) {};
        popup.SetData({.type = PlayerData::Type::Friend, .state = state, .profile{.name = "Bo"}});
        popup.Show();
        EXPECT_EQ(popup.TopButton()->object.IsActive() ? popup.TopButton()->Key() : "", top);
        EXPECT_EQ(popup.Buttons().front()->Key(), "buttons.back");
        // The way back is the first button in every state, so the last one is an action only if
        // there is more than one.
        EXPECT_EQ(popup.Buttons().size() > 1 ? popup.Buttons().back()->Key() : "", action);
        EXPECT_EQ(popup.winRatioSlider->IsOn(), state == State::Accepted);
        EXPECT_EQ(popup.innerMessage->IsOn(), state != State::Accepted);
        popup.Hide();
    }
}

TEST_F(Friends, EachSideOfTheBarHasItsOwnWins)
{
    for (const auto& [mine, theirs, share] : {std::tuple(3, 1, 0.75f), {1, 3, 0.25f}}) {
        PlayerData bo{.type = PlayerData::Type::Friend, .state = State::Accepted};
        // The record is Bo's, keyed by opponent. His victories over Ada are therefore the
        // right-hand number, and his defeats by her are her own wins on the left.
        bo.profile.victories = {{Me().FriendUserId, theirs}};
        bo.profile.defeats = {{Me().FriendUserId, mine}};
        const WinRatioSlider& bar = *OpenPopup(bo).winRatioSlider;
        EXPECT_EQ(bar.leftAvatarNameText->text, "Ada");
        EXPECT_EQ(bar.leftWinCountText->text, std::to_string(mine));
        EXPECT_EQ(bar.rightWinCountText->text, std::to_string(theirs));
        // Measured against the parent's width, so the check holds at any size of the popup.
        const Box& half = *bar.sliderFillImage->object.Get<Box>();
        EXPECT_NEAR(half.Local().width / half.Parent()->Local().width, share, 0.001);
    }
}

// The friendship begins while the popup is open. That must bring in the bar of wins, but not
// replace the buttons the lobby has set or add the one for unfriending.
TEST_F(Friends, InALobbyThePopupKeepsItsCallersButtons)
{
    FriendInfoPopup& popup = PopupManager::GetFriendInfoPopup();
    popup.SetLobbyData(RecordOf("Bo"), PlayerInvitationState::Invited);
    popup.SetButtonData({{"buttons.ok"}});
    popup.Show();
    Befriend("Bo");
    EXPECT_TRUE(popup.winRatioSlider->IsOn() && popup.invitationStateButton->IsOn());
    EXPECT_EQ(popup.Buttons().back()->Key(), "buttons.ok");
    EXPECT_FALSE(popup.TopButton()->IsOn());
    popup.SetLobbyData(RecordOf("Bo"), PlayerInvitationState::Declined);
    EXPECT_FALSE(popup.invitationStateButton->IsOn());
}

// One popup object serves both people. The answer to Bo's request arrives when it already shows
// Cy, and must change Bo's record without touching Cy's buttons or state.
TEST_F(Friends, ALateAnswerLeavesTheNextPersonAlone)
{
    // Both records are fetched before the line is held, so the later steps need not wait for them.
    const PlayerData bo = RecordOf("Bo"), cy = RecordOf("Cy");
    FriendInfoPopup& popup = OpenPopup(bo);
    line.Hold();
    Press(*popup.Buttons().back());
    // While the request is under way the button is off, which prevents a second one.
    EXPECT_FALSE(popup.Buttons().back()->ButtonEnabled());
    PopupManager::HideCurrentPopup();
    // The test means something only if Cy is shown in the very same object, hence the assertion.
    ASSERT_EQ(&OpenPopup(cy), &popup);
    line.Mend();
    Settle();
    EXPECT_EQ(RecordOf("Bo").state, State::SentRequest);
    EXPECT_TRUE(popup.IsShowing() && popup.Buttons().back()->ButtonEnabled());
    EXPECT_EQ(popup.FriendshipState(), State::None);
}

// Starting a game from the popup leads to the setup with the friend already in it and takes the
// list off the stack.
TEST_F(Friends, ANewGameHasTheFriendInIt)
{
    Befriend("Bo");
    OpenList();
    Press(*OpenPopup(RecordOf("Bo")).Buttons().back());
    EXPECT_EQ(UIManager::Instance->CurrentScreen(), Screens::GameSetup);
    EXPECT_FALSE(UIManager::Instance->IsScreenInStack(Screens::FriendsList));
    EXPECT_EQ(GameManager::PreliminaryGameSettings().gameType, GameType::Multiplayer);
    const std::string name = GameManager::PreliminaryGameSettings().gameName;
    // Coming back shows the setup screen a second time, which must neither lose the friend nor
    // choose another name.
    UIManager::Instance->ShowScreen(Screens::TribeSelector);
    UIManager::Instance->OnBack();
    EXPECT_THAT(GameManager::PreliminaryGameSettings().GetPlayerIds(), ElementsAre(Other("Bo").Id())) << "after a look back, too";
    EXPECT_EQ(GameManager::PreliminaryGameSettings().gameName, name);
}

// ---- The list

TEST_F(Friends, TheListShowsWhatHappenedWhileItWasClosed)
{
    OpenList();
    UIManager::Instance->OnBack();
    // The list is closed, so the request shows itself as a popup. OpenList then clears that away,
    // and the list must know of the request by itself.
    BeAskedBy("Bo");
    EXPECT_TRUE(PopupManager::IsPopupShowing<FriendInfoPopup>());
    EXPECT_THAT(Shown(OpenList()), ElementsAre("friendrequests: Bo"));
}

TEST_F(Friends, AFailedFetchIsMadeUpForAtTheNextVisit)
{
    BeAskedBy("Bo");
    // With the known friends forgotten, the list depends on a fetch. Holding the line before it
    // opens keeps that fetch from finishing ahead of the cut.
    AccountManager::Forget();
    line.Hold();
    OpenList();
    line.Cut();
    // Waits for the failure itself; before that, an empty list would prove nothing.
    WaitUntil([] { return AccountManager::GetFriendErrorResponse() != nullptr; });
    EXPECT_THAT(Shown(), IsEmpty());
    UIManager::Instance->OnBack();
    line.Mend();
    WaitUntil([] { return Backend().IsConnected(); }, FRAME);
    OpenList();
    Settle();
    EXPECT_THAT(Shown(), ElementsAre("friendrequests: Bo"));
    // The line was cut on purpose, so its errors are not to count against the test.
    ForgiveLineErrors();
}

TEST_F(Friends, ManyStatusesInOneFrameMakeOneRebuildAndNoRequest)
{
    const std::vector<QuennoriaFriendViewModel> friends = MakeUpFriends(200);
    int rebuilds = 0;
    OpenList().OnRebuilt.Add(List(), [&] { ++rebuilds; });
    Settle();
    // The bytes of one idle settling serve as the yardstick for the traffic further down.
    const size_t before = line.BytesHeard();
    Settle();
    const size_t ofSettling = line.BytesHeard() - before;

    // Lets a rebuild that is still due happen before the counter goes back to zero.
    Run(0);
    rebuilds = 0;
    for (size_t i = 0; i < 50; ++i)
        AccountManager::UpdatePlayerStatus(friends[i].User->QuennoriaId.ToString(), PlayerStatus::Online);
    // Two frames more than a single rebuild needs, so that a second one would be counted.
    for (int frame = 0; frame < 3; ++frame) Run(0);
    EXPECT_EQ(rebuilds, 1);
    const auto isGreen = [](const Label* label) { return label->text.find("1CBA21") != std::string::npos; };
    // All 50 changes have to be in that one rebuild, not just the first.
    EXPECT_EQ(std::ranges::count_if(List().object.Below<Label>(), isGreen), 50);
    Settle();
    // Two settlings have passed since the first reading, so twice the idle traffic is expected. A
    // request for each of the 50 friends would go far beyond the 16 bytes allowed.
    EXPECT_NEAR(double(line.BytesHeard() - before), 2.0 * double(ofSettling), 16); // the numbers of calls grow longer
    // The listener refers to a local counter, which is gone when the test ends.
    List().OnRebuilt.Clear();
}

// A rebuild makes the buttons anew, so focus, scroll position and cursor have to be carried over
// to the same person. It also has to wait while a button is held down, or the press would lose its
// target.
TEST_F(Friends, ARebuildKeepsPlaceAndPersonAndWaitsForAPress)
{
    std::vector<QuennoriaFriendViewModel> friends = MakeUpFriends(60);
    Scroller& scroller = *OpenList().object.Above<Scroller>();
    UINavigationManager::ChangeInputMode(UINavigationManager::NavigationType::Buttons);
    Control* const control = List().Categories().at(0)->GetButton(30);
    Focus::Select(control);
    scroller.SetNormalized(1, 0.5f);
    Run(0.5);
    const Vec2 place = scroller.content->position;

    // Pretends that a finger is on the button. The change below is due meanwhile, but the list
    // must keep its single category until the button is let go.
    control->object.Get<PlayerButton>()->buttonState = UIButtonBase::ButtonStates::Down;
    friends[0].FriendshipStatus = FriendshipStatus::ReceivedRequest;
    AccountManager::UpdateFriends(friends);
    Run(0.1);
    EXPECT_EQ(List().Categories().size(), 1);
    control->object.Get<PlayerButton>()->buttonState = UIButtonBase::ButtonStates::None;
    Run(0.5);
    EXPECT_EQ(List().Categories().size(), 2);
    // From here on the selected control is looked up again, as the one from before the rebuild may
    // no longer exist.
    ASSERT_TRUE(Focus::Selected());
    EXPECT_EQ(Focus::Selected()->object.name, "Friend 130");
    EXPECT_EQ(scroller.content->position, place);

    // Friend 130 was at index 30, is now at 29 and moves to 28 with the next change. Selection and
    // cursor must follow the person, not the place.
    QuennoriaInput::Omnicursor().AffixToUIElement(Focus::Selected()->object.Get<Box>());
    friends[1].FriendshipStatus = FriendshipStatus::ReceivedRequest; // the others move up by one place
    AccountManager::UpdateFriends(friends);
    Run(0.5);
    EXPECT_EQ(Focus::Selected()->object.name, "Friend 130");
    EXPECT_TRUE(QuennoriaInput::Omnicursor().IsCursorAffixedToChildOf(Focus::Selected()->object));
}

TEST_F(Friends, AFriendWithOddResultsStaysInTheList)
{
    QuennoriaUserViewModel user = *MakeUpFriends(2)[0].User;
    // The key is nobody's id. Such a result must not cost the friend the place in the list, and
    // the new name sorts behind "Friend 101".
    user.Victories = {{"nobody", 1}};
    user.Alias = "Renamed";
    AccountManager::UpdateFriend(user);
    EXPECT_THAT(Shown(OpenList()), ElementsAre("friends: Friend 101 Renamed"));
}

// Random deeds on both sides, over a line that is held and mended in between, must leave the list
// and any open popup agreeing with the server. The comparison comes at every tenth step, after the
// line has been mended and settled.
TEST_F(Friends, ListAndPopupsEndUpWithWhatTheServerHolds)
{
    const std::vector<std::string> names{"Bo", "Cy"};
    // The fixed seed repeats the choices, though not the moments at which answers arrive.
    std::mt19937 random(46);
    std::set<State> seen;
    int refusals = 0;
    OpenList();
    // What comes up depends on the line's speed, too.
    const auto lacksSomething = [&] { return seen.size() < 4 || refusals == 0; };
    // Runs at least 500 steps, and up to 5000 if by then fewer than four states or no refusal have
    // come up.
    for (int step = 1; step <= 500 || (lacksSomething() && step <= 5000); ++step) {
        const std::string& name = names[random() % names.size()];
        OtherPerson& other = Other(name);
        // Each message found here is counted as a refusal and closed, so that it does not cover
        // the popup beneath.
        for (; Question(); ++refusals) Question()->Hide();
        if (random() % 8 == 0) random() % 2 ? line.Hold() : line.Mend();
        // Somebody who stops allowing requests is what gives the server a reason to refuse.
        if (random() % 8 == 0) Await(other.UpdateAllowsFriendRequestsHttp({random() % 2 == 0}));
        if (random() % 4 == 0) PopupManager::HideCurrentPopup();
        if (const auto deed = random() % 6; deed < 3) {
            const auto ask = std::array{&BackendAdapter::SendFriendRequest, &BackendAdapter::AcceptFriendRequest,
                                        &BackendAdapter::RemoveFriend}[deed];
            // Not wrapped in Granted, since accepting or removing where nothing is pending may
            // well be refused.
            Await((other.*ask)(Me()));
        } else {
            FriendInfoPopup* popup = PopupManager::GetCurrentPopup<FriendInfoPopup>();
            if (!popup) popup = &OpenPopup(RecordOf(name));
            // For an accepted friend the last button starts a new game and would leave the list,
            // so that state is kept to the top button.
            const bool canAct = popup->Buttons().size() > 1 && popup->FriendshipState() != State::Accepted;
            // Deeds 3 and 4 take the action, such as accepting, and 5 takes the top button, such
            // as rejecting. If only one of them is there, that one is used, so the way back is
            // never pressed.
            UIButtonBase& button =
                canAct && (deed < 5 || !popup->TopButton()->IsOn()) ? *popup->Buttons().back() : *popup->TopButton();
            if (button.ButtonEnabled()) Press(button);
        }
        Run(0);
        if (step % 10 != 0) continue;

        // Answers held back would make the game differ from the server for good reason, so they
        // are let through first.
        line.Mend();
        Settle();
        Run(0);
        std::map<Guid, State> held, listed;
        for (const PlayerData& one : PlayerDataUtils::PlayerDataFromFriendViewModels(Await(Granted(Backend().GetFriends()))))
            held[one.profile.id] = one.state, seen.insert(one.state);
        for (const Ref<FriendsCategoryContainer>& category : List().Categories())
            for (const PlayerData& one : category->Data()) listed[one.profile.id] = one.state;
        ASSERT_EQ(listed, held) << "step " << step;
        for (const Ref<PopupBase>& open : PopupManager::OpenPopups())
            if (const auto* const popup = dynamic_cast<FriendInfoPopup*>(open.Get())) {
                // For somebody the server holds nothing about, held adds an entry with the zero
                // state. That is harmless only because the two maps have been compared already.
                ASSERT_EQ(popup->FriendshipState(), held[popup->FriendId()]) << "step " << step;
                // No answer may get lost on the way and leave a button switched off.
                ASSERT_TRUE(popup->Buttons().back()->ButtonEnabled() && popup->TopButton()->ButtonEnabled()) << "step " << step;
            }
    }
    EXPECT_FALSE(lacksSomething());
    ForgiveLineErrors();
}

// ---- Searching, and the server's side of it

TEST_F(Friends, ASearchDimsFriendsDropsThemLaterAndClosesWithARequest)
{
    Befriend("Marit");
    // Mentioning them is enough for the search to find them later.
    Other("Maren"), Other("Marek");
    OpenList();
    SearchFriendPopup& search = PopupManager::GetSearchFriendPopup();
    search.Show();
    const auto find = [&](std::string text) {
        search.inputfield->SetText(std::move(text));
        search.inputfield->Submit();
        Settle();
        std::string found;
        for (const PlayerButton* const button : search.object.Below<PlayerButton>())
            found += button->object.name + (button->PlayerButtonEnable() ? " " : "(dim) ");
        return found;
    };
    // A single letter is not searched for at all: the button stays off and nothing is said about
    // missing results. The player's own name is searched for, but she is not offered to herself.
    EXPECT_EQ(find("ë"), "");
    EXPECT_FALSE(search.Buttons().back()->ButtonEnabled() || search.noResultContainer->IsActive());
    EXPECT_EQ(find("Ada"), "");
    EXPECT_TRUE(search.noResultContainer->IsActive());
    const QuennoriaUserViewModel maren = *Other("Maren").ClientUserData->User;
    // The friend code works both as it is presented and as it is stored.
    for (const std::string& code : {maren.GetPresentableFriendCode(), *maren.FriendCode}) EXPECT_EQ(find(code), "Maren ");
    EXPECT_EQ(find("mar"), "Marek Maren Marit(dim) ");

    // Refreshing the list drops Marit, who is a friend already, from the results. That leaves
    // Marek at index 0, whom the next lines ask.
    Await(List().OnRefreshList());
    Run(0);
    EXPECT_EQ(search.friendsCategory->Data().size(), 2);
    Press(*search.friendsCategory->GetButton(0)->object.Get<PlayerButton>());
    Press(*PopupManager::GetCurrentPopup<FriendInfoPopup>()->Buttons().back());
    Settle();
    EXPECT_FALSE(PopupManager::PopupShowing());
    EXPECT_THAT(Shown(), ElementsAre("friends: Marit", "pendinginvitations: Marek"));
}

// Each pair holds how Ada sees Bo and how many entries Bo has left. The same RemoveFriend declines
// a request, takes one back or ends a friendship; only declining leaves a mark, and it does not
// stop a new request.
TEST_F(Friends, WhoIsDeclinedMayAskAgainAndEveryOtherEndLeavesNothing)
{
    const FriendRequestBindingModel bo{Other("Bo").Id()};
    const auto after = [&](PendingResponse<ResponseViewModel> request) {
        Await(Granted(request));
        Settle();
        return std::pair(RecordOf("Bo").state, Await(Granted(Other("Bo").GetFriends())).size());
    };
    EXPECT_THAT(after(Backend().SendFriendRequest(bo)), Pair(State::SentRequest, 1));
    EXPECT_THAT(after(Other("Bo").RemoveFriend(Me())), Pair(State::Rejected, 0));
    EXPECT_THAT(after(Backend().SendFriendRequest(bo)), Pair(State::SentRequest, 1));
    EXPECT_THAT(after(Backend().RemoveFriend(bo)), Pair(State::None, 0));
    Befriend("Bo");
    EXPECT_THAT(after(Other("Bo").RemoveFriend(Me())), Pair(State::None, 0));
}

// ---- Inviting

TEST_F(Friends, TheInvitationHandsOnWhoCanComeAndOpensTheLobbyToItsLink)
{
    Befriend("Bo");
    const LobbyGameViewModel lobby = Await(Granted(Backend().CreateLobby(OnlineMatches::Describe("Duel", {}))));
    std::vector<std::string> picked;
    InvitePopup& popup = PopupManager::GetInvitePopup();
    popup.SetData(lobby, 4);
    popup.OnFriendClicked = [&](const PlayerData& player) { picked.push_back(player.profile.name); };
    popup.OnBotClicked = [&](int32_t difficulty) { picked.push_back(Format("{0}", BotDifficulty(difficulty))); };
    popup.Show();
    EXPECT_EQ(popup.Header(), "Invite (1\u00A0of\u00A04)");
    // Pressing everything in order shows that the friend and the four bots each reach their own
    // callback.
    for (PlayerButton* const button : popup.object.Below<PlayerButton>()) Press(*button);
    // This player's game version will not do, so a message appears and "Old" is missing from the
    // picked names.
    popup.PlayerPickedCallback({.type = PlayerData::Type::Friend, .profile{.name = "Old", .gameVersion = 89}});
    EXPECT_THAT(picked, ElementsAre("Bo", "Easy", "Normal", "Hard", "Crazy"));
    EXPECT_THAT(Question()->Description(), testing::StartsWith("Old needs"));
    Question()->Hide();

    Press(*popup.TopButton());
    Press(*Question()->Buttons().back());
    // Emptying the clipboard here makes the check at the end prove that the second press copied
    // the link again.
    EXPECT_EQ(std::exchange(clipboard, ""), lobby.InviteLink);
    Settle();
    EXPECT_TRUE(Lobbies().TryGetCachedLobby(lobby.Id)->IsSharable);
    // The lobby is open by now, so the link is copied without asking.
    Press(*popup.TopButton());
    EXPECT_FALSE(Question());
    EXPECT_EQ(clipboard, lobby.InviteLink);
}

// Bo's open invitation takes a seat, while Cy has given his up by declining. Di is only in the
// settings of a game being prepared, which have nothing to do with this lobby.
TEST_F(Friends, ALobbyDimsWhoHasASeatInItAndNobodyElse)
{
    for (const char* const name : {"Bo", "Cy", "Di"}) Befriend(name);
    GameManager::PreliminaryGameSettings().AddPlayer(RecordOf("Di"));
    LobbyGameViewModel lobby{.Id = Guid::New()};
    lobby.Participators = {{.UserId = Other("Bo").Id(), .InvitationState = PlayerInvitationState::Invited},
                           {.UserId = Other("Cy").Id(), .InvitationState = PlayerInvitationState::Declined}};
    InvitePopup& popup = PopupManager::GetInvitePopup();
    popup.SetData(lobby, 4);
    popup.Show();
    std::vector<std::string> dimmed;
    for (const PlayerButton* const button : popup.object.Below<PlayerButton>())
        if (!button->PlayerButtonEnable()) dimmed.push_back(button->object.name);
    EXPECT_THAT(dimmed, ElementsAre("Bo"));
}

// ---- The profile

TEST_F(Friends, PullingTheProfileShowsWhatNoPushHasTold)
{
    const Guid match = StartMatchWith("Bo");
    PopupManager::RemoveAllPopups();
    auto& profile = dynamic_cast<ProfileScreen&>(*UIManager::Instance->ShowScreen(Screens::ProfileScreen));
    // Without a connection no push can tell of the resignation, so the old rating stays until the
    // player pulls.
    Await(Backend().CloseConnection());
    Await(Granted(Other("Bo").Resign({match})));
    EXPECT_EQ(profile.ratingRow->valueField->text, "1,000");
    Await(profile.OnRefresh());
    EXPECT_EQ(profile.ratingRow->valueField->text, "1,016");

    profile.friendCodeRow->button->OnButtonClicked();
    EXPECT_EQ(clipboard, profile.friendCodeRow->valueField->text);
    EXPECT_THAT(clipboard, testing::MatchesRegex("[A-Z]{5}-[A-Z]{5}"));
}

TEST_F(Friends, ThePlayerTakesAnotherNameInTheProfile)
{
    Befriend("Bo");
    const Guid match = StartMatchWith("Bo"), account = AccountManager::PlayerAccountId();
    PopupManager::RemoveAllPopups();
    auto& profile = dynamic_cast<ProfileScreen&>(*UIManager::Instance->ShowScreen(Screens::ProfileScreen));
    // Returns the name the popup offered before anything was typed, which shows whether it starts
    // from the current one.
    const auto rename = [&](const std::string& typed) {
        Press(*profile.aliasRow->button);
        auto& popup = *PopupManager::GetCurrentPopup<UpdateAvatarPopup>();
        const std::string offered = popup.playerNameInputField->Text();
        popup.playerNameInputField->SetText(typed);
        Press(*popup.Buttons().back());
        return offered;
    };
    // The spaces around the name are cut off. The new name must then reach the profile, Bo's list
    // of friends and the running match.
    EXPECT_EQ(rename(" Zoë "), "Ada");
    WaitUntil([&] { return profile.aliasRow->valueField->text == "Zoë"; });
    EXPECT_EQ(*Await(Granted(Other("Bo").GetFriends())).front().User->Alias, "Zoë");
    WaitUntil([&] { return FindParticipatorIn(*Games().TryGetGameSummaryViewModel(match), account)->Name == "Zoë"; });
    // A blank name changes nothing. There is no change to wait for, so the traffic is left to
    // settle before the old name is checked.
    EXPECT_EQ(rename(" "), "Zoë");
    Settle();
    EXPECT_EQ(profile.aliasRow->valueField->text, "Zoë");
}

} // namespace friends_test
