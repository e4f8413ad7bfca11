// Who is out of an online match stays to watch, or leaves it for good.

#include "client/core/events/InputEvents.h"
#include "client/core/storage/Paths.h"
#include "client/hud/notifications/NotificationBase.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/ui/popups/BasicPopup.h"
#include "client/ui/text/Localization.h"
#include "logic/match/GameStateUtils.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/support/OnlineTest.h"

namespace farewell_test {

struct FarewellTest : OnlineTest {
    /// The other two play on.
    void ResignAmongThree()
    {
        SignIn();
        // Bo starts the match, which gives Bo the first seat, this player the second and Cy the
        // third. The test that waits for player 3 relies on it.
        match = Await(OnlineMatches::Start(Other("Bo"), {&Backend(), &Other("Cy")}, OnlineMatches::Describe("Three", {})));
        Settle();
        Resign();
    }
    void Resign()
    {
        OpenOnlineMatch(match);
        Await(Session().ResignCurrentGameAsync(), FRAME);
        // The question comes some frames after the resignation is through, and gets another half
        // second before a test presses anything.
        WaitUntil([] { return PopupManager::GetCurrentPopup(); }, FRAME);
        Run(0.5);
    }

    static bool IsAsked()
    {
        const PopupBase* const popup = PopupManager::GetCurrentPopup();
        return popup && popup->Header() == Localization::Get("onlineview.game.resigned");
    }
    bool IsOnTheServersList()
    {
        Settle();
        // Asks the server afresh and looks for the id, so what the client alone remembers does not
        // count.
        return std::ranges::count(Await(Games().GetGameSummaryViewModels(true)), match, &GameSummaryViewModel::GameId) > 0;
    }

    Guid match;
};

TEST_F(FarewellTest, NeitherEscapeNorStayingTakesTheMatchOffTheList)
{
    ResignAmongThree();
    // Escape must not count as an answer: the question has to be there still, and answering it
    // afterwards leaves the player in the match as a spectator.
    InputEvents::OnButtonUp.Raise(Buttons::Cancel);
    Run(0.5);
    ASSERT_TRUE(IsAsked());
    AnswerAll();
    EXPECT_TRUE(Manager().IsLevelLoaded());
    EXPECT_TRUE(Session().IsSpectating());
    EXPECT_TRUE(IsOnTheServersList());
}

TEST_F(FarewellTest, LeavingForGoodDoes)
{
    ResignAmongThree();
    ASSERT_TRUE(IsAsked());
    // The first button is the one that leaves for good, in contrast to AnswerAll in the test
    // before.
    PopupManager::GetCurrentPopup<BasicPopup>()->Buttons().at(0)->OnButtonClicked();
    Idle();
    EXPECT_FALSE(Manager().IsLevelLoaded());
    EXPECT_FALSE(IsOnTheServersList());
}

TEST_F(FarewellTest, WhoOnlyWatchesIsToldOfNoTurnThatTheComputerHasPlayedForThem)
{
    ResignAmongThree();
    AnswerAll();
    const auto isForCy = [] { return !Session().IsWaitingForCommand() && Match().CurrentPlayer() == 3; };
    const auto moving = Other("Bo").Move(match);
    size_t cards = 0;
    // Runs at every check of the wait and adds up the cards it finds, so one that comes and goes
    // before the end is noticed too. The wait ends when Bo's move is through and the turn is Cy's.
    const auto hasPassed = [&] {
        cards +=
            std::ranges::count(NotificationManager::instance->Notifications(), Localization::Get("wcontroller.turn.passed.title"),
                               [](const Ref<NotificationBase>& card) { return card->header->text; });
        return moving.IsDone() && isForCy();
    };
    WaitUntil(hasPassed, FRAME);
    EXPECT_EQ(cards, 0);
}

TEST_F(FarewellTest, WhoResignsADuelIsToldAndLeavesByEscapeUntilTheOtherOneHasFinished)
{
    SignIn();
    match = StartMatchWith("Bo");
    Resign();
    ASSERT_TRUE(IsAsked());
    AnswerAll();
    // One resignation does not end a duel at once: the match is in its final turn until Bo has
    // moved. By then the question has been answered, so Escape leaves the match, which stays on
    // the list.
    ASSERT_EQ(Match().CurrentState, GameState::State::FinalTurn);
    Run(1.5);
    InputEvents::OnButtonUp.Raise(Buttons::Cancel);
    Idle();
    EXPECT_FALSE(Manager().IsLevelLoaded());
    EXPECT_TRUE(IsOnTheServersList());

    OpenOnlineMatch(match);
    EXPECT_FALSE(PopupManager::PopupShowing()) << "it is no news any more";
    Await(Other("Bo").Move(match));
    WaitUntil([] { return Session().IsSessionEnded(); }, FRAME);
}

struct Kicked : OnlineTest {
    Kicked() { SignIn(); }
    // The tests cut the line on purpose, and the errors this causes are forgiven here, before the
    // base class is torn down.
    ~Kicked() override { ForgiveLineErrors(); }

