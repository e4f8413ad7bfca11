#include "logic/data/RulesFolder.h"
#include "tests/bench/Yardstick.h"
#include "tools/match/play/MatchRunner.h"
#include "tools/match/play/NewMatch.h"

/// Turn 30 of sixteen players on 30 by 30 tiles, every single choice. They are made on the game's main thread: nearly all have to
/// take less than half a frame, and none more than two.
static void ThinkInALateMatch(benchmark::State& state)
{
    static RulesFolder rules("assets/rules");
    QuennoriaDataManager::provider = &rules;
    std::vector<double> choices;
    for (auto _ : state) {
        GameState match = NewMatch{.players = 16, .size = 30, .turnLimit = 40}.Create();
        match.Settings.rules = GameRules(GameMode::Sandbox); // nobody wins before the round that is measured
        MatchRunner runner(match);
        while (match.CurrentState != GameState::State::Ended && match.CurrentTurn <= 30) {
            std::shared_ptr<CommandBase> command;
            const double seconds = MeasureSeconds([&] { command = runner.ChooseCommand(); });
            if (match.CurrentTurn == 30) choices.push_back(seconds / SortSeconds());
            runner.Run(command);
        }
    }
    if (choices.empty()) return state.SkipWithError("The match has ended too early");
    Sort(std::span(choices));
    const double usual = choices[choices.size() * 95 / 100];
    state.counters["choices"] = static_cast<double>(choices.size());
    state.counters["sorts"] = usual;
    state.counters["limit"] = 1;
    state.counters["slowest"] = choices.back();
    state.counters["ok"] = usual < 1 && choices.back() < 4;
}
BENCHMARK(ThinkInALateMatch)->Unit(benchmark::kMillisecond)->Iterations(1);
