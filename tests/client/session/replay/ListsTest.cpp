// What is asked of the server: the two lists, the favourites, and the scores of a match.

#include "client/session/replay/ReplaysManager.h"
#include "client/session/replay/ScorePerTurnCalculator.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/score/ScoreDetails.h"
#include "tests/client/session/replay/ReplayTest.h"

namespace lists_test {

using testing::ElementsAre;
using testing::IsEmpty;

// Serves a finished match from the start, because Summary reads its bytes from the server.
struct ListsTest : ReplayTest {
    ListsTest() { Serve(Played()); }

    static ReplaysManager& Lists() { return GameManager::GetReplaysManager(); }
    // Empties the record as it is read, so each check sees only the requests since the last one.
    std::vector<std::string> TakeAsked() { return std::exchange(server->asked, {}); }
};

TEST_F(ListsTest, AreFetchedOnceAndKeptThroughFailures)
{
    server->recent = {Summary(), Summary(), Summary(), Summary()};
    // Too short to be read, and the next has no data at all. Both must be dropped without harm to
    // the other two, hence the size of 2 below.
    server->recent[1].GameSummaryData->resize(9);
    server->recent[2].GameSummaryData.reset();
    server->refuses = true;
    EXPECT_FALSE(Await(Lists().UpdateReplays()));
    EXPECT_FALSE(Await(Lists().GetRecentReplays(false)));
    // A failure is not remembered as an answer: the second call asks again.
    EXPECT_THAT(TakeAsked(), ElementsAre("recent", "recent"));

    server->refuses = false;
    // Begun together, before either is awaited. They must share one fetch, so each list is asked
    // for once, and the reads after it come from what was kept.
    const Task<bool> first = Lists().UpdateReplays(), second = Lists().UpdateReplays();
    EXPECT_TRUE(Await(first) && Await(second));
    EXPECT_EQ(Await(Lists().GetRecentReplays(false))->size(), 2u);
    EXPECT_TRUE(Await(Lists().GetGameSummaryViewModel(server->recent[3].GameId)));
    EXPECT_THAT(TakeAsked(), ElementsAre("recent", "saved"));

    server->refuses = true;
    // Asks for a fresh list and is refused, yet the old one survives.
    EXPECT_EQ(Await(Lists().GetRecentReplays(true))->size(), 2u);
    // The dropped summary is in no list, so it would have to be fetched, and that failure is
    // reported.
    EXPECT_FALSE(Await(Lists().GetGameSummaryViewModel(server->recent[1].GameId)));
    EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("Failed to fetch game summary")));
}

TEST_F(ListsTest, ThirtyFavouritesAreKept)
{
    // With `one` and `last` these 28 make exactly 30.
    for (int i = 0; i < 28; ++i) server->saved.push_back(Summary());
    const GameSummaryViewModel one = Summary(), last = Summary();
    server->refuses = true;
    EXPECT_THAT(Await(Lists().SetCachedFavoriteReplay(one, true)), testing::Not(ErrorCode::FavouriteLimitReached))
        << "Nobody knows yet how many there are";
    EXPECT_THAT(TakeAsked(), ElementsAre("saved"));
    server->refuses = false;
    EXPECT_FALSE(Await(Lists().IsFavoriteReplay(one.GameId)));
    // The list is known now, but the server refuses the change itself, so the favourite must not
    // stay marked.
    server->refuses = true;
    EXPECT_TRUE(Await(Lists().SetCachedFavoriteReplay(one, true)));
    EXPECT_FALSE(Await(Lists().IsFavoriteReplay(one.GameId)));

    server->refuses = false;
    // `one` comes twice and counts once; otherwise `last` would be the thirty-first and be
    // refused.
    for (const GameSummaryViewModel& summary : {one, one, last})
        EXPECT_EQ(Await(Lists().SetCachedFavoriteReplay(summary, true)), std::nullopt);
    TakeAsked();
    EXPECT_EQ(Await(Lists().SetCachedFavoriteReplay(Summary(), true)), ErrorCode::FavouriteLimitReached);
    // The limit is checked against the kept list, without a word to the server.
    EXPECT_THAT(TakeAsked(), IsEmpty());

    EXPECT_EQ(Await(Lists().SetCachedFavoriteReplay(one, false)), std::nullopt);
    EXPECT_FALSE(Await(Lists().IsFavoriteReplay(one.GameId)));
    EXPECT_TRUE(Await(Lists().IsFavoriteReplay(last.GameId)));
}

// Plays the commands again and notes the score of player 1 independently of the calculator, then
// expects the same list from it.
TEST_F(ListsTest, TheScoresPerTurnAreThoseOfTheMatchAsItWasPlayed)
{
    for (const char* const seed : {"1", "2", "3", "4"}) {
        server->match = Played({"--seed", seed, "--players", "3", "--size", "11", "--turns", "15"});
        GameState state = server->match.initial.Copy();
        // One place for each turn, turn 0 included; a turn in which player 1 never ends the turn
        // stays 0.
        std::vector<int32_t> scores(server->match.current.CurrentTurn + 1);
        const auto read = [&] {
            scores.at(state.CurrentTurn) = PlayerExtensions::GetScore(state.GetPlayer(1), state).TotalScoreIncludingBonus();
        };
        MatchRunner runner(state);
        for (const std::shared_ptr<CommandBase>& command : server->match.current.CommandStack) {
            runner.Run(command);
            if (command->PlayerId == 1 && command->GetCommandType() == CommandType::EndTurn) read();
        }
        // The last turn has its score only when all commands have run, so this overwrites what was
        // read earlier in it.
        read();
        EXPECT_GT(scores[5], scores[0]);
        EXPECT_EQ(Await(ScorePerTurnCalculator::GetScoresPerTurnForGameId({})), scores) << seed;
    }

    // A turn number beyond int32_t, and after it a server that refuses, must both end in an empty
    // list.
    server->match.current.CurrentTurn = 4'000'000'000;
    EXPECT_THAT(Await(ScorePerTurnCalculator::GetScoresPerTurnForGameId({})), IsEmpty());
    server->refuses = true;
    EXPECT_THAT(Await(ScorePerTurnCalculator::GetScoresPerTurnForGameId({})), IsEmpty());
}

} // namespace lists_test
