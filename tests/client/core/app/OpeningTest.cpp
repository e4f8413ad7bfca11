/*
 * Opens and leaves matches in many ways, as new, resumed, weekly, shared and online ones, and
 * checks that the map is loaded once, that saves stay whole and that failures end where they
 * should. The fixture counts the events for a loaded map and a resumed match, which tells a
 * refused or doubled opening from a proper one. Opening takes frames, so the tests start it, await
 * its task or run until idle, and then read the scene, the popups and the session. Errors that a
 * test expects are removed with TakeErrors.
 */
#include "backend/records/Games.h"
#include "base/SubtractiveRandom.h"
#include "client/core/events/GameEvents.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/CameraController.h"
#include "client/ui/kit/MapExtensions.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/client/core/app/AppTest.h"

namespace opening_test {

using testing::Contains;
using testing::HasSubstr;

class Opening : public AppTest {
protected:
    Opening()
    {
        // Forget gives up the returned Subscription, which the tests elsewhere hold in a local,
        // because the counting has to outlast this constructor.
        GameEvents::OnMapLoaded.Add(owner, [this] { ++mapsLoaded; }).Forget();
        GameEvents::OnMatchResumed.Add(owner, [this] { ++resumes; }).Forget();
    }

    PreparedMatch Small(const std::string& seed = "42")
    {
        Manager();
        return PreparedMatch::Make({seed, "--players", "2", "--size", "11"});
    }
    static void SetUpSmallMatch()
    {
        GameSettings& settings = GameManager::PreliminaryGameSettings();
        settings.SetBaseGameMode(GameMode::Glory);
        settings.opponentCount = 1;
        settings.mapSize = 11;
    }
    static size_t CountObjects(const Object& from = Stage::Root())
    {
        // Counts the object itself, so one without children gives 1 and one with two such children
        // gives 3.
        size_t count = 1;
        for (const Object* const child : from.Children()) count += CountObjects(*child);
        return count;
    }

