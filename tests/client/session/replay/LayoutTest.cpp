/*
 * Checks where TimelineLayout puts the commands of a match on the replay strip, and the way back
 * from a place to a command. Matches are written as short words, which Commands turns into real
 * command objects with only a type and a player. The tables compare exact places, and
 * ExpectSoundLayout adds the general rules.
 */
#include "logic/engine/CommandBase.h"
#include "tests/client/session/replay/ReplayTest.h"

namespace layout_test {

/// A letter is a command of player 1 (a), 2 (b) or 3 (c), or of nature (n); a capital one ends a turn.
ClientBase::Commands Commands(std::string_view letters)
{
    ClientBase::Commands commands;
    for (const char letter : letters) {
        commands.push_back(GameState::GetCommand(std::isupper(letter) ? CommandType::EndTurn : CommandType::Move));
        commands.back()->PlayerId = uint8_t(std::tolower(letter) == 'n' ? 255 : std::tolower(letter) - 'a' + 1);
    }
    return commands;
}

// In "aaABNa" each command takes 15, nature's N shares the place 45 of the command before it, and
// the next turn begins at 45 + 15 + 25 = 85.
TEST(Layout, GivesEveryCommandItsPlace)
{
    const std::pair<const char*, std::vector<float>> cases[] = {
        {"aaABNa", {0, 15, 30, 45, 45, 85}},  {"ANANAN", {0, 0, 40, 40, 80, 80}},  // one who is left alone
        {"bBNb", {30, 45, 45, 70}},           {"aabaAN", {0, 15, 30, 60, 75, 75}}, // the second one resigns out of turn
        {"AnnNNaA", {0, 0, 0, 0, 0, 50, 65}},                                      // a turn in which nobody acts
    };
    for (const auto& [letters, positions] : cases) {
        SCOPED_TRACE(letters);
        const TimelineLayout layout(Commands(letters));
        for (int32_t i = 0; const float position : positions) EXPECT_EQ(layout.GetCommandPosition(i++), position) << i;
        ExpectSoundLayout(Commands(letters));
    }
}

TEST(Layout, FindsACommandForEveryPlace)
{
    const TimelineLayout layout(Commands("aaABNaA"));
    // Places outside give the first or last command. The gap after a turn, here 60 to 85, belongs
    // to that turn's last command, so 80 gives 4.
    for (const auto& [position, command] : {std::pair{-500.0f, 0}, {0, 0}, {16, 1}, {80, 4}, {86, 5}, {9000, 6}})
        EXPECT_EQ(layout.GetCommandIndexAtPosition(position), command) << position;

    const TimelineLayout empty(Commands(""));
    EXPECT_EQ(empty.GetCommandIndexAtPosition(0), -1);
    EXPECT_EQ(empty.Clamp(-1), 0);
    EXPECT_EQ(empty.GetNextPlayerCommandIndex(0), 0);
    EXPECT_EQ(empty.GetPreviousPlayerCommandIndex(0), 0);
}

// A jump goes to the first command of the next run, in the first word from 0 to 3, then 5, then
// over nature's 6 to 7. The end of a turn also parts two runs of one player. With no further run,
// the last command is the answer.
TEST(Layout, JumpsGoFromPlayerToPlayer)
{
    const struct {
        const char* letters;
        std::vector<int32_t> next, previous;
    } cases[] = {
        {"aaAbBCNaAb", {3, 3, 3, 5, 5, 7, 7, 9, 9, 9}, {0, 0, 0, 0, 0, 3, 3, 5, 5, 7}},
        {"aANANaAN", {3, 3, 3, 5, 5, 7, 7, 7}, {0, 0, 0, 0, 0, 0, 0, 0}},
    };
    for (const auto& [letters, next, previous] : cases) {
        const TimelineLayout layout(Commands(letters));
        for (int32_t i = 0; i < layout.CommandCount(); ++i) {
            EXPECT_EQ(layout.GetNextPlayerCommandIndex(i), next[size_t(i)]) << letters << " from " << i;
            EXPECT_EQ(layout.GetPreviousPlayerCommandIndex(i), previous[size_t(i)]) << letters << " from " << i;
        }
    }
}

} // namespace layout_test
