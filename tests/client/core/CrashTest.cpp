/*
 * Kills a process that keeps writing and checks that the file can still be read. A child writes
 * two states of one match over each other in turn until the parent ends it after a random time.
 * The parent then has to find one of the two, whole. This happens a hundred times with the same
 * file.
 */
#include "client/core/storage/DiskSerializationHelpers.h"
#include "logic/model/GameState.h"
#include "tests/support/ClientTest.h"
#include "tests/support/LateMatch.h"

#include <csignal>
#include <random>
#include <sys/wait.h>

namespace {

struct CrashTest : ClientTest {};

/// The battery is empty, the system kills the game, it crashes: whenever that is, the match is there.
TEST_F(CrashTest, AMatchSurvivesAnyEndOfTheProgram)
{
    const auto file = Paths::GetSingleplayerFilePath(Guid::New());
    TestMatch match = MakeLateMatch();
    const auto turn = match.CurrentTurn;
    const std::vector<uint8_t> old = DiskSerializationHelpers::ToLZ4CompressedByteArray(match, match.Version);
    // The second state differs by one turn, so both turn and turn + 1 are right answers.
    ++match.CurrentTurn;
    const std::vector<uint8_t> next = DiskSerializationHelpers::ToLZ4CompressedByteArray(match, match.Version);
    ASSERT_TRUE(DiskSerializationHelpers::ToDisk(old, file));

    std::mt19937 random(1);
    int unfinished = 0;
    for (int i = 0; i < 100; ++i) {
        int line[2];
        ASSERT_EQ(pipe(line), 0);
        const pid_t player = fork();
        ASSERT_GE(player, 0);
        // The parent must give up its writing end, or its read below would wait for ever.
        close(line[player == 0 ? 0 : 1]);
        if (player == 0) {
            DiskSerializationHelpers::ToDisk(old, file);
            // Closing the pipe after the first write tells the parent that the child is at work.
            for (close(line[1]);;) {
                DiskSerializationHelpers::ToDisk(next, file);
                DiskSerializationHelpers::ToDisk(old, file);
            }
        }
        char nothing; // on a busy machine it takes longer to begin than it is given to live
        ASSERT_EQ(::read(line[0], &nothing, 1), 0);
        close(line[0]);
        usleep(random() % 5000);
        kill(player, SIGKILL);
        // The child has to be gone before the file is read.
        waitpid(player, nullptr, 0);

        const auto read = DiskSerializationHelpers::FromLZ4CompressedDisk<GameState>(file);
        ASSERT_TRUE(read) << "after end " << i;
        ASSERT_THAT(read->CurrentTurn, testing::AnyOf(turn, turn + 1));
        // A temporary file that is left over shows that the end came during a write. Without any,
        // the test would have proved nothing.
        unfinished += std::filesystem::exists(file.string() + "_tmp");
    }
    EXPECT_GT(unfinished, 0) << "nobody was ever interrupted";
}

} // namespace
