/*
 * Keeps the times of the turn in the seat of the person on the move. BeginTurn sets start and
 * deadline, EndTurn makes the rest of a live turn the new bank and clears the deadline, and
 * Restart moves both times to now. These three need OnTheMove to be set, and the last two a turn
 * that has begun.
 */
#include "backend/server/matches/TurnClock.h"

#include "logic/match/GameStateUtils.h"

namespace Server::TurnClock {

void BeginTurn(Match& match, const GameState& state, DateTime now)
{
    ParticipatorViewModel& seat = *FindParticipator(match, *match.OnTheMove);
    seat.DateLastStartTurn = now;
    if (match.View.TimeLimit == LIVE)
        seat.DateCurrentTurnDeadline =
            now + *seat.TimeBank + GameStateUtils::GetTotalTimeIncrement(state, *state.TryGetPlayer(seat.UserId));
    else {
        seat.DateCurrentTurnDeadline = now + TimeSpan::FromMinutes(match.View.TimeLimit);
        // With a new turn, RestartMissedTurns may give time again once.
        match.Resumed.reset();
    }
}

void EndTurn(Match& match, DateTime now)
{
    ParticipatorViewModel& seat = *FindParticipator(match, *match.OnTheMove);
    if (match.View.TimeLimit == LIVE) {
        // With a bank of 30 seconds and 20 added, the whole is 50. Ending after 15 leaves 35 as
        // the new bank and consumes none of the old; ending after 40 leaves 10 and consumes 20.
        const TimeSpan whole = *seat.DateCurrentTurnDeadline - *seat.DateLastStartTurn;
        // A late end leaves nothing, and a clock that was set back cannot leave more than the turn
        // had.
        const TimeSpan left = std::clamp(*seat.DateCurrentTurnDeadline - now, TimeSpan(), whole);
        seat.LastConsumedTimeBank = std::max(*seat.TimeBank - left, TimeSpan());
        seat.TimeBank = left;
    }
    seat.DateCurrentTurnDeadline.reset();
    seat.DateLastEndTurn = match.View.DateLastEndTurn = now;
    match.View.ReminderSent.reset();
}

std::optional<DateTime> DeadlineOf(const Match& match)
{
    return match.OnTheMove ? FindParticipator(match, *match.OnTheMove)->DateCurrentTurnDeadline : std::nullopt;
}

std::optional<DateTime> EndOfPatience(const Match& match)
{
    if (!match.View.GameContext || match.View.TimeLimit == LIVE || !DeadlineOf(match)) return std::nullopt;
    // One more time limit after the deadline: with 1440 minutes it is 2880 after the turn's start.
    return *DeadlineOf(match) + TimeSpan::FromMinutes(match.View.TimeLimit);
}

void Restart(Match& match, DateTime now)
{
    ParticipatorViewModel& seat = *FindParticipator(match, *match.OnTheMove);
    // The length comes from the old start, so the deadline is set first.
    seat.DateCurrentTurnDeadline = now + (*seat.DateCurrentTurnDeadline - *seat.DateLastStartTurn);
    seat.DateLastStartTurn = now;
    match.View.ReminderSent.reset();
}

bool IsAhead(const Match& match, DateTime now)
{
    return DeadlineOf(match) && Server::IsAhead(*FindParticipator(match, *match.OnTheMove)->DateLastStartTurn, now);
}

bool IsAwaited(const Match& match, DateTime now)
{
    if (match.View.TimeLimit != LIVE || !match.Resumed || HasPassed(TimeSpan::FromHours(1), *match.Resumed, now)) return false;
    const ParticipatorViewModel* const seat = match.OnTheMove ? FindParticipator(match, *match.OnTheMove) : nullptr;
    // The ten seconds keep a turn from being restarted at every call.
    return seat && seat->DateLastCommand < match.Resumed && now - *seat->DateLastStartTurn >= TimeSpan::FromSeconds(10);
}

void RestartMissedTurns(Service& service, DateTime now)
{
    for (const auto& [id, match] : service.store.matches.InMemory()) {
        const auto deadline = DeadlineOf(match);
        const bool isLive = match.View.TimeLimit == LIVE;
        if (!deadline || (!isLive && (now < *deadline || match.Resumed))) continue;
        Match& missed = service.store.matches.Change(id);
        // A live turn less than ten minutes past its deadline is restarted too, but does not open
        // the hour of IsAwaited.
        if (!isLive || now - *deadline >= TimeSpan::FromMinutes(10)) missed.Resumed = now;
        Restart(missed, now);
    }
}

} // namespace Server::TurnClock
