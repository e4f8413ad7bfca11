#include "logic/data/RulesFolder.h"
#include "tests/tools/match/RandomPlayer.h"
#include "tools/match/play/MatchRunner.h"
#include "tools/match/play/NewMatch.h"

#include <gtest/gtest.h>

// Whole matches with the real rules, in which everybody does anything that is allowed.

namespace {

struct RandomMatch : ::testing::Test {
    RulesFolder rules{"assets/rules"};

    RandomMatch() { QuennoriaDataManager::provider = &rules; }
};

void PlayRandomly(const NewMatch& options)
{
    SCOPED_TRACE(Format("seed {0}, version {1}, {2}", options.seed, options.gameVersion, options.preset));
    GameState match = options.Create();
    RandomPlayer player(options.seed);
    ShadowedRunner runner(match);
    runner.Run(runner.ChooseCommand());
    while (match.CurrentState != GameState::State::Ended && match.CommandStack.size() < 4000) runner.Run(player.Choose(match));
}

} // namespace

TEST_F(RandomMatch, NeitherStopsNorPartsFromItsCopy)
{
    const char* count = std::getenv("RANDOM_MATCHES"); // more for a long night
    for (int32_t seed = 1; seed <= (count ? std::atoi(count) : 14); ++seed) {
        NewMatch options{.seed = seed, .players = 2 + seed % 4, .size = 11, .turnLimit = 60};
        options.preset = static_cast<MapPreset>(seed % 7);
        options.gameVersion = seed % 2 == 0 ? 111 : 51 + seed * 7 % 60;
        try {
            PlayRandomly(options);
        } catch (const std::exception& error) {
            ADD_FAILURE() << "seed " << seed << ", version " << options.gameVersion << ": " << error.what();
        }
    }
}
