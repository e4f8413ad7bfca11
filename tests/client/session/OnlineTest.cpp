/*
 * Plays a multiplayer match against a server inside the test, which keeps a match of its own,
 * notes in `asked` what is requested of it, and can refuse or be slow. The tests play the local
 * side through the session and the other side on the server, then deliver, lose or delay the news
 * between them by hand. Most of them end by comparing the digests of both states, which must agree
 * once the client has settled.
 */
#include "backend/records/StartScreen.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/events/GameEvents.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/storage/CacheManager.h"
#include "client/multiplayer/matches/popups/MatchActions.h"
#include "client/ui/buttons/UITextButton.h"
#include "client/ui/popups/IconPopup.h"
#include "logic/match/ResignCommand.h"
#include "stage/core/Waits.h"
#include "tests/client/session/SessionTest.h"
#include "tests/support/TableServer.h"

#include <set>

namespace online_test {

struct OnlineTest : SessionTest {
    OnlineTest()
    {
        options.server = "http://localhost"; // never called: the test answers for it
        Start();
        Manager();
        // An assignment evaluates its right side first. Without the separate call above, the
        // server would be made before this constructor first asks for the manager.
        Manager().backend = &server.emplace(TableServer::MakeMatch());
    }
    // The body of this destructor runs before the members are destroyed, so `server` can still
    // answer. In the base class it would be too late.
    ~OnlineTest() override { Stage::Clear(); } // the session says goodbye to the server

    void Open()
    {
        // A failed ASSERT leaves just this method and not the test, so the errors that follow a
        // failed opening may be mere consequences of it.
        ASSERT_TRUE(Await(Manager().OpenMultiplayerGame(id)));
        Idle();
        Run(1.5);
    }
    // Waits for each command before the next is chosen, because the choice depends on the state
    // that the last one has left. Does nothing when it is not player 1's turn.
    void PlayTurn()
    {
        while (Match().CurrentPlayer() == 1) Await(Session().SendCommand(MatchRunner(Match()).ChooseCommand()));
    }
    bool IsInStep()
    {
        // Lets everything under way finish first, as the digests may differ rightly while commands
        // are still being shown.
        Idle();
        return StateDigest(Match()) == StateDigest(server->match.current) && IsMapFree();
    }
    // Counts from the last time `asked` was cleared, so a caller clears it first or compares two
    // counts.
    int CountFetches() const { return static_cast<int>(std::ranges::count(server->asked, "get_game_view_model")); }
    /// Counts the commands that are shown from here on.
    Subscription CountShown(int& count)
    {
        // The handler keeps a reference to the counter. Declare the counter before the
        // Subscription, so that it is destroyed after it.
        return GameEvents::OnCommandExecuted.Add(Manager(), [&count] { ++count; });
    }

