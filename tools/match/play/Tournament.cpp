/*
 * Lets the same entrants play match after match and adds up how they fare. PlayMatch creates a
 * match from its seed, gives out the seats, plays to the end while watching for unspent stars, and
 * leaves the outcome to Note, which books it by entrant and not by seat. ToString divides the sums
 * by the number of matches, so Play comes first.
 */
#include "tools/match/play/Tournament.h"

#include "tools/match/play/BotsRunner.h"

static constexpr int32_t MANY_STARS = 100;

Tournament::Tournament(NewMatch options, std::vector<BotDifficulty> difficulties) : options(options)
{
    // Each list of wins has a place for the entrant itself, too, which stays 0, so that both
    // indexes mean the same.
    for (const BotDifficulty difficulty : difficulties)
        entrants.push_back({.difficulty = difficulty, .wins = std::vector<int32_t>(difficulties.size())});
    // The list of difficulties decides how many play, whatever the options said.
    this->options.players = static_cast<int32_t>(entrants.size());
}

void Tournament::Play(int32_t count)
{
    // From seed 7, three matches have the seeds 7, 8 and 9. Another call starts at 7 again, while
    // the seats go on from where they were.
    for (int32_t i = 0; i < count; ++i) PlayMatch(options.seed + i);
}

void Tournament::PlayMatch(int32_t seed)
{
    NewMatch next = options;
    next.seed = seed;
    GameState match = next.Create();
    if (match.PlayerCount() != options.players)
        throw std::runtime_error(Format("{0} players can't play this match", options.players));
    std::vector<size_t> seats; // the entrant on each
    for (size_t i = 0; i < entrants.size(); ++i) {
        // With three entrants, the second match (matches is 1) seats entrants 1, 2, 0.
        seats.push_back((i + static_cast<size_t>(matches)) % entrants.size());
        match.PlayerStates[i].AutoPlay = true;
        match.PlayerStates[i].handicap = GameSettings::HandicapFromDifficulty(entrants[seats[i]].difficulty);
    }
    // By seat and for this match only, so no streak reaches into the next one.
    std::vector<int32_t> hoards(entrants.size());
    BotsRunner runner(match);
    while (match.CurrentState != GameState::State::Ended) {
        const auto command = runner.ChooseCommand();
        const auto index = static_cast<size_t>(match.CurrentPlayerIndex);
        if (command->GetCommandType() == CommandType::EndTurn && index < entrants.size()) {
            // Looked at before the command runs, while the stars are still those left over. 101
            // stars lengthen the streak, 100 end it.
            hoards[index] = match.PlayerStates[index].currency > MANY_STARS ? hoards[index] + 1 : 0;
            Entrant& entrant = entrants[seats[index]];
            // A streak that only equals the record changes nothing, so the seed is that of the
            // first match to reach it.
            if (hoards[index] > entrant.longestHoard) entrant.longestHoard = hoards[index], entrant.hoardSeed = seed;
        }
        runner.Run(command);
    }
    Note(match, seats);
    // The next match's seats depend on this number, so it must change only after the match.
    ++matches;
}

void Tournament::Note(const GameState& match, const std::vector<size_t>& seats)
{
    for (size_t i = 0; i < seats.size(); ++i) {
        const PlayerState& player = match.PlayerStates[i];
        Entrant& entrant = entrants[seats[i]];
        entrant.score += player.score;
        entrant.cities += player.cities;
        entrant.technologies += static_cast<int64_t>(player.availableTech.size());
    }
    const GameState::Ranking ranking = match.GetPlayersSortedByRank(); // nature comes last
    // Goes through each pair once, the better rank first: four players give six wins.
    for (size_t better = 0; better < seats.size(); ++better)
        for (size_t worse = better + 1; worse < seats.size(); ++worse) {
            // From rank to place in the match, and from there to the entrant who sat on it.
            const auto entrantOf = [&](size_t rank) { return seats[match.IndexOfPlayer(*ranking[rank])]; };
            ++entrants[entrantOf(better)].wins[entrantOf(worse)];
        }
}

std::string Tournament::ToString() const
{
    // The number tells entrants of the same difficulty apart.
    const auto name = [&](size_t i) { return Format("{0} ({1})", entrants[i].difficulty, i + 1); };
    const auto mean = [&](int64_t sum) { return static_cast<double>(sum) / matches; };
    std::string text = Format("{0} matches\n", matches);
    for (size_t i = 0; i < entrants.size(); ++i) {
        const Entrant& entrant = entrants[i];
        text += Format("{0,-12} score {1:F0}, cities {2:F1}, technologies {3:F1}", name(i), mean(entrant.score),
                       mean(entrant.cities), mean(entrant.technologies));
        if (entrant.longestHoard > 0)
            text += Format(", up to {0} turns with more than {1} stars (seed {2})", entrant.longestHoard, MANY_STARS,
                           entrant.hoardSeed);
        text += "\n";
    }
    for (size_t a = 0; a < entrants.size(); ++a)
        for (size_t b = a + 1; b < entrants.size(); ++b)
            text += Format("{0} ahead of {1}: {2}, behind: {3}\n", name(a), name(b), entrants[a].wins[b], entrants[b].wins[a]);
    return text;
}
