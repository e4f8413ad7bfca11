/*
 * Runs matches between computer players from the command line and prints results that can be
 * compared between runs. main picks the way from the options: replaying a file, a tournament, a
 * balance report or a single match. Replay and PlayNew both drive a Program, which owns the state
 * and the runner that changes it, and prints a digest when the turn changes. Options are taken out
 * of Arguments one by one, so Finish has to come after the last of them, and it comes before the
 * work.
 */
#include "base/AssetFolder.h"
#include "logic/data/RulesFolder.h"
#include "logic/model/bytes/StateDigest.h"
#include "tools/match/play/Arguments.h"
#include "tools/match/play/BalanceReport.h"
#include "tools/match/play/MatchFile.h"
#include "tools/match/play/MatchRunner.h"
#include "tools/match/play/NewMatch.h"
#include "tools/match/play/Tournament.h"

#include <iostream>

// Plays a match between computer players, without a screen, and tells what became of it.

namespace {

constexpr std::string_view USAGE = R"(match [options]
match --replay FILE [--shadow]
match --matches N [--difficulty NAME,NAME,...] [options]
match --matches N --report [--jobs J] [--difficulty NAME] [--seed N]

Plays a match between computer players, from the first turn to the winner, and prints a digest of it for every turn. Whoever has
changed a rule compares the output of two runs: where it is the same, so are the matches, on every machine.

--save FILE        writes the match with all its commands
--replay FILE      plays the commands of such a match once more, without asking any computer player
--shadow           runs every command also on a copy that was written and read before, and compares the two
--verbose          tells on the error output what the computer players had to choose from
--matches N        plays so many matches, seeds counting up, and compares the players
--difficulty NAME  theirs: one of easy, normal, hard, crazy and frozen for each, with commas between them (all hard)
--report           plays all kinds of matches and says whether the rules are fair (docs/balance.md)
--jobs J           so many of them at once (1)
)";

void PrintStart(const GameState& match)
{
    const GameSettings& settings = match.Settings;
    std::cout << Format("{0} on {1} {2} x {2}, version {3}, seed {4}", settings.baseGameMode, settings.mapPreset, match.Map.width,
                        match.Version, match.Seed);
    if (settings.rules.TurnLimit > 0) std::cout << ", " << settings.rules.TurnLimit << " turns";
    for (const PlayerState& player : match.PlayerStates)
        if (player.Id != PlayerState::NATURE_PLAYER_ID) std::cout << Format(", {0} {1}", player.Id, player.tribe);
    std::cout << std::endl;
}

void PrintEnd(const GameState& match)
{
    for (const PlayerState& player : match.PlayerStates)
        if (player.Id != PlayerState::NATURE_PLAYER_ID)
            std::cout << Format("player {0} {1}: {2}\n", player.Id, player.tribe, player.score);
    // Stays null when there is no winner, and then that line is left out.
    const PlayerState* winner = nullptr;
    match.TryGetWinner(winner);
    if (winner) std::cout << Format("winner {0}\n", winner->Id);
}

// The runner works on the match member itself. match is declared first, so it exists before the
// runner is made and outlives it.
class Program {
public:
    Program(GameState match, bool shadow) : match(std::move(match))
    {
        // The parameter of the same name has been moved from by now, hence this->match.
        if (shadow)
            runner = std::make_unique<ShadowedRunner>(this->match);
        else
            runner = std::make_unique<MatchRunner>(this->match);
        PrintStart(this->match);
    }

    void Play()
    {
        while (match.CurrentState != GameState::State::Ended) Run(runner->ChooseCommand());
    }
    void Run(const std::shared_ptr<CommandBase>& command)
    {
        // Noted before the command, since only a command that changes the turn prints a line:
        // going from 3 to 4 prints turn 4 with the digest of the state right then. An ending that
        // leaves the turn number alone prints none.
        const uint32_t turn = match.CurrentTurn;
        runner->Run(command);
        // Flushed, so that the turns so far are out even if a later command fails.
        if (match.CurrentTurn != turn)
            std::cout << Format("turn {0}  {1:x16}\n", match.CurrentTurn, StateDigest(match)) << std::flush;
    }

