/*
 * Runs the built game in a process of its own with a script, makes it fail, and checks how it
 * ended and what it left on disk. Both runs of a test share one data folder, so the second can
 * load the match that the failing first one saved. Logs and the crash file are searched as text,
 * for their sections and for single keys.
 */
#include "base/CodePlace.h"
#include "client/core/storage/DiskSerializationHelpers.h"
#include "tests/support/ClientTest.h"
#include "tests/support/ServerProcess.h"

#include <regex>

namespace failing_game_test {

using testing::AllOf;
using testing::HasSubstr;

/// The real program, with a script for a player.
struct FailingGame : ClientTest {
    /// Gives how it ended, as waitpid tells it.
    int Play(const std::string& script)
    {
        const std::filesystem::path file = options.data / "a.script";
        ReplaceFile(file, script);
        // The game is expected next to the test program. Its output goes to a file one folder
        // above the kept logs, which is why failures print "../terminal.log".
        ChildProcess game({"env", "ASAN_OPTIONS=detect_leaks=0", // libraries forget some of theirs
                           std::filesystem::read_symlink("/proc/self/exe").replace_filename("quennoria"), "--script", file,
                           "--offscreen", "--step", "1/60", "--data", options.data},
                          options.data / "terminal.log");
        return game.Status(0).value();
    }
    std::string Kept(const std::string& name) { return ReadFile(DataFolder() / name); }
    /// Of a position "3/3" that it was resumed at.
    static std::string LastPosition(const std::string& log)
    {
        std::string position;
        // The back reference takes only a position equal to its total, and the line end keeps
        // "3/31" from passing as "3/3". The last match wins; without one the result is empty.
        const std::regex line("Session ready, position (\\d+)/\\1\n");
        for (std::sregex_iterator at(log.begin(), log.end(), line), end; at != end; ++at) position = (*at)[1];
        return position;
    }
    // Gives the first value, or an empty text if the key is absent. The key becomes part of a
    // regular expression, so it must not hold special characters.
    static std::string KeyIn(const std::string& crash, const std::string& key)
    {
        std::smatch found;
        return std::regex_search(crash, found, std::regex("\n  " + key + " (.+)\n")) ? found[1].str() : "";
    }
};

constexpr const char* PLAY = "0 match 42 --players 2 --turn 3\n0 autoplay 2\n";

TEST_F(FailingGame, EndsWithCode1KeepsTheMatchAndTellsWhatHappened)
{
    const int status = Play(PLAY + std::string("0 fail\n5 quit\n"));
    ASSERT_TRUE(WIFEXITED(status)) << Kept("../terminal.log");
    EXPECT_EQ(WEXITSTATUS(status), 1);
    const std::string log = Kept("Logs_past.txt"), crash = Kept("Crash.txt");
    // The stack names the file that holds the code. A shared library has the same name in both
    // programs, but code linked into the test has to be looked for under the name of the game.
    const std::string_view code = CodePlace::Of(reinterpret_cast<const void*>(&CodePlace::Of)).file;
    const std::string failure = Format("A developer wanted the game to fail\n{0}+0x", code.ends_with(".so") ? code : "quennoria");
    size_t place = 0;
    for (const char* const section :
         {"Quennoria Info", "System Info", "Battery Info", "Stage Info", "Display Info", "Runtime Info", "Feature Info",
          "Graphics Device", "Graphics Feature", "### LOGS ###", failure.c_str()}) {
        // Each search begins where the one before it succeeded, so the sections must also come in
        // this order.
        place = log.find(section, place);
        ASSERT_NE(place, log.npos) << section;
    }
    EXPECT_THAT(log, AllOf(HasSubstr(Format("\n  CPU Count {0}\n", sysconf(_SC_NPROCESSORS_ONLN))),
                           HasSubstr("\n  Resolution 1280x720\n"), HasSubstr("\n  Current Level Level ("),
                           HasSubstr("Application ending after"))); // it is written last
    EXPECT_EQ(KeyIn(crash, "loaded_scene"), "Level");
    EXPECT_NE(KeyIn(crash, "Commit"), "") << "no other build has the same places";

    EXPECT_EQ(Play("0 load\n0 quit\n"), 0) << Kept("../terminal.log");
    // The resumed match has to stand at the very command that the crash file names, so nothing
    // played before the failure was lost.
    EXPECT_EQ(LastPosition(Kept("Logs_past.txt")), KeyIn(crash, "last_executed_command_number"));
}

#ifndef __SANITIZE_ADDRESS__
// Left out under the address sanitizer, which handles the bad access itself and ends the process
// with a code instead of the signal.
TEST_F(FailingGame, DiesByItsSignalAndLeavesWhereItWas)
{
    const int status = Play(PLAY + std::string("0 fail hard\n"));
    ASSERT_TRUE(WIFSIGNALED(status)) << Kept("../terminal.log");
    EXPECT_EQ(WTERMSIG(status), SIGSEGV);
    const std::string crash = Kept("Crash.txt");
    EXPECT_THAT(crash, AllOf(HasSubstr("\n  Cause SIGSEGV\n"), HasSubstr("\nquennoria+0x")));
    EXPECT_EQ(KeyIn(crash, "loaded_scene"), "Level");
    EXPECT_NE(KeyIn(crash, "last_executed_command_type"), "");
    EXPECT_EQ(Play("0 load\n0 quit\n"), 0) << Kept("../terminal.log");
}
#endif

} // namespace failing_game_test
