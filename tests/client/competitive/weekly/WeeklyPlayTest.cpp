/*
 * Plays the weekly challenge through the client's own screens, against a test server whose clock,
 * connection and database the tests control. The fixture signs in on a Monday at noon, and its
 * helpers press buttons, finish attempts, restart the game and let other players upload scores.
 * Most tests follow one path: open the popup, press its main button, wait for the match, resign,
 * and read the result from the popup or the weekly model. Between those steps they move the clock
 * over midnight or a week's end, hold or cut the line, or change stored rows. Since requests and
 * animations finish later, a step has to be waited for before its result is checked.
 */
#include "backend/records/Json.h"
#include "backend/server/matches/States.h"
#include "backend/server/scores/Notices.h"
#include "client/assets/audio/AudioManager.h"
#include "client/competitive/weekly/TopScoreAndRankView.h"
#include "client/competitive/weekly/WeeklyChallengeAnalytics.h"
#include "client/competitive/weekly/WeeklyChallengeController.h"
#include "client/competitive/weekly/WeeklyChallengeLoadingStatusView.h"
#include "client/competitive/weekly/WeeklyChallengeMainView.h"
#include "client/competitive/weekly/WeeklyChallengePopup.h"
#include "client/competitive/weekly/WeeklyChallengesButton.h"
#include "client/core/events/GameEvents.h"
#include "client/core/storage/CacheManager.h"
#include "client/core/storage/VersioningInfoHolder.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/notifications/TopAlert.h"
#include "client/menus/result/ResultScreen.h"
#include "client/menus/start/StartScreen.h"
#include "client/ui/popups/PopupButtonContainer.h"
#include "client/ui/screens/UINavigationManager.h"
#include "client/ui/text/Localization.h"
#include "logic/turns/EndTurnCommand.h"
#include "stage/canvas/controls/Focus.h"
#include "tests/support/OnlineTest.h"
#include "tests/support/PlayedAttempt.h"

#include <SQLiteCpp/SQLiteCpp.h>

#include <fstream>

namespace weekly_play_test {

using Server::States;
using Week = WeeklyChallengeModel::Week;
using testing::ElementsAre;
using testing::IsEmpty;

// Days count from the Monday that the constructor reaches: ComeBackAfter(1) gives Tuesday noon,
// and 7 days give noon on the same weekday of the next week. The other players live in `others`,
// which a restart clears, while the server and its database live on.
struct WeeklyPlay : OnlineTest {
    WeeklyPlay()
    {
        Clock::Advance(TimeSpan::FromDays(4)); // to a Monday, at noon
        WeeklyChallengeController::DebugResetStartupSequence();
        SignIn();
        // The startup data has to be there first, since the badge refresh raised at the end of the
        // constructor works from the state set up here.
        WaitUntil([] { return Model().GetStartupData().IsInitiated(); });
        CacheManager::CacheNumSinglePlayerGames(5);
        WeeklyChallengeModel::SetHasSeenWCPopup();
        GameEvents::OnRefreshBadges.Raise();
    }

    /// In another run of the game.
    void ComeBackAfter(int days)
    {
        // The old run is torn down before the clock moves, so that nothing of it sees the new day.
        // The startup sequence is reset as well, because it would otherwise count as done within
        // this process. With 0 days this is a plain restart.
        others.clear();
        Stage::Clear();
        Clock::Advance(TimeSpan::FromDays(days));
        WeeklyChallengeController::DebugResetStartupSequence();
        Start();
        Manager();
        WaitUntil([] { return Backend().IsConnected() && Model().GetStartupData().IsInitiated(); });
        Settle();
    }
    void SignOut()
    {
        Await(Backend().CloseConnection());
        Backend().InvalidateToken();
        Run(LoginManager::RETRY_TIME, 1);
    }

