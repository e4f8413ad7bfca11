#include "logic/ai/AI.h"
#include "tests/bench/Yardstick.h"
#include "tests/support/TestMatch.h"

/// Two armies and their cities on 11 by 11 tiles, in the corner of a map that is otherwise unknown.
static TestMatch MakeWar(int32_t size)
{
    constexpr int32_t KNOWN = 11;
    std::vector<std::string> rows(static_cast<size_t>(size));
    for (int32_t y = 0; y < size; ++y)
        for (int32_t x = 0; x < size; ++x) {
            const std::string owner = y < 4 ? "1" : y > 6 ? "2" : "";
            const bool isCity = x % 4 == 1 && (y == 1 || y == 9), hasUnit = x % 2 == 0 && (y == 3 || y == 7);
            std::string word = (x * y % 5 == 3 ? "t" : "f") + (x < KNOWN && y < KNOWN ? owner : "");
            if (x < KNOWN && y < KNOWN) word += isCity ? "/city" : hasUnit ? "+warrior" : "";
            rows[size - 1 - y] += word + " ";
        }
    TestMatch match(rows);
    match.CurrentTurn = 5;
    for (TileData& tile : match.Map.tiles)
        for (const PlayerState& player : match.PlayerStates)
            tile.SetExplored(player.Id, tile.coordinates.x < KNOWN && tile.coordinates.y < KNOWN);
    return match;
}

/// One move of a unit, and one decision of the empire when all units are done.
static double SecondsToThink(int32_t size)
{
    TestMatch match = MakeWar(size);
    double best = 1e9;
    for (int32_t i = 0; i < 50; ++i)
        best = std::min(best, MeasureSeconds([&] {
                            for (const bool isTired : {false, true}) {
                                for (TileData& tile : match.Map.tiles)
                                    if (tile.unit) tile.unit->moved = tile.unit->attacked = isTired;
                                benchmark::DoNotOptimize(AI::GetMove(match, match.Player(1)));
                            }
                        }));
    return best;
}

/// Computer players think before every single command. No rating may walk over the map: what nobody knows costs next to nothing.
static void ThinkInACorner(benchmark::State& state) { MeasureGrowth(state, 2, &SecondsToThink); }
BENCHMARK(ThinkInACorner)->Unit(benchmark::kMillisecond);
