#include "tests/bench/Yardstick.h"
#include "tests/support/LateMatch.h"

/// Looking back in a replay and serving a batch of commands start with a copy of the match.
static void CopyLateMatch(benchmark::State& state)
{
    const TestMatch match = MakeLateMatch();
    MeasureInSorts(state, 0.2, [&] { benchmark::DoNotOptimize(match.Copy()); });
}
BENCHMARK(CopyLateMatch)->Unit(benchmark::kMicrosecond);

/// Nobody keeps an index of units: walking over the tiles is quick enough.
static void CountUnits(benchmark::State& state)
{
    const TestMatch match = MakeLateMatch();
    for (auto _ : state) {
        int32_t units = 0;
        for (const TileData& tile : match.Map.tiles) units += static_cast<bool>(tile.unit);
        benchmark::DoNotOptimize(units);
    }
}
BENCHMARK(CountUnits);
