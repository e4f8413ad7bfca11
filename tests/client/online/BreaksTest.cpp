/*
 * Cuts, delays and mends the line between the game and its server, and checks that the open match
 * ends up equal to the server's. The fixture signs in, opens a match against Bo and records the
 * log of the game's thread, because several tests tell a push from a reload only by what was
 * logged. Tests clear that log before the part they count. State is compared by digest, and the
 * last test throws random breaks at the connection and then requires it to settle.
 */
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/notifications/TopAlert.h"
#include "client/hud/resources/ResourceBar.h"
#include "client/hud/resources/TurnTimerContainer.h"
#include "client/ui/text/Localization.h"
#include "logic/model/bytes/Serialization.h"
#include "logic/model/bytes/StateDigest.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/support/OnlineTest.h"

#include <random>

namespace breaks_test {

using Status = ConnectionStatus;

/// All that the game says. The server's workers write into the same log meanwhile, from threads of their own.
class GameLog : public LogRecorder {
public:
    GameLog() : LogRecorder(LoggingLevel::Verbose) {}

private:
    void WriteLine(LoggingLevel level, const std::string& line) override
    {
        // Dropping the lines of other threads here also means that the tests can read and clear
        // the list without sharing it with them.
        if (std::this_thread::get_id() == game) LogRecorder::WriteLine(level, line);
    }

    // Remembers the thread that builds the fixture, which must therefore be the one the game runs
    // on.
    const std::thread::id game = std::this_thread::get_id();
};

class Breaks : public OnlineTest {
protected:
    // Runs before the destructors of the base classes, so the errors that a cut line leaves behind
    // are already forgiven when those take over.
    ~Breaks() override { ForgiveLineErrors(); }

    /// Bo is to move in it.
    void OpenDuel(std::vector<std::string> words = {})
    {
        SignIn();
        match = StartMatchWith("Bo", std::move(words));
        OpenOnlineMatch(match);
        GameManager::debugShouldSkipReactions = true;
    }
    // Fetches the match as Bo sees it and then lets frames pass until the local one has the same
    // digest. The digest is taken once, so the server's match must not move on during the wait.
    void ExpectTheServersMatch()
    {
        const GameViewModel game = Await(Granted(Other("Bo").GetGameViewModelByIdAsync(match)));
        const uint64_t digest = StateDigest(SerializationHelpers::FromByteArray<GameState>(*game.CurrentGameStateData).value());
        WaitUntil(
            [&] {
                // Queued actions may be waiting behind a question to the person. Without such
                // actions the popup is left alone, and a test can still check that it is there.
                if (WhatAsksThePerson() && Session().HasQueuedActions()) Answer();
                return StateDigest(Match()) == digest;
            },
            FRAME);
    }
    /// Each attempt to sign in has ended before the clock goes on.
    void PassWithoutLine(int seconds)
    {
        for (int second = 0; second < seconds; ++second) {
            Run(1, 1);
            // Once the connection has been given up, the flag stays set, also for later calls.
            // From then on each second waits for a running attempt to end; before that,
            // reconnecting is left to take its time.
            if (hasGivenUp |= Backend().ConnectionStatus == Status::Disconnected)
                WaitUntil([] { return Backend().ConnectionStatus != Status::Reconnecting; });
        }
    }
    // Counts lines, so a line that holds the text twice counts once.
    size_t Logged(std::string_view part) const
    {
        return std::ranges::count_if(said.lines, [&](const std::string& said) { return said.find(part) != said.npos; });
    }
    // A hidden banner reads as empty, whatever message it still holds.
    static std::string Banner()
    {
        const TopAlert& banner = *NotificationManager::instance->networkAlert;
        return banner.Showing() ? banner.Message() : "";
    }

