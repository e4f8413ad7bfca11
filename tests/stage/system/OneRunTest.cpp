/*
 * Checks that only one run of the program holds a folder and that later starts hand over their
 * requests to it. StartAgain plays the later start in a thread of its own, while the test acts as
 * the first run or forks one. Begin says whether the place was taken, and Listen passes requests
 * on to OnAsked, which fills asked. That list has no lock, so the tests read it only when the
 * other thread has ended or cannot yet have the place.
 */
#include "stage/system/OneRun.h"

#include <sys/socket.h>
#include <sys/un.h>
#include <sys/wait.h>

#include <atomic>
#include <csignal>
#include <fcntl.h>
#include <thread>
#include <unistd.h>

namespace one_run_test {

namespace fs = std::filesystem;

class OneRunTest : public testing::Test {
protected:
    OneRunTest() { fs::create_directories(folder); }
    ~OneRunTest() override { fs::remove_all(top); }

    /// The program is started again.
    void StartAgain(const std::string& request)
    {
        // The outcome is stored before hasEnded, so whoever sees hasEnded can rely on
        // hasTakenPlace.
        later = std::thread([this, request] {
            OneRun run(folder);
            hasTakenPlace = run.Begin(request);
            if (hasTakenPlace) run.Listen();
            hasEnded = true;
        });
    }

    const fs::path top = fs::path(testing::TempDir()) / ("run-" + std::to_string(getpid()));
    const fs::path folder = top / std::string(150, 'x'); // a socket's path holds 107 bytes
    std::vector<std::string> asked;
    const Owner listener;
    const Subscription hears = OneRun::OnAsked.Add(listener, [this](const std::string& request) { asked.push_back(request); });
    std::thread later;
    std::atomic<bool> hasTakenPlace = false, hasEnded = false;
};

TEST_F(OneRunTest, ALaterStartHandsOverItsRequestPastOneThatSaysNothing)
{
    OneRun run(folder);
    ASSERT_TRUE(run.Begin("first"));
    run.Listen();

    // This one connects but never sends, and stays connected until the second start is through, so
    // the run must not wait for it.
    const int silent = socket(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0);
    sockaddr_un place{.sun_family = AF_UNIX, .sun_path = {}};
    // The folder's path is too long for a socket address, so the way leads through the open
    // descriptor. The copy leaves the last byte, which is already zero, as the end.
    const int open = ::open(folder.c_str(), O_PATH | O_CLOEXEC);
    ("/proc/self/fd/" + std::to_string(open) + "/run.socket").copy(place.sun_path, sizeof place.sun_path - 1);
    ASSERT_EQ(connect(silent, reinterpret_cast<const sockaddr*>(&place), sizeof place), 0);

    // The later start waits for an answer, so this thread must keep listening until it has ended.
    StartAgain("second");
    while (!hasEnded) run.Listen();
    later.join();
    close(silent);
    close(open);
    // The later start may end before its request has been passed on, so one more round collects
    // it.
    run.Listen();
    EXPECT_FALSE(hasTakenPlace);
    EXPECT_EQ(asked, (std::vector<std::string>{"first", "second"}));
}

TEST_F(OneRunTest, WhoStartsWhileARunIsEndingTakesItsPlace)
{
    auto run = std::make_unique<OneRun>(folder);
    ASSERT_TRUE(run->Begin(""));
    StartAgain("second"); // it may have knocked already when the door closes
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    // After closing, a request that is already waiting is not passed on here. The later start
    // keeps it and, once the old run is destroyed, takes the place and hears it itself. An empty
    // request, as in Begin(""), is not reported.
    run->Close();
    run->Listen();
    EXPECT_THAT(asked, testing::IsEmpty());
    run.reset();
    later.join();
    EXPECT_TRUE(hasTakenPlace);
    EXPECT_EQ(asked, std::vector<std::string>{"second"});
}

TEST_F(OneRunTest, AKilledRunStopsNobody)
{
    int ready[2];
    ASSERT_EQ(pipe2(ready, O_CLOEXEC), 0);
    // The child holds the place and never returns, so it does not run the rest of the test. Its
    // byte in the pipe tells the parent that Begin is done; only then may the second start
    // compete.
    const pid_t child = fork();
    if (child == 0) {
        OneRun run(folder);
        const bool isFirst = run.Begin("");
        [[maybe_unused]] const auto told = write(ready[1], isFirst ? "1" : "0", 1);
        for (;;) pause();
    }
    char isFirst = 0;
    ASSERT_EQ(read(ready[0], &isFirst, 1), 1);
    EXPECT_EQ(isFirst, '1');
    StartAgain("second");
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    EXPECT_FALSE(hasEnded);
    // SIGKILL lets no destructor run, so the next start must get by with whatever the dead run
    // leaves behind.
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    later.join();
    EXPECT_TRUE(hasTakenPlace);
    EXPECT_EQ(asked, std::vector<std::string>{"second"});
}

} // namespace one_run_test