    GameState match;

private:
    std::unique_ptr<MatchRunner> runner;
};

void Replay(const std::string& path, bool shadow)
{
    GameState match = ReadMatch(path);
    // Taken out first, because running the commands fills the stack again.
    const auto commands = std::exchange(match.CommandStack, {});
    Program program(std::move(match), shadow);
    for (const auto& command : commands) program.Run(command);
    PrintEnd(program.match);
}

void PlayNew(const NewMatch& options, const std::optional<std::string>& path, bool shadow)
{
    Program program(options.Create(), shadow);
    // The state before the first command. save only adds the commands played since, so that Replay
    // can begin at the same point.
    GameState saved = program.match.Copy();
    const auto save = [&] {
        saved.CommandStack = program.match.CommandStack;
        if (path) WriteMatch(*path, saved);
    };
    try {
        program.Play();
    } catch (...) {
        save(); // up to where it went wrong
        throw;
    }
    save();
    PrintEnd(program.match);
}

void Compare(const NewMatch& options, std::vector<BotDifficulty> difficulties, int32_t matches)
{
    // Without names there is one Hard for each of options.players, and that number has to pass the
    // same check of 2 to 16.
    if (difficulties.empty()) difficulties.assign(static_cast<size_t>(options.players), BotDifficulty::Hard);
    if (difficulties.size() < 2 || difficulties.size() > 16) throw Arguments::Error("--difficulty names 2 to 16 players");
    Tournament tournament(options, difficulties);
    tournament.Play(matches);
    std::cout << tournament.ToString();
}

} // namespace

int main(int count, char** values)
{
    ConsoleLogger logger(Logger::LoggingLevel::Error);
    Log::AddLogger(logger);
    using enum BotDifficulty;
    // The provider is a plain pointer to this local object, which lives until main returns. It has
    // to be set before a match is made or read.
    RulesFolder rules(AssetFolder() / "rules");
    QuennoriaDataManager::provider = &rules;
    Arguments arguments(count, values);
    try {
        if (arguments.Take("--help")) {
            std::cout << USAGE << "\n" << NewMatch::USAGE;
            return 0;
        }
        const bool shadow = arguments.Take("--shadow");
        if (arguments.Take("--verbose")) logger.LogLevel = Logger::LoggingLevel::Verbose;
        // Looked for first, so a --matches beside it is left over and Finish refuses it.
        if (const auto path = arguments.TakeText("--replay")) {
            arguments.Finish();
            Replay(*path, shadow);
        } else if (const auto matches = arguments.TakeNumber("--matches", 1, 100'000)) {
            // Taken for both uses below: a report goes by the first name alone, a tournament by
            // all of them.
            const auto difficulties = arguments.TakeNames<BotDifficulty>("--difficulty", {Easy, Normal, Hard, Crazy, Frozen});
            if (arguments.Take("--report")) {
                BalanceReport::Wish wish{.matches = *matches};
                wish.seed = arguments.TakeNumber("--seed", 0, 1'000'000'000).value_or(wish.seed);
                wish.jobs = arguments.TakeNumber("--jobs", 1, 1000).value_or(wish.jobs);
                if (!difficulties.empty()) wish.difficulty = difficulties.front();
                arguments.Finish();
                std::cout << BalanceReport::Play(wish).ToString();
                return 0;
            }
            const NewMatch options = NewMatch::TakeFrom(arguments);
            arguments.Finish();
            Compare(options, difficulties, *matches);
        } else {
            const auto saved = arguments.TakeText("--save");
            const NewMatch options = NewMatch::TakeFrom(arguments);
            arguments.Finish();
            PlayNew(options, saved, shadow);
        }
        return 0;
    } catch (const Arguments::Error& error) {
        // Wrong words bring the usage text along with the message, other failures the message
        // alone; both end in 1.
        std::cerr << error.what() << "\n\n" << USAGE << "\n" << NewMatch::USAGE;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
    }
    return 1;
}
