// Seeking in the replay of a long match, without the map.

#include <gmock/gmock.h>

#include "client/core/GameManager.h"
#include "client/session/Clients.h"
#include "client/session/replay/TimelineLayout.h"
#include "tests/bench/Yardstick.h"
#include "tests/support/ClientTest.h"
#include "tests/support/TableServer.h"

namespace replay_bench {

// Keeps a replay open on a match at turn 100. The constructor runs frames until there are key
// frames, so making the first of them is not part of a measured seek.
class LongReplay : ClientTest {
public:
    LongReplay()
    {
        Object::Make("GameManager").Add<GameManager>().Initialize();
        server.emplace(PreparedMatch::Make(
            {"1", "--size", "30", "--players", "16", "--mode", "sandbox", "--turns", "100", "--turn", "100"}));
        // Needs the GameManager made above and the server, which is why both come first.
        GameManager::Instance()->backend = &*server;
        session.emplace(*server).OpenSession({}, GameType::Multiplayer);
        while (session->KeyFrames().TotalSize() == 0) Run();
    }

    /// Gives the frames that it took.
    int Seek(int32_t command)
    {
        bool isThere = false;
        session->ClearTargetState();
        session->SeekToCommand(static_cast<uint16_t>(command), [&](bool) { isThere = true; });
        // Starts at 1, so a seek that reports back within the call itself counts as one frame. The
        // loop ends only when the callback comes, whatever bool it brings.
        int frames = 1;
        for (; !isThere; ++frames) Run();
        return frames;
    }
    const ClientBase::Commands& Commands() const { return server->match.current.CommandStack; }

private:
    void TestBody() override {}

    // Declared before the session, which is opened on it and so must be destroyed first.
    std::optional<TableServer> server;
    std::optional<ReplayClient> session;
};

/// To the end of the longest round, which is the farthest from a key frame.
void LongestSeekOfAReplay(benchmark::State& state)
{
    LongReplay replay;
    const TimelineLayout layout(replay.Commands());
    // Compares rounds by last minus first command but takes the last index: of 10 to 50 and 60 to
    // 90 the first is longer, 40 against 30, and gives 50.
    const int32_t farthest = std::ranges::max(layout.Turns(), {}, [](const auto& turn) {
                                 return turn.lastCommandIndex - turn.firstCommandIndex;
                             }).lastCommandIndex;
    MeasureInSorts(state, 5, [&] {
        // Back to the start, or the next round would already be at its goal. Both seeks are timed,
        // but "frames" tells of the second alone.
        replay.Seek(0);
        state.counters["frames"] = replay.Seek(farthest);
    });
}
BENCHMARK(LongestSeekOfAReplay)->Unit(benchmark::kMillisecond)->Iterations(5);

} // namespace replay_bench
