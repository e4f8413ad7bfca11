/*
 * Turns a tournament or queue record and the time handed in into the text, timer and next step
 * that a popup shows. Both Of functions are chains of early returns, so the order of the tests is
 * their priority: a tournament that is called off says so even to a player who has finished in it.
 * Nothing is remembered between calls, so a caller has to ask again when the time, the record or
 * the answer about a game changes.
 */
#include "client/competitive/tournaments/Statuses.h"

#include "base/Log.h"
#include "client/competitive/tournaments/Standing.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"

// The two bounds narrow as places are decided. Equal ones name the place as an ordinal; otherwise
// only the worse bound is told, so 5 and 8 give a text with 8. Without both there is no place to
// tell yet, and the text depends on whether the player had confirmed.
static StatusLine LineOfPlace(const TournamentPersonalViewModel& own)
{
    if (!own.BestPlacment || !own.WorstPlacement)
        return {Localization::Get(own.HasConfirmed ? "onlineview.tournament.state.placement.waiting"
                                                   : "onlineview.tournament.state.unseeded")};
    return {.text = own.BestPlacment == own.WorstPlacement
                        ? Localization::Get("onlineview.tournament.state.placement.single",
                                            LocalizationUtils::AddOrdinal(*own.BestPlacment))
                        : Localization::Get("onlineview.tournament.state.placement.multiple", *own.WorstPlacement),
            .tone = StatusLine::Tone::Glad};
}

static StatusLine LineBeforeStart(const TournamentViewModel& tournament, DateTime now)
{
    // The note about the waiting list goes above the line only while the tournament is Published
    // or Starting. Other states that get here show the plain line.
    const bool isReserve = StandingIn(tournament).OnWaitingList &&
                           (tournament.State == TournamentState::Published || tournament.State == TournamentState::Starting);
    const std::string prefix = isReserve ? Localization::Get("onlineview.tournament.state.reserve.waiting") + '\n' : "";
    // An empty optional compares less than any time, so a tournament without a scheduled start
    // falls through to "soon", as does one whose start has passed.
    if (tournament.ScheduledStartTime > now)
        return {prefix + Localization::Get("onlineview.tournament.state.starting.in"), tournament.ScheduledStartTime};
    return {prefix + Localization::Get("onlineview.tournament.state.starting.soon")};
}

static TournamentStatus StatusOfUnconfirmed(const TournamentViewModel& tournament, DateTime now)
{
    const std::optional<DateTime>&ready = tournament.ReadyTime, &start = tournament.ScheduledStartTime;
    // With ready at 18:00 and start at 19:00, 17:30 counts down to 18:00 and offers ConfirmLater,
    // 18:30 counts down to 19:00 and offers Confirm, and 19:05 still offers Confirm but has no
    // timer. A missing ready time fails both tests and also ends at the last line.
    if (ready > now) return {{Localization::Get("onlineview.tournament.state.confirm.in"), ready}, NextStep::ConfirmLater};
    if (ready && now > *ready && start > now)
        return {{Localization::Get("onlineview.tournament.state.confirm.before"), start, StatusLine::Tone::Urgent},
                NextStep::Confirm};
    return {{Localization::Get("onlineview.tournament.state.confirm"), {}, StatusLine::Tone::Urgent}, NextStep::Confirm};
}

bool TournamentStatus::MayHaveGame(const TournamentViewModel& tournament)
{
    const TournamentPersonalViewModel own = StandingIn(tournament);
    return tournament.State == TournamentState::Running && own.HasSignedUp && own.HasConfirmed && !own.PariticipationComplete &&
           !own.WaitingForNextMatch && !own.OnWaitingList;
}

