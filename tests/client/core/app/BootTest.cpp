/*
 * Starts the whole program within the test and checks what has to hold from the start to the quit:
 * the way to the menu, the messages when something needed is missing, what is saved, and the
 * services of GameManager in between. Where a test wants to know what was stored, it clears the
 * stage or calls Start() and then reads again. Starts without an atlas go through InRunWithout(),
 * which gives them a process of their own.
 */
#include "client/core/StartupManager.h"
#include "client/core/events/GameEvents.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/storage/CacheManager.h"
#include "client/core/storage/DiskSerializationHelpers.h"
#include "client/menus/news/NewsDataAdapter.h"
#include "logic/model/players/HotseatProfilesState.h"
#include "stage/core/Frame.h"
#include "stage/system/System.h"
#include "tests/client/core/app/AppTest.h"

namespace boot_test {

using testing::ElementsAre;
using testing::HasSubstr;

class Booting : public AppTest {};

TEST_F(Booting, ReachesTheMenuWritesTheVersionsDownAndSaysOnceThatItIsDone)
{
    VersionManager::SetSemanticVersion({{0, 1, 787, 0}}); // as the program does before
    int startups = 0;
    const Subscription counts = GameEvents::OnStartupDone.Add(journal, [&] { ++startups; });
    Boot();
    EXPECT_TRUE(IsInUsableMenu());
    EXPECT_EQ(Preferences::GetInt("GameVersion"), VersionManager::GAME_VERSION);
    EXPECT_EQ(Preferences::GetText("SemanticVersion"), "0.1.787.0");
    // Coming back from a match leads to the menu again but is not another startup, so the count
    // stays at 1.
    OpenMatch();
    Leave();
    EXPECT_EQ(startups, 1);
}

TEST_F(Booting, WithoutPicturesOrColoursSaysSoAndEnds)
{
    const auto expectEnd = [this](const std::string& why) {
        // Gathers the messages instead of showing them, so that they can be compared.
        struct : System {
            void ShowMessage(const std::string&, const std::string& text) override { messages.push_back(text); }
            std::vector<std::string> messages;
        } system;
        System::Replace(&system);
        // Declared after system and so destroyed before it, which takes the pointer back while the
        // object still exists.
        const Token back([] { System::Replace(nullptr); }); // the log of the run still asks
        Stage::Open("Boot");
        RunUntil(&Stage::HasQuit);
        EXPECT_THAT(system.messages, ElementsAre(HasSubstr(why)));
        EXPECT_EQ(Stage::exitCode, 1);
        EXPECT_EQ(Stage::Scene(), "Boot");
    };
    InRunWithout("Heads", [&] { expectEnd("Failed to load atlases used in start game. Is first time True"); });
    // The heads are missing here as well, yet the message is about the colours, so those are
    // looked at first.
    InRunWithout("Heads", [&] {
        std::filesystem::remove(AssetFolder() / "data");
        expectEnd("There is no colour");
    });
}

TEST_F(Booting, ASecondManagerGoesAndLeavesTheFirstAlone)
{
    OpenMatch();
    const GameManager* const first = GameManager::Instance();
    const Ref<GameManager> second = Object::Make("Second").Add<GameManager>();
    // The second manager needs a frame to go. After that its Ref is empty, while Instance() still
    // gives the first.
    Run();
    EXPECT_FALSE(second);
    EXPECT_EQ(GameManager::Instance(), first);
    EXPECT_TRUE(Session().IsReady());
}

TEST_F(Booting, QuittingSavesTheMatchAndTheTimePlayed)
{
    Preferences::SetFloat("total_playtime", 100);
    OpenMatch();
    // A folder that is not empty stands where the cache puts its temporary file, so neither of the
    // two attempts below can write the 5. The way is free again before the quit, which leaves the
    // writing to something later.
    const std::filesystem::path inTheWay = Paths::GetNumSingleplayerGamesCachePath().concat("_tmp");
    std::filesystem::create_directories(inTheWay / "something");
    CacheManager::CacheNumSinglePlayerGames(5);
    CacheManager::WriteMissingRecords(); // in vain
    std::filesystem::remove_all(inTheWay);
    Run(2);
    // Changed without a turn being ended, so the 77 found below has to come from a save made
    // afterwards.
    GameManager::LocalPlayer()->currency = 77;
    const std::string copy = options.data.string() + "-quit";
    Stage::Quit();
    // Copied before Stage::Clear(), so whatever that still writes is thrown away with the old
    // folder.
    std::filesystem::copy(options.data, copy, std::filesystem::copy_options::recursive);
    Stage::Clear();
    std::filesystem::remove_all(options.data);
    std::filesystem::rename(copy, options.data); // as if it had been killed right then

    Start();
    // The 100 from before and the two seconds of Run(2) make at least 102. The rest up to 110
    // leaves room for the frames of opening the match.
    EXPECT_THAT(Preferences::GetFloat("total_playtime"), testing::AllOf(testing::Gt(102), testing::Lt(110)));
    EXPECT_EQ(CacheManager::GetCachedNumSingleplayerGames(), 5);
    Manager().ResumeSingleplayerGame();
    Idle();
    EXPECT_EQ(GameManager::LocalPlayer()->currency, 77);
}

TEST_F(Booting, DelayedCallsGoByTheTimeOfTheStageAndAreCancelledTogether)
{
    Boot();
    std::vector<int> calls;
    for (const int32_t milliseconds : {1000, 1, 0, -5, 3000})
        GameManager::DelayCall(milliseconds, [&, milliseconds] { calls.push_back(milliseconds); });
    // Zero and less do not wait for a frame: both have run before DelayCall returns.
    EXPECT_THAT(calls, ElementsAre(0, -5));

    const float longest = Frame::LongestStep();
    // A negative scale leaves the longest step as it was and stops the time of the stage. If the
    // five seconds below counted, the call at 3000 would have run too.
    GameManager::SetTimeScale(-1);
    EXPECT_EQ(Frame::LongestStep(), longest);
    Run(5);
    GameManager::SetTimeScale(2);
    EXPECT_EQ(Frame::LongestStep(), 2 * longest);
    // At double speed 0.6 seconds count as 1.2, so the calls at 1 and 1000 milliseconds are due
    // and the one at 3000 is not. CancelDelay() then drops it, and the last five seconds show that
    // it is gone.
    Run(0.6);
    GameManager::SetTimeScale(1);
    GameManager::CancelDelay();
    Run(5);
    EXPECT_THAT(calls, ElementsAre(0, -5, 1, 1000));
}

TEST_F(Booting, NewsReachTheBadgeOnlyWhenTheyHaveCome)
{
    Boot();
    int refreshes = 0;
    const Subscription counts = GameEvents::OnRefreshBadges.Add(journal, [&] { ++refreshes; });
    GameManager::SetUnreadNewsCountUnfiltered(1);
    NewsDataAdapter news;
    // False means that the loading failed, so the count set before stays.
    StartupManager::OnNewsLoaded(false, news);
    EXPECT_EQ(GameManager::UnreadNewsCountUnfiltered(), 1);

    NewsItem item;
    item.Body = "A new tribe";
    news.SetData({item});
    // The one item is now counted as unread news and the unfiltered count goes back to zero. The
    // badges are refreshed once over the whole test.
    StartupManager::OnNewsLoaded(true, news);
    EXPECT_EQ(GameManager::UnreadNewsCount(), 1);
    EXPECT_EQ(GameManager::UnreadNewsCountUnfiltered(), 0);
    EXPECT_EQ(refreshes, 1);
}

TEST_F(Booting, ThePeopleAtThisDeviceAreFilledUpToSixteen)
{
    // Fewer than 16 are filled up, and more are all kept: 0 and 3 give 16, but 20 stay 20.
    for (const auto& [stored, offered] : {std::pair{0u, 16u}, {3u, 16u}, {20u, 20u}}) {
        Stage::Clear();
        Boot();
        HotseatProfilesState kept;
        kept.players.assign(stored, HotseatProfilesState::CreateRandom(VersionManager::AVATAR_VERSION, 1).players[0]);
        if (stored > 0) {
            // Marks the last of those stored, to show that they keep their places and the new ones
            // come behind them.
            kept.players.back().name = "Kept";
            // Written after Boot() and found even so, which means the profiles are not read before
            // they are first asked for.
            DiskSerializationHelpers::ToDisk(kept, Paths::GetHotseatProfilesStatePath(), VersionManager::GAME_VERSION);
        }
        ASSERT_EQ(GameManager::GetHotseatProfilesState().players.size(), offered);
        if (stored > 0) EXPECT_EQ(GameManager::GetHotseatProfilesState().players[stored - 1].name, "Kept");
    }
    // Changes the state in memory through a reference. Only the save below brings it to the disk,
    // where the next Boot() finds it.
    GameManager::GetHotseatProfilesState().players[0].name = "Changed";
    GameManager::SaveHotseatProfilesState();
    Stage::Clear();
    Boot();
    EXPECT_EQ(GameManager::GetHotseatProfilesState().players[0].name, "Changed");
}

TEST_F(Booting, OnlinePlayIsOfferedOnlyWithAServerAndTheConsent)
{
    Boot();
    EXPECT_FALSE(GameManager::IsMultiplayerEnabled());
    options.server = "http://localhost:1";
    Start();
    // There is a server now, but nobody has consented yet.
    EXPECT_FALSE(GameManager::IsMultiplayerEnabled() || GameManager::IsWeeklyChallengeEnabled());
    SettingsUtils::HasServerConsent.Set(true);
    EXPECT_TRUE(GameManager::IsMultiplayerEnabled() && GameManager::IsWeeklyChallengeEnabled()); // though it never had the focus
    EXPECT_FALSE(GameManager::CanCreateMultiplayerGame());                                       // nothing is connected
}

TEST_F(Booting, TheLogReachesTheJournalByItsLevels)
{
    Boot();
    EngineLogger::Install().LogLevel = Logger::LoggingLevel::Info;
    std::vector<std::string> entries;
    const Subscription hears = Journal::OnEntry.Add(journal, [&](const Journal::Entry& entry) {
        entries.push_back(Format("{0} {1} {2}", entry.kind, entry.text, !entry.stack.empty()));
    });
    // Lies below the level Info set above and leaves no entry.
    Log::Verbose("a");
    Log::Info("b{0}", 1);
    Log::Warning("c");
    Log::Error("d");
    Log::Exception(std::runtime_error("e"));
    // The last word of each entry says whether it came with a stack: the error and the exception
    // do, the log line and the warning do not.
    EXPECT_THAT(entries, ElementsAre("Log b1 False", "Warning c False", "Error d True", "Exception std::runtime_error: e True"));
    Run();
    EXPECT_TRUE(Stage::HasQuit()); // that was one too many
    TakeErrors();
}

} // namespace boot_test