    void OpenMatchOfThree()
    {
        // Five minutes are 300 seconds for a turn. The helpers that kick or skip therefore let 301
        // pass, one more than the limit.
        const auto lobby = OnlineMatches::Describe("Three", {"--minutes", "5"});
        match = Await(OnlineMatches::Start(Other("Bo"), {&Backend(), &Other("Cy")}, lobby));
        Settle();
        OpenOnlineMatch(match);
    }
    /// By Bo, in their own turn.
    void RunOutOfTime()
    {
        // Bo has to move first, so that the clock which then runs out is that of this player.
        Await(Other("Bo").Move(match));
        LetBoKick();
    }
    void LetBoKick()
    {
        Run(301, 2);
        Await(Granted(Other("Bo").Kick({match, AccountManager::PlayerAccountId()})));
    }
    void LetBoSkip()
    {
        Run(301, 2);
        const auto turn = int32_t(Games().TryGetGameStateSummary(match)->CurrentTurn);
        Await(Granted(Other("Bo").SkipTurn({match, AccountManager::PlayerAccountId(), turn, false})));
        Settle();
    }
    static void EndTurn() { Session().SendCommand(std::make_shared<EndTurnCommand>(GameManager::LocalPlayer()->Id)); }
    void OpenInOwnTurn()
    {
        OpenMatchOfThree();
        // Bo's move hands the turn to this player; whatever popups come with it are answered, so
        // the tests start without any.
        Await(Other("Bo").Move(match));
        Settle();
        AnswerAll();
    }
    static bool IsLossTold()
    {
        return std::ranges::any_of(PopupManager::OpenPopups(), [](const Ref<PopupBase>& popup) {
            return popup->Description() == Localization::Get("misc.failedcommand");
        });
    }
    static bool IsCalledPlayed()
    {
        return std::ranges::any_of(NotificationManager::instance->Notifications(), [](const Ref<NotificationBase>& card) {
            // A card that is already on its way out does not count, just one that is being shown.
            return card->state == NotificationBase::State::Showing &&
                   card->header->text == Localization::Get("wcontroller.turn.passed.title");
        });
    }
    static auto CountPopups()
    {
        return std::ranges::count_if(PopupManager::OpenPopups(), [](const Ref<PopupBase>& popup) {
            return popup->Header() == Localization::Get("onlineview.kicked.title");
        });
    }
    void ExpectOnePopupAndNoneLater()
    {
        // Waits for the first notice, then makes sure that it has no twin and that answering it
        // brings up no other. The player stays in the match and watches.
        WaitUntil([] { return CountPopups() > 0; }, FRAME);
        EXPECT_EQ(CountPopups(), 1);
        AnswerAll();
        EXPECT_EQ(CountPopups(), 0);
        EXPECT_TRUE(Manager().IsLevelLoaded() && Session().IsSpectating());
    }

