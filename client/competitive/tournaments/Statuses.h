#pragma once

#include "backend/records/TournamentQueues.h"

/// What the popup of a tournament or a queue says of the player's place in it, and what it offers next.

struct StatusLine {
    enum class Tone { Calm, Urgent, Glad };

    std::string text;              // none when it is empty; with a timer it keeps a {0} for the time
    std::optional<DateTime> timer; // until which, or since which
    Tone tone = Tone::Calm;
    bool isCountdown = true;
};

enum class NextStep { None, Join, ConfirmLater, Confirm, GoToGame, View };

struct TournamentStatus {
    StatusLine line;
    NextStep step = NextStep::None;
    bool showsBracket = false;

    /// Only then it matters whether there is a game.
    static bool MayHaveGame(const TournamentViewModel& tournament);
    static TournamentStatus Of(const TournamentViewModel& tournament, DateTime now, bool hasGame);
};

struct QueueStatus {
    StatusLine line;
    NextStep step = NextStep::None;
    std::string leaveKey; // of the top button; empty without one

    static QueueStatus Of(const TournamentMatchmakingQueueViewModel& queue, DateTime now);
};