    Owner owner;
    int mapsLoaded = 0, resumes = 0;
};

TEST_F(Opening, ANewMatchBeginsOnceWithTheChosenTribeOverItsCapital)
{
    Boot();
    SetUpSmallMatch();
    const TribeData::Type tribe = GameManager::StartingTribe();
    GameManager::SetStartingTribe(tribe);
    // The task is kept and not yet awaited, so the second call comes while this creation is under
    // way and is turned down with false.
    const Task<bool> first = Manager().CreateSinglePlayerGame();
    EXPECT_FALSE(Await(Manager().CreateSinglePlayerGame()));
    EXPECT_FALSE(Manager().ShouldAllowDeeplinks());
    AnswerAll();
    EXPECT_TRUE(Await(first));
    // One load, though a match was asked for twice.
    EXPECT_EQ(mapsLoaded, 1);
    EXPECT_EQ(Match().CurrentState, GameState::State::Started);
    EXPECT_EQ(Match().Settings.mapPreset, MapPreset::Continents);
    EXPECT_EQ(GameManager::LocalPlayer()->tribe, tribe);
    EXPECT_EQ(CameraController::Instance()->LastCameraFocus(), MapExtensions::ToPosition(GameManager::LocalPlayer()->startTile));
    EXPECT_TRUE(GameManager::HasSaveGame());
}

TEST_F(Opening, TheMapSeesAndCommandsThroughThePerson)
{
    OpenMatch();
    IMatchView& view = Seam<IMatchView>::Get();
    EXPECT_EQ(resumes, 1);
    EXPECT_TRUE(InputManager::IsEnabled(InputManager::AllInputs));
    EXPECT_TRUE(view.IsViewing(1));
    EXPECT_FALSE(view.IsViewing(2));
    // The view sends for the person alone: the command of player 2 is refused and leaves the turn
    // with player 1, so the next one goes through.
    EXPECT_FALSE(view.Send(std::make_shared<EndTurnCommand>(2)));
    EXPECT_TRUE(view.Send(std::make_shared<EndTurnCommand>(1)));
    Idle();
    EXPECT_EQ(Match().CurrentTurn, 1);
}

TEST_F(Opening, SessionAndLevelBecomeReadyInEitherOrder)
{
    const Guid id = Small().Save();
    for (int late = -3; late <= 3; ++late) { // frames by which the session comes after the level
        SCOPED_TRACE(late);
        // The passes share this counter, and the checks below compare it with zero.
        mapsLoaded = 0;
        Manager().SetLocalClient();
        Manager().LoadLevel();
        const auto open = [&] { Session().OpenSession(id, GameType::SinglePlayer); };
        if (late < 0) {
            open();
            for (int i = late; i < -1; ++i) Run();
        } else {
            // Here the level is ready first and waits for the given number of frames; without a
            // session no map may be reported as loaded.
            RunUntil([&] { return Manager().IsLevelLoaded(); });
            for (int i = 0; i < late; ++i) Run();
            EXPECT_EQ(mapsLoaded, 0);
            open();
        }
        RunUntil([&] { return mapsLoaded > 0; });
        Manager().OnClientSessionOpened(); // as another session does that opens meanwhile
        Idle();
        // Still one, although the notice of an open session came a second time.
        EXPECT_EQ(mapsLoaded, 1);
        EXPECT_TRUE(MapRenderer::Current()->IsRendered());
        EXPECT_FALSE(Pump().IsPaused());
        Leave();
    }
}

TEST_F(Opening, AFailureIsToldOnceAndLeavesAMenuThatWorks)
{
    Boot();
    // Each function starts an opening that has nothing to open: the ids are new and no match has
    // been saved. The text beside it is the popup that has to tell of it.
    const std::pair<const char*, std::function<Task<bool>()>> cases[]{
        {"misc.errorloadinggame", [&] { return Manager().ResumeSingleplayerGame(); }},
        {"misc.errorloadinggame", [&] { return Manager().ResumeWeeklyChallengeGame(Guid::New(), {}); }},
        {"misc.errorloadinggame", [&] { return Manager().OpenMultiplayerGame(Guid::New()); }}, // throws: there is no server
        {"misc.errorloadinggame", [&] { return Manager().OpenReplay(Guid::New(), {}, GameType::Multiplayer); }},
        {"error.code.1012", [&] { return Manager().ResumeHotseatGame(Guid::New()); }}, // the session's own popup
    };
    for (const auto& [text, open] : cases) {
        SCOPED_TRACE(&text - &cases[0].first);
        UIBlackFader::FadeIn(0);
        EXPECT_FALSE(Await(open()));
        Idle();
        EXPECT_TRUE(IsTold(text));
        PopupManager::RemoveAllPopups();
        // Gives the client time to act on the closed popups before the menu is tried.
        Run(1);
        EXPECT_TRUE(IsInUsableMenu());
    }
    TakeErrors();
    OpenMatch();
    // This one comes from the proper match: none of the failures got as far as a loaded map.
    EXPECT_EQ(mapsLoaded, 1);
}

TEST_F(Opening, AMatchThatShowsIsSavedBeforeAnotherIsOpened)
{
    OpenMatch();
    // A mark that stands in memory and in no save yet. Finding it after the resume shows that
    // opening the next match saved this one first.
    GameManager::LocalPlayer()->currency = 77;
    // Two of the three players are people, so players 1 and 2 are local and player 3 is not.
    PreparedMatch::Make({"3", "--players", "3", "--people", "2"}).Open();
    Idle();
    EXPECT_EQ(Session().clientType, ClientBase::ClientType::PassAndPlay);
    EXPECT_TRUE(GameManager::IsPlayerLocal(2));
    EXPECT_FALSE(GameManager::IsPlayerLocal(3));

    Manager().ResumeSingleplayerGame();
    Idle();
    EXPECT_EQ(GameManager::LocalPlayer()->currency, 77);

    // An online match that cannot be had leaves this one as it is; any other failure ends in the menu.
    Manager().OpenMultiplayerGame(Guid::New());
    Idle();
    EXPECT_TRUE(Manager().IsLevelLoaded() && IsTold("misc.errorloadinggame"));
    Manager().ResumeHotseatGame(Guid::New());
    Idle();
    EXPECT_EQ(Stage::Scene(), GameManager::START_SCENE);
    EXPECT_TRUE(IsTold("error.code.1012"));
    // The first match, the shared one and the resumed one; the two failing calls add nothing.
    EXPECT_EQ(mapsLoaded, 3);
    TakeErrors();
}

TEST_F(Opening, TheChallengeOfTheWeekIsBegunLeftAndTakenUpAgain)
{
    PreparedMatch week = Small();
    // Has to be set before the match is turned into bytes, as the challenge is started from those
    // alone.
    week.current.Settings.gameType = GameType::WeeklyChallenge;
    const Guid id = Guid::New();
    Manager().StartNewWeeklyChallengeGame(SerializationHelpers::ToByteArray(week.current, week.current.Version), id, {500});
    Idle();
    EXPECT_EQ(Session().GetBestScoreForCurrentTurn(), 500);
    Leave();
    EXPECT_TRUE(GameManager::ExistsWeeklyChallengeGame(id));
    // The challenge is kept under its own id and must not pass for the ordinary saved match.
    EXPECT_FALSE(GameManager::HasSaveGame());
    // The best scores come with the call and not from the save, so 600 takes the place of 500.
    Manager().ResumeWeeklyChallengeGame(id, {600});
    Idle();
    EXPECT_EQ(Session().GetBestScoreForCurrentTurn(), 600);
}

TEST_F(Opening, TheWayBackFromAMatchWithOthersLeadsToTheirScreen)
{
    for (const bool isShared : {false, true}) {
        isShared ? OpenMatch({"3", "--players", "2", "--people", "2"}) : OpenMatch();
        GameManager::ReturnToMenu();
        EXPECT_EQ(UIManager::HasQueuedDeeplink(), isShared);
        // Taken away before any frame runs, so that the client does not follow the link and the
        // next pass starts without one.
        UIManager::SetQueuedDeeplink({});
        Idle();
    }
    // The last match has been left already, so this call finds the menu's scene and does no more
    // than warn.
    GameManager::ReturnToMenu();
    EXPECT_THAT(log.lines, Contains("Warning: Failed to return to menu, because we're not in game scene"));
    EXPECT_TRUE(IsInUsableMenu());
}

TEST_F(Opening, ALevelWithoutItsPicturesLeadsBackToTheMenu)
{
    InRunWithout("Overlays", [this] {
        Small().Save();
        // Read before the opening is tried, to show afterwards that the failure did not write over
        // the save.
        const std::string saved = SavedBytes();
        Manager().ResumeSingleplayerGame();
        Idle();
        EXPECT_TRUE(IsTold("misc.errorloadinggame"));
        PopupManager::RemoveAllPopups();
        Run(1);
        EXPECT_TRUE(IsInUsableMenu());
        EXPECT_EQ(SavedBytes(), saved);
        EXPECT_THAT(TakeErrors(), Contains(HasSubstr("Failed to load atlases used in game TerrainBuildings, ")));
    });
}

TEST_F(Opening, AMapThatCannotBeDrawnLeadsBackToTheMenu)
{
    Small().Save();
    const std::string saved = SavedBytes();
    // Spoils the match when the level's scene arrives, after the save has been written and before
    // the map is drawn. The changed currency would make the bytes differ if this broken state were
    // ever saved.
    const Subscription breaks = Stage::OnSceneLoaded.Add(owner, [](const std::string& scene) {
        if (scene != GameManager::LEVEL_SCENE) return;
        GameManager::LocalPlayer()->currency = 77;
        GameManager::LocalPlayer()->tribe = TribeData::Type(999);
    });
    Manager().ResumeSingleplayerGame();
    Idle();
    EXPECT_EQ(Stage::Scene(), GameManager::START_SCENE);
    EXPECT_TRUE(IsTold("misc.errorloadinggame"));
    EXPECT_EQ(SavedBytes(), saved);
    // A map that could not be drawn does not count as loaded.
    EXPECT_EQ(mapsLoaded, 0);
    TakeErrors();
}

TEST_F(Opening, TheMenuIsReachedThoughLeavingThrows)
{
    OpenMatch();
    // Throws in the middle of leaving. The menu has to come all the same, with the error told
    // once.
    const Subscription fails = GameEvents::OnSessionEnded.Add(owner, [] { throw std::runtime_error("Not today"); });
    Leave();
    EXPECT_TRUE(IsInUsableMenu());
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(HasSubstr("Not today")));
    Manager().SetClient(nullptr);
}

