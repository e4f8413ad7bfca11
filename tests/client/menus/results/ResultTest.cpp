/*
 * Checks the end of a match: what the result says, when its parts appear, what is stored or sent,
 * and which key presses leave it. Some tests build a MatchResult directly and look at its rows,
 * header and stars. The others end the match or show the screen, then run the clock and press keys
 * through Puppet. The times matter, because the screen counts up over several seconds and asks for
 * consent only afterwards or when the player leaves early. Where a match is already open, the
 * server is put in by hand, since UseServer would restart the game.
 */
#include "client/assets/audio/AudioManager.h"
#include "client/core/storage/CacheManager.h"
#include "client/hud/notifications/NotificationBase.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/menus/result/MatchResult.h"
#include "client/menus/result/ResultScreen.h"
#include "client/online/records/ScoreManager.h"
#include "client/session/reactions/story/EndMatchReaction.h"
#include "client/ui/lists/Rows.h"
#include "client/ui/popups/BasicPopup.h"
#include "client/ui/popups/PopupScroller.h"
#include "client/ui/screens/UINavigationManager.h"
#include "client/ui/text/Localization.h"
#include "logic/score/ScoreDetails.h"
#include "stage/input/Puppet.h"
#include "tests/client/menus/results/MenuTest.h"

namespace result_test {

// It is an Owner as well, so that a test can subscribe to an event in its own name.
class Result : public MenuTest, public Owner {
protected:
    void Open(std::string mode = "perfection") { OpenMatch({"42", "--players", "2", "--mode", mode}); }

    static ScoreDetails Score(int32_t total)
    {
        ScoreDetails score;
        score.totalScore = total;
        // The screen shows this as 157%, which is one plus the bonus, 1.566667, rounded to whole
        // percent.
        score.difficultyBonusMultiplier = 0.566667f;
        return score;
    }
    static void End(int32_t total = 4000) { GameManager::MatchEnded(true, Score(total), 1); }

    // Builds the result without opening the screen. Players are named by their number, as in "P2",
    // so rows can be compared without knowing the generated names.
    MatchResult Describe(int32_t total = 4000, bool hasWon = true)
    {
        return MatchResult(Match(), Match().GetPlayer(1), hasWon, Score(total), 1,
                           [](const PlayerState& player) { return Format("P{0}", int(player.Id)); });
    }

    /// Gives the accounts of its two players.
    std::pair<Guid, Guid> MakeOnline()
    {
        Match().Settings.gameType = GameType::Multiplayer;
        return {*(Match().GetPlayer(1).AccountId = Guid::New()), *(Match().GetPlayer(2).AccountId = Guid::New())};
    }

