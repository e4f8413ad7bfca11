/*
 * Plays a signed-in client against a test backend and checks what its cached match and lobby
 * lists, friend data, popups and turn line show once other players have acted. Other(name) acts
 * for somebody else, while Backend(), Games() and Lobbies() belong to the client under test. Await
 * carries one request to its end, and Settle gives the pushes it sets off time to reach the
 * caches, so leaving out a Settle can make a check read the state from before. Some tests call the
 * Backend().On... handlers directly to repeat a push or to shape one that is hard to provoke. The
 * tables cover plain functions row by row.
 */
#include "client/core/events/BackendEvents.h"
#include "client/hud/notifications/NotificationBase.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/notifications/TopAlert.h"
#include "client/menus/tribes/TribeSelectorScreen.h"
#include "client/online/lists/FriendUtils.h"
#include "client/online/lists/Participators.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/PlainName.h"
#include "logic/model/bytes/Serialization.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/support/OnlineTest.h"

namespace lists_test {

using testing::HasSubstr;
using testing::StartsWith;
using Invitation = PlayerInvitationState;

class Lists : public OnlineTest {
protected:
    // Each test begins signed in. One that clears the stage and starts the client again has to
    // sign in again itself.
    Lists() { SignIn(); }

    /// Of the basic popups, from the back.
    static std::vector<std::string> Notices()
    {
        std::vector<std::string> texts;
        // typeid compares the exact class, so popups of classes derived from BasicPopup are left
        // out, where a dynamic_cast would let them in. The order of OpenPopups is kept, and the
        // ElementsAre checks depend on it.
        for (const Ref<PopupBase>& popup : PopupManager::OpenPopups())
            if (typeid(*popup) == typeid(BasicPopup)) texts.push_back(popup->Description());
        return texts;
    }
};

TEST_F(Lists, OnePushIsNotTheWholeList)
{
    const Guid matches[] = {StartMatchWith("Bo"), StartMatchWith("Bo"), StartMatchWith("Cy")};
    const Guid lobbies[] = {Await(OnlineMatches::OpenLobby(Backend(), OnlineMatches::Describe("One", {}))),
                            Await(OnlineMatches::OpenLobby(Backend(), OnlineMatches::Describe("Two", {})))};
    // The matches and lobbies exist before the client starts over, so this run can learn of them
    // only from the server. The move and the join below then each push a single entry: one match
    // of three, one lobby of two.
    Stage::Clear();
    Start();
    SignIn();
    Await(Other("Bo").Move(matches[1]));
    Await(OnlineMatches::Join(Other("Cy"), lobbies[0]));
    Settle();
    // Being marked as loaded proves little by itself. A cache that took the one pushed match for
    // the whole list would be marked so too, with a size of 1, which is why the sizes 3 and 2 are
    // checked next.
    ASSERT_TRUE(Games().HasLoadedCache() && Lobbies().HasLoadedCache());

    // Both calls are made before either is awaited, so the second may find the first still under
    // way. It must give the full list as well, not what has arrived so far.
    const auto first = Games().GetGameSummaryViewModels(false), second = Games().GetGameSummaryViewModels(false);
    EXPECT_EQ(Await(first).size(), 3);
    EXPECT_EQ(Await(second).size(), 3);
    EXPECT_EQ(Await(Lobbies().GetLobbies(false)).size(), 2);
    EXPECT_EQ(GameManager::ActionableGamesCount(), 3); // one turn, a lobby to start, and one without company
    // There is no Await here: once the cache is filled, the result has to be ready when the call
    // returns.
    EXPECT_TRUE(Games().GetGameSummaryViewModels(false).IsDone());
}

TEST_F(Lists, AMatchThatTheServerWillNotLetGoComesBack)
{
    const Guid match = StartMatchWith("Bo");
    // The match leaves the cache at the call itself, before the server has answered. The check for
    // an empty cache must therefore stand before the Await, and it works because this is the only
    // match. The refusal then puts the entry back.
    const auto refused = Games().DeleteGameAsync(match);
    EXPECT_FALSE(Games().HasGameSummaryData());
    EXPECT_FALSE(Await(refused)->Success);
    EXPECT_TRUE(Games().TryGetGameSummaryViewModel(match));

    // Having resigned is what makes the server agree to the very deletion it has just refused.
    Await(Granted(Backend().Resign({match})));
    EXPECT_TRUE(Await(Games().DeleteGameAsync(match))->Success);
    EXPECT_THAT(Await(Games().GetGameSummaryViewModels(true)), testing::IsEmpty());
}

TEST_F(Lists, TheTimeThatIsLeft)
{
    const auto seconds = [](double count) { return std::optional(TimeSpan::FromSeconds(count)); };
    const DateTime now = Clock::UtcNow();
    // A deadline wins over everything: 90 seconds are left although the bank holds 11. Without
    // one, version 111 gives the bank as it is, 11 and not 11 minus the 5 since the last turn, and
    // nothing if there is no bank. Version 93 ignores the bank and counts from the last turn: the
    // limit of 1440 minutes is 24 hours, 25 have passed, so minus 3600 seconds are left. Without a
    // last turn it gives nothing.
    const struct {
        int32_t version;
        std::optional<TimeSpan> deadline, bank, sinceLastTurn, left;
    } table[] = {{111, seconds(90), seconds(11), seconds(5), seconds(90)},
                 {111, {}, seconds(11), seconds(5), seconds(11)},
                 {111, {}, {}, seconds(5), {}},
                 {93, {}, seconds(11), seconds(25 * 3600), seconds(-3600)},
                 {93, {}, {}, {}, {}}};
    for (const auto& [version, deadline, bank, sinceLastTurn, left] : table) {
        ParticipatorViewModel seat{.UserId = AccountManager::PlayerAccountId(), .Name = "Ada", .TimeBank = bank};
        if (deadline) seat.DateCurrentTurnDeadline = now + *deadline;
        // A new id for each row keeps the summaries of earlier rows out of the lookup. The results
        // are compared exactly, so the test relies on a Clock that stands still while the loop
        // runs.
        GameSummaryViewModel summary{.GameId = Guid::New(), .TimeLimit = 1440, .Participators = {{seat}}};
        if (sinceLastTurn) summary.DateLastEndTurn = now - *sinceLastTurn;
        // The version that picks the rule is handed over only here, inside the serialized state.
        summary.GameSummaryData = SerializationHelpers::ToByteArray(GameStateSummary(), version);
        Games().AddOrUpdateGameSummary(summary);
        EXPECT_EQ(Games().GetGameTimeLeftForParticipator(summary.GameId, &seat, true), left);
    }
}

TEST_F(Lists, WhatALobbyWaitsFor)
{
    using enum Invitation;
    const Guid me = AccountManager::PlayerAccountId(), bo = Guid::New();
    // The rows go from the strongest reason to the weakest. The player's own open invitation comes
    // first, then a running search, even if the other has declined. After that an unanswered
    // invitation counts as one player to wait for, while one that is Done leaves too few players.
    // Only when both have accepted does the owner matter: the player can start, an owner who is
    // not among the participators gives the text without a name, and Bo is named.
    const struct {
        Invitation own, other;
        Guid owner;
        bool isSearch;
        std::string text;
    } table[] = {{Invited, Accepted, bo, false, Localization::Get("gameitem.join")},
                 {Accepted, Declined, {}, true, Localization::Get("matchmakinggameinfo.waitingforplayers2")},
                 {Accepted, Invited, me, false, "Waiting for 1 player"},
                 {Accepted, Done, me, false, Localization::Get("gamesettings.notenoughplayers")},
                 {Accepted, Accepted, me, false, Localization::Get("gameitem.ready")},
                 {Accepted, Accepted, Guid::New(), false, Localization::Get("gameitem.ready.wait.noowner")},
                 {Accepted, Accepted, bo, false, Localization::Get("gameitem.ready.wait", "Bo")}};
    for (const auto& [own, other, owner, isSearch, text] : table) {
        LobbyGameViewModel lobby{.OpponentCount = 1, .OwnerId = owner};
        // Having this id at all is what makes the lobby a search.
        if (isSearch) lobby.MatchmakingGameId = 1;
        lobby.Participators = {{.UserId = me, .Name = "Ada", .InvitationState = own},
                               {.UserId = bo, .Name = "Bo", .InvitationState = other}};
        EXPECT_EQ(LobbyManager::GetLobbyDescription(lobby, me), text);
    }
}

TEST_F(Lists, WhoLosesALobbyIsToldUnlessItWasTheirOwnDoing)
{
    // Settle has to come before the check, because the lobby gets into the client's cache by a
    // push. A lobby the client never knew could not be lost with a notice later.
    const auto joined = [&](const std::string& name) {
        const Guid id = Await(OnlineMatches::OpenLobby(Other("Bo"), OnlineMatches::Describe(name, {})));
        Await(OnlineMatches::Join(Backend(), id));
        Settle();
        EXPECT_TRUE(Lobbies().TryGetCachedLobby(id));
        return id;
    };
    const Guid closed = joined("A"), kicked = joined("B"), inherited = joined("C");
    Await(Other("Bo").DeleteLobby({closed}));
    Await(Other("Bo").ModifyPlayersInLobby({.LobbyId = kicked, .RemovePlayers = {{AccountManager::PlayerAccountId()}}}));
    Await(Other("Bo").LeaveLobby(inherited));
    Settle();
    // When Bo leaves, the lobby passes to the player who is still in it. Deleting it is then the
    // player's own doing, so C must be missing from the notices below, while A and B appear in the
    // order in which they were lost.
    EXPECT_EQ(Lobbies().TryGetCachedLobby(inherited)->OwnerId, AccountManager::PlayerAccountId());
    Await(Backend().DeleteLobby({inherited}));
    Settle();
    EXPECT_THAT(Notices(), testing::ElementsAre(Localization::Get("onlineview.lobby.closed", "A"),
                                                Localization::Get("onlineview.lobby.kicked", "B")));
    for (const Guid& id : {closed, kicked, inherited}) EXPECT_FALSE(Lobbies().TryGetCachedLobby(id));
}

TEST_F(Lists, WhoChoosesATribeForATournamentStopsWhenTheOtherDoesNotCome)
{
    auto& selector = dynamic_cast<TribeSelectorScreen&>(*UIManager::Instance->ShowScreen(Screens::TribeSelector));
    Run(1);
    // The context is present but blank, and the list of participators is present but empty, so the
    // update describes a lobby in which nobody sits any more, the player included.
    LobbyGameViewModel gone;
    gone.GameContext.emplace();
    gone.Participators.emplace();
    // The first pass pushes a lobby that has nothing to do with the selector, which must stay
    // open. The second gives the selector the id of the pushed lobby, and now it must close. The
    // order matters, since the second pass needs the screen the first has left open.
    for (const bool isIts : {false, true}) {
        gone.Id = Guid::New();
        if (isIts) selector.lobbyId = gone.Id;
        Await(Backend().OnLobbyUpdated(gone));
        Run(1);
        EXPECT_EQ(UIManager::Instance->CurrentScreen() == Screens::TribeSelector, !isIts);
    }
    EXPECT_TRUE(Notices().empty());
}

TEST_F(Lists, AMatchHasOneNoticeOfAKindAndTheOpenOneNone)
{
    const Guid match = StartMatchWith("Bo", {"--name", "<b>{0}"});
    Await(Other("Bo").Move(match));
    Settle();
    const GameSummaryViewModel summary = *Games().TryGetGameSummaryViewModel(match);
    // The push after Bo's move has already opened the notice, so this repeats the same news, and
    // there must still be one notice. The name is shown with wide brackets in place of its tag,
    // and its {0} stays as it is instead of being filled in.
    Backend().OnGameSummaryUpdated(summary, StateUpdateReason::ValidCommand);
    EXPECT_THAT(Notices(), testing::ElementsAre(HasSubstr("＜b＞{0}")));

    Backend().OnPlayerSkipped({match, AccountManager::PlayerAccountId(), {}, 3, 3, true}); // a kick follows that one
    EXPECT_THAT(Notices(), testing::ElementsAre(HasSubstr("＜b＞{0}")));
    // One skipped turn of three is told, once for two pushes, and its notice takes the place of
    // the one that called the player to their turn.
    for (int times = 0; times < 2; ++times) Backend().OnPlayerSkipped({match, AccountManager::PlayerAccountId(), {}, 1, 3, true});
    EXPECT_THAT(Notices(), testing::ElementsAre(Localization::Get("onlineview.skipped.info.local")));

    OpenOnlineMatch(match);
    // With the match open, the same news of a turn adds nothing. Its deletion is still told, again
    // once for two pushes, and the notice of the skipped turn is gone by then.
    Backend().OnGameSummaryUpdated(summary, StateUpdateReason::ValidCommand);
    for (int times = 0; times < 2; ++times) Backend().OnGameDeleted(match, GameDeleteReason::CmCanceledGame);
    EXPECT_THAT(Notices(), testing::ElementsAre(Localization::Get("onlineview.tournament.game.cancelled")));
}

TEST_F(Lists, AFriendIsAskedAcceptedSeenAndRenamed)
{
    OtherPerson& bo = Other("Bo");
    EXPECT_TRUE(Await(FriendUtils::PerformFriendActionAsync(bo.Id(), FriendActions::Add)));
    Settle();
    // A request that has only been sent already counts for IsFriend, but not for GetFriendCount,
    // which goes to 1 only after Bo has accepted.
    EXPECT_TRUE(Await(AccountManager::IsFriend(bo.Id(), false)));
    EXPECT_EQ(AccountManager::GetFriendCount(), 0);

    Await(Granted(bo.AcceptFriendRequest({AccountManager::PlayerAccountId()})));
    const Guid match = StartMatchWith("Bo"),
               lobby = Await(OnlineMatches::OpenLobby(Backend(), OnlineMatches::Describe("One", {})));
    Await(OnlineMatches::Join(bo, lobby));
    Settle();
    // The new name travels with Bo's next login. The cached match and lobby, which were filled
    // with "Bo", must take it over without being loaded again.
    bo.name = "Bob";
    Await(bo.Login(true, true));
    Settle();
    EXPECT_EQ(FindParticipatorIn(*Games().TryGetGameSummaryViewModel(match), bo.Id())->Name, "Bob");
    EXPECT_EQ(FindParticipatorIn(*Lobbies().TryGetCachedLobby(lobby), bo.Id())->Name, "Bob");
    EXPECT_EQ(AccountManager::GetFriendCount(), 1);
    const PlayerData seat = Await(AccountManager::GetFriendPlayerDataWithId(bo.Id(), false)).value();
    EXPECT_EQ(seat.profile.name, "Bob");
    EXPECT_EQ(FriendUtils::GetActionFromState(seat.state), FriendActions::Remove);
    EXPECT_EQ(FriendUtils::GetSpriteStringForFriendId(bo.Id()), "<sprite=\"computer_platform\" index=0 color=#1CBA21>");
    // For a stranger the whole result is empty. If the format were still applied, its trailing
    // space would remain.
    EXPECT_EQ(FriendUtils::GetSpriteStringForFriendIdWithFormat(Guid::New(), "{0} "), "");

    EXPECT_FALSE(Await(FriendUtils::PerformFriendActionAsync(Guid::New(), FriendActions::Accept)));
    EXPECT_TRUE(PopupManager::PopupShowing());
}

TEST(PlainName, IsOneLineWithoutTagsOrTurns)
{
    // Angle brackets become wide ones, so a tag is shown and not obeyed, and {0} is kept. Line
    // breaks are dropped, not replaced by spaces. In the fourth row a line break splits a sequence
    // that the third row removes: taking out only the break would join the bytes again, so nothing
    // may be left. Ordinary letters beyond ASCII pass unchanged.
    const std::pair<std::string, std::string> table[] = {{"<size=900>{0}", "＜size=900＞{0}"},
                                                         {"a\r\nb\xE2\x80\xA8.", "ab."},
                                                         {"\xE2\x80\xAEnomel\xE2\x81\xA9", "nomel"},
                                                         {"\xE2\x80\n\xAE", ""},
                                                         {"Zoë – 星", "Zoë – 星"}};
    for (const auto& [given, plain] : table) EXPECT_EQ(PlainName(given), plain);
}

TEST_F(Lists, WhoseTurnBeginsBehindAPopupReadsSo)
{
    const Guid match = StartMatchWith("Bo");
    OpenOnlineMatch(match);
    // The timer is checked along with the words, so another alert that happens to begin alike does
    // not count.
    const auto saysYourTurn = [] {
        const TopAlert* const line = NotificationManager::GetCurrentAlert();
        return line && line->ShowTimer() && line->Message().starts_with(Localization::Get("world.turn.your"));
    };
    EXPECT_FALSE(saysYourTurn());
    Pump().HoldExecution(true); // as a reaction does that waits for OK
    Await(Other("Bo").Move(match));
    Settle();
    EXPECT_TRUE(saysYourTurn());
    // Once the held move has been played and the popups are answered, the line has done its work
    // and must go.
    Pump().HoldExecution(false);
    AnswerAll();
    EXPECT_FALSE(saysYourTurn());

    // The order has been given, but the cached summary still says that it is the player's turn.
    // The line must not be drawn from that summary now.
    Session().SendCommand(std::make_shared<EndTurnCommand>(Match().CurrentPlayer()));
    EXPECT_FALSE(saysYourTurn()) << "only the list lags";
    const auto& cards = NotificationManager::instance->Notifications();
    WaitUntil([&] { return !cards.empty(); }, FRAME);
    Run(0.5);
    Settle(); // the server has heard of it as well
    // What follows tests something only if the card is still up at this moment, hence the ASSERT.
    // Bo then moves at once, and when the turn is back with the player, the outdated card must be
    // gone or on its way out.
    ASSERT_EQ(Ref(cards.at(0))->state, NotificationBase::State::Showing);
    Await(Other("Bo").Move(match)); // before the card has gone that says they are next
    WaitUntil([] { return GameManager::IsPlayerViewing(Match().CurrentPlayer()); }, FRAME);
    Run();
    EXPECT_TRUE(cards.empty() || cards.at(0)->state == NotificationBase::State::Hiding);
}

TEST_F(Lists, WhoIsWaitedForIsSaidToPlayOnlyInTheSameMatch)
{
    OtherPerson& bo = Other("Bo");
    const Guid match = StartMatchWith("Bo"), another = StartMatchWith("Bo");
    OpenOnlineMatch(match);
    const auto line = [] { return NotificationManager::GetCurrentAlert()->Message(); };
    // Bo is busy in the other match, so he counts as online, yet the line of this match may only
    // say that he is waited for. He has to be subscribed to this one before it says that he is
    // playing.
    Await(Granted(bo.SubscribeToGame({another, SubscriptionType::Game})));
    Settle();
    EXPECT_TRUE(AccountManager::IsPlayerOnline(bo.Id()));
    EXPECT_THAT(line(), StartsWith(Localization::Get("world.turn.waiting", "Bo")));
    Await(Granted(bo.UnsubscribeToGame({another, SubscriptionType::Game})));
    Await(Granted(bo.SubscribeToGame({match, SubscriptionType::Game})));
    Settle();
    EXPECT_THAT(line(), StartsWith(Localization::Get("world.turn.waiting.playing", "Bo")));
}

TEST_F(Lists, WhetherAStrangerIsThereIsKnownOnlyInAMatchWithThem)
{
    // Cy is a friend and Bo is not, and both sit in the same match. That is the only difference
    // between them in the checks below.
    Await(OnlineMatches::Befriend(Backend(), Other("Cy")));
    const Guid match = Await(OnlineMatches::Start(Other("Bo"), {&Other("Cy"), &Backend()}, OnlineMatches::Describe("Three", {})));
    Settle();
    OpenOnlineMatch(match);
    // Inside the match both are known to be online. After leaving, Bo's presence is no longer
    // known and he reads as offline, while Cy's is still known through the friendship.
    for (const bool isInMatch : {true, false}) {
        if (!isInMatch) Leave();
        Settle();
        EXPECT_EQ(AccountManager::IsPlayerOnline(Other("Bo").Id()), isInMatch);
        EXPECT_TRUE(AccountManager::IsPlayerOnline(Other("Cy").Id()));
    }
}

TEST_F(Lists, BeforeTheWelcomeIsReadTheLineNamesWhoPlaysNow)
{
    const Guid match =
        Await(OnlineMatches::Start(Other("Bo"), {&Other("Cy"), &Backend()}, OnlineMatches::Describe("Three", {"--live"})));
    Settle();
    ASSERT_TRUE(Await(Manager().OpenMultiplayerGame(match), FRAME));
    // The welcome is never answered in this test, so the line has to follow the turns while the
    // popup is open: first Bo, then Cy after Bo's move, then the player.
    WaitUntil(&PopupManager::PopupShowing, FRAME);
    for (const char* const name : {"Bo", "Cy"}) {
        EXPECT_THAT(Ref(NotificationManager::GetCurrentAlert())->Message(), testing::HasSubstr(name));
        Await(Other(name).Move(match));
        Settle();
    }
    EXPECT_THAT(Ref(NotificationManager::GetCurrentAlert())->Message(), StartsWith(Localization::Get("world.turn.your")));
}

TEST_F(Lists, AMatchThatWaitsBehindAPopupIsFetchedOnce)
{
    const Guid match = StartMatchWith("Bo");
    ASSERT_TRUE(Await(Manager().OpenMultiplayerGame(match), FRAME));
    WaitUntil(&PopupManager::PopupShowing, FRAME); // the welcome, which the player leaves open
    line.Cut();
    WaitUntil([] { return !Backend().IsConnected(); }, 0.25);
    // The move happens while the line is cut, so the client gets no push for it and has to find
    // out after reconnecting that its state is behind.
    Await(Other("Bo").Move(match));
    line.Mend();
    WaitUntil([] { return Backend().IsConnected(); }, 0.25);
    // Recording starts only after the reconnection, so earlier resets are not counted. Over the
    // next twenty seconds the popup stays open, and a client that tried again every second would
    // log about twenty resets instead of one at most.
    const LogRecorder told(Logger::LoggingLevel::Info);
    for (int second = 0; second < 20; ++second) Settle(), Run(1);
    EXPECT_LE(std::ranges::count_if(told.lines,
                                    [](const std::string& entry) { return entry.find("Resetting GameState") != entry.npos; }),
              1);
    AnswerAll();
    // The missed move must have been taken in after all, which leaves the turn with the local
    // player.
    EXPECT_TRUE(Session().IsPlayerLocal(Match().CurrentPlayer()));
    ForgiveLineErrors();
}

} // namespace lists_test