TEST_F(Opening, LeavingAtAnyMomentLeavesNothingBehind)
{
    const PreparedMatch played = Small(), fresh = PreparedMatch::Make({"7", "--players", "3", "--size", "11", "--welcome"});
    const Subscription watches = Stage::OnFrameEnd.Add(owner, [] {
        IMatchView& view = Seam<IMatchView>::Get();
        EXPECT_TRUE(!view.State() || view.LocalPlayer()); // or everything would be seen
    });
    GameManager::debugAutoPlayLocalPlayer = true;
    // The fixed seed gives the same waits in each run, so a failing round fails again under the
    // same number.
    SubtractiveRandom random(1);
    size_t objects = 0;
    for (int round = 0; round < 200; ++round) {
        SCOPED_TRACE(round);
        (round % 2 ? fresh : played).Open();
        RunUntil([&] { return Manager().IsLevelLoaded(); });
        // Leaving falls at a different frame after the level has loaded: soon in the fresh match
        // of the odd rounds, over a wider range in the even ones.
        for (int frames = random.Next(round % 2 ? 8 : 70); frames > 0; --frames) Run(1.0 / 60);
        Leave();
        // Ends the test at the first bad round, since later rounds build on what it left.
        ASSERT_TRUE(IsInUsableMenu());
        // Measured after the first round and not before it, so that objects made once and kept
        // belong to the measure. Any later difference is something left behind or lost.
        if (round == 0) objects = CountObjects();
        ASSERT_EQ(CountObjects(), objects);
    }
    EXPECT_EQ(mapsLoaded, 200);
}

} // namespace opening_test
