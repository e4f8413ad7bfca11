#include "logic/mapgen/MapGenerator.h"
#include "logic/match/GameStateUtils.h"
#include "tests/bench/Yardstick.h"
#include "tests/support/TestMatch.h"

/// A person waits for this before every new match. This is the dearest one: a large map full of players, on which hardly any world
/// is fair enough to end the search.
static void MakeLargestWorld(benchmark::State& state)
{
    constexpr uint16_t SIZE = 30;
    TestMatch match({"w"});
    match.PlayerStates.clear();
    for (uint8_t id = 1; id <= 16; ++id) match.AddPlayer(id);
    GameStateUtils::AddNaturePlayer(match);
    match.Map = MapData(SIZE, SIZE);
    MeasureInSorts(state, 15, [&] {
        SubtractiveRandom seeds(1);
        MapGenerator(&seeds).Generate(match, MapGeneratorSettings::CreateFromPreset(MapPreset::Pangea));
    });
}
BENCHMARK(MakeLargestWorld)->Unit(benchmark::kMillisecond);
