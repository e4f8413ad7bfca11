// The wait between two turns of a large match: choosing, pumping and saving, without the map.

#include <gmock/gmock.h>

#include "logic/turns/EndTurnCommand.h"
#include "tests/bench/Yardstick.h"
#include "tests/support/GameTest.h"

namespace round_bench {

class LargeRound : GameTest {
public:
    struct Times {
        double whole = 0, longestFrame = 0;
    };

    // Opens the match anew, then plays from the end of player 1's turn until that player's next
    // one. Opening is not in the times, nor is work on other threads, since MeasureSeconds reads
    // the clock of this thread.
    Times Play()
    {
        OpenMatch({"1", "--size", "30", "--players", "16", "--mode", "sandbox", "--turns", "100", "--turn", "40"});
        RemoveMap();
        GameManager::debugShouldSkipReactions = true;
        Run();
        // Sending goes into whole only; longestFrame starts at 0. With 5 ms for sending and frames
        // of 4, 9 and 6 ms, whole is 24 and longestFrame 9.
        Times times{MeasureSeconds([] { Session().SendCommand(std::make_shared<EndTurnCommand>(1)); })};
        while (Match().CurrentPlayer() != 1) {
            const double frame = MeasureSeconds([this] { Run(1.0 / 60); });
            times = {times.whole + frame, std::max(times.longestFrame, frame)};
        }
        return times;
    }

private:
    void TestBody() override {}
};

void RoundOfFifteenComputerPlayers(benchmark::State& state)
{
    constexpr double LIMIT = 20, FRAME_LIMIT = 3;
    LargeRound round;
    LargeRound::Times best{1e9, 1e9};
    for (auto _ : state) {
        const LargeRound::Times times = round.Play();
        // Each minimum is taken for itself, so the two may come from different rounds.
        best = {std::min(best.whole, times.whole), std::min(best.longestFrame, times.longestFrame)};
    }
    state.counters["sorts"] = best.whole / SortSeconds();
    state.counters["limit"] = LIMIT;
    state.counters["frame"] = best.longestFrame / SortSeconds();
    state.counters["frame limit"] = FRAME_LIMIT;
    // Both limits must hold: a quick round with one long frame still fails.
    state.counters["ok"] = best.whole <= LIMIT * SortSeconds() && best.longestFrame <= FRAME_LIMIT * SortSeconds();
}
BENCHMARK(RoundOfFifteenComputerPlayers)->Iterations(3);

} // namespace round_bench
