#include "logic/data/RulesFolder.h"
#include "tests/tools/match/RandomPlayer.h"
#include "tools/match/play/MatchRunner.h"
#include "tools/match/play/NewMatch.h"

#include <gtest/gtest.h>

/// Matches come from files and from other machines. One in which a few bytes are wrong may be refused, may stop with an error, and may
/// even go on, but it takes nobody down.
TEST(DamagedMatch, HurtsNobodyWhoPlaysIt)
{
    RulesFolder rules("assets/rules");
    QuennoriaDataManager::provider = &rules;
    const char* count = std::getenv("DAMAGED_MATCHES"); // more for a long night
    const int32_t total = count ? std::atoi(count) : 300;
    std::vector<uint8_t> whole;
    for (int32_t seed = 1; seed <= total; ++seed) {
        if (seed % 100 == 1) { // another match in the middle of everything
            GameState match = NewMatch{.seed = seed, .players = 3, .size = 11}.Create();
            MatchRunner runner(match);
            RandomPlayer player(seed);
            runner.Run(runner.ChooseCommand());
            while (match.CommandStack.size() < 900 && match.CurrentState == GameState::State::Started)
                runner.Run(player.Choose(match));
            match.CommandStack.resize(match.CurrentCommand = 1); // the history needs no testing
            whole = SerializationHelpers::ToByteArray(match, match.Version);
        }
        SubtractiveRandom random(seed);
        std::vector<uint8_t> damaged = whole;
        for (int32_t wounds = 1 + random.Next(3); wounds > 0; --wounds)
            damaged[static_cast<size_t>(random.Next(static_cast<int32_t>(damaged.size())))] =
                static_cast<uint8_t>(random.Next(256));
        std::optional<GameState> match = SerializationHelpers::FromByteArray<GameState>(damaged);
        if (!match) continue;
        MatchRunner runner(*match);
        RandomPlayer player(seed);
        try {
            for (int32_t left = 60; left > 0 && match->CurrentState != GameState::State::Ended; --left)
                runner.Run(seed % 2 == 0 ? player.Choose(*match) : runner.ChooseCommand());
        } catch (const std::exception&) {
        }
    }
}