    // Time passes after each change, so that the game sees the key down and then up in separate
    // frames.
    void Press(Key key, bool isDown) { Puppet::PressKey(key, isDown), Run(0.05); }
    void Strike(Key key) { Press(key, true), Press(key, false); }
    static bool IsLeft() { return !GameManager::Instance()->IsLevelLoaded(); }
    static size_t CountNotices() { return NotificationManager::instance->Notifications().size(); }
};

TEST_F(Result, ItKeepsItsPaceAndTheRecordIsThereAfterARestart)
{
    Open();
    const TribeData::Type tribe = GameManager::LocalPlayer()->tribe;
    // Would last nine seconds by itself, but has to be gone when the result stands after about
    // five.
    NotificationManager::GetBasicNotification()->Show(9); // of the last turn
    End();
    // The main button must be missing at 4.9 seconds and there at 5.1. The two notices follow by
    // 5.7, and must not come together with it.
    Run(4.9);
    EXPECT_FALSE(ResultScreen::instance->DefaultSelectable());
    Run(0.2);
    EXPECT_TRUE(ResultScreen::instance->DefaultSelectable());
    EXPECT_THAT(TextsOf(ResultScreen::instance->object), testing::IsSupersetOf({"157%", "4,000"}));
    EXPECT_EQ(CountNotices(), 0u);
    Run(0.6);
    EXPECT_EQ(CountNotices(), 2u);
    Run(0.5);
    for (const Ref<NotificationBase>& card : NotificationManager::instance->Notifications()) {
        const Rect place = card->rectTransform().World();
        EXPECT_FALSE(place.Touches(ResultScreen::instance->container->World()));
        EXPECT_GE(place.x, 0); // or it could not be read
    }

    Restart();
    // Needs no start value for the check, as the call below writes the score it finds.
    int32_t score;
    ScoreManager::TryGetTribeScore(tribe, score);
    EXPECT_EQ(score, 4000);
    EXPECT_EQ(CacheManager::GetCachedNumSingleplayerGames(), 1);
}

TEST_F(Result, ARecordThatTheDiskRefusesIsWrittenOnceMore)
{
    Open();
    const TribeData::Type tribe = GameManager::LocalPlayer()->tribe;
    // A directory under the name of the temporary file makes the first write fail. Each path is
    // taken by value because concat changes it in place.
    for (std::filesystem::path file : {Paths::GetTribeRatingsCachePath(), Paths::GetNumSingleplayerGamesCachePath()})
        std::filesystem::create_directories(file.concat("_tmp")); // which the first attempt clears away
    LogRecorder warnings(Logger::LoggingLevel::Warning);
    End();
    // Exactly one warning for each file: the second attempt must succeed without another, and the
    // restart then shows that both records reached the disk.
    EXPECT_THAT(warnings.lines, testing::ElementsAre(testing::HasSubstr("numgames"), testing::HasSubstr("ratings")));

    Restart();
    int32_t score;
    ScoreManager::TryGetTribeScore(tribe, score);
    EXPECT_EQ(score, 4000);
    EXPECT_EQ(CacheManager::GetCachedNumSingleplayerGames(), 1);
}

// The match has run to its turn limit with the person far ahead in score, so the resignation is
// the sole difference between the two rounds. Only with it may the heading say that the game is
// over.
TEST_F(Result, WhoHasResignedHasNotWonHoweverFarAhead)
{
    for (const bool hasResigned : {false, true}) {
        Open();
        GameState& match = Match();
        match.Settings.gameType = GameType::WeeklyChallenge;
        match.CurrentTurn = static_cast<uint32_t>(match.Settings.rules.TurnLimit);
        PlayerState& person = match.GetPlayer(1);
        person.score = 99'999;
        if (hasResigned) person.resignedAtCommandIndex = 0;
        EndMatchReaction::ShowResult();
        Run(5);
        EXPECT_EQ(
            testing::Value(TextsOf(ResultScreen::instance->object), testing::Contains(Localization::Get("endscreen.gameover"))),
            hasResigned);
        Leave();
    }
}

TEST_F(Result, EachKindOfMatchHasItsRows)
{
    struct Case {
        GameType type;
        GameMode base, rules;
        size_t rows;
        bool hasStars;
    };
    Open();
    // All cases share one open match whose settings are changed in place. The stars depend on the
    // base mode and the rows on the rules too: Custom with the rules of Perfection keeps the six
    // rows but has no stars, and the weekly challenge has five rows.
    for (const Case c : {Case{GameType::SinglePlayer, GameMode::Perfection, GameMode::Perfection, 6, true},
                         {GameType::SinglePlayer, GameMode::Domination, GameMode::Domination, 5, true},
                         {GameType::SinglePlayer, GameMode::Tutorial, GameMode::Tutorial, 0, false},
                         {GameType::SinglePlayer, GameMode::Custom, GameMode::Perfection, 6, false},
                         {GameType::SinglePlayer, GameMode::Custom, GameMode::Sandbox, 0, false},
                         {GameType::WeeklyChallenge, GameMode::Perfection, GameMode::Perfection, 5, false},
                         {GameType::PassAndPlay, GameMode::Custom, GameMode::Might, 2, false},
                         {GameType::Matchmaking, GameMode::Custom, GameMode::Glory, 0, false}}) {
        std::tie(Match().Settings.gameType, Match().Settings.baseGameMode, Match().Settings.rulesGameMode) =
            std::tuple(c.type, c.base, c.rules);
        const MatchResult result = Describe();
        EXPECT_EQ(std::pair(result.rows.size(), result.stars.has_value()), std::pair(c.rows, c.hasStars))
            << EnumText(c.type) << ' ' << EnumText(c.rules);
    }
}

TEST_F(Result, EveryAttemptAtTheWeekHasItsFeastAndOnlyAVictoryIsCalledOne)
{
    Open();
    Match().Settings.gameType = GameType::WeeklyChallenge;
    const ResultHeader won = Describe(4000, true).header, resigned = Describe(4000, false).header;
    // The header counts both as won, even the one described as lost. The difference is only in the
    // title.
    EXPECT_TRUE(won.hasWon && resigned.hasWon);
    EXPECT_EQ(won.title + ' ' + resigned.title, "Victory! Well played");
}

TEST_F(Result, WhoShareADeviceWinTogether)
{
    Open("might");
    Match().Settings.gameType = GameType::PassAndPlay;
    PlayerState& winner = Match().GetPlayer(1);
    // The result is described as lost, yet on a shared device it is a feast as long as the winner
    // is a person. Once the winner plays by itself, it is none.
    const auto isFeast = [&] { return Describe(4000, false).header.hasWon; };
    EXPECT_TRUE(isFeast());
    winner.AutoPlay = true;
    EXPECT_FALSE(isFeast());
}

TEST_F(Result, OnlyAHigherScoreIsARecord)
{
    Open();
    const TribeData::Type own = GameManager::LocalPlayer()->tribe;
    ScoreManager::SetTribeScore(own, 4000, false);
    ScoreManager::SetTribeScore(Match().GetPlayer(2).tribe, 5000, false);
    // The tribe's own best is 4000 and the best of all is 5000. Equalling is not enough: 4000 is
    // no record, 5000 is one for the tribe only, and 5001 is one for both.
    for (const auto& [total, forTribe, forAll] : {std::tuple{4000, false, false}, {5000, true, false}, {5001, true, true}}) {
        const ResultStars stars = *Describe(total).stars;
        EXPECT_EQ(std::pair(stars.isNewTopResultForTribe, stars.isNewBestAcrossAllTribes), std::pair(forTribe, forAll)) << total;
    }
}

TEST_F(Result, TheServersRankingsHoldAndWithoutAnyThoseOfTheMatchDo)
{
    Open("glory");
    const auto [own, other] = MakeOnline();
    GameSummaryViewModel summary;
    // A result whose list of rankings is there but empty. The rows then come from the match and
    // carry no change of rating.
    summary.Result.emplace().PlayerRankings.emplace();
    MatchResult unranked = Describe();
    unranked.Rank(&summary, own);
    ASSERT_EQ(unranked.rows.size(), 2u);
    EXPECT_FALSE(unranked.rows[0].eloChange);

    // The middle entry is for an account that is not in the match and must not become a row. The
    // other player is ranked first, so P2 heads the list with 1016.
    summary.Result->PlayerRankings = {{own, 0, 2, 0, 0, 984, -16}, {Guid::New(), 0, 3}, {other, 0, 1, 0, 0, 1016, 16}};
    MatchResult ranked = Describe();
    ranked.Rank(&summary, own);
    ASSERT_EQ(ranked.rows.size(), 2u);
    EXPECT_EQ(std::tuple(ranked.rows[0].header, ranked.rows[0].value, *ranked.rows[0].eloChange), std::tuple("P2", 1016, 16));
    // Describe has said that the match was won, and the server's ranking overrules it.
    EXPECT_FALSE(ranked.header.hasWon);

    // Set directly, because UseServer restarts the game and the open match would be lost.
    Manager().backend = &server.emplace();
    server->summary = summary;
    ResultScreen::Show(false, {}, 2);
    Run(5);
    EXPECT_THAT(TextsOf(ResultScreen::instance->object), testing::IsSupersetOf({"+16", "-16", "1,016", "984"}));
}

TEST_F(Result, ASummaryWithoutResultIsAskedForOnceMoreUnlessThePlayerHasLeft)
{
    Manager().backend = &server.emplace();
    for (const bool leaves : {false, true}) {
        Open("glory");
        MakeOnline();
        server->asked.clear();
        ResultScreen::Show(true, {}, 1);
        // The key goes down and up within a tenth of a second, well before the summary arrives
        // after one second. The first request is thus already out, and no second may follow it.
        if (leaves) Strike(Key::Return);
        Run(8);
        // The prepared summary has no result in it, so a player who stays causes a second request.
        EXPECT_EQ(server->asked.size(), leaves ? 1u : 2u);
        EXPECT_EQ(IsLeft(), leaves);
    }
}

TEST_F(Result, ASilentServerHoldsItUpForFiveSecondsWithoutAnEmptyPanel)
{
    Manager().backend = &server.emplace();
    server->summarySeconds = 100;
    Open("glory");
    MakeOnline();
    PopupManager::ShowErrorPopup("Lay over the map");
    // Over the map the popup has no background of its own. The result gives one to the popup that
    // is already open, and a popup opened later has it from the start.
    EXPECT_FALSE(PopupManager::GetCurrentPopup()->scroller->bgEnabled());
    ResultScreen::Show(true, {}, 1);
    EXPECT_TRUE(PopupManager::GetCurrentPopup()->scroller->bgEnabled());
    PopupManager::RemoveAllPopups();
    PopupManager::ShowErrorPopup("Lies over the result");
    EXPECT_TRUE(PopupManager::GetCurrentPopup()->scroller->bgEnabled());

    // The summary would take 100 seconds. The panel stays hidden at 4.9 seconds and is there at
    // 6.9, filled with the names from the match itself.
    Run(4.9);
    EXPECT_FALSE(ResultScreen::instance->panel->IsActive());
    Run(2);
    EXPECT_TRUE(ResultScreen::instance->panel->IsActive());
    EXPECT_THAT(TextsOf(ResultScreen::instance->object),
                testing::Contains(testing::HasSubstr(Match().GetPlayer(2).GetNameInternal())));
}

// Each case has two steps, one before Return goes down and one before it comes up. The press
// leaves only if the result was ready for it at both moments. In "down before the end" the key is
// held while the match ends and the account counts up, and letting go must then do nothing.
TEST_F(Result, OnlyAnAcceptThatWasMeantForItLeaves)
{
    struct Case {
        const char* name;
        std::function<void()> untilItGoesDown, untilItComesUp;
        bool leaves;
    };
    const auto nothing = [] {};
    const auto begin = [this] { End(), Run(1); };
    const auto countUp = [this] { End(), Run(7); };
    const auto showPopup = [this] { PopupManager::ShowErrorPopup("Something"), Run(1); };
    const auto focusConsent = [] {
        // The input mode is changed before the selection, so that the focus is set while buttons
        // are in use.
        UINavigationManager::ChangeInputMode(UINavigationManager::NavigationType::Buttons);
        UINavigationManager::Select(ResultScreen::instance->serverConsentButtonRow->GetMainSelectable());
    };
    const auto closePopup = [&] { countUp(), showPopup(), PopupManager::RemoveAllPopups(), Run(0.2); };
    UseServer();
    // A stored refusal counts as an answer, so leaving early does not bring up the question about
    // consent, which would disturb the cases.
    SettingsUtils::HasServerConsent.Set(false);
    // With this set to 0.4, a press 0.2 seconds after a popup has closed or the match has ended
    // comes too soon, while one after a full second counts.
    PopupBase::surpriseSeconds = 0.4f;
    for (const Case& c : {Case{"with nothing in focus", begin, nothing, true},
                          {"with the main button in focus", countUp, nothing, true},
                          {"down before the end", nothing, countUp, false},
                          {"to close a popup", [&] { countUp(), showPopup(); }, nothing, false},
                          {"once more behind a popup", closePopup, nothing, false},
                          {"once more behind the last popup of the match", [this] { End(), Run(0.2); }, nothing, false},
                          {"up under a popup", begin, showPopup, false},
                          {"with another button in focus", [&] { countUp(), focusConsent(); }, nothing, false}}) {
        // Every case starts from a fresh game, whether or not the case before has left its match.
        Restart();
        Open();
        c.untilItGoesDown();
        Press(Key::Return, true);
        c.untilItComesUp();
        Press(Key::Return, false);
        Run(1);
        EXPECT_EQ(IsLeft(), c.leaves) << c.name;
    }
}

TEST_F(Result, ThePadLeavesItWithOnePress)
{
    Open();
    const auto strike = [this](PadPart part) {
        for (const bool isDown : {true, false}) Puppet::PressPad(part, isDown), Run(0.05);
    };
    Puppet::PlugInPad(), Run(0.1);
    // A press during the match, so the pad is already in use when the result comes. After that,
    // one press must do, with none lost on changing the input.
    strike(PadPart::Up);
    End();
    Run(7);
    strike(PadPart::South);
    Run(1);
    EXPECT_TRUE(IsLeft());
    // The pad is handled through static calls and not owned by this test, so it is taken out again
    // for those that follow.
    Puppet::PullOutPad();
}

TEST_F(Result, NothingBehindItHearsKeys)
{
    Open();
    End();
    Run(1);
    for (const Key key : {Key::One, Key::Escape}) Strike(key);
    Run(1);
    // Checked first, because the current screen says nothing about the match once it has been
    // left.
    ASSERT_FALSE(IsLeft());
    EXPECT_EQ(UIManager::Instance->CurrentScreen(), Screens::Hud);
}

TEST_F(Result, EscapeDeniesTheConsentAndItsButtonAsksAgain)
{
    UseServer();
    Open();
    End();
    Run(3);
    EXPECT_FALSE(PopupManager::PopupShowing()) << "first the account is counted up";
    EXPECT_EQ(CacheManager::GetCachedNumSingleplayerGames(), 1) << "also without an account";
    Run(7);
    ASSERT_TRUE(PopupManager::PopupShowing());
    Strike(Key::Escape);
    Run(1);
    // Escape counts as an answer: the refusal is stored, and nothing has been sent.
    EXPECT_TRUE(SettingsUtils::HasServerConsentKey());
    EXPECT_THAT(server->asked, testing::IsEmpty());

    // A refusal is not final. The button on the result opens the question again, and this time
    // Return accepts it.
    UINavigationManager::ChangeInputMode(UINavigationManager::NavigationType::Buttons);
    UINavigationManager::Select(ResultScreen::instance->serverConsentButtonRow->GetMainSelectable());
    Strike(Key::Return);
    Run(1);
    ASSERT_TRUE(PopupManager::PopupShowing());
    server->Answer("upload_highscores", ResponseViewModel());
    Strike(Key::Return);
    RunUntil([&] { return !server->asked.empty(); }); // the real sign-in fails in its own time
    Run(1);
    EXPECT_FALSE(IsLeft());
    EXPECT_TRUE(SettingsUtils::HasServerConsent.Get());
    EXPECT_GT(server->logins, 0);
    // With the consent given, its row has no more use and must be hidden, while the result itself
    // stays open.
    EXPECT_FALSE(ResultScreen::instance->serverConsentButtonRow->object.IsActive());
    EXPECT_THAT(server->asked, testing::Contains("upload_highscores"));
}

TEST_F(Result, WhoLeavesEarlyIsAskedAndTheScoreIsSentWhileTheyGoOn)
{
    UseServer();
    server->Answer("upload_highscores", ResponseViewModel());
    Open();
    End();
    Run(1);
    // One second in, the account is still counting up. The press does not leave yet but brings the
    // question forward.
    Strike(Key::Return);
    Run(1);
    ASSERT_TRUE(PopupManager::PopupShowing());
    ASSERT_FALSE(IsLeft());
    // Within these two presses the question is answered and the match is left. The upload must
    // then still reach the server although another match has been opened.
    Strike(Key::Return);
    Strike(Key::Return);
    EXPECT_TRUE(IsLeft());
    OpenMatch();
    RunUntil([&] { return testing::Matches(testing::Contains("upload_highscores"))(server->asked); });
}

TEST_F(Result, WhoLeavesEarlyHearsNoMoreOfIt)
{
    Open();
    End();
    Run(1);
    // There is no server in this test, so no question comes up and the press leaves at once.
    Strike(Key::Return);
    std::vector<SFXTypes> heard;
    // The handler writes to the list above, which is declared first and so outlives the
    // subscription. Listening starts only after the press, and the six seconds cover the time in
    // which the account would have gone on counting.
    const Subscription ear =
        AudioManager::OnEffectAsked.Add(*this, [&](SFXTypes effect, WorldCoordinates) { heard.push_back(effect); });
    Run(6);
    EXPECT_THAT(heard, testing::IsEmpty());
}

} // namespace result_test
