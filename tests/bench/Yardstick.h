#pragma once

#include "base/Sort.h"

#include <benchmark/benchmark.h>
#include <ctime>
#include <vector>

/// Of this thread's own work: what others do on the machine meanwhile does not count.
inline double MeasureSeconds(const auto& work)
{
    const auto now = [] {
        timespec time;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
    };
    const double start = now();
    work();
    return now() - start;
}

/// The best of several: what the machine can do when nobody disturbs it.
inline double SortSeconds()
{
    static const double seconds = [] {
        double best = 1e9;
        for (int i = 0; i < 15; ++i) {
            std::vector<uint32_t> numbers(100'000);
            for (uint32_t n = 1; uint32_t & number : numbers) number = n = n * 1664525 + 1013904223;
            best = std::min(best, MeasureSeconds([&] { Sort(std::span(numbers)); }));
        }
        return best;
    }();
    return seconds;
}

/// The measure of speed in this house: one sort of 100,000 fixed numbers on the same machine in the same run. A limit in such sorts
/// holds on every machine, busy or not.
///
///     static void CopyMatch(benchmark::State& state) { MeasureInSorts(state, 0.2, [&] { match.Copy(); }); }
///     BENCHMARK(CopyMatch);
///
/// prints next to the time how many sorts it takes, the limit, which part of the limit that is, and OK (1) or not (0).
inline void MeasureInSorts(benchmark::State& state, double limit, const auto& work)
{
    double best = 1e9;
    for (auto _ : state) best = std::min(best, MeasureSeconds(work));
    state.counters["sorts"] = best / SortSeconds();
    state.counters["limit"] = limit;
    state.counters["part"] = best / (limit * SortSeconds());
    state.counters["ok"] = best <= limit * SortSeconds();
}

/// How much longer something takes on the largest map, 30 by 30 tiles, than on one of 11 by 11.
inline void MeasureGrowth(benchmark::State& state, double limit, double (*secondsOn)(int32_t size))
{
    double growth = 0;
    for (auto _ : state) growth = secondsOn(30) / secondsOn(11);
    state.counters["large/small"] = growth;
    state.counters["limit"] = limit;
    state.counters["ok"] = growth <= limit;
}
