/*
 * Plays more matches than a player's list of recent ones holds, then moves the clock and reads the
 * store next to the running server to see which are left. A match stays while it is among the
 * recent ones or somebody has saved it, so the count falls once after two hours and again after
 * the save is taken back.
 */
#include "tests/backend/server/Served.h"

namespace server_test {

/// How many matches have something in the store.
static size_t CountKept(const TestServer& server)
{
    // Read only and with ten seconds of patience, since the server may be writing to the same
    // store.
    const SQLite::Database store(server.options.store.string(), SQLite::OPEN_READONLY, 10'000);
    std::set<std::string> games;
    for (SQLite::Statement rows(store, "SELECT id FROM matches UNION SELECT game FROM initial_states UNION SELECT game FROM "
                                       "states UNION SELECT game FROM commands");
         rows.executeStep();)
        games.insert(rows.getColumn(0).getString());
    return games.size();
}

TEST_F(Served, AnEndedMatchIsKeptAsLongAsSomebodyCanFindIt)
{
    constexpr size_t RECENT = 50;
    server.Stop();
    server.options.limits.startsPerHour = 1000;
    server.Start();
    for (Person* const person : {&ada, &bo, &cy}) Finish(person->Connect());
    std::vector<Guid> games;
    // Makes 53 matches: the first gets saved by cy, and the next two fall out of the list of 50.
    while (games.size() < RECENT + 3) {
        games.push_back(StartMatch({&ada, &bo}));
        Granted(bo.Resign({games.back()}));
        for (ada.CatchUp(); ada.state.CurrentState != GameState::State::Ended; ada.CatchUp()) ada.Move();
    }
    Granted(cy.SaveGame({games[0], true}));
    ASSERT_EQ(CountKept(server), games.size());

    Clock::Advance(TimeSpan::FromHours(2));
    EXPECT_TRUE(RunUntil([&] { return CountKept(server) == RECENT + 1; }));
    EXPECT_EQ(Granted(ada.GetRecentGames({100})).size(), RECENT);
    EXPECT_EQ(Granted(ada.GetGameListingsV3()).gameSummaries->size(), RECENT + 1);
    EXPECT_EQ(Granted(cy.GetSavedGames()).at(0).GameId, games[0]);
    Granted(cy.SpectateGame(games[0]));
    EXPECT_EQ(CodeOf(ada.SpectateGame(games[1])), ErrorCode::GameNotFound);

    Granted(cy.SaveGame({games[0], false}));
    server.Stop();
    server.Start();
    EXPECT_TRUE(RunUntil([&] { return CountKept(server) == RECENT; }));
    Finish(bo.Connect());
    // 53 less the latest 50 leaves games[3] as the oldest that is kept.
    Granted(bo.SpectateGame(games[3]));
}

} // namespace server_test
