#pragma once

#include "tools/match/play/MatchStory.h"

/// Plays many matches and says whether the rules are fair: does every tribe win its share, does no road always win, is everything of
/// use? docs/balance.md tells how to work with it.
///
///     std::cout << BalanceReport::Play({.matches = 320, .jobs = 8}).ToString();
class BalanceReport {
public:
    struct Wish {
        int32_t matches = 320; // of four ordinary players; five eighths as many of other kinds come on top
        int32_t seed = 1;
        BotDifficulty difficulty = BotDifficulty::Hard;
        int32_t jobs = 1; // processes
    };

    static BalanceReport Play(const Wish& wish);
    explicit BalanceReport(std::vector<MatchStory> stories) : stories(std::move(stories)) {}

    std::string ToString() const;

private:
    std::vector<MatchStory> stories;
};
