/*
 * Measures a whole match between computer players twice: with their thinking, and with only the
 * carrying out of their commands. Play returns the commands of the finished match and the seconds
 * spent on choosing them. PlayMatch runs these commands once more to count actions, and
 * ReplayMatch feeds them to a new runner in every round. Each run starts from a copy, so the match
 * from Create stays at its beginning.
 */
#include "logic/data/RulesFolder.h"
#include "tests/bench/Yardstick.h"
#include "tools/match/play/MatchRunner.h"
#include "tools/match/play/NewMatch.h"

// A whole match with the real rules, as the program `match` plays it: computer players think on the game's main thread, and whoever
// balances the rules plays thousands.

namespace {

GameState Create()
{
    // Static, because the provider still points to it after this function has returned.
    static RulesFolder rules("assets/rules");
    QuennoriaDataManager::provider = &rules;
    return NewMatch{.players = 4, .size = 20, .turnLimit = 30}.Create();
}

struct Played {
    std::vector<std::shared_ptr<CommandBase>> commands;
    double choosing = 0; // seconds
};

Played Play(GameState match)
{
    MatchRunner runner(match);
    Played played;
    while (match.CurrentState != GameState::State::Ended) {
        std::shared_ptr<CommandBase> command;
        played.choosing += MeasureSeconds([&] { command = runner.ChooseCommand(); });
        runner.Run(command);
    }
    played.commands = std::move(match.CommandStack);
    return played;
}

class CountingManager : public ActionManager {
public:
    using ActionManager::ActionManager;
    void Update() override
    {
        // Must look before the base class works on the stack; an Update that finds it empty adds
        // 0.
        actions += !GameState().ActionStack.empty();
        ActionManager::Update();
    }
    int32_t actions = 0;
};

} // namespace

static void PlayMatch(benchmark::State& state)
{
    const GameState match = Create();
    Played played;
    MeasureInSorts(state, 30, [&] { played = Play(match.Copy()); });

    // Counted outside the measured part, so that the counting costs no measured time.
    GameState counted = match.Copy();
    CountingManager manager(counted);
    manager.ExecuteCommands(played.commands);
    state.counters["commands"] = static_cast<double>(played.commands.size());
    state.counters["actions"] = manager.actions;
    // Both numbers come from the last round alone: 0.2 seconds for 400 commands are 500 µs.
    state.counters["µs/choice"] = played.choosing * 1e6 / static_cast<double>(played.commands.size());
}
BENCHMARK(PlayMatch)->Unit(benchmark::kMillisecond);

/// The same match without the thinking.
static void ReplayMatch(benchmark::State& state)
{
    const GameState match = Create();
    const Played played = Play(match.Copy());
    MeasureInSorts(state, 10, [&] {
        GameState again = match.Copy();
        MatchRunner runner(again);
        for (const std::shared_ptr<CommandBase>& command : played.commands) runner.Run(command);
    });
}
BENCHMARK(ReplayMatch)->Unit(benchmark::kMillisecond);
