/*
 * Checks how the client learns which features are enabled, and what it goes by until an answer
 * comes or when none does. The fixture's holder asks through a function that notes the request in
 * asked and returns the task of server, so a test decides when the answer arrives. Until then the
 * cached answer holds; a good one replaces it, in the cache too. The last two tests turn to the
 * cache file itself: when a new version deletes it, and what happens if it cannot be read or
 * written.
 */
#include "client/core/storage/CacheManager.h"
#include "client/core/storage/VersionMigration.h"
#include "client/core/storage/VersioningInfoHolder.h"
#include "tests/support/ClientTest.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

VersioningViewModel Answer(std::vector<VersionEnabledStatus> statuses, std::optional<std::string> message = {})
{
    VersioningViewModel answer;
    answer.VersionEnabledStatuses = std::move(statuses);
    answer.SystemMessage = std::move(message);
    return answer;
}

struct VersioningTest : ClientTest {
    Promise<ServerResponse<VersioningViewModel>> server;
    VersioningBindingModel asked;
    // Comes after server and asked because its function uses both: they are built before it and
    // destroyed after it.
    VersioningInfoHolder holder{[this](const VersioningBindingModel& client) {
        asked = client;
        return server.GetTask();
    }};

    void LetServerAnswer(VersioningViewModel answer) { server.Set(ServerResponse<VersioningViewModel>(std::move(answer))); }
};

TEST_F(VersioningTest, AFeatureNeedsWhatLiesBelowIt)
{
    EXPECT_TRUE(holder.IsWeeklyChallengeEnabled()) << "nobody has said anything";
    holder.LoadVersionInformation();
    // Network is on by its own entry but falls with App, whose message is then given. App stands
    // here twice, and the first entry decides. Highscores is off by itself, so its own message
    // goes before that of App.
    LetServerAnswer(Answer({{VersionedFeature::Network, true, "on"},
                            {VersionedFeature::App, false, "too old"},
                            {VersionedFeature::App, true, "the first one counts"},
                            {VersionedFeature::Highscores, false, "closed"}}));
    std::string message;
    EXPECT_FALSE(holder.IsNetworkEnabled(&message));
    EXPECT_EQ(message, "too old");
    EXPECT_FALSE(holder.IsNewMatchmakingEnabled(&message));
    EXPECT_EQ(message, "too old");
    EXPECT_FALSE(holder.IsHighscoreEnabled(&message));
    EXPECT_EQ(message, "closed");
    // IsFeatureEnabled looks at the entry of this one feature and not at App. There is no entry,
    // so the answer is yes, and the message left from the call before is emptied.
    EXPECT_TRUE(holder.IsFeatureEnabled(VersionedFeature::WeeklyChallenge, &message));
    EXPECT_EQ(message, "");
}

TEST_F(VersioningTest, TheLastAnswerHoldsUntilTheServerAnswers)
{
    CacheManager::CacheItem(Answer({{VersionedFeature::App, false}}, "yesterday"), Paths::GetVersioningCachePath());
    holder.LoadVersionInformation();
    EXPECT_FALSE(holder.IsAppEnabled());
    EXPECT_EQ(holder.GetSystemMessage(), "yesterday");
    LetServerAnswer(Answer({}, "today"));
    // The new answer does not mention App at all, and what is not mentioned is enabled.
    EXPECT_TRUE(holder.IsAppEnabled());
    EXPECT_EQ(CacheManager::GetCachedItem<VersioningViewModel>(Paths::GetVersioningCachePath())->SystemMessage, "today");
    EXPECT_EQ(asked.Platform, "Steam");
    EXPECT_EQ(asked.Language, "en");
}

/// The start screen comes later than a quick answer, and must not miss it.
TEST_F(VersioningTest, WhoeverComesAfterTheAnswerHearsOfIt)
{
    int calls = 0;
    holder.LoadVersionInformation();
    holder.SetOnUpdated([&] { ++calls; });
    Run();
    EXPECT_EQ(calls, 0);
    LetServerAnswer(Answer({}));
    // The callback does not run within the answer itself but in a later frame, so the count rises
    // only after Run(1).
    EXPECT_EQ(calls, 0);
    Run(1);
    EXPECT_EQ(calls, 1);

    // The answer is already there, so this callback gets its turn in the next frame. The callbacks
    // add 1, 10 and 100, so the sum tells which of them ran: 11 is the first and the second.
    holder.SetOnUpdated([&] { calls += 10; });
    EXPECT_EQ(calls, 1);
    Run(1);
    EXPECT_EQ(calls, 11);
    holder.SetOnUpdated([&] { calls += 100; });
    // Taking the callback away before the frame comes also cancels the call that was due.
    holder.SetOnUpdated(nullptr);
    Run(1);
    EXPECT_EQ(calls, 11);
}

