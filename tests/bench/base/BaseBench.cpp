#include "base/Description.h"
#include "base/Log.h"
#include "tests/bench/Yardstick.h"

// What the rules do all the time must stay cheap. Every limit is about three times what it took when it was written.

/// Bots sort the tiles around a place before nearly every command.
static void SortSmallAreas(benchmark::State& state)
{
    std::vector<uint32_t> items(25);
    std::vector<float> keys(25);
    MeasureInSorts(state, 0.5, [&] {
        for (int area = 0; area < 10'000; ++area) {
            for (uint32_t i = 0; i < items.size(); ++i) keys[i] = static_cast<float>((items[i] = i) * 7 % 13);
            SortByKeys(std::span(keys), std::span(items));
            benchmark::DoNotOptimize(items.data());
        }
    });
}
BENCHMARK(SortSmallAreas)->Unit(benchmark::kMicrosecond);

static void WriteTexts(benchmark::State& state)
{
    MeasureInSorts(state, 1, [] {
        for (int i = 0; i < 10'000; ++i) benchmark::DoNotOptimize(Format("{0} (PlayerId: {1}, at {2:F1})", "Move", i, i * 0.5));
    });
}
BENCHMARK(WriteTexts)->Unit(benchmark::kMicrosecond);

/// Commands and actions speak of themselves all the time, and mostly nobody listens closely enough.
static void LogToNobody(benchmark::State& state)
{
    ConsoleLogger logger(Logger::LoggingLevel::Warning);
    Log::AddLogger(logger);
    MeasureInSorts(state, 0.03, [] {
        for (int i = 0; i < 10'000; ++i) Log::Verbose("{0} (PlayerId: {1}, at {2:F1})", "Move", i, i * 0.5);
    });
    Log::RemoveLogger(logger);
}
BENCHMARK(LogToNobody)->Unit(benchmark::kMicrosecond);

namespace {
struct Piece {
    uint16_t health = 10;
    int32_t x = 1, y = 2;
    std::string name = "Warrior";
    std::vector<uint16_t> effects{1, 2, 3};
    std::optional<DateTime> made;

    FIELDS_OF(Piece, health, x, y, name, effects, made)
};
} // namespace

/// Replays are checked by comparing whole matches, field by field.
static void CompareRecords(benchmark::State& state)
{
    const std::vector<Piece> pieces(10'000), others = pieces;
    MeasureInSorts(state, 0.4, [&] { benchmark::DoNotOptimize(AreEqual(Describe<std::vector<Piece>>(), &pieces, &others)); });
}
BENCHMARK(CompareRecords)->Unit(benchmark::kMicrosecond);
