#include "logic/ai/AI.h"
#include "logic/data/RulesFolder.h"
#include "tests/support/JournalRecorder.h"
#include "tests/tools/match/RandomPlayer.h"
#include "tools/match/play/MatchRunner.h"
#include "tools/match/play/NewMatch.h"

#include <gtest/gtest.h>

namespace {

/// A whole match with the real rules, in which everybody does anything that is allowed.
void PlayRandomly(const NewMatch& options)
{
    GameState match = options.Create();
    RandomPlayer player(options.seed);
    ShadowedRunner runner(match);
    runner.Run(runner.ChooseCommand());
    while (match.CurrentState != GameState::State::Ended && match.CommandStack.size() < 4000) {
        // There is a hint for everybody, whatever mess they have made, and it leaves no trace.
        const uint8_t id = match.CurrentPlayer();
        if (match.CommandStack.size() % 10 == 0 && !match.TryGetPendingCommandTrigger(id))
            EXPECT_TRUE(AI::GetMove(match, *match.TryGetPlayer(id))->IsValid(match));
        runner.Run(player.Choose(match));
    }
}

} // namespace

TEST(RandomMatch, NeitherStopsNorPartsFromItsCopy)
{
    RulesFolder rules("assets/rules");
    QuennoriaDataManager::provider = &rules;
    const char* count = std::getenv("RANDOM_MATCHES"); // more for a long night
    for (int32_t seed = 1; seed <= (count ? std::atoi(count) : 14); ++seed) {
        NewMatch options{.seed = seed, .players = 2 + seed % 4, .size = 11, .turnLimit = 60};
        options.preset = static_cast<MapPreset>(seed % 7);
        options.gameVersion = seed % 2 == 0 ? VersionManager::GAME_VERSION : 51 + seed * 7 % 60;
        SCOPED_TRACE(Format("seed {0}, version {1}", seed, options.gameVersion));
        JournalRecorder journal;
        EXPECT_NO_THROW(PlayRandomly(options));
        if (options.gameVersion == VersionManager::GAME_VERSION) // older rules count wrongly, and go on doing so
            EXPECT_THAT(journal.entries, ::testing::IsEmpty());
    }
}