TournamentStatus TournamentStatus::Of(const TournamentViewModel& tournament, DateTime now, bool hasGame)
{
    const TournamentPersonalViewModel own = StandingIn(tournament);
    const std::optional<DateTime>& start = tournament.ScheduledStartTime;
    if (IsCalledOff(tournament.State)) return {{Localization::Get("onlineview.tournament.state.cancelled")}};
    if (own.PariticipationComplete) return {LineOfPlace(own)};
    // Without a start the text is empty, which means no line, but the step to join is still
    // offered.
    if (!own.HasSignedUp)
        return {{start ? Localization::Get("onlineview.tournament.state.starting.in") : "", start}, NextStep::Join};
    if (!own.HasConfirmed) return StatusOfUnconfirmed(tournament, now);
    if (tournament.State != TournamentState::Running) return {LineBeforeStart(tournament, now)};
    // The record is tested again, so a true hasGame counts for nothing if the player is waiting,
    // on the reserve list or not confirmed.
    if (MayHaveGame(tournament) && hasGame)
        return {{Localization::Get("onlineview.tournament.state.ongoing")}, NextStep::GoToGame, true};
    // Someone who waits for the next match has already played, so that flag outweighs the waiting
    // list.
    const bool hasNoSeat = own.OnWaitingList && !own.WaitingForNextMatch;
    return {{Localization::Get(hasNoSeat ? "onlineview.tournament.state.reserve.nospot" : "onlineview.tournament.state.waiting")},
            NextStep::None,
            true};
}

/// The record may be from before it has opened or closed.
static QueueStatus StatusOfFree(const TournamentMatchmakingQueueViewModel& queue, DateTime now)
{
    const std::optional<DateTime>&opens = queue.OpensAt, &closes = queue.ClosesAt;
    if (opens && now < *opens) return {{Localization::Get("onlineview.tournament.state.starting.in"), opens}};
    // The times correct a stale IsOpen. With opening at 18:00, closing at 20:00 and IsOpen false,
    // 18:00 already counts as open; from 20:00 on it is closed, whatever IsOpen says.
    const bool isOpen = (queue.IsOpen || opens) && !(closes && now >= *closes);
    if (!isOpen) return {{Localization::Get("onlineview.tournaments.upcoming")}};
    return {{Localization::Get("onlineview.tournament.matchmaking.state.idle")}, NextStep::Join};
}

QueueStatus QueueStatus::Of(const TournamentMatchmakingQueueViewModel& queue, DateTime now)
{
    using enum TournamentMatchmakingOfferState;
    using Tone = StatusLine::Tone;
    // The second argument is itself "{0}", so formatting leaves a fresh placeholder for the timer:
    // "Waiting" becomes "Waiting", a line break and a bold {0}.
    const auto overTime = [](const std::string& text) { return Format("{0}\n<b>{1}</b>", text, "{0}"); };
    // Queueing is tested before the offer and hides one that is still in the record. The timer
    // starts from the time of joining, so it is marked as no countdown.
    if (const std::optional<DateTime> since = QueueingSince(queue))
        return {{overTime(Localization::Get("onlineview.tournament.matchmaking.state.queing")), since, Tone::Calm, false},
                NextStep::None,
                "buttons.leave"};
    const TournamentMatchmakingOffer* const offer = OfferOf(queue);
    // An offer that is over counts as none, which lets the player join the queue again.
    if (!offer || offer->State == Completed || offer->State == Failed) return StatusOfFree(queue, now);
    const std::string waiting =
        overTime(Localization::Get("onlineview.tournament.matchmaking.state.waiting", offer->NumberAccepted, offer->TotalSlots));
    if (offer->State == Open) return {{waiting, offer->Deadline, Tone::Urgent}, NextStep::Confirm, "buttons.decline"};
    if (offer->State == HasAccepted) return {{waiting, offer->Deadline}};
    if (offer->State == Playing)
        return {{Localization::Get("onlineview.tournament.matchmaking.state.running"), {}, Tone::Glad},
                offer->TournamentId ? NextStep::View : NextStep::None};
    // Reached by an offer state without a branch above; the result has no text, no step and no
    // leave button.
    Log::Info("TournamentMatchmakingInfoPopup - State fell through: {0}", offer->State);
    return {};
}
