/*
 * Keeps tournaments from their announcement to their start, and tells players what happens to
 * them. Changes that players should hear of go through Change, which compares the cup before and
 * after and pushes the difference; Rounds uses it too. Announce brings the cups in line with the
 * list of entries, players sign up and confirm in the time before the start, and DoWhatIsDue opens
 * the check-in and hands over to Rounds::Begin. RenewMissedCheckins writes to the store directly,
 * so players learn of its new times with the next push.
 */
#include "backend/server/events/Tournaments.h"

#include "backend/server/events/Events.h"
#include "backend/server/events/Pages.h"
#include "backend/server/events/Queues.h"
#include "backend/server/events/Rounds.h"
#include "logic/model/bytes/VersionManager.h"

namespace Server::Tournaments {

// Somebody on the waiting list is shown as not confirmed, even though the cup holds the
// confirmation. Without a Pass the id is an empty Guid.
static TournamentMemberViewModel MemberOf(const Cup& cup, const Account& account)
{
    const QuennoriaUserViewModel& user = account.User;
    const TournamentPersonalViewModel standing = cup.StandingOf(account.Key());
    return {.QuennoriaUserId = account.Key(),
            .ChallengermodeUserId = account.Pass.value_or(Guid()),
            .IsConfirmed = standing.HasConfirmed && !standing.OnWaitingList,
            .UserName = user.UserName,
            .Alias = user.Alias,
            .NumFriends = user.NumFriends,
            .NumGames = user.NumGames,
            .NumMultiplayergames = user.NumMultiplayergames,
            .MultiplayerRating = user.MultiplayerRating,
            .AvatarStateData = user.AvatarStateData,
            .GameVersions = user.GameVersions,
            .Placement = {standing.BestPlacment, standing.WorstPlacement}};
}

/// Without anybody's own standing.
static TournamentViewModel Shown(Call& call, const Cup& cup)
{
    // Entrants whose account is gone are left out of the members but still count in
    // NumberRegistered, so the two can differ.
    std::vector<TournamentMemberViewModel> members;
    for (const Guid& id : cup.Entrants)
        if (const Account* const account = call.store.accounts.Find(id)) members.push_back(MemberOf(cup, *account));
    const TournamentEntry& entry = cup.Entry;
    return {.Id = cup.Id,
            .Name = entry.Name,
            .Description = entry.Description,
            .ContactUrl = entry.Contact,
            .GameSettings = TournamentGameSettingsViewModel::FromExternalSettings(entry.Settings),
            .DateCreated = cup.Created,
            .ScheduledStartTime = entry.Start,
            .StartTime = cup.Started,
            .EndTime = cup.Ended,
            .ReadyTime = entry.Ready,
            .Members = std::move(members),
            .OverviewUrl = Pages::AddressOfTournament(call.service, cup.Id),
            .AvailableSlots = std::max(entry.Slots - static_cast<int32_t>(cup.Confirmed.size()), 0),
            .TotalSlots = entry.Slots,
            .NumberRegistered = static_cast<int32_t>(cup.Entrants.size()),
            .TournamentFormat = TournamentFormat::SingleElimination,
            .State = cup.State,
            .PlayersPerLineup = 1,
            .HostName = entry.Host,
            .OfficialTournament = entry.Official,
            .LogoUrl = entry.Logo,
            .MinimumGameVersion = VersionManager::GAME_VERSION};
}

// Entrants see their tournament whatever its settings. One with Queue set is hidden from everybody
// else.
static bool MaySee(Call& call, const Cup& cup)
{
    return Contains(cup.Entrants, call.caller) || (!cup.Queue && Events::AdmitsCaller(call, cup.Entry.Settings));
}

const Cup& Require(Call& call, const Guid& id)
{
    const Cup* const cup = call.store.cups.Find(id);
    // Unknown and hidden tournaments are refused alike, so the answer does not give away that a
    // hidden one exists. RefuseUnknown must not return, as cup is dereferenced next.
    if (!cup || !MaySee(call, *cup)) Events::RefuseUnknown();
    return *cup;
}

TournamentViewModel Get(Call& call, const Guid& id)
{
    const Cup& cup = Require(call, id);
    TournamentViewModel view = Shown(call, cup);
    view.PersonalViewModel = cup.StandingOf(call.caller);
    return view;
}

TournamentListViewModel List(Call& call, const GetTournamentListBindingModel& request)
{
    std::vector<TournamentViewModel> views;
    for (const auto& [id, cup] : call.store.cups.InMemory())
        if (cup.IsListed && MaySee(call, cup) && Events::Admits(cup.Entry.Settings, request.Platform))
            views.push_back(Get(call, id));
    // Stable, so tournaments with the same start keep the order of the store.
    std::ranges::stable_sort(views, {}, &TournamentViewModel::ScheduledStartTime);
    return {.Tournaments = std::move(views)};
}

void Subscribe(Call& call, const SubscribeToTournamentsBindingModel& request)
{
    // Tournaments that are gone or hidden from the caller are skipped without an error.
    for (const Guid& id : call.store.cups.WithoutGone(request.TournamentIds.value_or(std::vector<Guid>())))
        if (MaySee(call, call.store.cups.At(id))) call.Subscribe(Topic::Tournament, id, true);
}

void Unsubscribe(Call& call, const UnsubscribeToTournamentsBindingModel& request)
{
    for (const Guid& id : request.TournamentIds.value_or(std::vector<Guid>())) call.Subscribe(Topic::Tournament, id, false);
}

// ---- Telling

static TournamentPersonalUpdatedReason ReasonBetween(const TournamentPersonalViewModel& before,
                                                     const TournamentPersonalViewModel& after)
{
    // The first match wins, so a new lobby outranks a confirmation, and that a sign-up. Leaving,
    // or losing a lobby, gives Unknown.
    if (after.CurrentLobbyId && after.CurrentLobbyId != before.CurrentLobbyId) return TournamentPersonalUpdatedReason::MatchReady;
    if (after.HasConfirmed && !before.HasConfirmed) return TournamentPersonalUpdatedReason::Confirmed;
    if (after.HasSignedUp && !before.HasSignedUp) return TournamentPersonalUpdatedReason::Joined;
    return TournamentPersonalUpdatedReason::Unknown;
}

void Change(Call& call, const Guid& id, const std::function<void(Cup&, Reasons&)>& change)
{
    Cup& cup = call.store.cups.Change(id);
    // A full copy, needed both to see whether anything has changed and to work out each player's
    // old standing.
    const Cup before = cup;
    Reasons reasons;
    change(cup, reasons);
    if (HaveEqualFields(before, cup)) return;

    // Entrants from before and after are joined, so somebody who has just left still hears of it.
    // As a set, the audience holds a connection once, even if it is both subscriber and entrant.
    Connections::Audience audience = call.connections.Subscribers(Topic::Tournament, id);
    audience.merge(call.connections.Of(before.Entrants));
    audience.merge(call.connections.Of(cup.Entrants));
    TournamentViewModel view = Shown(call, cup);
    for (Connection* const connection : audience) {
        const Guid& account = connection->account;
        const TournamentPersonalViewModel old = before.StandingOf(account), own = cup.StandingOf(account);
        // The one view is reused for the whole audience, so the personal part has to be replaced
        // before each push.
        view.PersonalViewModel = own;
        call.Push({connection}, Callbacks::OnTournamentUpdated, view,
                  reasons.contains(account) ? reasons.at(account) : TournamentUpdateReason::DataPushed);
        if (!HaveEqualFields(old, own))
            call.Push({connection}, Callbacks::OnTournamentPersonalUpdated, {id, own, ReasonBetween(old, own)});
    }
    // Comes after the pushes, so players have heard of the new state before anybody is released.
    if (cup.Queue) Queues::ReleaseWhoIsThrough(call, cup);
}

// ---- Taking part

static bool IsOpen(const Cup& cup, DateTime now) { return cup.State == TournamentState::Published && now < cup.Entry.Start; }

void SignUp(Call& call, const Guid& id)
{
    // Signing up twice is no error, and a tournament the caller may not see is refused here.
    if (Contains(Require(call, id).Entrants, call.caller)) return;
    Change(call, id, [&](Cup& cup, Reasons&) {
        Events::DemandMoment(IsOpen(cup, call.now), "It is too late to sign up.");
        cup.Entrants.push_back(call.caller);
    });
}

void Confirm(Call& call, const Guid& id)
{
    Change(call, id, [&](Cup& cup, Reasons&) {
        // Looked at before the times, so a repeated confirmation is accepted quietly even after
        // the start. A first one counts from Ready up to, but not including, Start.
        if (Contains(cup.Confirmed, call.caller)) return;
        Events::DemandMoment(IsOpen(cup, call.now), "It is too late to confirm.");
        Events::DemandMoment(call.now >= cup.Entry.Ready, "It is too early to confirm.");
        cup.Confirmed.push_back(call.caller);
    });
}

// Takes the caller from both lists, as a name left in Confirmed would still be seeded. It does not
// look at the state; that is up to Leave and Forget.
static void Strike(Call& call, const Guid& id)
{
    Change(call, id, [&](Cup& cup, Reasons&) {
        std::erase(cup.Entrants, call.caller);
        std::erase(cup.Confirmed, call.caller);
    });
}

void Leave(Call& call, const Guid& id)
{
    Events::DemandMoment(IsOpen(call.store.cups.At(id), call.now), "This tournament has begun.");
    Strike(call, id);
}

// Unlike Leave, this refuses nothing. Tournaments already running keep the entrant, and GoOn in
// Rounds gives the opponent a walkover if the account is missing when their pair comes up.
void Forget(Call& call)
{
    for (const auto& [id, cup] : call.store.cups.InMemory())
        if (cup.State == TournamentState::Published && Contains(cup.Entrants, call.caller)) Strike(call, id);
}

// ---- The file and the calendar

void Announce(Call& call, const std::vector<TournamentEntry>& entries)
{
    std::set<std::string> known;
    for (const auto& [id, listed] : call.store.cups.InMemory()) {
        // Unlisted cups do not count as known, so a key that comes back after its removal gets a
        // new tournament with a new id.
        if (!listed.IsListed || listed.Queue) continue;
        known.insert(listed.Entry.Key);
        const auto entry = std::ranges::find(entries, listed.Entry.Key, &TournamentEntry::Key);
        Change(call, id, [&](Cup& cup, Reasons&) {
            if (entry == entries.end()) {
                cup.IsListed = false;
                // Ended is set for completed and cancelled cups alike, and those keep their state.
                if (!cup.Ended) Rounds::Cancel(call, cup);
                return;
            }
            const TournamentEntry old = std::exchange(cup.Entry, *entry);
            const bool isPublished = cup.State == TournamentState::Published;
            // MissedStart is the start announced before RenewMissedCheckins moved it. If 18:00 was
            // missed and became 20:30, an entry still saying 18:00 keeps 20:30, while one that now
            // says 21:00 takes effect.
            if (cup.MissedStart != entry->Start) cup.MissedStart.reset();
            if (!isPublished || cup.MissedStart) {
                cup.Entry.Ready = old.Ready;
                cup.Entry.Start = old.Start;
            }
            if (isPublished) {
                // Can close the check-in but not open it. If Ready has moved into the future,
                // OpenCheckin runs again at the new time and tells the entrants once more.
                cup.IsCheckinOpen &= call.now >= cup.Entry.Ready;
                return;
            }
            // From its start on only the words can change.
            cup.Entry.Slots = old.Slots;
            cup.Entry.Settings = old.Settings;
        });
    }
    for (const TournamentEntry& entry : entries)
        if (!known.contains(entry.Key)) call.store.cups.Add({.Id = Guid::New(), .Entry = entry, .Created = call.now});
}

static void OpenCheckin(Call& call, const Guid& id)
{
    Change(call, id, [](Cup& cup, Reasons& reasons) {
        // The flag keeps DoWhatIsDue from doing this again at its next call. Confirm goes by Ready
        // and does not look at it.
        cup.IsCheckinOpen = true;
        for (const Guid& entrant : cup.Entrants)
            if (!Contains(cup.Confirmed, entrant)) reasons[entrant] = TournamentUpdateReason::CheckinOpen;
    });
}

void RenewMissedCheckins(Store& store, DateTime now)
{
    for (const auto& [id, published] : store.cups.InMemory()) {
        const bool isDue = published.State == TournamentState::Published && now >= published.Entry.Start;
        // Renewed if fewer than two have confirmed although more entrants could: 5 entrants with 1
        // confirmed are, 1 entrant who has confirmed is not, nor is an empty cup. Those left out
        // go on to Begin, which cancels below two.
        if (!isDue || published.Confirmed.size() >= std::min<size_t>(published.Entrants.size(), 2)) continue;
        Cup& cup = store.cups.Change(id);
        cup.IsCheckinOpen = false;
        // Keeps the first announced start through several renewals.
        cup.MissedStart = cup.MissedStart.value_or(cup.Entry.Start);
        // The check-in keeps its length, so Start must be set before Ready is overwritten. With
        // Ready 17:00, Start 18:00 and a return at 19:30, the new times are 19:30 and 20:30.
        cup.Entry.Start = now + (cup.Entry.Start - cup.Entry.Ready);
        cup.Entry.Ready = now;
    }
}

/// Only the clock was ahead.
static void TakeAnnouncedTimes(Call& call, const Guid& id)
{
    Change(call, id, [&](Cup& cup, Reasons&) {
        // Undoes the renewal, and needs the moved Start for the length: 18:00 - (20:30 - 19:30)
        // gives back 17:00.
        cup.Entry.Ready = *cup.MissedStart - (cup.Entry.Start - cup.Entry.Ready);
        cup.Entry.Start = *cup.MissedStart;
        cup.MissedStart.reset();
        cup.IsCheckinOpen &= call.now >= cup.Entry.Ready;
    });
}

void DoWhatIsDue(Service& service, Dispatcher& dispatcher, DateTime now)
{
    // A cup gets at most one chore a call. The start is tested before the check-in, so a cup past
    // both times begins without a call to check in.
    for (const auto& [key, cup] : service.store.cups.InMemory()) {
        const Guid id = key;
        const bool isPublished = cup.State == TournamentState::Published;
        if (isPublished && cup.MissedStart && now < *cup.MissedStart)
            dispatcher.DoChore(id, [id](Call& call) { TakeAnnouncedTimes(call, id); });
        else if (isPublished && now >= cup.Entry.Start)
            dispatcher.DoChore(id, [id](Call& call) { Rounds::Begin(call, id); });
        else if (isPublished && now >= cup.Entry.Ready && !cup.IsCheckinOpen)
            dispatcher.DoChore(id, [id](Call& call) { OpenCheckin(call, id); });
        else if (cup.Queue && cup.IsListed && cup.Ended && now - *cup.Ended >= TimeSpan::FromDays(7))
            dispatcher.DoChore(id, [id](Call& call) { call.store.cups.Change(id).IsListed = false; });
    }
}

} // namespace Server::Tournaments
