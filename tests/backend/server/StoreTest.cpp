#include "backend/server/store/Database.h"
#include "base/Format.h"
#include "tests/support/ServerProcess.h"

#include <gtest/gtest.h>

#include <fstream>
#include <random>

namespace store_test {

using Server::Database;

constexpr int64_t GAMES = 100;

std::string GameOf(int64_t number) { return std::to_string(number % GAMES); }

/// In each transaction the number goes into two rows. Once that is committed, the other side of the pipe is told.
[[noreturn]] void WriteUntilKilled(const std::filesystem::path& file, int64_t number, int pipe)
{
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    for (Database database(file);; ++number) {
        for (const std::string& id : {std::string("last"), GameOf(number)})
            database.Run("REPLACE INTO matches VALUES (?, ?)", {id, std::to_string(number) + std::string(20'000, ' ')});
        database.Commit();
        if (write(pipe, &number, sizeof number) != sizeof number) _exit(1);
    }
}

/// How far the copying of the log has come, and how far it wanted to come, as SQLite notes for other processes.
bool IsCopying(std::filesystem::path file)
{
    uint32_t copied = 0, wanted = 0;
    std::ifstream stream(file += "-shm", std::ios::binary);
    stream.seekg(96).read(reinterpret_cast<char*>(&copied), sizeof copied);
    stream.seekg(128).read(reinterpret_cast<char*>(&wanted), sizeof wanted);
    return wanted > copied;
}

/// Else it goes on.
bool StopsWhileCopying(pid_t writer, const std::filesystem::path& file)
{
    kill(writer, SIGSTOP);
    waitpid(writer, nullptr, WUNTRACED);
    const bool isCopying = IsCopying(file);
    if (!isCopying) kill(writer, SIGCONT);
    return isCopying;
}

TEST(Store, KeepsWhatIsCommittedWhenItIsKilledWhileItsLogIsCopied)
{
    const auto file = std::filesystem::path(testing::TempDir()) / "killed-store" / "server.db";
    std::minstd_rand random(1);
    int64_t last = 0;
    for (int kills = 0; kills < 10; ++kills) {
        int pipe[2];
        ASSERT_EQ(pipe2(pipe, O_CLOEXEC), 0);
        const pid_t writer = fork();
        if (writer == 0) WriteUntilKilled(file, last + 1, pipe[1]);
        close(pipe[1]);
        int64_t told = 0;
        auto left = int64_t(random() % 400);
        while (read(pipe[0], &told, sizeof told) == sizeof told && (--left > 0 || !StopsWhileCopying(writer, file))) {
        }
        kill(writer, SIGKILL);
        while (read(pipe[0], &told, sizeof told) == sizeof told) {
        }
        close(pipe[0]);
        waitpid(writer, nullptr, 0);
        ASSERT_TRUE(IsCopying(file));

        Database database(file); // refuses a damaged one
        const auto numberOf = [&](const std::string& id) {
            return std::stoll(database.Run("SELECT record FROM matches WHERE id = ?", {id}).at(0).Text(0));
        };
        last = numberOf("last");
        ASSERT_TRUE(last == told || last == told + 1) << last << " after " << told;
        for (int64_t number = last; number > last - GAMES; --number) ASSERT_EQ(numberOf(GameOf(number)), number);
    }
}

} // namespace store_test
