#include "logic/turns/EndTurnAction.h"
#include "logic/turns/EndTurnCommand.h"
#include "logic/turns/StartTurnAction.h"
#include "tests/bench/Yardstick.h"
#include "tests/support/TestMatch.h"

/// One turn on a map of ice with two players, four cities, four units and sixteen ice banks, whatever its size.
static double SecondsOfATurn(int32_t size)
{
    std::vector<std::string> rows(static_cast<size_t>(size));
    for (size_t row = 0; row < rows.size(); ++row)
        for (int32_t x = 0; x < size; ++x) {
            const std::string owner(1, x < 4 ? '1' : '2');
            if (row < 2 && x < 8)
                rows[row] += "i" + owner + "/icebank ";
            else if (row == 2 && x < 8)
                rows[row] += "i" + owner + (x % 2 == 0 ? "/city " : "+warrior ");
            else
                rows[row] += "i ";
        }
    TestMatch match(rows);
    match.Player(1).AutoPlay = match.Player(2).AutoPlay = false;
    match.CurrentTurn = 5;
    double best = 1e9;
    for (int32_t i = 0; i < 50; ++i) {
        match.ActionStack.clear();
        match.CurrentPlayerIndex = 0;
        best = std::min(best, MeasureSeconds([&] {
                            EndTurnCommand(1).Execute(match);
                            EndTurnAction(1).Execute(match);
                            StartTurnAction(2).Execute(match);
                        }));
    }
    return best;
}

/// Every end of a turn walks over the map, and a server runs thousands. On 30 by 30 tiles, seven times as many as on 11 by 11, it may
/// take ten times as long; a walk inside the walk takes more.
static void EndATurn(benchmark::State& state) { MeasureGrowth(state, 10, &SecondsOfATurn); }
BENCHMARK(EndATurn)->Unit(benchmark::kMillisecond);
