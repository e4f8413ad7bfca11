/*
 * Turns a match into bytes, cuts those down to a summary and reads that back, then compares it
 * with what was set on the match. Bytes that are too short or empty are tried as well.
 */
#include "logic/model/GameStateSummary.h"
#include "logic/model/bytes/Serialization.h"
#include "tests/support/TestMatch.h"

namespace summary_test {

TEST(Summary, TellsWhatAMatchIs)
{
    TestMatch match({"f1/city f2"});
    match.Settings.gameName = "Südwärts";
    match.Settings.opponentCount = 3;
    match.Settings.mapSize = 0;
    match.Settings.SetBaseGameMode(GameMode::Domination);
    match.CurrentTurn = 7;
    match.CurrentPlayerIndex = 1;
    // The match is captured by reference, so a second call shows what was changed on it since the
    // first.
    const auto summarize = [&] {
        const auto bytes = SerializationHelpers::ToByteArray(static_cast<const GameState&>(match), match.Version);
        return *SerializationHelpers::FromByteArray<GameStateSummary>(GameStateSummary::ToSummaryByteArray(bytes));
    };
    const GameStateSummary summary = summarize();
    EXPECT_EQ(summary.GameName, "Südwärts");
    EXPECT_EQ(summary.MapWidth, 16);
    EXPECT_EQ(summary.CurrentTurn, 7u);
    // The summary holds the id and not the index: index 1 is player 2.
    EXPECT_EQ(summary.CurrentPlayer, 2);
    EXPECT_TRUE(HaveEqualFields(summary.Rules, match.Settings.rules));
    ASSERT_EQ(summary.PlayerSummaries.size(), 3u);
    EXPECT_FALSE(summary.PlayerSummaries[0].IsDead);
    // Player 2 owns a tile but no city, which counts as dead in a running match, though not in the
    // lobby.
    EXPECT_TRUE(summary.PlayerSummaries[1].IsDead);
    match.CurrentState = GameState::State::Lobby;
    EXPECT_FALSE(summarize().PlayerSummaries[1].IsDead) << "nobody has a city yet";

    EXPECT_FALSE(GameStateSummary::FromGameStateByteArray(std::vector<uint8_t>{1, 2, 3}));
    EXPECT_TRUE(GameStateSummary::ToSummaryByteArray({}).empty());
}

} // namespace summary_test