    static WeeklyChallengeModel& Model() { return GameManager::GetWeeklyChallengeModel(); }
    static WeeklyChallengesButton& Shield()
    {
        return *UIManager::Instance->TryGetCurrentScreen<StartScreen>()->weeklyChallengesButton;
    }
    static WeeklyChallengePopup* Popup() { return PopupManager::GetCurrentPopup<WeeklyChallengePopup>(); }
    /// Like "close (play)", where that is disabled.
    static std::string Buttons()
    {
        // Each button adds a leading space, which substr(1) drops at the end: " Close" and "
        // (Play)" become "Close (Play)". A popup without buttons leaves the text empty, and
        // substr(1) then throws std::out_of_range, so call this only when buttons are shown.
        std::string all;
        for (const Ref<UITextButton>& button : Popup()->bottomButtonContainer->Buttons())
            all += Format(button->ButtonEnabled() ? " {0}" : " ({0})", button->text());
        return all.substr(1);
    }
    // The main action is the last button, so "Close Play" presses Play and a lone "Next" presses
    // Next. The click is sent whether or not the button is enabled.
    static void PressMain() { Popup()->bottomButtonContainer->Buttons().back()->OnButtonClicked(); }

    void WaitForWeek()
    {
        // Both weeks have to be done, since the popup can turn from one to the other. The popup is
        // checked too, so this also waits for one that is yet to open.
        WaitFor([] { return Popup() && !Model().currentWeekData.isFetching && !Model().lastWeekData.isFetching; });
    }
    void OpenPopup()
    {
        Shield().button->OnButtonClicked();
        WaitForWeek();
    }
    /// The clock creeps, so that no request runs out of time on a busy machine.
    void WaitFor(const std::function<bool()>& isSo)
    {
        // The comma operator runs 0.002 seconds of the game before each look at the condition, so
        // the condition is met by a running game and not by waiting alone.
        WaitUntil([&] { return Run(0.002), isSo(); });
    }
    void WaitForMatch()
    {
        WaitFor([&] { return Manager().IsLevelLoaded(); });
        AnswerAll();
    }
    void BackToPopup()
    {
        // The popup is expected to come back by itself after a match; no button is pressed here,
        // and WaitForWeek would not end without it.
        GameManager::ReturnToMenu();
        Idle();
        WaitForWeek();
    }
    void EndTurn()
    {
        Session().SendCommand(std::make_shared<EndTurnCommand>(1));
        AnswerAll();
    }
    void Resign()
    {
        Session().ResignCurrentGameAsync();
        RunUntil(ResultScreen::IsShowing);
    }
    /// A button of a popup over the result, and back to the menu.
    void LeaveResult(std::string_view told)
    {
        WaitFor(&PopupManager::PopupShowing);
        // The text is compared before the popup is hidden, as it is gone from the popup manager
        // afterwards.
        EXPECT_EQ(PopupManager::GetCurrentPopup()->Description(), told);
        PopupManager::HideCurrentPopup();
        GameManager::ReturnToMenu();
        Idle();
    }
    void FinishAttempt()
    {
        // Taken before the resignation, because the server's answer may arrive while the result
        // screen is still being waited for. A copy taken after Resign could already be the new
        // week, and the wait below would then never see a change.
        const Week before = Model().currentWeekData.model;
        Resign();
        WaitUntil([&] { return Model().currentWeekData.model != before; });
        BackToPopup();
    }
    Guid LetPlay(const std::string& name, uint32_t turns)
    {
        // Plays for another player without a second game client: the start state is decoded,
        // played on for the given turns, and uploaded under the id that the server handed out.
        // That id is returned so that a test can recognise the replay.
        const WeeklyChallengeStartViewModel start = Await(Granted(Other(name).StartWeeklyChallengeHttp({})));
        const GameState played = PlayAttempt(States::Decode(*start.GameStateData), turns);
        Await(Granted(Other(name).UploadWeeklyChallengeHighscoresHttp({start.GameId, {}, States::Encode(played)})));
        return start.GameId;
    }

    /// And tells the game so.
    void SwitchOff(VersionedFeature feature)
    {
        const Server::Notices::Content notices{.Disabled = {{.Feature = feature, .Message = "It rests."}}};
        // The path is set and the file written before the server restarts, so that it starts with
        // the notice. The client then starts anew as well, and loads the version information last,
        // when there is a server to ask.
        server.options.notices = options.data / "notices.json";
        ReplaceFile(server.options.notices, ToJson(notices));
        server.Stop();
        server.Start();
        ComeBackAfter(0);
        Await(GameManager::GetVersioningInfoHolder().LoadVersionInformation());
    }

