/*
 * Checks how scores, ratings and the count of matches are kept on the device and brought in line
 * with the server. Most tests store something, sync or restart, and read it back. ScoreManager
 * holds records in memory, so a test calls Forget or Restart when it wants to see what is on disk.
 * Consent decides whether anything is sent, and requests without a prepared answer are refused,
 * which is how failures are made.
 */
#include "client/competitive/highscores/HighScoreScreen.h"
#include "client/core/storage/CacheManager.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/notifications/TopAlert.h"
#include "client/online/records/ScoreManager.h"
#include "client/ui/lists/ListNotice.h"
#include "stage/system/Files.h"
#include "tests/client/menus/results/MenuTest.h"
#include "tests/support/SignInAs.h"

namespace records_test {

using Records = MenuTest;
constexpr auto FIRST = TribeData::Type(5), SECOND = TribeData::Type(3), THIRD = TribeData::Type(12);

// Gives -1 for a tribe without a score, and checks on the way that the returned flag and the sign
// of the number agree.
int32_t ScoreOf(TribeData::Type tribe)
{
    int32_t score = 0;
    const bool isThere = ScoreManager::TryGetTribeScore(tribe, score);
    EXPECT_EQ(isThere, score >= 0);
    return score;
}

TribeRatingsViewModel WithScores(std::initializer_list<std::pair<TribeData::Type, uint32_t>> scores)
{
    TribeRatingsViewModel ratings;
    ratings.Ratings.emplace();
    for (const auto& [tribe, score] : scores) (*ratings.Ratings)[int32_t(tribe)] = {int32_t(tribe), {}, score};
    return ratings;
}

TEST_F(Records, TheBestStaysOnTheDeviceAndOnAPhoneWithItsAccount)
{
    EXPECT_EQ(ScoreManager::GetTopTribe().TribeType, TribeData::Type::None);
    ScoreManager::SetTribeScore(FIRST, 900, false);
    ScoreManager::SetTribeScore(SECOND, 900, false);
    // Without the last argument a lower score does not replace a higher one, so 900 stays. With
    // it, as further down, 100 overwrites 900.
    ScoreManager::SetTribeScore(FIRST, 100, false);
    ScoreManager::SetTribeRating(FIRST, 40, false);
    Restart();
    EXPECT_EQ(ScoreOf(FIRST), 900);
    EXPECT_EQ(ScoreManager::GetTopTribe().TribeType, FIRST) << "of equal ones, the older";
    EXPECT_EQ(ScoreManager::GetTopRatingAcrossAllTribes(), 40u);

    ScoreManager::SetTribeScore(FIRST, 100, true);
    EXPECT_EQ(ScoreOf(FIRST), 100);

    // Off the phone the score of 7 is still there for the next account. On the phone each account
    // has its own, so the second one finds none.
    for (const bool isPhone : {false, true}) {
        options.isPhone = isPhone;
        Restart();
        SignInAs(Guid::New());
        ScoreManager::SetTribeScore(THIRD, 7, true);
        SignInAs(Guid::New());
        EXPECT_EQ(ScoreOf(THIRD), isPhone ? -1 : 7);
    }
}

TEST_F(Records, ADamagedFileIsNoneAndAnUnknownTribeIsNotShown)
{
    ReplaceFile(Paths::GetTribeRatingsCachePath(), "{\"Ratings\": [");
    // Drops what is in memory, so the next read has to take the damaged file.
    ScoreManager::Forget();
    EXPECT_EQ(ScoreOf(FIRST), -1);

    // This write would replace the damaged file, whose content must therefore turn up beside it
    // under "_unread".
    CacheManager::CacheTribeRatingsViewModel(WithScores({{TribeData::Type(999), 4321}, {FIRST, 10}, {SECOND, 1234}}));
    EXPECT_EQ(ReadFile(Paths::GetTribeRatingsCachePath().concat("_unread")), "{\"Ratings\": [") << "somebody may mend it";
    ScoreManager::Forget();
    const auto texts = TextsOf(*OpenScreen(Screens::ThroneRoom).Find("List/Content/Scores"));
    // The higher score comes first, and the 4,321 of the unknown tribe is missing although it is
    // the highest.
    EXPECT_THAT(texts, testing::ElementsAre(testing::_, "1,234", testing::_, "10"));
}

// The device starts with 500 and 50. A download raises the second score to 80 and adds a third of
// 30, while without one both stay as they were. The sync reports success in all four cases.
TEST_F(Records, ASyncLosesNoneWhateverFails)
{
    struct Case {
        bool uploads, downloads;
        int32_t first, second, third;
    };
    UseServer();
    SettingsUtils::HasServerConsent.Set(true);
    for (const Case c :
         {Case{true, true, 500, 80, 30}, {false, true, 500, 80, 30}, {true, false, 500, 50, -1}, {false, false, 500, 50, -1}}) {
        SCOPED_TRACE(Format("upload {0}, download {1}", c.uploads, c.downloads));
        CacheManager::CacheTribeRatingsViewModel(WithScores({{FIRST, 500}, {SECOND, 50}}));
        server->answers.clear();
        if (c.uploads) server->Answer("upload_triberating", ResponseViewModel());
        if (c.downloads)
            server->Answer("get_triberating", WithScores({{FIRST, c.uploads ? 500 : 20}, {SECOND, 80}, {THIRD, 30}}));

        EXPECT_TRUE(Await(ScoreManager::SyncTribeRatings()));
        // Makes the comparison read the stored file and not the memory.
        ScoreManager::Forget();
        EXPECT_EQ(std::tuple(ScoreOf(FIRST), ScoreOf(SECOND), ScoreOf(THIRD)), std::tuple(c.first, c.second, c.third));
    }
}

TEST_F(Records, OneThatIsSetDuringASyncSurvivesIt)
{
    UseServer().Answer("upload_triberating", ResponseViewModel());
    server->Answer("get_triberating", WithScores({{FIRST, 10}}));
    ScoreManager::SetTribeScore(FIRST, 10, false);
    SettingsUtils::HasServerConsent.Set(true);

    // The sync is begun but not awaited. The server answers a frame later at the earliest, so the
    // 99 is set while the request is under way, and the 10 that then arrives must not overwrite
    // it.
    const Task<bool> sync = ScoreManager::SyncTribeRatings();
    ScoreManager::SetTribeScore(FIRST, 99, false);
    Await(sync);
    EXPECT_EQ(ScoreOf(FIRST), 99);
}

TEST_F(Records, NothingLeavesWithoutConsentAndARefusedResetKeepsThem)
{
    UseServer();
    SettingsUtils::HasServerConsent.Set(false);
    ScoreManager::SetTribeScore(FIRST, 900, false);
    EXPECT_FALSE(Await(ScoreManager::SyncTribeRatings()));
    Await(ScoreManager::SyncNumSingleplayerGames({}));
    EXPECT_THAT(server->asked, testing::IsEmpty());

    SettingsUtils::HasServerConsent.Set(true);
    Await(ScoreManager::SyncTribeRatings());
    EXPECT_THAT(server->asked, testing::Contains("upload_triberating"));
    // No answer is laid out for the reset, so the server refuses it, and the device must keep its
    // scores too.
    EXPECT_FALSE(Await(ScoreManager::ClearScoresAndRatings()));
    EXPECT_EQ(ScoreOf(FIRST), 900);

    SettingsUtils::HasServerConsent.Set(false);
    // Without consent the server is not needed, and the reset succeeds on the device alone.
    EXPECT_TRUE(Await(ScoreManager::ClearScoresAndRatings()));
    EXPECT_EQ(ScoreOf(FIRST), -1);
}

TEST_F(Records, AResetWithoutConsentIsWhatItsAccountTellsTheServerFirst)
{
    UseServer().Answer("get_triberating", TribeRatingsViewModel());
    const Guid own = SignInAs(Guid::New());
    AccountManager::CacheUserProfileData({.QuennoriaId = own});
    SettingsUtils::HasServerConsent.Set(false);
    Await(ScoreManager::ClearScoresAndRatings());
    SettingsUtils::HasServerConsent.Set(true);
    // Signs the account in, syncs, and hands over just the requests of that sync, leaving the list
    // empty.
    const auto askedBy = [&](const Guid& account) {
        SignInAs(account);
        server->asked.clear();
        Await(ScoreManager::SyncTribeRatings());
        return std::exchange(server->asked, {});
    };
    // The pending reset belongs to the other account, so this one only downloads.
    EXPECT_THAT(askedBy(Guid::New()), testing::ElementsAre("get_triberating"));
    // After a refused reset the sync stops, since a download would bring the old scores back. The
    // reset stays pending until the server accepts it, and is not sent again after that.
    EXPECT_THAT(askedBy(own), testing::ElementsAre("clear_triberating")) << "the server has refused, and still has the old ones";
    server->Answer("clear_triberating", ResponseViewModel());
    EXPECT_THAT(askedBy(own), testing::ElementsAre("clear_triberating", "get_triberating"));
    ScoreManager::SetTribeScore(FIRST, 10, false);
    EXPECT_THAT(askedBy(own), testing::ElementsAre("upload_triberating", "get_triberating"));
}

TEST_F(Records, TheHigherCountOfMatchesHolds)
{
    UseServer();
    SettingsUtils::HasServerConsent.Set(true);
    CacheManager::CacheNumSinglePlayerGames(7);
    Await(ScoreManager::SyncNumSingleplayerGames(5));
    EXPECT_EQ(CacheManager::GetCachedNumSingleplayerGames(), 7);
    Await(ScoreManager::SyncNumSingleplayerGames(9));
    EXPECT_EQ(CacheManager::GetCachedNumSingleplayerGames(), 9);
    // One upload for both calls: the first count of 5 is below the 7 held here, and the 9 is above
    // it and is simply taken over.
    EXPECT_THAT(server->asked, testing::ElementsAre("upload_numsingleplayergames"));
}

TEST(RatingParts, HalvesGoToTheEvenNumber)
{
    GameState state;
    PlayerState player;
    state.Settings.opponentCount = 8;
    // With eight opponents one wipe-out is 12.5 and goes down to 12, while three are 37.5 and go
    // up to 38.
    for (const auto& [wipeOuts, score] : {std::pair{1u, 12.0f}, {3u, 38.0f}}) {
        player.wipeOuts = wipeOuts;
        EXPECT_EQ(ScoreManager::GetWipeOutScore(state, player), score);
    }
    EXPECT_EQ(ScoreManager::GetTimeScore(state), 100) << "in turn 0";
    player.kills = 1, player.casualities = 3;
    EXPECT_EQ(ScoreManager::GetBattleScore(player), 40);
}

TEST_F(Records, WithoutAServerTheHighscoresSaySoAtOnce)
{
    const auto& screen = *OpenScreen(Screens::Highscore).Get<HighScoreScreen>();
    EXPECT_TRUE(screen.notice->IsOn());
    // Time enough for a late alert; the notice on the screen has to be the only message.
    Run(3);
    EXPECT_FALSE(NotificationManager::instance->networkAlert->Showing());
}

} // namespace records_test