    const Guid id = Guid::New();
    std::optional<TableServer> server;
};

TEST_F(OnlineTest, StaysInStepWhateverBecomesOfThePushes)
{
    const struct {
        const char* name;
        std::function<void(Pushed)> deliver;
        // How often the whole match has to be fetched: 0 where the pushes are enough, 1 where a
        // command is missing, contradicts an old one or cannot be read. A batch repeated as a
        // whole costs nothing, but one that begins with a known command and goes on with new ones
        // costs a fetch.
        int fetches;
    } cases[] = {
        {"in order",
         [](Pushed all) {
             // One push for each command, where the other cases hand over a batch.
             for (auto& each : all) Session().ReceivePush({each});
         },
         0},
        {"doubled", [](Pushed all) { Session().ReceivePush(all), Session().ReceivePush(all); }, 0},
        {"without a place", [](Pushed all) { all[0].CommandIndex = -1, Session().ReceivePush(all); }, 0},
        {"one missed", [](Pushed all) { Session().ReceivePush({all.back()}); }, 1},
        {"old and new", [](Pushed all) { Session().ReceivePush({all[0]}), Session().ReceivePush(all); }, 1},
        {"another old one", [](Pushed all) { all[0].CommandIndex -= 2, Session().ReceivePush({all[0]}); }, 1},
        {"no command", [](Pushed all) { all[0].SerializedData->resize(3), Session().ReceivePush(all); }, 1},
    };
    Open();
    SignInAs(Guid()); // signing out makes nobody a stranger
    // The cases share one match and follow on each other, so a case that falls out of step can
    // make the later ones fail too.
    for (const auto& [name, deliver, fetches] : cases) {
        PlayTurn();
        // Cleared after the own turn, so that just the fetches caused by the delivery are counted.
        server->asked.clear();
        deliver(server->PlayOther());
        EXPECT_TRUE(IsInStep()) << name;
        EXPECT_EQ(CountFetches(), fetches) << name;
    }
}

TEST_F(OnlineTest, ARefusedCommandIsToldAndTakenBack)
{
    Open();
    server->refuses = true;
    server->refusal = ErrorCode::InternalServerError;
    // Not awaited yet: the next line needs the moment between sending and the answer, in which no
    // second command may be taken.
    const Task<> sending = Session().SendCommand(MatchRunner(Match()).ChooseCommand());
    EXPECT_FALSE(ClientActionManager::CanReceiveCommand(*EndOfTurn(), Match()));
    Await(sending);
    ASSERT_TRUE(IsTold("misc.failedcommand"));
    Press(0);
    PopupManager::HideCurrentPopup(); // as a unit does that is selected after its move
    ASSERT_TRUE(IsTold("misc.gameoutofsync"));
    // The server must answer again before the button is pressed, since the client then has to
    // return to the state the server holds, which lacks the refused command.
    server->refuses = false;
    Press(1);
    EXPECT_FALSE(PopupManager::PopupShowing());
    EXPECT_TRUE(IsInStep());
}

TEST_F(OnlineTest, ALostMoveIsToldUntilItWasReadUnlessOnlyItsAnswerWasLost)
{
    Open();
    server->refusal = ErrorCode::InternalServerError;
    // In the first round the move is really lost, so its message must outlast both the hiding and
    // the catching up. In the second the server has the move after all, and catching up removes
    // the message.
    for (const bool hasArrived : {false, true}) {
        server->refuses = true;
        const auto command = MatchRunner(Match()).ChooseCommand();
        Await(Session().SendCommand(command));
        ASSERT_TRUE(IsTold("misc.failedcommand"));
        Run(1);
        PopupManager::HideCurrentPopup(); // as a unit does that is selected after its move
        server->refuses = false;
        if (hasArrived) server->Play(command);
        Await(Session().CatchUp()); // as when the line is back
        EXPECT_EQ(PopupManager::PopupShowing(), !hasArrived);
        // Taken after catching up: reading the message must not fetch the match once more.
        const int fetches = CountFetches();
        if (!hasArrived) Press(0);
        EXPECT_TRUE(IsInStep());
        EXPECT_EQ(CountFetches(), fetches);
    }
}

TEST_F(OnlineTest, AMatchThatIsGoneLeadsToTheMenu)
{
    Open();
    server->refuses = true;
    Session().ResetGameState(StateUpdateReason::StateReset);
    RunUntil(&PopupManager::PopupShowing);
    // Hiding is not reading: a popup with the notice must still be there afterwards, and the press
    // on it leads to the menu.
    PopupManager::HideCurrentPopup();
    ASSERT_EQ(PopupManager::GetCurrentPopup()->Header(), Localization::Get("onlineview.gamedeleted.title"));
    Press(0);
    RunUntil([] { return UIManager::Instance->type == UIManager::Type::StartMenu; });
}

TEST_F(OnlineTest, APushedStateIsCaughtUpWithAndTakesOrdersAgain)
{
    Open();
    PlayTurn();
    // These commands are never pushed. The client meets them first inside the state that is handed
    // over below.
    const Pushed unseen = server->PlayOther();
    int shown = 0;
    const Subscription counts = CountShown(shown);
    Session().UpdateGameState(server->StateBytes(), StateUpdateReason::ValidCommand);
    EXPECT_TRUE(IsInStep());
    // The state is not simply swapped in: the commands it has ahead of the client are shown one by
    // one.
    EXPECT_EQ(shown, std::ssize(unseen));
    EXPECT_TRUE(ClientActionManager::CanReceiveCommand(*EndOfTurn(), Match()));
}

TEST_F(OnlineTest, AReopenedMatchRecapsExactlyWhatWasNotSeen)
{
    Open();
    PlayTurn();
    // This command is seen before leaving and must not be counted in the recap, unlike those
    // played after it.
    Session().ReceivePush(server->PlayOther(1));
    Leave();
    EXPECT_EQ(server->asked.back(), "unsubscribe");
    const Pushed unseen = server->PlayOther();
    int shown = 0;
    const Subscription counts = CountShown(shown);
    show = [](const ActionBase&, Completion onComplete) {
        EXPECT_TRUE(Session().IsRecap());
        onComplete();
    };
    Open();
    EXPECT_TRUE(IsInStep());
    EXPECT_EQ(shown, std::ssize(unseen));
}

TEST_F(OnlineTest, ASkippedRecapLeadsToTheNewestMoveAndToWhatIsAskedThere)
{
    std::vector<Completion> playing;
    const auto openUntilFirstReaction = [&] {
        // Collects the completions without calling them, which holds the recap at its first
        // reaction.
        show = [&](const ActionBase&, Completion onComplete) { playing.push_back(onComplete); };
        ASSERT_TRUE(Await(Manager().OpenMultiplayerGame(id)));
        RunUntil([&] { return !playing.empty(); });
        ASSERT_TRUE(Session().IsRecap());
    };
    const auto endReaction = [&] {
        show = nullptr;
        // The hook is gone by now, so nothing more is collected. The exchange empties the list
        // before the call and keeps the old one alive until the call has returned.
        std::exchange(playing, {}).back()();
    };
    Open();
    PlayTurn();
    Leave();
    server->PlayOther(1);
    openUntilFirstReaction();
    // Arrives while the recap is held, so it must be neither lost nor played out of order.
    Session().ReceivePush(server->PlayOther(1));
    SkipRecap();
    Session().ReceivePush(server->PlayOther()); // before it has stopped
    endReaction();
    EXPECT_TRUE(IsInStep());
    EXPECT_TRUE(ClientActionManager::CanReceiveCommand(*EndOfTurn(), Match()));

    PlayTurn();
    Leave();
    server->PlayOther();
    // Put straight into the server's state, so the client can learn of it just by opening the
    // match. Skipping the recap must not skip the question.
    server->match.current.AddPendingCommandTrigger({1, 2, CommandTriggerType::PeaceRequest, {}});
    openUntilFirstReaction();
    closesQuestions.End();
    SkipRecap();
    endReaction();
    RunUntil([] { return PopupManager::IsPopupShowing<IconPopup>("peaceRequest"); }, 600);
}

TEST_F(OnlineTest, WhoHasFallenUnseenIsToldAfterTheReset)
{
    Open();
    // Gives player 1's tiles to player 2 without any command, so nothing in the command stack
    // tells of the defeat. The client can notice it just by what the fetched state holds.
    for (TileData& tile : server->match.current.Map.tiles)
        if (tile.owner == 1) tile.owner = 2;
    Session().ResetGameState(StateUpdateReason::StateReset);
    RunUntil(&PopupManager::PopupShowing, 60);
    EXPECT_EQ(PopupManager::GetCurrentPopup()->Header(), Localization::Get("wcontroller.game.lost.title"));
}

TEST_F(OnlineTest, WhoTurnsBackWhileTheServerIsSilentIsWhereTheyWere)
{
    const GameSummaryViewModel summary{.GameId = id};
    // The first round turns back while the server is silent about joining. In the second the
    // joining is answered, and the silence begins when the summary is asked for.
    for (const bool hasJoined : {false, true}) {
        server->asked.clear();
        server->isSlow = !hasJoined;
        MatchActions::Open(summary, GameType::Multiplayer, false);
        RunUntil([&] { return std::ranges::count(server->asked, hasJoined ? "get_game_summary_view_model" : "join_game") > 0; });
        server->isSlow = true;
        // The way back is offered after about 2 seconds: not yet at 1.9, but at 1.9 + 0.2 = 2.1.
        Run(1.9);
        EXPECT_FALSE(UIBlackFader::instance->backButton->object.IsActive());
        Run(0.2);
        ASSERT_TRUE(UIBlackFader::instance->backButton->object.IsActive());
        UIBlackFader::instance->backButton->OnButtonClicked();
        Run(1);
        EXPECT_FALSE(UIBlackFader::IsShowing() || Manager().IsLoadingGame() || PopupManager::PopupShowing());
        // Now the late answers come in, and they must not open the match that was given up.
        server->isSlow = false;
        Run(1);
        EXPECT_EQ(GameManager::GetGameState(), nullptr);
        // The bool counts as 0 or 1: one goodbye if the match was joined, otherwise none.
        EXPECT_EQ(std::ranges::count(server->asked, "unsubscribe"), hasJoined);
    }
    Open();
    EXPECT_TRUE(IsInStep());
}

TEST_F(OnlineTest, AnOpeningWithoutACurtainGivesWayToTheNext)
{
    server->isSlow = true;
    // Kept and not awaited, so that it is still waiting for the slow server when the second
    // opening begins.
    const Task<bool> first = Manager().OpenMultiplayerGame(Guid::New()); // as a notice does
    Run(1);
    ASSERT_FALSE(first.IsDone() || UIBlackFader::IsShowing());
    MatchActions::Open({.GameId = id}, GameType::Multiplayer, false);
    Run(1); // the curtain falls first
    server->isSlow = false;
    RunUntil([this] { return Manager().IsLevelLoaded(); });
    EXPECT_TRUE(first.IsDone());
    EXPECT_EQ(Session().CurrentGameId(), id);
    // The overtaken opening has to end and report false; a caller waiting for it would otherwise
    // hang or believe its match was open.
    EXPECT_FALSE(Await(first));
}

TEST_F(OnlineTest, TheWayBackIsNotThatOfTheMatchBefore)
{
    OpenMatch();
    // Left over from the match before. Opening the online match has to replace it, or leaving
    // would lead to the weekly challenges.
    UIManager::SetQueuedDeeplink(UIDeepLinkData{Screens::WeeklyChallenges}); // as an attempt has it
    Open();
    Leave();
    EXPECT_EQ(UIManager::Instance->CurrentScreen(), Screens::MultiplayerScreen);
}

TEST_F(OnlineTest, ASlowResetIsAskedForAgainOnlyLaterAndChangesNothingAfterLeaving)
{
    Open();
    server->isSlow = true;
    // The seconds add up: the reset at 0 asks, the one at 9 does not ask again, and the one at 9 +
    // 2 = 11 does. The waiting time thus ends between 9 and 11 seconds.
    for (const auto& [seconds, fetches] : {std::pair{0, 1}, {9, 1}, {2, 2}}) {
        Run(seconds, 5);
        Session().ResetGameState(StateUpdateReason::StateReset);
        EXPECT_EQ(CountFetches(), fetches);
    }
    Leave();
    // The answer comes after the match was left and must not bring its state back.
    server->isSlow = false;
    Run(0.1);
    EXPECT_EQ(GameManager::GetGameState(), nullptr);
}

TEST_F(OnlineTest, OpeningFailsWithAWordForAStrangerAndForAMatchThatIsGone)
{
    SignInAs(Guid::New());
    EXPECT_FALSE(Await(Manager().OpenMultiplayerGame(id)));
    EXPECT_TRUE(IsTold("misc.errorloadinggame"));
    TakeErrors();
    // Clears the first message, so that the next check cannot be met by it.
    PopupManager::RemoveAllPopups();
    server->refuses = true;
    EXPECT_FALSE(Await(Manager().OpenMultiplayerGame(id)));
    EXPECT_TRUE(Says(Localization::GetErrorMessage(ErrorCode::GameNotFound)));
}

TEST_F(OnlineTest, AResignedMatchIsWatchedAsAReplayThatNothingDisturbs)
{
    Open();
    EXPECT_TRUE(Await(Session().ResignCurrentGameAsync()).value().Success);
    // Brings the server's match to where the resignation leaves it, as the answer above does not
    // do so by itself.
    ActionManager(server->match.current).ExecuteCommands({std::make_shared<ResignCommand>(1, 1)});
    Session().UpdateGameState(server->StateBytes(), StateUpdateReason::PlayerResigned);
    EXPECT_TRUE(IsInStep());
    EXPECT_TRUE(Session().IsSpectating());
    Session().EndSession();
    EXPECT_THAT(server->asked, testing::IsSupersetOf({"done", "recent"}));

    Completion playing;
    show = [&](const ActionBase&, Completion onComplete) { playing = onComplete; };
    ASSERT_TRUE(Await(Manager().OpenReplay(id, {}, GameType::Multiplayer)));
    RunUntil([] { return Session().IsRecap(); });
    // The replay is held at its first reaction, so one command has been taken.
    EXPECT_EQ(Match().CurrentCommand, 1);
    const size_t count = Match().CommandStack.size();
    // Carries the very index that would come next, so it is turned down for being in a replay and
    // not for its place.
    Session().ReceivePush({{CommandBase::ToByteArray(*EndOfTurn(), VersionManager::GAME_VERSION), static_cast<int32_t>(count)}});
    Session().SendCommand(EndOfTurn());
    EXPECT_EQ(Match().CommandStack.size(), count);

    std::set<uint8_t> viewers;
    show = [&](const ActionBase&, Completion onComplete) {
        // The local player changes during the replay, which is seen through the eyes of both
        // players.
        viewers.insert(GameManager::LocalPlayer()->Id);
        onComplete();
    };
    playing();
    EXPECT_TRUE(IsInStep());
    EXPECT_THAT(viewers, testing::ElementsAre(1, 2));
    EXPECT_THAT(ListFiles(Paths::GetSaveDirectoryPath(Paths::REPLAY_SAVE_DIRECTORY)), testing::IsEmpty());
}

TEST_F(OnlineTest, AFullDiskDisturbsNoMatch)
{
    Open();
    // A directory that is not empty lies where the save puts its temporary file, so writing fails
    // much as on a full disk.
    std::filesystem::create_directories(Session().GetSavePath(id).concat("_tmp") / "something");
    PlayTurn();
    EXPECT_TRUE(IsInStep());
    EXPECT_FALSE(PopupManager::PopupShowing());
    EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("Failed to save data")));
}

