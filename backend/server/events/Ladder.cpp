/*
 * Runs the ladder without storing a calendar: the running and the coming season are computed from
 * the announced entry and the present moment. A season gets a record only when its first climber
 * is enrolled. Matchmaking asks IsAskedFor about a wish, Enter ties the match to the running
 * season, and Count adds the result when the match ends. The lists shown to players all come from
 * RankingOf, which sorts a copy of the climbers.
 */
#include "backend/server/events/Ladder.h"

#include "backend/records/LadderWish.h"
#include "backend/server/accounts/SignIn.h"
#include "backend/server/events/Events.h"

namespace Server::Ladder {

static LadderViewModel SeasonFrom(const LadderEntry& ladder, DateTime start)
{
    std::array<uint8_t, 16> id;
    // The id is the first 16 bytes of the hash of the start. The same start therefore gives the
    // same id on every call and after a restart, while a change to the ladder's first day or
    // length gives new ids and leaves stored seasons under the old ones.
    std::copy_n(SignIn::HashOf(start.ToString()).begin(), id.size(), id.begin());
    return {.Id = Guid(id),
            .Name = ladder.Name,
            .Description = ladder.Description,
            .DateCreated = start.ToString(),
            .StartDate = start,
            .EndDate = start + TimeSpan::FromDays(ladder.Days),
            .LastJoinDate = start + TimeSpan::FromDays(ladder.JoinDays.value_or(ladder.Days))};
}

/// Without participants.
static RecurringLadderViewModel Calendar(Store& store, DateTime now)
{
    const std::optional<LadderEntry>& ladder = Events::Announced(store).Ladder;
    if (!ladder) return {};
    if (now < ladder->First) return {.Upcoming = SeasonFrom(*ladder, ladder->First)};
    // The whole-number division drops the part of a season that has passed. With 30 days and 75
    // days since the first start, 75 / 30 gives 2, so the current season began on day 60 and the
    // next begins on day 90. The length is a divisor and must not be zero.
    const int64_t length = TimeSpan::FromDays(ladder->Days).Ticks();
    const LadderViewModel current =
        SeasonFrom(*ladder, ladder->First + TimeSpan((now - ladder->First).Ticks() / length * length));
    return {.Current = current, .Upcoming = SeasonFrom(*ladder, current.EndDate)};
}

static bool HasPlayed(const Climber& one) { return one.Wins + one.Losses > 0; }

/// The best first. Without those whose accounts are gone.
static std::vector<Climber> RankingOf(Store& store, const Guid& id)
{
    const Season* const season = store.seasons.Find(id);
    std::vector<Climber> climbers = season ? season->Climbers : std::vector<Climber>();
    std::erase_if(climbers, [&](const Climber& one) { return !store.accounts.Find(one.Account); });
    // Who has played comes before who has not, then more wins, then fewer losses: 3-1, 3-2, 0-1,
    // 0-0. The sort must be stable, since equals keep the stored order, which Count maintains.
    std::ranges::stable_sort(climbers, {}, [](const Climber& one) { return std::tuple(!HasPlayed(one), -one.Wins, one.Losses); });
    return climbers;
}

static bool HasJoined(Call& call, const Guid& id, const Guid& account)
{
    const Season* const season = call.store.seasons.Find(id);
    return season && std::ranges::count(season->Climbers, account, &Climber::Account) > 0;
}

static LadderViewModel RequireSeason(Call& call, const Guid& id)
{
    // The calendar is asked first, as a season that nobody has joined has no record. Older seasons
    // are found only in the store, with the view they had when the first climber was enrolled.
    const RecurringLadderViewModel calendar = Calendar(call.store, call.now);
    for (const std::optional<LadderViewModel>& season : {calendar.Current, calendar.Upcoming})
        if (season && season->Id == id) return *season;
    if (!call.store.seasons.Find(id)) Events::RefuseUnknown();
    return call.store.seasons.At(id).View;
}

LadderViewModel GetDetails(Call& call, const Guid& id)
{
    LadderViewModel view = RequireSeason(call, id);
    // Makes the list present even if nobody has joined.
    view.ParticipantUserIds.emplace();
    for (const Climber& one : RankingOf(call.store, id))
        view.ParticipantUserIds->push_back(*call.store.accounts.At(one.Account).Pass);
    return view;
}

RecurringLadderViewModel GetSeasons(Call& call)
{
    RecurringLadderViewModel seasons = Calendar(call.store, call.now);
    for (std::optional<LadderViewModel>* const season : {&seasons.Current, &seasons.Upcoming})
        if (*season) *season = GetDetails(call, (*season)->Id);
    return seasons;
}

LadderPlacementsViewModel GetPlacements(Call& call, const Guid& id)
{
    RequireSeason(call, id);
    std::vector<LadderPlacementViewModel> placements;
    for (const Climber& one : RankingOf(call.store, id)) {
        const Account& account = call.store.accounts.At(one.Account);
        placements.push_back({.UserId = *account.Pass,
                              .Placement = HasPlayed(one) ? static_cast<int32_t>(placements.size() + 1) : -1,
                              .DateCreated = one.JoinedAt.ToString(),
                              .Score = static_cast<double>(one.Wins),
                              .QuennoriaId = one.Account.ToString(),
                              .DisplayName = account.User.Alias});
    }
    return {.Placements = std::move(placements)};
}

LadderMatchesViewModel GetMatches(Call& call, const GetLadderMatchesBindingModel& request)
{
    RequireSeason(call, request.LadderId);
    std::vector<LadderMatchViewModel> matches;
    for (const Climber& one : RankingOf(call.store, request.LadderId)) {
        // The request names a player by pass, but bouts hold account ids, so the climber is looked
        // up first. An unknown pass gives an empty list, not a refusal.
        if (call.store.accounts.At(one.Account).Pass != request.UserId) continue;
        for (const Bout& bout : call.store.seasons.At(request.LadderId).Bouts) {
            const bool hasWon = bout.Winner == one.Account;
            if (hasWon || bout.Loser == one.Account)
                matches.push_back({bout.Name, bout.Began.ToString(), hasWon ? 1.0 : 0.0, true, hasWon ? "Won" : "Lost"});
        }
    }
    return {.Matches = std::move(matches)};
}

static void Enrol(Call& call, const LadderViewModel& season, const Guid& account)
{
    // Makes enrolling repeatable, so nobody is listed twice and Enter can call it for both players
    // without asking.
    if (HasJoined(call, season.Id, account)) return;
    if (!call.store.seasons.Find(season.Id)) call.store.seasons.Add({season});
    call.store.seasons.Change(season.Id).Climbers.push_back({.Account = account, .JoinedAt = call.now});
}

void Join(Call& call, const JoinLadderBindingModel& request)
{
    const LadderViewModel season = RequireSeason(call, request.LadderId);
    // Comes before the dates, so that joining again succeeds quietly even after the last day for
    // joining.
    if (HasJoined(call, season.Id, call.caller)) return;
    Events::DemandMoment(call.now >= season.StartDate, "This season has not begun yet.");
    Events::DemandMoment(call.now < season.LastJoinDate, "It is too late to join this season.");
    Enrol(call, season, call.caller);
}

bool IsAskedFor(Call& call, const SubmitMatchmakingBindingModel& request)
{
    // The comparison wish takes version and platform from the request itself, so only the other
    // fields can differ. False means an ordinary wish; a ladder wish from somebody who has not
    // joined is refused instead.
    if (!HaveEqualFields(request, LadderWish(request.Version, request.Platform))) return false;
    const std::optional<LadderViewModel> season = Calendar(call.store, call.now).Current;
    Events::DemandMoment(season && HasJoined(call, season->Id, call.caller),
                         "This season is over. Refresh and join the next one.");
    return true;
}

std::vector<Climber> FindLastWinners(Store& store, DateTime now)
{
    constexpr size_t PLACES = 3;
    const std::optional<LadderViewModel> season = Calendar(store, now).Current;
    if (!season) return {};
    const LadderEntry& ladder = *Events::Announced(store).Ladder;
    // The season before began one length earlier, and its id follows from that start. During the
    // very first season this id has no record, and the ranking is empty.
    std::vector<Climber> best = RankingOf(store, SeasonFrom(ladder, season->StartDate - TimeSpan::FromDays(ladder.Days)).Id);
    std::erase_if(best, [](const Climber& one) { return !HasPlayed(one); });
    best.resize(std::min(best.size(), PLACES));
    return best;
}

void Enter(Call& call, Match& match)
{
    const std::optional<LadderViewModel> season = Calendar(call.store, call.now).Current;
    if (!season) return;
    // Fixed when the match is entered, so a match that outlasts its season still counts for the
    // one it began in. Enrol does not look at the last day for joining.
    match.Season = season->Id;
    // They may have found each other in the season before.
    for (const Guid& player : IdsOf(match)) Enrol(call, *season, player);
}

void Count(Call& call, const Match& match, const Guid& winner)
{
    const std::vector<Guid> players = IdsOf(match);
    Season& season = call.store.seasons.Change(*match.Season);
    season.Bouts.push_back({Format("Match {0}", *match.View.MatchmakingGameId), *match.View.DateCreated, winner,
                            players.at(players.at(0) == winner)});
    for (const Guid& player : players) {
        // Searched anew for each player because the rotation below shifts the others. Enter has
        // enrolled both, so the search finds them.
        const auto own = std::ranges::find(season.Climbers, player, &Climber::Account);
        ++(player == winner ? own->Wins : own->Losses);
        // Moves the player to the end: A B C becomes B C A. Among climbers with equal scores, the
        // one who reached the score first therefore stays ahead. The score must be raised before
        // this, as the iterator points to somebody else afterwards.
        std::rotate(own, own + 1, season.Climbers.end());
    }
}

} // namespace Server::Ladder
