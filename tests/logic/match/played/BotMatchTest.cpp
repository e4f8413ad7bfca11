/*
 * Plays whole matches between computer players under several rule versions, and checks that a
 * match stripped of its players is refused. A runner chooses the next command and runs it on the
 * match it was built with, over and over, until the match reports its end.
 */
#include "base/Exceptions.h"
#include "tests/support/JournalRecorder.h"
#include "tests/support/LogRecorder.h"
#include "tests/support/SmallWorld.h"
#include "tools/match/play/MatchRunner.h"
#include "tools/match/play/NewMatch.h"

#include <gmock/gmock.h>

namespace bot_match_test {

using BotMatch = SmallWorld;

/// Four computer players, by the newest rules and by those of old matches.
TEST_F(BotMatch, EndsByTheRulesOfEveryTime)
{
    for (const int32_t version : {51, 79, 98, 104, 109, VersionManager::GAME_VERSION}) {
        SCOPED_TRACE(version);
        // Made before the match, so that errors logged while it is created count too.
        const LogRecorder log(Logger::LoggingLevel::Error);
        const JournalRecorder journal;
        GameState match = NewMatch{.seed = version, .gameVersion = version}.Create();
        MatchRunner runner(match);
        while (match.CurrentState != GameState::State::Ended) runner.Run(runner.ChooseCommand());
        const PlayerState* winner = nullptr;
        EXPECT_TRUE(match.TryGetWinner(winner));
        EXPECT_THAT(log.lines, testing::IsEmpty());
        EXPECT_THAT(journal.entries, testing::IsEmpty());
    }
}

TEST_F(BotMatch, AMatchWithoutPlayersIsRefusedWithAnException)
{
    GameState match = NewMatch().Create();
    MatchRunner runner(match);
    // One command is run first, so that the refusal comes from a match already under way.
    runner.Run(runner.ChooseCommand());
    match.PlayerStates.clear();
    EXPECT_THROW(runner.ChooseCommand(), DerevuvoException);
}

} // namespace bot_match_test
