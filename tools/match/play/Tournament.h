#pragma once

#include "tools/match/play/NewMatch.h"

/// Many matches between the same computer players, who move on by one seat from match to match: who is how good?
class Tournament {
public:
    /// The settings of the first match; the seeds count up from there.
    Tournament(NewMatch options, std::vector<BotDifficulty> difficulties);

    void Play(int32_t matches);
    std::string ToString() const;

private:
    struct Entrant {
        BotDifficulty difficulty;
        int64_t score = 0; // over all matches, like all that follows
        int64_t cities = 0;
        int64_t technologies = 0;
        int32_t longestHoard = 0;  // the most turns in a row that ended with unspent stars
        int32_t hoardSeed = 0;     // of that match
        std::vector<int32_t> wins; // how often it ended ahead of each of the others
    };

    void PlayMatch(int32_t seed);
    void Note(const GameState& match, const std::vector<size_t>& seats);

    NewMatch options;
    std::vector<Entrant> entrants;
    int32_t matches = 0;
};