    Guid match;
};

TEST_F(Kicked, WhoWasAwayIsToldByTheRecapOrAfterIt)
{
    for (const bool skips : {false, true}) {
        OpenMatchOfThree();
        Leave();
        RunOutOfTime();
        Settle();
        EXPECT_EQ(CountPopups(), 1) << "the notice in the menu";
        ASSERT_TRUE(Await(Manager().OpenMultiplayerGame(match), FRAME));
        if (skips) {
            // The client has to be there before its session can be asked, hence the order of the
            // two conditions. Skipping makes sense once the recap has begun.
            WaitUntil([] { return GameManager::Client() && Session().IsRecap(); }, FRAME);
            SkipRecap();
        }
        ExpectOnePopupAndNoneLater();
        Leave();
    }
}

TEST_F(Kicked, TheRecapBeginsWhereThePlayerWasLastAlsoIfTheyWereSkippedSinceOrPlayedElsewhere)
{
    OpenInOwnTurn();
    // All four pairings, one after the other in the same match, so each round has to end with this
    // player's turn again.
    for (const bool isSkipped : {false, true})
        for (const bool isOtherDevice : {false, true}) {
            EndTurn(); // in which they do nothing else
            Idle();
            // Both numbers are read while the session is still open, since it is gone after Leave.
            const int32_t last = GameStateUtils::GetLastPerformedCommandByPlayer(Match(), GameManager::LocalPlayer()->Id);
            const int32_t shown = Session().GetLastSeenCommand();
            Leave();
            // A save still being written could put the file back after it has been removed below.
            ClientBase::WaitForSaves();
            // Without its file the client knows no more of this match than a device that has never
            // opened it. The recap then has to begin after the player's last own command, and
            // otherwise after the last one shown here.
            if (isOtherDevice) std::filesystem::remove(Paths::GetMultiplayerFilePath(match));
            Await(Other("Cy").Move(match));
            Await(Other("Bo").Move(match));
            if (isSkipped) LetBoSkip();
            ASSERT_TRUE(Await(Manager().OpenMultiplayerGame(match), FRAME));
            EXPECT_EQ(Session().GetLastSeenCommand(), isOtherDevice ? last : shown);
            AnswerAll();
            if (!isSkipped) continue;
            // After a skip the turn is Cy's. Cy and Bo move once more to bring it back to this
            // player, who ends it at the top of the next round.
            Await(Other("Cy").Move(match));
            Await(Other("Bo").Move(match));
            Settle();
            AnswerAll();
        }
}

TEST_F(Kicked, WhoHadNoLineIsToldWhenItIsBack)
{
    OpenMatchOfThree();
    line.Cut();
    // The kick must come when the client is known to be offline; otherwise it could still be told
    // over the old line.
    WaitUntil([] { return !Backend().IsConnected(); }, 0.25);
    RunOutOfTime();
    line.Mend();
    ExpectOnePopupAndNoneLater();
}

TEST_F(Kicked, WhoseLastMoveWasLostIsToldToo)
{
    for (const bool leaves : {false, true}) {
        OpenInOwnTurn();
        line.Cut();
        // Sent into a dead line, so for the server the turn is still this player's and can run out
        // of time.
        EndTurn();
        WaitUntil(&IsLossTold, FRAME);
        if (leaves) Leave();
        LetBoKick();
        line.Mend();
        WaitUntil([] { return Backend().IsConnected(); }, FRAME);
        if (leaves) {
            Settle();
            AnswerAll();
            ASSERT_TRUE(Await(Manager().OpenMultiplayerGame(match), FRAME));
        }
        WaitUntil([] { return CountPopups() > 0; }, FRAME);
        Settle();
        // The notice of the kick takes the place of the one about the lost move; both at once
        // would be too many.
        EXPECT_FALSE(IsLossTold());
        ExpectOnePopupAndNoneLater();
        Leave();
    }
}

TEST_F(Kicked, ATurnIsCalledPlayedOnlyUntilItIsKnownToBeLost)
{
    for (const bool isSlow : {false, true}) {
        OpenInOwnTurn();
        // Held, the line leaves the move under way, and it may be called played for the time
        // being. Cut, the move is lost from the start, so the card is not waited for.
        isSlow ? line.Hold() : line.Cut();
        EndTurn();
        if (isSlow) WaitUntil(&IsCalledPlayed, FRAME);
        line.Cut();
        WaitUntil(&IsLossTold, FRAME);
        // Gives the card time to leave, which it must do once the loss is known.
        Run(1);
        EXPECT_FALSE(IsCalledPlayed());
        line.Mend();
        WaitUntil([] { return Backend().IsConnected(); }, FRAME);
        AnswerAll();
        Leave();
    }
}

TEST_F(Kicked, WhoResignsAfterTheirTurnIsPromisedNoOther)
{
    OpenInOwnTurn();
    EndTurn();
    WaitUntil(&IsCalledPlayed, FRAME);
    Await(Session().ResignCurrentGameAsync(), FRAME);
    WaitUntil([] { return PopupManager::PopupShowing(); }, FRAME);
    Run(0.5);
    // The card from the turn just ended speaks of a next one, which a player who has resigned will
    // not get.
    EXPECT_FALSE(IsCalledPlayed());
}

TEST_F(Kicked, TheResignationOfAnotherIsNoProofThatALostMoveHasArrived)
{
    for (const bool isSlow : {false, true}) {
        OpenInOwnTurn();
        isSlow ? line.Hold() : line.Cut();
        EndTurn();
        if (!isSlow) WaitUntil(&IsLossTold, FRAME);
        // Cy's resignation reaches the server while this player's move does not. When the line is
        // back, a new command arrives that is not the lost one, and it must not be taken for it.
        Await(Granted(Other("Cy").Resign({match})));
        line.Mend();
        WaitUntil([] { return Backend().IsConnected() && IsLossTold(); }, FRAME);
        Settle();
        // More time in which the notice could wrongly close by itself; it has to wait for the
        // player's answer.
        Run(3);
        EXPECT_TRUE(IsLossTold()) << "It was not read yet";
        AnswerAll();
        EXPECT_FALSE(IsLossTold());
        // The lost move left the turn where it was, so after the notice the player can end it
        // again.
        EXPECT_TRUE(Session().CanReceiveCommand(EndTurnCommand(GameManager::LocalPlayer()->Id)));
        Leave();
    }
}

} // namespace farewell_test