    Guid match;
    bool hasGivenUp = false;
    GameLog said;
};

TEST_F(Breaks, AfterAnHourWithoutLineTheMissedMovesArriveAndLaterOnesArePushed)
{
    OpenDuel();
    line.Cut();
    WaitUntil([] { return Backend().ConnectionStatus == Status::Disconnected; }, 0.25);
    // Bo moves while the player has no line, so this is the move that must be caught up on later.
    Await(Other("Bo").Move(match, 1));
    said.lines.clear();
    PassWithoutLine(3600);
    // The language changes while the banner is up, and its text has to follow. English comes last
    // and stays for the rest of the test.
    for (const char* const language : {"de-DE", "en"}) {
        SettingsUtils::Language.Set(language);
        Run(FRAME);
        EXPECT_EQ(Banner(), Localization::Get("backend.connecting")) << language;
    }
    // One attempt every 30 seconds makes 120 in the hour, and 3 more are allowed for, so 113 to
    // 133 pass.
    EXPECT_NEAR(Logged("[LoginManager] Logging in"), 3 + 3600 / 30, 10); // each begins in the frame after its time

    line.Mend();
    // Slightly longer than the 30 seconds between attempts, so the next one falls within it.
    PassWithoutLine(33);
    ASSERT_TRUE(Backend().IsConnected());
    ExpectTheServersMatch();
    WaitUntil([&] { return Games().HasListed(); });

    // Cleared so that a reload before this point does not count. If the next move comes without
    // "Updating GameState" in the log, it was pushed.
    said.lines.clear();
    Await(Other("Bo").Move(match));
    Settle();
    ExpectTheServersMatch();
    EXPECT_EQ(Logged("Updating GameState"), 0);
    Run(1);
    EXPECT_EQ(Banner(), "");
}

TEST_F(Breaks, WhoQuitsInAMatchIsNotToldOfALostLine)
{
    OpenDuel();
    said.lines.clear();
    // Left open on purpose, so that the game quits while a call is still under way.
    const auto unanswered = Backend().GetFriends();
    std::vector<Task<>> lastTasks;
    // Those who listen for the quit put their last tasks into this list, and all of them are
    // awaited before the line is expected to be down.
    Stage::OnQuit.Raise(lastTasks);
    for (const Task<>& task : lastTasks) Await(task);
    WaitUntil([] { return Backend().ConnectionStatus == Status::Disconnected; });
    Run(3);
    EXPECT_EQ(Banner(), "");
    EXPECT_FALSE(Backend().IsConnected());
    Session().Disconnect();
    Run(1);
    EXPECT_EQ(Logged("Warning: "), 0);
}

TEST_F(Breaks, AMoveThatIsLostOnTheWayIsTakenBack)
{
    OpenDuel();
    // Bo begins, so this move gives the turn to player 2, whose end of turn is then lost.
    Await(Other("Bo").Move(match));
    ExpectTheServersMatch();
    AnswerAll();
    line.Cut();
    Session().SendCommand(std::make_shared<EndTurnCommand>(2));
    WaitUntil(&PopupManager::PopupShowing);
    line.Mend();
    WaitUntil([&] { return Logged("Reason: Reconnect") > 0; }, FRAME);
    // The server never got the command, so matching it means that player 2 is on turn again.
    ExpectTheServersMatch();
    EXPECT_EQ(Match().CurrentPlayer(), 2);
    EXPECT_TRUE(PopupManager::PopupShowing()) << "who has looked away would believe that the turn is over";
    AnswerAll();
    ExpectTheServersMatch();
}

TEST_F(Breaks, AMatchThatLagsBehindItsSummaryIsReadAnewAfterThreeSeconds)
{
    OpenDuel();
    // Without the subscription the move itself is not pushed, and only the summary tells the
    // client that its match is behind.
    Await(Backend().UnsubscribeToGame({match, SubscriptionType::Game}));
    Await(Other("Bo").Move(match, 1));
    Settle();
    // Just short of the three seconds, the client must still be waiting for the missing move.
    Run(2.9);
    EXPECT_EQ(Logged("Resetting GameState"), 0);
    ExpectTheServersMatch();
    EXPECT_GT(Logged("out of sync"), 0);
}

TEST_F(Breaks, APushThatCannotBeReadIsDroppedWhole)
{
    OpenDuel();
    const size_t known = Match().CommandStack.size();
    const QuennoriaCommandViewModel whole{CommandBase::ToByteArray(EndTurnCommand(1), Match().Version), -1};
    // This one names a match that the client does not have, and must leave the open one alone.
    Backend().OnCommand({Guid::New(), {{whole}}});
    // The first command is good and the second is not. Applying the good one alone would leave the
    // match halfway through a push, so neither is applied and the match is reset once.
    Backend().OnCommand({match, {{whole, {std::vector<uint8_t>{1, 2, 3}, -1}}}});
    EXPECT_EQ(Match().CommandStack.size(), known);
    EXPECT_EQ(Logged("Resetting GameState to latest, reason: InvalidCommand"), 1);
}

TEST_F(Breaks, TheClockOfALiveMatchCountsDownToAStrike)
{
    SignIn();
    match = Await(OnlineMatches::Start(Backend(), {&Other("Bo")}, OnlineMatches::Describe("Live", {"--live"})));
    OpenOnlineMatch(match);
    const TurnTimerContainer& timer = *ResourceBar::GetInstance()->turnTimerContainer;
    Run(2);
    const TimeSpan before = Games().GetGameTimeLeftForLocalPlayer(match).value();
    EXPECT_EQ(timer.amountLabel->text, TurnTimerContainer::FormatTimeSpanToString(before));
    Run(10);
    const TimeSpan after = Games().GetGameTimeLeftForLocalPlayer(match).value();
    // Ten seconds have passed; the tolerance leaves room for rounding to whole seconds and a few
    // frames.
    EXPECT_NEAR((before - after).TotalSeconds(), 10, 1.1);
    EXPECT_EQ(timer.amountLabel->text, TurnTimerContainer::FormatTimeSpanToString(after));
    EXPECT_EQ(timer.Strikes(), 0);
    Run(after.TotalSeconds() + 3, 10);
    WaitUntil([&] { return timer.Strikes() == 1 && !GameManager::IsPlayerLocal(Match().CurrentPlayer()); });
    Run(0.2);
    // Makes the next check count: the time is short enough for a warning, yet the label stays
    // white because someone else is on turn.
    EXPECT_LT(Games().GetGameTimeLeftForLocalPlayer(match)->TotalSeconds(), TurnTimerContainer::WARNING_THRESHOLD);
    EXPECT_EQ(timer.amountLabel->tint, WHITE) << "the time of others alarms nobody";
}

TEST_F(Breaks, ALiveTurnThatRunsOutGetsOneSkipInTenMinutes)
{
    SignIn();
    match = StartMatchWith("Bo", {"--live"});
    line.Hold(); // or the server's own clock would end the turn
    Run(600, 2);
    EXPECT_EQ(Logged("Sending skip request"), 1);
}

TEST_F(Breaks, WhateverHappensThereIsOneConnectionAndEveryWaitEnds)
{
    SignIn();
    // A fixed seed draws the same numbers in each run.
    std::mt19937 random(44);
    std::vector<Task<>> waits;
    bool isServerUp = true;
    // Mending the line and giving consent are listed twice, so they come up twice as often as
    // cutting and withdrawing, and the game gets connected often enough to be disturbed.
    const std::function<void()> deeds[] = {
        [&] { line.Cut(); },
        [&] { line.Mend(); },
        [&] { line.Mend(); },
        [&] { (isServerUp = random() % 3 > 0) ? (server.Stop(), server.Start()) : server.Stop(); },
        [&] { Run(random() % 4 ? 11 : 24 * 3600, 0); },
        [&] {
            SettingsUtils::HasServerConsent.Set(false);
            waits.push_back(Backend().CloseConnection());
        },
        [&] { SettingsUtils::HasServerConsent.Set(true); },
        [&] { SettingsUtils::HasServerConsent.Set(true); },
        [&] { waits.push_back(GameManager::GetLoginManager().LoginAsync(random() % 2, random() % 2)); },
        [&] { waits.push_back(GameManager::GetLoginManager().LoginAsync(true, false)); },
        [&] { waits.push_back(Backend().EnsureAuthenticatedAsync()); }};
    for (int step = 0; step < 1000; ++step) {
        deeds[random() % std::size(deeds)]();
        // Lets 0 to 39 frames pass, so the next deed often falls into the middle of what the last
        // one began.
        WaitUntil([frames = random() % 40]() mutable { return frames-- == 0; }, FRAME);
        if (!SettingsUtils::HasServerConsent.Get()) ASSERT_FALSE(Backend().IsConnected()) << "in step " << step;
    }

    // Everything is repaired before the waits are checked; after this, nothing excuses a task that
    // does not end.
    line.Mend();
    if (!isServerUp) server.Start();
    SettingsUtils::HasServerConsent.Set(true);
    const auto hasSettled = [&] {
        return std::ranges::all_of(waits, &Task<>::IsDone) && Backend().ConnectionStatus != Status::Reconnecting;
    };
    WaitUntil(hasSettled, FRAME);
    Await(Backend().GetFriendsStatuses()); // a line that is dead says so
    WaitUntil(hasSettled, FRAME);
    Await(GameManager::GetLoginManager().LoginAsync(true, false));
    WaitUntil(hasSettled, FRAME);
    EXPECT_TRUE(Await(Backend().GetFriendsStatuses()).Success);
    EXPECT_EQ(line.MostHubConnections(), 1);
}

} // namespace breaks_test
