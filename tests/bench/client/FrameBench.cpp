// What the game itself does in a frame in which nothing happens, on the busiest screen and in the menu. The renderer's part is in
// MapBench and in bench-stage.

#include <gmock/gmock.h>

#include "tests/bench/Yardstick.h"
#include "tests/support/Allocations.h"
#include "tests/support/GameTest.h"

namespace frame_bench {

class StillScreen : GameTest {
public:
    using GameTest::Boot;
    using GameTest::OpenMatch;

    void Measure(benchmark::State& state, double limit)
    {
        constexpr int FRAMES = 120;
        const auto wait = [this] {
            for (int i = 0; i < FRAMES; ++i) Run(1.0 / 60);
        };
        wait(); // whatever slides in has arrived
        double best = 1e9;
        size_t allocations = 0;
        for (auto _ : state) {
            const size_t before = CountedMemory::allocations;
            best = std::min(best, MeasureSeconds(wait) / FRAMES);
            allocations = CountedMemory::allocations - before;
        }
        state.counters["milliseconds"] = best * 1000;
        state.counters["sorts"] = best / SortSeconds();
        state.counters["limit"] = limit;
        state.counters["allocations"] = double(allocations);
        state.counters["ok"] = best <= limit * SortSeconds() && !allocations;
    }

private:
    void TestBody() override {}
};

/// Sixteen players in turn 40, with the HUD.
void FrameOfALateMatch(benchmark::State& state)
{
    StillScreen screen;
    screen.OpenMatch({"1", "--size", "30", "--players", "16", "--mode", "sandbox", "--turns", "100", "--turn", "40"});
    screen.Measure(state, 0.5);
}
BENCHMARK(FrameOfALateMatch)->Unit(benchmark::kMillisecond)->Iterations(5);

void FrameOfTheMenu(benchmark::State& state)
{
    StillScreen screen;
    screen.Boot();
    screen.Measure(state, 0.5);
}
BENCHMARK(FrameOfTheMenu)->Unit(benchmark::kMillisecond)->Iterations(5);

} // namespace frame_bench
