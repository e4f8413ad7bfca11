#include <gmock/gmock.h>

#include "client/core/storage/Paths.h"
#include "tests/bench/Yardstick.h"
#include "tests/support/HubTest.h"

namespace hub_bench {

/// Sixty online matches, and thirty large ones at this device.
class LongList : HubTest {
public:
    LongList()
    {
        SignIn();
        const std::filesystem::path first = Paths::GetHotseatFilePath(SaveMatchAtThisDevice("30"));
        for (int i = 1; i < 30; ++i) std::filesystem::copy_file(first, Paths::GetHotseatFilePath(Guid::New()));
        OpenList();
        for (int i = 0; i < 60; ++i) matches.emplace_back(i % 2, 60 + i).Push();
        WaitUntil([] { return Rows<GameInfoRow>().size() == 90; });
    }

    /// Twenty of them change their section, and a frame shows it.
    void Move()
    {
        for (SampleMatch& match : std::span(matches).first(20)) {
            match.state.CurrentPlayer ^= 3;
            match.Push();
        }
        Run();
    }

private:
    void TestBody() override {}

    std::vector<SampleMatch> matches;
};

void RebuildListOfMatches(benchmark::State& state)
{
    LongList list;
    MeasureInSorts(state, 2, [&] { list.Move(); });
}
BENCHMARK(RebuildListOfMatches)->Unit(benchmark::kMillisecond)->Iterations(20);

} // namespace hub_bench
