#pragma once

#include "backend/records/Games.h"

struct GameStateSummary;

/// The time of whoever has the move in an online match, and what the clock offers because of it.
struct TurnTime {
    enum class Offer {
        None,         // nobody has the move
        Remind,       // another player is past the half
        TimeLeft,     // of another player
        OwnTimeLimit, // one's own
        Resign,       // one's own has run out
        SkipOrKick,   // another player's has run out
        Kick,         // the same before the match has started
    };

    std::optional<DateTime> start;
    TimeSpan limit;
    std::optional<DateTime> deadline, halfTime;

    /// The participant may be null.
    static TurnTime Of(const GameSummaryViewModel& summary, const ParticipatorViewModel* participant);
    /// Where turns are skipped by themselves, nobody's time runs out here.
    static Offer OfferOf(const GameSummaryViewModel& summary, const GameStateSummary& state, DateTime now);
};
