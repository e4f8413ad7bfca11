/*
 * Checks how the texts of the rules are found, parsed and kept. The first tests put a counting
 * provider behind the static data manager and watch that a version is read once and then shared by
 * pointer, even between threads, while failures are not kept. Each of them asks for version
 * numbers of its own, so that nothing loaded by another test can answer for it. The last test
 * writes rules and patches into a folder and reads several versions from it.
 */
#include "logic/data/GameLogicData.h"
#include "logic/data/RulesFolder.h"
#include "logic/model/bytes/VersionManager.h"
#include "tests/support/LogRecorder.h"

#include <gmock/gmock.h>

#include <atomic>
#include <fstream>
#include <latch>
#include <thread>

namespace data_manager_test {

using testing::ElementsAre;

/// Gives one text for every version above 1000 and counts how often it is asked.
struct CountingProvider : IQuennoriaDataProvider {
    std::string text = "{}";
    // Atomic because eight threads may ask at the same time.
    std::atomic<int> asked = 0;

    std::optional<std::string> LoadGameLogicData(int32_t version) override
    {
        ++asked;
        std::this_thread::yield(); // as a disk would
        return version > 1000 ? std::optional(text) : std::nullopt;
    }
    std::optional<std::string> LoadAvatarData(int32_t) override { return std::nullopt; }
};

// The manager holds a plain pointer to the member below. The member exists before the
// constructor's body runs and outlives the destructor's body, so the pointer is set and cleared
// while its target is alive.
struct DataManager : testing::Test {
    DataManager() { QuennoriaDataManager::provider = &provider; }
    ~DataManager() override { QuennoriaDataManager::provider = nullptr; }

    CountingProvider provider;
};

TEST_F(DataManager, ReadsEachVersionOnce)
{
    const GameLogicData* data = QuennoriaDataManager::GetGameLogicData(1001);
    ASSERT_NE(data, nullptr);
    // Compares addresses: a second parse with equal content would fail here.
    EXPECT_EQ(QuennoriaDataManager::GetGameLogicData(1001), data);
    EXPECT_EQ(QuennoriaDataManager::LoadGameLogicData(1001), data);
    EXPECT_EQ(provider.asked, 1);
    EXPECT_NE(QuennoriaDataManager::GetGameLogicData(1002), data);
}

TEST_F(DataManager, ReadsForManyThreadsAtOnce)
{
    constexpr int VERSIONS = 100;
    // Each thread writes into its own row, so the results need no lock.
    std::array<std::array<const GameLogicData*, VERSIONS>, 8> found{}; // by thread
    {
        std::vector<std::jthread> threads;
        std::latch start(found.size());
        for (auto& mine : found)
            threads.emplace_back([&] {
                // Nobody starts before all eight have arrived, so they compete for the same
                // versions.
                start.arrive_and_wait();
                for (int i = 0; i < VERSIONS; ++i) mine[i] = QuennoriaDataManager::GetGameLogicData(2000 + i);
            });
    }
    // The threads wanted 800 answers in total, yet the provider was asked 100 times.
    EXPECT_EQ(provider.asked, VERSIONS);
    for (const auto& each : found) EXPECT_EQ(each, found[0]);
}

TEST_F(DataManager, SaysWhatItLacksAndAsksAgain)
{
    LogRecorder log;
    EXPECT_EQ(QuennoriaDataManager::GetGameLogicData(3), nullptr);
    EXPECT_THAT(log.lines, ElementsAre("Error: Failed to load version 3", "Error: Could not load gameLogicData version 3"));
    QuennoriaDataManager::GetGameLogicData(3);
    // A missing version is not remembered: the second request reaches the provider again.
    EXPECT_EQ(provider.asked, 2);
    EXPECT_EQ(QuennoriaDataManager::GetAvatarData(3), nullptr);
    EXPECT_EQ(log.lines.back(), "Error: Could not load avatar data version 3");
}

TEST_F(DataManager, KeepsNothingOfAnUnsoundText)
{
    provider.text = "{";
    EXPECT_ANY_THROW(QuennoriaDataManager::GetGameLogicData(1003));
    // The same version is asked for again, which fails if a half-parsed entry stayed behind.
    provider.text = "{}";
    EXPECT_NE(QuennoriaDataManager::GetGameLogicData(1003), nullptr);
    QuennoriaDataManager::provider = nullptr;
    // Without a provider there is an exception, unlike the null for a version that the provider
    // lacks.
    EXPECT_THROW(QuennoriaDataManager::GetGameLogicData(1004), std::runtime_error);
}

TEST(RulesFolder, AnOlderVersionIsTheNextNewerOnePatched)
{
    // The random name keeps runs that happen at the same time apart.
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("rules-" + Guid::New().ToString());
    std::filesystem::create_directory(folder);
    // Each stream is a temporary that is closed at the end of its statement, so the files are
    // complete before the folder is read.
    std::ofstream(folder / "newest.json") << R"({"unitData": {"rider": {"idx": 3, "cost": 3}, "giant": {"idx": 12}}})";
    std::ofstream(folder / "19.patch.json") << R"({"unitData": {"rider": {"cost": 4}}})";
    std::ofstream(folder / "16.patch.json") << R"({"unitData": {"giant": null}})";
    RulesFolder rules(folder);
    // Version 20 lies above both patches and equals the newest text.
    EXPECT_EQ(rules.LoadGameLogicData(20), rules.LoadGameLogicData(VersionManager::GAME_LOGIC_DATA_VERSION));
    // 17 lies below 19 but above 16, so one patch applies: the cost becomes 4, while the idx it
    // doesn't mention stays 3.
    EXPECT_EQ(rules.LoadGameLogicData(17), R"({"unitData":{"rider":{"idx":3,"cost":4},"giant":{"idx":12}}})");
    // Both patches apply, and the null of the second removes the giant.
    EXPECT_EQ(rules.LoadGameLogicData(1), R"({"unitData":{"rider":{"idx":3,"cost":4}}})");
    EXPECT_EQ(rules.LoadGameLogicData(VersionManager::GAME_LOGIC_DATA_VERSION + 1), std::nullopt);
    EXPECT_EQ(rules.LoadGameLogicData(-1), std::nullopt);
    EXPECT_EQ(rules.LoadAvatarData(1), std::nullopt);
    std::filesystem::remove_all(folder);
}

} // namespace data_manager_test
