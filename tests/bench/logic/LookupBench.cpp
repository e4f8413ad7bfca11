#include "logic/data/GameLogicData.h"

#include <benchmark/benchmark.h>

/// Looking up a definition is what the rules do most. The last unit of a long table must cost no more than half as much again as
/// the first.
static void FindUnit(benchmark::State& state)
{
    constexpr int32_t UNITS = 60;
    GameLogicData data;
    for (int32_t i = 1; i <= UNITS; ++i) data.units[static_cast<UnitData::Type>(i)].idx = i;
    auto type = static_cast<UnitData::Type>(state.range(0));
    for (auto _ : state) {
        benchmark::DoNotOptimize(type);
        benchmark::DoNotOptimize(data.TryGetData(type));
    }
}
BENCHMARK(FindUnit)->ArgName("type")->Arg(1)->Arg(30)->Arg(60);