TEST_F(VersioningTest, AFailureChangesNothing)
{
    holder.SetOnUpdated([] { ADD_FAILURE() << "there is no answer"; });
    holder.LoadVersionInformation();
    // An answer that reports an error is logged, but it is no update, so the callback above must
    // not run.
    server.Set(ServerResponse<VersioningViewModel>(ErrorCode::None, "no room", {}));
    // Here the request throws before there is a task at all. LoadVersionInformation has to catch
    // that and log it.
    VersioningInfoHolder broken(
        [](const VersioningBindingModel&) -> Task<ServerResponse<VersioningViewModel>> { throw std::runtime_error("no cable"); });
    broken.LoadVersionInformation();
    Run(1);
    EXPECT_TRUE(holder.IsAppEnabled());
    EXPECT_THAT(log.lines, ElementsAre(HasSubstr("Version information failed to load: no room (None)"),
                                       HasSubstr("Failed to load VersioningViewModel: no cable")));
}

TEST_F(VersioningTest, WhoCannotAskWhetherAMaintenanceIsOverHasToTry)
{
    std::vector<VersionEnabledStatus> off{{VersionedFeature::Network, false}, {VersionedFeature::Highscores, false}};
    for (const bool isAppEnabled : {true, false}) {
        // App is added for this round and taken off again at its end, so Network and Highscores
        // are off in both rounds and App alone differs.
        off.push_back({VersionedFeature::App, isAppEnabled});
        CacheManager::CacheItem(Answer(off), Paths::GetVersioningCachePath());
        Promise<ServerResponse<VersioningViewModel>> answer;
        VersioningInfoHolder kept([&](const VersioningBindingModel&) { return answer.GetTask(); });
        kept.LoadVersionInformation();
        EXPECT_FALSE(kept.IsNetworkEnabled()) << "the answer is on its way";
        answer.Set(ServerResponse<VersioningViewModel>(ErrorCode::ConnectionError, "no line", {}));
        // Without a connection the cached "off" for Network is dropped, as nobody can say whether
        // it still holds. The cached word on App stays in force: in the first round Network opens,
        // in the second it stays closed. Highscores is not let off like this.
        EXPECT_EQ(kept.IsNetworkEnabled(), isAppEnabled) << "an old version stays out";
        EXPECT_FALSE(kept.IsHighscoreEnabled());
        EXPECT_TRUE(kept.IsAnythingDisabled()) << "it is asked again";

        // The function returns the task of whatever promise is in answer when it is called, so a
        // new one has to be in place before the next request.
        answer = {};
        kept.LoadVersionInformation();
        answer.Set(ServerResponse<VersioningViewModel>(Answer(off)));
        EXPECT_FALSE(kept.IsNetworkEnabled());
        off.pop_back();
    }
}

TEST_F(VersioningTest, ANewVersionForgetsWhatTheOldOneWasTold)
{
    const auto file = Paths::GetVersioningCachePath();
    CacheManager::CacheItem(Answer({{VersionedFeature::App, false}}), file);
    // The file outlives the first three calls: the same version, a text that is no version, and 5,
    // which is newer than 1.2. Only the step up from an older version deletes it.
    EXPECT_TRUE(VersionMigration::MigrateSemanticVersion("1.2", "1.2"));
    EXPECT_FALSE(VersionMigration::MigrateSemanticVersion("one", "1.2"));
    EXPECT_FALSE(VersionMigration::MigrateSemanticVersion("5", "1.2"));
    EXPECT_TRUE(std::filesystem::exists(file));
    EXPECT_TRUE(VersionMigration::MigrateSemanticVersion("0.0.0.0", "1.2"));
    EXPECT_FALSE(std::filesystem::exists(file));
}

TEST_F(VersioningTest, ACacheThatCannotBeReadIsNone)
{
    const auto file = Paths::GetNumSingleplayerGamesCachePath();
    EXPECT_EQ(CacheManager::GetCachedItem<int32_t>(file), std::nullopt);
    CacheManager::CacheItem(7, file);
    EXPECT_EQ(ReadFile(file), "7");
    EXPECT_EQ(CacheManager::GetCachedItem<int32_t>(file), 7);
    // A missing file and "null" both mean that there is no item and are not logged. "seven" cannot
    // be read, which is.
    ReplaceFile(file, "null");
    EXPECT_EQ(CacheManager::GetCachedItem<int32_t>(file), std::nullopt);
    EXPECT_THAT(log.lines, testing::IsEmpty());
    ReplaceFile(file, "seven");
    EXPECT_EQ(CacheManager::GetCachedItem<int32_t>(file), std::nullopt);
    // Its VersionEnabledStatuses were never set, so it cannot be written. That too ends in the log
    // and not in an exception.
    VersioningViewModel incomplete;
    CacheManager::CacheItem(incomplete, file);
    EXPECT_THAT(log.lines, ElementsAre(HasSubstr("Failed to read cache at"), HasSubstr("Failed to cache data at")));
}

} // namespace