    /// Behind the server's back.
    SQLite::Database Store() { return {server.options.store.string(), SQLite::OPEN_READWRITE, 10'000}; }
    void ChangeStates(const std::string& table, const std::function<void(GameState&)>& change)
    {
        SQLite::Database store = Store();
        // The state comes from the row with the lowest rowid, but the update below has no WHERE
        // and writes the result to all rows of the table. The string holds the blob with its full
        // length, so zero bytes inside it survive.
        const std::string old = store.execAndGet("SELECT bytes FROM " + table + " ORDER BY rowid").getString();
        GameState state = States::Decode({old.begin(), old.end()});
        change(state);
        const Server::Bytes bytes = States::Encode(state);
        SQLite::Statement update(store, "UPDATE " + table + " SET bytes = ?");
        update.bind(1, bytes.data(), int(bytes.size()));
        update.exec();
    }
};

TEST_F(WeeklyPlay, APlayerPlaysResumesAndRisesAWeekLater)
{
    EXPECT_TRUE(Shield().IsOn() && !Shield().badge->IsActive());
    OpenPopup();
    ASSERT_EQ(Buttons(), "Close Play");
    // Pressed twice before anything has loaded, as by a double click; the test then goes on with a
    // single match.
    PressMain();
    PressMain();
    WaitForMatch();
    const Guid monday = Session().CurrentGameId();
    // No attempt has been finished yet, so there is no score to beat and -1 stands for that.
    EXPECT_EQ(Session().GetBestScoreForCurrentTurn(), -1);
    EndTurn();
    BackToPopup();
    EXPECT_EQ(Buttons(), "Close Resume");

    ComeBackAfter(1);
    OpenPopup();
    ASSERT_EQ(Buttons(), "Close Resume");
    PressMain();
    WaitForMatch();
    // Monday's match goes on a day later, with the same id and at turn 1, since one turn was ended
    // before leaving. Once it is finished, Tuesday's own attempt is still there to play.
    EXPECT_EQ(std::pair(Session().CurrentGameId(), Match().CurrentTurn), std::pair(monday, 1u));
    FinishAttempt();
    EXPECT_EQ(Model().endScreenHighscoreData.rank, 1);
    ASSERT_EQ(Buttons(), "Close Play");
    PressMain();
    WaitForMatch();
    EXPECT_GT(Session().GetBestScoreForCurrentTurn(), 0);
    FinishAttempt();
    // Monday's and Tuesday's attempts are both used now, so Play is shown but disabled until the
    // next day.
    EXPECT_EQ(Buttons(), "Close (Play)");
    const Guid winners = LetPlay("Bo", 8);
    LetPlay("Cy", 0);

    ComeBackAfter(7);
    std::vector<SFXTypes> sounds;
    const Subscription hears = AudioManager::OnEffectAsked.Add(Manager(), [&](SFXTypes sound, WorldCoordinates) {
        // Only the weekly sounds are kept, so that clicks and other effects do not disturb the
        // exact list compared at the end.
        if (EnumText(sound).starts_with("Weekly")) sounds.push_back(sound);
    });
    EXPECT_TRUE(Shield().badge->IsActive());
    OpenPopup();
    EXPECT_FALSE(Shield().badge->IsActive());
    // Long enough for the winner's name to be built up on the screen; the league result below gets
    // 3.2 seconds for the same reason.
    Run(4.2);
    EXPECT_EQ(Popup()->wcHighscoreView->winnerNameText->text, "Bo");
    ASSERT_EQ(Buttons(), "Close Next");
    PressMain();
    WaitForWeek();
    Run(3.2);
    EXPECT_EQ(Popup()->wcMainView->promotionText->text, "You rise to the Bronze league!");
    ASSERT_EQ(Buttons(), "Next");
    PressMain();
    EXPECT_EQ(Buttons(), "Close Play");

    PopupManager::HideCurrentPopup();
    OpenPopup();
    // The results have been seen, so a second opening goes straight to the current week.
    EXPECT_EQ(Buttons(), "Close Play");
    Popup()->wcMainView->lastWeekButton->OnButtonClicked();
    WaitForWeek();
    Popup()->wcHighscoreView->winnerBadgeHolder->OnButtonClicked();
    WaitFor([&] { return Manager().IsLevelLoaded(); });
    // The winner's badge opens the very match that Bo uploaded, as a replay.
    EXPECT_TRUE(Session().IsReplay() && Session().CurrentGameId() == winners);
    BackToPopup();
    EXPECT_TRUE(Popup()->wcHighscoreView->IsOn());
    PopupManager::HideCurrentPopup();
    OpenPopup();
    EXPECT_TRUE(Popup()->wcMainView->IsOn()) << "a link is used once";
    // The exact list also shows that nothing was announced twice, although last week's screen was
    // opened again by its button and after the replay.
    EXPECT_THAT(sounds, ElementsAre(SFXTypes::WeeklyWinnerBuild, SFXTypes::WeeklyWinnerResult, SFXTypes::WeeklyResultBuild,
                                    SFXTypes::WeeklyPromotion));
}

TEST_F(WeeklyPlay, WhatFailsToOpenLeavesThePopupAsItWasAndCostsNoAttempt)
{
    const auto expectFailure = [&](const std::string& what) {
        SCOPED_TRACE(what);
        // The two calls differ once something other than the weekly popup is on top, which is the
        // message about the failure. The run after it leaves time for a second message, and the
        // count of two stands for the weekly popup and one message.
        WaitFor([] { return PopupManager::GetCurrentPopup() != Popup(); });
        Run(1.5);
        EXPECT_EQ(PopupManager::OpenPopups().size(), 2u) << "it is told once";
        EXPECT_FALSE(UIBlackFader::IsShowing() || UIManager::HasQueuedDeeplink());
        PopupManager::HideCurrentPopup();
        TakeErrors();
    };
    OpenPopup();
    PressMain();
    WaitForMatch();
    FinishAttempt();
    ComeBackAfter(1);
    OpenPopup();

    ChangeStates("weekly_replays", [](GameState& state) { state.PlayerStates[0].Id = 77; }); // its table throws from here on
    Popup()->wcMainView->topScoreAndRankView->topScoreClickArea->OnButtonClicked();
    expectFailure("a replay that is no match");

    uint8_t owner = 99;
    // Swapping makes one function do both the damage and the repair: the first call puts 99 on the
    // tile and keeps the real owner in `owner`, the second puts the real owner back.
    const auto swapOwner = [&](GameState& state) { std::swap(state.Map.tiles[0].owner, owner); };
    ChangeStates("weekly_worlds", swapOwner);
    PressMain();
    expectFailure("a world that is no match");
    // Day 1 is Tuesday. The server has entered this attempt although its world could not be
    // opened, and its id is kept to show that later tries open the same one.
    const std::string attempt = Store().execAndGet("SELECT game FROM attempts WHERE day = 1");
    ChangeStates("weekly_worlds", swapOwner);
    // Moving the creation time back makes the server refuse the attempt. The same amount is added
    // again below, which lets the attempt open as before.
    Store().exec("UPDATE attempts SET created = created - 6e9 WHERE day = 1");
    PressMain();
    expectFailure("a refusal");
    Store().exec("UPDATE attempts SET created = created + 6e9 WHERE day = 1");
    PressMain();
    WaitForMatch();
    EXPECT_EQ(std::pair(Session().CurrentGameId().ToString(), Session().GetBestScoreForCurrentTurn()), std::pair(attempt, -1));
    BackToPopup();

    // The save has to be on disk before it is moved away, or a late write would put a good file
    // back over the damaged one.
    ClientBase::WaitForSaves();
    const std::filesystem::path save = Paths::GetWeeklyChallengeFilePath(Guid::Parse(attempt).value()),
                                kept = options.data / "kept";
    std::filesystem::rename(save, kept);
    // Four bytes, the first of them one above this game's version, are enough to be turned down as
    // newer. The file must stay, as the message below says.
    ReplaceFile(save, std::string{VersionManager::GAME_VERSION + 1, 0, 0, 0});
    PressMain();
    expectFailure("a save of a newer version");
    WaitForWeek();
    EXPECT_TRUE(std::filesystem::exists(save)) << "that goes on with it";
    std::ofstream(save) << "no match";
    PressMain();
    expectFailure("a damaged save");
    WaitForWeek();
    EXPECT_EQ(Buttons(), "Close Play") << "another can begin";
    // The rename replaces whatever is at the target, so it works whether or not the damaged file
    // is still there.
    std::filesystem::rename(kept, save);
    Store().exec("DELETE FROM weekly_replays");
    Popup()->wcMainView->topScoreAndRankView->topScoreClickArea->OnButtonClicked();
    expectFailure("a replay that is gone");
    PressMain();
    WaitForMatch();
    // After all these failures the same attempt of Tuesday opens, so none of them has used it up.
    EXPECT_EQ(Session().CurrentGameId().ToString(), attempt);
}

TEST_F(WeeklyPlay, AnAttemptCountsWhenThePlayerLeavesWhileItsUploadWaitsForTheSignIn)
{
    OpenPopup();
    PressMain();
    WaitForMatch();
    SignOut();
    // Held before the resignation, so that the upload has no way to finish while the player is
    // still in the match.
    line.Hold();
    Resign();
    GameManager::ReturnToMenu();
    // Only the popup is waited for, not its data, since the line is still held.
    RunUntil(Popup);
    Manager().SetReplayClient(); // and the session of that match is gone, too
    line.Mend();
    WaitFor([] { return Model().endScreenHighscoreData.rank == 1; });
    EXPECT_EQ(Store().execAndGet("SELECT count(*) FROM standings").getInt(), 1);
}

TEST_F(WeeklyPlay, AnAttemptThatEndsWithoutAServerWaitsUntilItIsSent)
{
    OpenPopup();
    PressMain();
    WaitForMatch();
    const Guid attempt = Session().CurrentGameId();
    EndTurn();
    line.Cut();
    Resign();
    LeaveResult(Localization::Get("weeklychallenge.notsent"));
    // The finished match stays among the sessions on the device, which is how a later run can find
    // and send it.
    EXPECT_THAT(ClientBase::GetWeeklyChallengeSessions(), ElementsAre(attempt));
    WaitForWeek();
    EXPECT_EQ(Buttons(), "Close Resume") << "though the last answer was from before it";

    line.Mend();
    ComeBackAfter(1);
    ForgiveLineErrors();
    OpenPopup();
    ASSERT_EQ(Buttons(), "Close Resume") << "it comes before today's";
    PressMain();
    // No move is made here: the resumed match is already over, so it leads straight to the result
    // and the upload. After that the session is gone, and the new day's attempt is offered.
    RunUntil(ResultScreen::IsShowing);
    WaitFor([] { return Model().endScreenHighscoreData.rank == 1; });
    EXPECT_THAT(ClientBase::GetWeeklyChallengeSessions(), IsEmpty());
    BackToPopup();
    EXPECT_EQ(Buttons(), "Close Play");
}

TEST_F(WeeklyPlay, WhoLeavesBeforeTheirResignationCountsIsOfferedToGoOn)
{
    const auto resignTooEarly = [] {
        // The command is sent without AnswerAll, so the turn has passed to another player when the
        // resignation is asked for. The assertion makes sure of that, as the case would otherwise
        // be an ordinary resignation.
        Session().SendCommand(std::make_shared<EndTurnCommand>(1));
        ASSERT_NE(Match().CurrentPlayer(), 1);
        Session().ResignCurrentGameAsync();
    };
    OpenPopup();
    PressMain();
    WaitForMatch();
    resignTooEarly();
    BackToPopup();
    EXPECT_EQ(Buttons(), "Close Resume");

    PressMain();
    WaitForMatch();
    // The early resignation was not saved with the match, so it resumes as one still being played.
    EXPECT_FALSE(ResultScreen::IsShowing());
    resignTooEarly();
    FinishAttempt(); // the second of two that wait
    EXPECT_EQ(Model().endScreenHighscoreData.rank, 1);
}

TEST_F(WeeklyPlay, AnAttemptAsksForTheChallengeAndNotForTheHighscores)
{
    SwitchOff(VersionedFeature::Highscores);
    OpenPopup();
    PressMain();
    WaitForMatch();
    FinishAttempt();
    EXPECT_EQ(Model().endScreenHighscoreData.rank, 1);

    ComeBackAfter(1);
    OpenPopup();
    PressMain();
    WaitForMatch();
    EndTurn();
    BackToPopup();
    SwitchOff(VersionedFeature::WeeklyChallenge);
    // Resumed directly through the manager by the id of the saved session, as the feature is
    // switched off for the popup's way in.
    Manager().ResumeWeeklyChallengeGame(ClientBase::GetWeeklyChallengeSessions().at(0), {});
    WaitForMatch();
    Resign();
    LeaveResult("It rests.");
    // The notice's own message was told, and the attempt is kept, since a feature that rests may
    // come back.
    EXPECT_EQ(ClientBase::GetWeeklyChallengeSessions().size(), 1u);
}

TEST_F(WeeklyPlay, MovesThatTheServerRefusesAreNotKept)
{
    OpenPopup();
    PressMain();
    WaitForMatch();
    Match().CommandStack.front() = std::make_shared<EndTurnCommand>(1); // it has not begun
    Resign();
    LeaveResult("These moves do not play your attempt to its end.");
    // Unlike an upload that never reached the server, a refused one is dropped, as sending the
    // same moves again would be refused again.
    EXPECT_THAT(ClientBase::GetWeeklyChallengeSessions(), IsEmpty());
}

TEST_F(WeeklyPlay, WhatArrivesAfterMondayIsTooLateAndHidesNoValidScore)
{
    OpenPopup();
    PressMain();
    WaitForMatch();
    FinishAttempt();
    // Six days after Monday is Sunday noon. The 12.5 hours added below end at half past midnight
    // on Monday, when the week of this attempt is over.
    ComeBackAfter(6);
    OpenPopup();
    PressMain();
    WaitForMatch();
    EndTurn();
    Clock::Advance(TimeSpan::FromHours(12.5));
    Resign();
    const Ref<TopAlert> banner = NotificationManager::instance->networkAlert;
    WaitFor([&] { return banner->Message() == Localization::Get("weeklychallenge.toolate"); });
    GameManager::ReturnToMenu();
    Idle();
    ComeBackAfter(0);
    OpenPopup();
    Popup()->wcMainView->lastWeekButton->OnButtonClicked();
    WaitForWeek();
    // The first attempt was sent in time, and its rank still stands for last week although the
    // second came too late.
    EXPECT_EQ(Popup()->wcHighscoreView->topScoreAndRankView->rankText->text, "1");
}

TEST_F(WeeklyPlay, AnOpenPopupOffersTheNextDaysAttemptAsSoonAsTheLineIsThere)
{
    // What happens to the line overnight: nothing, a cut, or a hold. Each round moves the clock by
    // 25 hours, from Monday noon to Tuesday 13:00, Wednesday 14:00 and Thursday 15:00, so each
    // crosses one midnight and stays within the week.
    const std::function<void()> nights[] = {[] {}, [&] { line.Cut(); }, [&] { line.Hold(); }};
    for (const auto& befall : nights) {
        // The loop variable refers to the array element itself, so the difference of the pointers
        // is its index, 0 to 2.
        SCOPED_TRACE(&befall - nights);
        OpenPopup();
        PressMain();
        WaitForMatch();
        FinishAttempt();
        ASSERT_EQ(Buttons(), "Close (Play)");
        befall();
        Clock::Advance(TimeSpan::FromHours(25)); // the token runs out, too
        Run(8);
        line.Mend();
        WaitUntil([] { return Buttons() == "Close Play"; }, 0.1);
        PopupManager::RemoveAllPopups();
    }
    ForgiveLineErrors();
}

TEST_F(WeeklyPlay, WhoIsAboutToCloseThePopupDoesNotSpendTheAttempt)
{
    UINavigationManager::ChangeInputMode(UINavigationManager::NavigationType::Buttons);
    for (const bool isSlow : {true, false}) {
        // In the slow case the popup is fully open before its week arrives, and the focus is
        // already on Close. It has to stay there when Play appears, or a press meant for Close
        // would start the attempt. In the fast case the data is there first, and the focus goes to
        // Play once the popup has grown.
        if (isSlow) line.Hold();
        Shield().button->OnButtonClicked();
        if (isSlow) Run(0.4);
        line.Mend();
        WaitForWeek();
        EXPECT_TRUE(isSlow || !Focus::Selected()) << "it still grows";
        Run(0.4);
        ASSERT_EQ(Buttons(), "Close Play");
        EXPECT_EQ(Focus::Selected(), Popup()->bottomButtonContainer->Buttons()[isSlow ? 0 : 1]->button());
        PopupManager::RemoveAllPopups();
    }
}

TEST_F(WeeklyPlay, AnAnswerThatMidnightHasOvertakenIsAskedForAgain)
{
    OpenPopup();
    // From noon this is 23:54. The request is made on Monday, and the 0.2 hours added while the
    // line is held make it 00:06 on Tuesday, so the day index expected below is 1.
    Clock::Advance(TimeSpan::FromHours(11.9));
    line.Hold();
    Model().GetWeeklyChallengeDataWithCallback(WcScreen::CurrentWeek, Manager(), [](Week) {});
    Clock::Advance(TimeSpan::FromHours(0.2));
    line.Mend();
    WaitForWeek();
    EXPECT_EQ(WeeklyChallengeUtils::GetWeekDayAsIndex(Model().currentWeekData.model->CurrentServerTime), 1);
    EXPECT_TRUE(Model().currentWeekData.ReuseFetchedData());
}

TEST_F(WeeklyPlay, AnOpenPopupBeginsAnewOnMondayAndAnnouncesWhoHasWon)
{
    OpenPopup();
    PressMain();
    WaitForMatch();
    FinishAttempt();
    LetPlay("Bo", 8);
    ASSERT_EQ(Buttons(), "Close (Play)");
    const int32_t week = Model().currentWeekData.model->Week;
    Clock::Advance(TimeSpan::FromDays(6));
    Run(1.5);
    // Sunday noon is still the same week. The 13 hours that follow lead to 01:00 on Monday, where
    // the open popup has to fetch the new week and show the old one's winner.
    EXPECT_EQ(Model().currentWeekData.model->Week, week) << "it is Sunday";
    Clock::Advance(TimeSpan::FromHours(13));
    Run(1.5);
    WaitForWeek();
    Run(4.2);
    EXPECT_EQ(Popup()->wcHighscoreView->winnerNameText->text, "Bo");
    EXPECT_EQ(Buttons(), "Close Next");
    PressMain();
    WaitForWeek();
    EXPECT_EQ(Model().currentWeekData.model->Week, week + 1);
}

TEST_F(WeeklyPlay, AScoreThatArrivesAfterThePlayerIsShownAtOnce)
{
    OpenPopup();
    WeeklyChallengeViewModel week = *Model().currentWeekData.model;
    week.Rank = 1;
    // A finished entry dated today gives the popup both things it has to change: the score to
    // show, and the reason to disable Play.
    week.WeeklyChallengeEntryViewModels = {{{.DateCreated = Clock::UtcNow(), .Score = 900, .HasFinished = true}}};
    Model().SetCurrentWeekDataFromHighscore(week, Clock::ServerNow());
    Run(0.1);
    EXPECT_EQ(Popup()->wcMainView->topScoreAndRankView->topScoreText->text, "900");
    EXPECT_EQ(Buttons(), "Close (Play)");
}

TEST_F(WeeklyPlay, StatisticsThatCannotBeSentStopNothing)
{
    using namespace WeeklyChallengeAnalytics;
    // No event has the value 9, so its name cannot be found. The failure is logged, not thrown,
    // and taking the errors keeps the expected one from counting against the test.
    EXPECT_NO_THROW(Send(WcEvent(9)));
    EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("FAILED TO SEND ANALYTICS!!!\nCould not get event name")));
}

TEST_F(WeeklyPlay, BothWeeksWaitForOneSignInAndACopyIsFetchedOnce)
{
    SignOut();
    const size_t tokens = line.Tokens().size();
    std::vector<int32_t> told;
    const auto ask = [&](WcScreen screen, WeeklyChallengeModel::FetchMode mode = {}) {
        // Notes the number of each week told, or 0 when there is none or it lacks the player's own
        // data, so an answer fetched before the sign-in would show up as 0.
        Model().GetWeeklyChallengeDataWithCallback(
            screen, Manager(), [&](Week week) { told.push_back(week && week->HasPersonalData ? week->Week : 0); }, mode);
    };
    for (const WcScreen screen : {WcScreen::CurrentWeek, WcScreen::LastWeek, WcScreen::CurrentWeek, WcScreen::None}) ask(screen);
    WaitUntil([] { return Backend().IsConnected(); });
    WaitFor([&] { return told.size() == 3; });
    Settle();
    // Two asks for the current week, 2, and one for the last, 1, are answered, in no fixed order;
    // the ask for no screen gets no call. Settle leaves time for a call too many, and one new
    // token shows that all of them shared a sign-in.
    EXPECT_THAT(std::exchange(told, {}), testing::UnorderedElementsAre(2, 1, 2));
    EXPECT_EQ(line.Tokens().size(), tokens + 1);

    ask(WcScreen::CurrentWeek);
    Model().InvalidateCache();
    // The copy was just invalidated, yet this mode still hands it out, and both callbacks run
    // before their calls return. The plain ask after it needs a fetch, and clearing the callbacks
    // means that its answer is stored but told to nobody.
    ask(WcScreen::CurrentWeek, WeeklyChallengeModel::FetchMode::ForceUseCache);
    EXPECT_EQ(told.size(), 2u) << "at once";
    ask(WcScreen::CurrentWeek);
    Model().ClearCallbacks();
    WaitUntil([] { return Model().currentWeekData.ReuseFetchedData(); });
    EXPECT_EQ(told.size(), 2u);

    ask(WcScreen::CurrentWeek, WeeklyChallengeModel::FetchMode::ForceFetchNew);
    // Stored while the forced fetch is still under way, so the waiting callback gets 77 and not 2.
    // One more request is then awaited, to give the older answer time to arrive and prove that it
    // does not overwrite this week.
    Model().SetCurrentWeekDataFromHighscore({.Week = 77, .HasPersonalData = true}, Clock::ServerNow());
    Await(Backend().GetWeeklyChallengeDataHttp({}));
    Settle();
    EXPECT_THAT(told, ElementsAre(2, 2, 77));
    EXPECT_EQ(Model().currentWeekData.model->Week, 77) << "the upload's answer is the newer one";
}

TEST_F(WeeklyPlay, AWeekThatCannotBeShownSaysWhy)
{
    const auto show = [&](std::optional<WeeklyChallengeTemplateMetadataViewModel> match) {
        PopupManager::RemoveAllPopups();
        // Stored as fresh and marked as fetched while signed in, so that the popup shows this
        // made-up week and does not fetch the real one.
        Model().currentWeekData.Store({.WeeklyChallengeTemplateMetadataViewModel = match}, Clock::ServerNow());
        Model().currentWeekData.wasAuthenticated = true;
        OpenPopup();
        return std::pair(Popup()->wcLoadStatusView->statusText->text, Popup()->wcLoadStatusView->reloadButton->IsOn());
    };
    // A match for a newer game version cannot be helped by loading again, so no reload button is
    // offered. A week without match data may be, and there the button fetches the real week.
    EXPECT_EQ(show({{.GameVersion = VersionManager::GAME_VERSION + 1}}), std::pair(Localization::Get("error.code.1023"), false));
    EXPECT_EQ(show(std::nullopt), std::pair(Localization::Get("weeklychallenge.loaderror"), true));
    Popup()->wcLoadStatusView->reloadButton->OnButtonClicked();
    WaitForWeek();
    EXPECT_EQ(Buttons(), "Close Play");
}

} // namespace weekly_play_test
