/*
 * Sorts tournaments and matchmaking queues into the sections of a screen, judged by the player's
 * own part in them and by the time given. Of makes one section per place, lets the two PlaceOf
 * overloads choose an index for each entry, and then drops the unlisted place and the empty
 * sections. Queues keep the order in which they came, while tournaments are sorted first.
 */
#include "client/competitive/tournaments/TournamentSections.h"

#include "base/Log.h"
#include "client/competitive/tournaments/Standing.h"

namespace {

// The values are indices into the list that Of builds, so both must keep the same order, with
// UNLISTED last.
enum SectionPlace { ONGOING, JOINED, AVAILABLE, UPCOMING, ENDED, UNLISTED };

SectionPlace PlaceOf(const TournamentViewModel& tournament, DateTime now)
{
    using enum TournamentState;
    const TournamentPersonalViewModel own = StandingIn(tournament);
    // A tournament that is over is listed only for a player whose participation is complete.
    if (tournament.State == Concluded || tournament.State == Completed || tournament.State == Cancelled)
        return own.PariticipationComplete ? ENDED : UNLISTED;
    if (tournament.State == Running) return own.HasConfirmed ? ONGOING : UNLISTED;
    if (own.HasSignedUp) return JOINED;
    // Without a scheduled start, now stands in for it, and now < now is false, so such a
    // tournament stays available.
    return tournament.ScheduledStartTime.value_or(now) < now ? UNLISTED : AVAILABLE;
}

SectionPlace PlaceOf(const TournamentMatchmakingQueueViewModel& queue)
{
    using enum TournamentMatchmakingOfferState;
    if (queue.OwnParticipation && queue.OwnParticipation->Queueing) return JOINED;
    if (!OfferOf(queue)) return queue.IsOpen ? AVAILABLE : UPCOMING;
    switch (OfferOf(queue)->State) {
    case Open:
    case HasAccepted:
        return JOINED;
    case Playing:
        return ONGOING;
    case Completed:
    case Failed:
        return AVAILABLE;
    default:
        return UNLISTED;
    }
}

} // namespace

std::vector<TournamentSection> TournamentSection::Of(std::vector<SharedTournament> tournaments,
                                                     const std::vector<SharedQueue>& queues, DateTime now)
{
    if (tournaments.empty()) return {};
    std::vector<TournamentSection> sections = {{"onlineview.tournaments.ongoing"},   {"onlineview.tournaments.joined"},
                                               {"onlineview.tournaments.available"}, {"onlineview.tournaments.upcoming"},
                                               {"onlineview.tournaments.ended"},     {}};
    for (const SharedQueue& queue : queues) sections[PlaceOf(*queue)].queues.push_back(queue);
    // False sorts before true, so official tournaments lead; within each group the earlier start
    // comes first, or the creation date where no start is set.
    std::ranges::stable_sort(tournaments, {}, [](const SharedTournament& one) {
        return std::pair(!one->OfficialTournament, one->ScheduledStartTime.value_or(one->DateCreated));
    });
    for (const SharedTournament& tournament : tournaments)
        if (std::ranges::any_of(queues, [&](const SharedQueue& queue) { return TournamentOf(*queue) == tournament->Id; }))
            Log::Verbose("Excluding tournament {0} since it was created by a matchmaking queue", tournament->Id);
        else
            sections[PlaceOf(*tournament, now)].tournaments.push_back(tournament);
    // This must come before the erasing, which shifts the places and would leave another section
    // at the end.
    sections.pop_back();
    std::erase_if(sections, [](const TournamentSection& one) { return one.queues.empty() && one.tournaments.empty(); });
    return sections;
}