TEST_F(OnlineTest, AScoreIsSentOnceAndAgainOnlyWhenThatFailed)
{
    OpenMatch({"42", "--players", "2", "--mode", "perfection"});
    SettingsUtils::HasServerConsent.Set(true);
    int listed = 0;
    const Subscription heard = BackendEvents::OnHighscoreListed.Add(Manager(), [&] { ++listed; });
    server->refuses = true;
    Await(Session().UploadHighscore());
    EXPECT_EQ(listed, 0);
    EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("Failed to upload")));
    ASSERT_TRUE(IsTold("highscore.error"));
    server->refuses = false;
    Press(1);
    Await(Session().UploadHighscore());
    EXPECT_FALSE(PopupManager::PopupShowing());
    // One for the refused try, and one for the button and the last call together.
    EXPECT_EQ(std::ranges::count(server->asked, "upload_highscores"), 2);
    EXPECT_EQ(listed, 1);
    EXPECT_FALSE(Await(Session().ResignCurrentGameAsync())) << "alone, there is nobody to resign to";
}

TEST_F(OnlineTest, AScoreThatIsNotWantedIsToldSoEvenWithoutAReason)
{
    VersioningViewModel switchedOff;
    switchedOff.VersionEnabledStatuses = {{VersionedFeature::Highscores, false}};
    CacheManager::CacheVersioningViewModel(switchedOff);
    Stage::Clear();
    // The client starts anew after the cache was written, so that it begins with highscores
    // switched off. No reason is given with the switch, yet the person must be told.
    Start();
    OpenMatch({"42", "--players", "2", "--mode", "perfection"});
    SettingsUtils::HasServerConsent.Set(true);
    Await(Session().UploadHighscore());
    EXPECT_TRUE(IsTold("versioning.highscores"));
}

} // namespace online_test
