/*
 * Works out when the current turn began, when it is half over and when it ends, and what the clock
 * offers at a given moment. OfferOf finds the participator of the current player, has Of compute
 * the times, and then decides by the deadline and by whose move it is.
 */
#include "client/multiplayer/matches/rows/TurnTime.h"

#include "client/multiplayer/matches/rows/Participants.h"
#include "client/online/lists/GameSummaryUtils.h"
#include "logic/model/GameStateSummary.h"

TurnTime TurnTime::Of(const GameSummaryViewModel& summary, const ParticipatorViewModel* participant)
{
    const std::optional<DateTime> lastEnd = summary.DateLastEndTurn ? summary.DateLastEndTurn : summary.DateCreated;
    const std::optional<DateTime> ownStart = participant ? participant->DateLastStartTurn : std::nullopt;
    TurnTime time{ownStart ? ownStart : lastEnd, TimeSpan::FromMinutes(summary.TimeLimit), {}, {}};
    // Computed on call, since the limit may be replaced before the half is taken.
    const auto half = [&] { return TimeSpan(time.limit.Ticks() / 2); };

    if (participant && participant->DateCurrentTurnDeadline) {
        time.deadline = participant->DateCurrentTurnDeadline;
        // A start at 10:00 and a deadline at 16:00 make the limit 6 hours and the half time 13:00,
        // whatever TimeLimit says.
        if (ownStart) time.limit = *time.deadline - *ownStart;
        time.halfTime = *time.deadline - half();
        return time;
    }
    if (time.start) time.deadline = *time.start + time.limit;
    if (participant && lastEnd) time.halfTime = *lastEnd + half();
    return time;
}

TurnTime::Offer TurnTime::OfferOf(const GameSummaryViewModel& summary, const GameStateSummary& state, DateTime now)
{
    const PlayerSummaries players = GameSummaryUtils::GetPlayerSummaries(state);
    if (!players.Current) return Offer::None;
    const TurnTime time = Of(summary, GetParticipatorFromUserId(summary.Participators, players.Current->QuennoriaId));
    const bool isUp = time.deadline && now >= *time.deadline;
    // Whoever is out gets no action against the others, even after the deadline.
    if (IsOut(summary, players.Local)) return Offer::TimeLeft;

    // With automatic skipping, a passed deadline leads neither to Resign nor to a kick, but it
    // still rules out Remind.
    if (!isUp || state.IsAutoSkipEnabled) {
        if (players.IsLocalPlayerCurrent()) return Offer::OwnTimeLimit;
        return !isUp && time.halfTime && now >= *time.halfTime ? Offer::Remind : Offer::TimeLeft;
    }
    if (players.IsLocalPlayerCurrent()) return Offer::Resign;
    return summary.State == GameSessionState::Started ? Offer::SkipOrKick : Offer::Kick;
}
