/*
 * Checks who plays next, who is alive, how players are ranked and when a match has a winner. The
 * matches are drawn as map strings, where cities decide who lives, and scores, limits or versions
 * are then set by hand. Ids start at 1 and indices at 0, so index 2 is player 3; nature has the id
 * 255 and stands last in the list. Ranking and winner belong together: in new versions the winner
 * in these cases is the leader by score, even one who has resigned or plays on his own.
 */
#include "logic/queries/PlayerExtensions.h"
#include "tests/support/TestMatch.h"

// Whose turn comes next, who leads, and who has won.

namespace turns_test {

std::vector<int32_t> Ids(const GameState::Ranking& ranking)
{
    std::vector<int32_t> ids;
    for (const PlayerState* player : ranking) ids.push_back(player->Id);
    return ids;
}

TEST(Turns, GoToTheNextWhoLives)
{
    TestMatch match({"f1/city f2 f3/city"});
    match.PlayerStates.pop_back(); // without nature
    // Player 2 has no city and is passed over, so index 0 is followed by index 2. The next end of
    // turn wraps round to index 0, and only that raises the turn.
    match.EndPlayerTurn();
    EXPECT_EQ(match.CurrentPlayer(), 3);
    EXPECT_EQ(match.CurrentTurn, 0u);
    match.EndPlayerTurn();
    EXPECT_EQ(match.CurrentPlayer(), 1);
    EXPECT_EQ(match.CurrentTurn, 1u);
    EXPECT_EQ(match.GetNextPlayerIndex(0), 2);

    // Here all players still play automatically, so there is no human to find.
    EXPECT_EQ(match.TryGetNextHumanPlayerIndex(0), std::nullopt);
    match.Player(2).AutoPlay = match.Player(3).AutoPlay = false;
    EXPECT_EQ(match.TryGetNextHumanPlayerIndex(0), 2); // player 2 is dead
    // An index beyond the end of the list is accepted, and the search still finds player 3.
    EXPECT_EQ(match.TryGetNextHumanPlayerIndex(9), 2);
    // With 2 as the last argument, the only living human, at index 2, is no longer found.
    EXPECT_EQ(match.TryGetNextHumanPlayerIndex(0, 2), std::nullopt);
    EXPECT_EQ(match.GetLivingHumanCount(), 1);

    // Without cities nobody is alive. The search then gives back the index it began with instead
    // of running on for ever.
    for (TileData& tile : match.Map.tiles) tile.improvement = {};
    match.EndPlayerTurn();
    EXPECT_EQ(match.CurrentPlayerIndex, 0);
    EXPECT_EQ(match.GetNextPlayerIndex(1), 1);
}

TEST(Turns, LifeHangsOnCitiesOrAlsoOnUnits)
{
    TestMatch match({"f1/city f2/city+warrior f3+warrior"});
    using enum GameRules::DeathCondition;
    // By units a player needs both a city and a unit: player 1 lacks the unit, player 3 the city.
    // Nature has neither and lives all the same.
    for (const auto& [id, livesByCities, livesByUnits] :
         {std::tuple(1, true, false), {2, true, true}, {3, false, false}, {255, true, true}}) {
        const PlayerState& player = match.Player(static_cast<uint8_t>(id));
        EXPECT_EQ(PlayerExtensions::IsAlive(player, match, Cities), livesByCities) << id;
        EXPECT_EQ(PlayerExtensions::IsAlive(player, match, Units), livesByUnits) << id;
    }
}

TEST(Ranking, KeepsTheOrderThatTheSortLeaves)
{
    TestMatch match({"f"});
    match.PlayerStates.clear();
    for (uint8_t id = 1; id <= 15; ++id) match.AddPlayer(id);
    match.AddPlayer(PlayerState::NATURE_PLAYER_ID);
    // Sixteen entries that differ in nothing but their ids stay in the order they were added.
    EXPECT_EQ(Ids(match.GetPlayersSortedByRank()), (std::vector{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 255}));
    // Nature's entry becomes player 16 and a new nature is added, which makes seventeen entries.
    match.PlayerStates.back().Id = 16;
    match.AddPlayer(PlayerState::NATURE_PLAYER_ID);
    // From seventeen entries on the sort moves equal players about, and this exact order is
    // expected. A stable sort would keep 1 to 16 in sequence and fail here.
    EXPECT_EQ(Ids(match.GetPlayersSortedByRank()), (std::vector{1, 15, 14, 13, 12, 11, 10, 16, 9, 7, 6, 5, 4, 3, 2, 8, 255}));
}

TEST(Ranking, FollowsTheModeAndWhoIsOut)
{
    TestMatch match({"f1/city f2/city f3/city f4/city"});
    const std::vector<uint32_t> scores{100, 400, 300, 200};
    for (size_t i = 0; i < scores.size(); ++i) match.PlayerStates[i].score = scores[i];
    match.Player(3).cities = 3;
    match.Tile(1, 0).owner = 4; // the capital of player 2
    const auto rank = [&](GameMode mode) {
        match.Settings.rulesGameMode = mode;
        return Ids(match.GetPlayersSortedByRank());
    };
    EXPECT_EQ(rank(GameMode::Perfection), (std::vector{2, 3, 4, 1, 255}));
    // Three cities put player 3 in front; the others follow by score: 400, 200, 100.
    EXPECT_EQ(rank(GameMode::Domination), (std::vector{3, 2, 4, 1, 255}));
    // Player 4 holds two capitals and leads, player 2 has lost his and comes last despite the best
    // score. Players 3 and 1, with one each, are ordered by score.
    EXPECT_EQ(rank(GameMode::Might), (std::vector{4, 3, 1, 2, 255}));

    match.Settings.rulesGameMode = GameMode::Perfection;
    match.Player(2).resignedAtCommandIndex = 7;
    match.Player(3).wipedAtCommandIndex = 9;
    // Here only the wiped player drops back, while the one who resigned keeps the place his score
    // gives him. In the multiplayer results below both go behind those still playing, and player
    // 3, out at 9, stands before player 2, out at 7.
    EXPECT_EQ(Ids(match.GetPlayersSortedByRank()), (std::vector{2, 4, 1, 3, 255}));
    EXPECT_EQ(Ids(match.GetPlayersSortedByRankForMultiplayerResults()), (std::vector{4, 1, 3, 2, 255}));
}

/// Two living players, of whom the second leads and it is the first one's turn.
struct WinnerCase {
    const char* what;
    int32_t version;
    void (*prepare)(GameState&);
    bool isDecided;
    // Filled in even when nothing is decided, since the call names a player either way.
    int32_t winner;
};

TEST(Winner, IsFoundByTheRulesOfTheMatch)
{
    // The limit lies between the scores of 100 and 200, so only the second player reaches it.
    const auto reachesScore = [](GameState& state) { state.Settings.rules.ScoreLimit = 150; };
    const auto timeIsUp = [](GameState& state) { state.Settings.rules.TurnLimit = 30, state.CurrentTurn = 30; };
    // Both scores are above the limit of 1, yet the match goes on: with a turn limit set, only
    // turn 30 would end it.
    const auto timeIsNotUp = [](GameState& state) {
        state.Settings.rules.TurnLimit = 30, state.CurrentTurn = 29, state.Settings.rules.ScoreLimit = 1;
    };
    const auto onePersonOnline = [](GameState& state) {
        state.Settings.gameType = GameType::Multiplayer, state.Settings.baseGameMode = GameMode::Glory;
        state.PlayerStates[1].AutoPlay = true;
    };
    const auto onePersonOnlineWithMight = [](GameState& state) {
        state.Settings.gameType = GameType::Multiplayer, state.Settings.baseGameMode = GameMode::Might;
        state.PlayerStates[1].AutoPlay = true;
    };
    const auto nobody = [](GameState& state) { state.PlayerStates[0].AutoPlay = state.PlayerStates[1].AutoPlay = true; };
    // The second player gets the first one's capital as well as his own, while the third tile
    // keeps the first player alive.
    const auto holdsAll = [](GameState& state) {
        state.Settings.rules.WinByCapital = true;
        state.Map.tiles[0].owner = 2, state.Map.tiles[2].owner = 1;
    };
    const auto leaderResigned = [](GameState& state) {
        state.PlayerStates[1].resignedAtCommandIndex = 1, state.Settings.rules.ScoreLimit = 150;
    };
    const auto listIsFull = [](GameState& state) { state.CurrentCommand = 65000; };
    // Cases with the same name differ in version alone, to pin where the rule changes: the score
    // limit counts from 70 on, a single human in Glory from 91 on.
    for (const WinnerCase& c :
         {WinnerCase{"score", 111, reachesScore, true, 2}, WinnerCase{"score", 70, reachesScore, true, 2},
          WinnerCase{"score", 69, reachesScore, false, 1}, WinnerCase{"turn", 111, timeIsUp, true, 2},
          WinnerCase{"turn", 111, timeIsNotUp, false, 2}, WinnerCase{"turn", 69, timeIsUp, true, 2},
          WinnerCase{"Glory", 91, onePersonOnline, true, 2}, WinnerCase{"Glory", 90, onePersonOnline, false, 2},
          WinnerCase{"Might", 90, onePersonOnlineWithMight, true, 2}, WinnerCase{"nobody", 111, nobody, true, 2},
          WinnerCase{"nobody", 69, nobody, true, 1}, WinnerCase{"capitals", 111, holdsAll, true, 2},
          WinnerCase{"capitals", 69, holdsAll, false, 1}, WinnerCase{"resigned", 111, leaderResigned, true, 2},
          WinnerCase{"end of the list", 111, listIsFull, true, 2}, WinnerCase{"end of the list", 69, listIsFull, true, 2}}) {
        TestMatch match({"f1/city f2/city f1/city f2/city"}, c.version);
        match.Player(1).score = 100, match.Player(2).score = 200;
        match.Player(1).AutoPlay = match.Player(2).AutoPlay = false;
        // Has to come after the defaults above, because some cases switch AutoPlay back on.
        c.prepare(match);
        const PlayerState* winner = nullptr;
        EXPECT_EQ(match.TryGetWinner(winner), c.isDecided) << c.what << " in " << c.version;
        ASSERT_TRUE(winner);
        EXPECT_EQ(winner->Id, c.winner) << c.what << " in " << c.version;
    }
}

} // namespace turns_test
