/*
 * Gathers waiting players into offers and turns an offer that all accept into a tournament.
 * Joining, leaving and answering go through Change, which fills new offers, empties a closed queue
 * and pushes the new state to those concerned. An offer is no record of its own, only an id that
 * several seekers share, and it becomes the tournament's id. What comes with time alone is found
 * by DoWhatIsDue and handed to the dispatcher as chores. RenewOffers is the exception that writes
 * to the queues without telling clients.
 */
#include "backend/server/events/Queues.h"

#include "backend/server/events/Events.h"
#include "backend/server/events/Pages.h"
#include "backend/server/events/Rounds.h"
#include "backend/server/events/Tournaments.h"
#include "logic/model/bytes/VersionManager.h"

namespace Server::Queues {

using OfferState = TournamentMatchmakingOfferState;
using Reason = TournamentMatchmakingUpdateReason;

// Also used backwards: a deadline less this time is when the offer was made or last renewed.
static constexpr TimeSpan TIME_TO_ANSWER = TimeSpan::FromSeconds(60);

// A template, so that a const queue gives a const pointer. The pointer leads into Seekers and must
// not be used after seekers are added or erased.
template<class Q> static auto* FindSeeker(Q& queue, const Guid& account)
{
    const auto found = std::ranges::find(queue.Seekers, account, &Seeker::Account);
    return found == queue.Seekers.end() ? nullptr : &*found;
}

static int32_t CountSeekers(const Queue& queue, const std::function<bool(const Seeker&)>& counts)
{
    return static_cast<int32_t>(std::ranges::count_if(queue.Seekers, counts));
}

// Who has an offer or plays does not count, so nobody is put into two offers at once.
static int32_t CountWaiting(const Queue& queue)
{
    return CountSeekers(queue, [](const Seeker& one) { return !one.Offer; });
}

static TournamentMatchmakingParticipation ParticipationOf(const Queue& queue, const Seeker& own)
{
    TournamentMatchmakingParticipation part{own.Account.ToString(), own.JoinedAt, !own.Offer};
    if (!own.Offer) return part;
    // The numbers are counted anew from the seekers who share the offer: with two of four agreed,
    // 2 and 4. The tournament's id is given only once play has begun, since before that no such
    // tournament exists.
    part.Offer = {.State = own.IsPlaying     ? OfferState::Playing
                           : own.HasAccepted ? OfferState::HasAccepted
                                             : OfferState::Open,
                  .NumberAccepted =
                      CountSeekers(queue, [&](const Seeker& one) { return one.Offer == own.Offer && one.HasAccepted; }),
                  .TotalSlots = CountSeekers(queue, [&](const Seeker& one) { return one.Offer == own.Offer; }),
                  .Deadline = own.Deadline,
                  .TournamentId = own.IsPlaying ? own.Offer : std::nullopt};
    return part;
}

static TournamentMatchmakingQueueViewModel Shown(Call& call, const Queue& queue, const Guid& account)
{
    const QueueEntry& entry = queue.Entry;
    const Seeker* const own = FindSeeker(queue, account);
    return {.QueueId = queue.Id,
            .Name = entry.Name,
            .TournamentSlots = static_cast<uint32_t>(entry.Slots),
            .TournamentFormat = TournamentFormat::SingleElimination,
            .InformationUrl = Pages::AddressOfEvents(call.service),
            .LogoUrl = entry.Logo,
            .Description = entry.Description,
            .GameSettings = TournamentGameSettingsViewModel::FromExternalSettings(entry.Settings),
            .HostName = entry.Host,
            .IsOpen = entry.IsOpenAt(call.now),
            .OpensAt = entry.Opens,
            .ClosesAt = entry.Closes,
            .MinimumGameVersion = VersionManager::GAME_VERSION,
            .WaitingCount = CountWaiting(queue),
            .OwnParticipation = own ? std::optional(ParticipationOf(queue, *own)) : std::nullopt};
}

// The announced entries lead the outer loop, so the list follows their order and not the store's.
// GetOwn relies on this when it takes the first.
std::vector<TournamentMatchmakingQueueViewModel> List(Call& call)
{
    std::vector<TournamentMatchmakingQueueViewModel> views;
    for (const QueueEntry& entry : Events::Announced(call.store).Queues)
        for (const auto& [id, queue] : call.store.queues.InMemory())
            if (queue.Entry.Key == entry.Key && Events::AdmitsCaller(call, entry.Settings))
                views.push_back(Shown(call, queue, call.caller));
    return views;
}

TournamentMatchmakingQueueViewModel GetOwn(Call& call)
{
    const auto views = List(call);
    if (views.empty()) Events::RefuseUnknown();
    const auto own = std::ranges::find_if(views, [](const auto& view) { return view.OwnParticipation.has_value(); });
    return own == views.end() ? views.front() : *own;
}

// Who takes part already is let through even if the queue's settings would no longer admit them.
// The pointer leads into the stored queue, so it holds only until that queue's seekers change.
const Seeker* FindCaller(Call& call, const Guid& id)
{
    const Queue* const queue = call.store.queues.Find(id);
    const Seeker* const own = queue ? FindSeeker(*queue, call.caller) : nullptr;
    if (!own && !(queue && Events::AdmitsCaller(call, queue->Entry.Settings))) Events::RefuseUnknown();
    return own;
}

// ---- Changing

static void MakeOffers(Queue& queue, DateTime now)
{
    // With 4 slots and 9 waiting this makes two offers and leaves one player waiting. Slots must
    // be above 0, or the loop would never end; Programme::Read demands at least 2.
    while (CountWaiting(queue) >= queue.Entry.Slots) {
        const Guid offer = Guid::New();
        // Takes the first in order of coming. The countdown moves only for those without an offer,
        // and the assignment also resets HasAccepted and IsPlaying.
        for (int32_t left = queue.Entry.Slots; Seeker & one : queue.Seekers)
            if (!one.Offer && left-- > 0) one = {one.Account, one.JoinedAt, offer, now + TIME_TO_ANSWER};
    }
}

// A different offer counts before all else; MatchCreated is only for the step into play within the
// same offer. Who has left, or waits again, gets DataPushed.
static Reason ReasonBetween(const Seeker* before, const Seeker* after)
{
    if (!after || !after->Offer) return Reason::DataPushed;
    if (!before || before->Offer != after->Offer) return Reason::NewOffer;
    return after->IsPlaying && !before->IsPlaying ? Reason::MatchCreated : Reason::DataPushed;
}

/// The one way to change a queue: offers are made where they can be, and all who take or took part hear of it.
static void Change(Call& call, const Guid& id, const std::function<void(Queue&)>& change)
{
    Queue& queue = call.store.queues.Change(id);
    // A copy, to tell whether anything changed and to reach those whom the change removes.
    const Queue before = queue;
    change(queue);
    // Judged after the change, since that may itself close the queue, as Announce does. Players
    // are removed as well, not only those who wait.
    if (!queue.Entry.IsOpenAt(call.now)) queue.Seekers.clear();
    MakeOffers(queue, call.now);
    if (HaveEqualFields(before, queue)) return;

    // Both lists are needed: who left stands only in the first, who joined only in the second. The
    // set keeps it to one push for each account.
    std::set<Guid> told;
    for (const Seeker& one : before.Seekers) told.insert(one.Account);
    for (const Seeker& one : queue.Seekers) told.insert(one.Account);
    for (const Guid& account : told)
        call.Push(call.connections.Of({account}), Callbacks::OnTournamentMatchmakingUpdated, Shown(call, queue, account),
                  ReasonBetween(FindSeeker(before, account), FindSeeker(queue, account)));
}

/// They are out, and who shared an offer with one of them waits again.
static void Drop(Call& call, const Guid& id, const std::function<bool(const Seeker&)>& isOut)
{
    Change(call, id, [&](Queue& queue) {
        // Noted before the erasing, because the offer's id goes with the seeker. If one of four
        // declines, the other three lose the offer but keep place and JoinedAt, and Change may put
        // them into a new offer at once. Someone who is already playing fails no offer by going.
        std::vector<Guid> failed;
        for (const Seeker& one : queue.Seekers)
            if (isOut(one) && one.IsAsked()) failed.push_back(*one.Offer);
        std::erase_if(queue.Seekers, isOut);
        for (Seeker& one : queue.Seekers)
            if (one.Offer && Contains(failed, *one.Offer)) one = {one.Account, one.JoinedAt};
    });
}

void Join(Call& call, const Guid& id)
{
    // Joining twice is no error and does not cost the place in the queue.
    if (FindCaller(call, id)) return;
    Change(call, id, [&](Queue& queue) {
        // Without this demand Change would empty the closed queue again, and the caller would seem
        // to have joined.
        Events::DemandMoment(queue.Entry.IsOpenAt(call.now), "This queue is not open now.");
        queue.Seekers.push_back({call.caller, call.now});
    });
}

void Leave(Call& call, const Guid& id)
{
    Drop(call, id, [&](const Seeker& one) { return one.Account == call.caller; });
}

/// Clients hear of the tournament, then that it is their queue's, then of their lobby: so each push finds what it speaks of.
static void HoldTournament(Call& call, const Queue& queue, const Guid& offer, const std::vector<Guid>& players)
{
    const QueueEntry& entry = queue.Entry;
    // Ready and Start are both now, since everybody has agreed already. Slots is the number of
    // players in the offer, which can differ from the entry's if that was altered meanwhile.
    call.store.cups.Add({.Id = offer,
                         .Entry = {.Key = entry.Key,
                                   .Name = entry.Name,
                                   .Description = entry.Description,
                                   .Host = entry.Host,
                                   .Logo = entry.Logo,
                                   .Slots = static_cast<int32_t>(players.size()),
                                   .Ready = call.now,
                                   .Start = call.now,
                                   .Settings = entry.Settings},
                         .Queue = queue.Id,
                         .Created = call.now});
    // Accepting the offer stands for both signing up and confirming.
    Tournaments::Change(call, offer, [&](Cup& cup, Tournaments::Reasons&) { cup.Entrants = cup.Confirmed = players; });
    Change(call, queue.Id, [&](Queue& changed) {
        // Sets HasAccepted too, because Respond does not record the last acceptance itself.
        for (Seeker& one : changed.Seekers)
            if (one.Offer == offer) one.HasAccepted = one.IsPlaying = true;
    });
    Rounds::Begin(call, offer);
}

void Respond(Call& call, const RespondTournamentMatchmakingBindingModel& request)
{
    const Seeker own = *FindCaller(call, request.QueueId);
    // A repeated yes changes nothing, even after the deadline. A no from someone who has accepted
    // still goes on to the checks below.
    if (request.AcceptOffer && own.HasAccepted) return;
    const Queue& queue = call.store.queues.At(request.QueueId);
    // At the deadline itself the offer is over, the same bound by which DoWhatIsDue drops seekers.
    Events::DemandMoment(own.IsAsked() && call.now < own.Deadline && queue.Entry.IsOpenAt(call.now), "This offer is over.");
    if (!request.AcceptOffer) return Leave(call, request.QueueId);

    std::vector<Guid> players;
    int32_t awaited = 0;
    for (const Seeker& one : queue.Seekers) {
        if (one.Offer != own.Offer) continue;
        players.push_back(one.Account);
        awaited += !one.HasAccepted;
    }
    // The caller has not accepted yet and is counted, so 1 means that only this answer was
    // missing: with three of four agreed, the tournament begins. The offer's id comes from the
    // copy in own, so it outlasts the changes to the seekers.
    if (awaited == 1) return HoldTournament(call, queue, *own.Offer, players);
    Change(call, queue.Id, [&](Queue& changed) { FindSeeker(changed, call.caller)->HasAccepted = true; });
}

// ---- The server's own

void Announce(Call& call, const std::vector<QueueEntry>& entries)
{
    std::set<std::string> known;
    std::vector<Guid> gone;
    // Queues are matched by Key, so one whose entry was altered keeps its id and seekers. If Slots
    // falls from 4 to 2 while three wait, Change makes an offer at once; offers already out keep
    // their size.
    for (const auto& [id, listed] : call.store.queues.InMemory()) {
        known.insert(listed.Entry.Key);
        const auto entry = std::ranges::find(entries, listed.Entry.Key, &QueueEntry::Key);
        if (entry == entries.end()) gone.push_back(id);
        Change(call, id, [&](Queue& queue) {
            if (entry == entries.end())
                queue.Entry.Closes = call.now;
            else
                queue.Entry = *entry;
        });
    }
    // Only after the loop, which walks over these same queues.
    for (const Guid& id : gone) call.store.queues.Remove(id);
    for (const QueueEntry& entry : entries)
        if (!known.contains(entry.Key)) call.store.queues.Add({.Id = Guid::New(), .Entry = entry});
}

void ReleaseWhoIsThrough(Call& call, const Cup& cup)
{
    // The queue may have been withdrawn while its tournament went on.
    if (!call.store.queues.Find(*cup.Queue)) return;
    Drop(call, *cup.Queue,
         [&](const Seeker& one) { return one.Offer == cup.Id && cup.StandingOf(one.Account).PariticipationComplete; });
}

void Forget(Call& call)
{
    for (const auto& [id, queue] : call.store.queues.InMemory())
        if (FindSeeker(queue, call.caller)) Leave(call, id);
}

// Those who have accepted get the new deadline too, so it stays the same for all who share an
// offer.
static void Renew(Queue& queue, DateTime now)
{
    for (Seeker& one : queue.Seekers)
        if (one.IsAsked()) one.Deadline = now + TIME_TO_ANSWER;
}

void DoWhatIsDue(Service& service, Dispatcher& dispatcher, DateTime now)
{
    std::set<Guid> waiting;
    for (const auto& [id, queue] : service.store.queues.InMemory())
        for (const Seeker& one : queue.Seekers)
            if (!one.Offer) waiting.insert(one.Account);
    // Only those without an offer are followed; for the others the deadline decides.
    const std::set<Guid> absent = service.absentFromQueues.Follow(service.connections, waiting, now);

    for (const auto& [key, queue] : service.store.queues.InMemory()) {
        // A closed queue puts everybody out. Otherwise an offer runs out only for those who have
        // not accepted; those who have go back to waiting through Drop.
        const auto isOut = [&, isOpen = queue.Entry.IsOpenAt(now)](const Seeker& one) {
            return !isOpen || (one.Offer ? !one.HasAccepted && now >= one.Deadline : absent.contains(one.Account));
        };
        // True when the clock has gone back behind the making of the offer. Made at 12:00 with a
        // deadline of 12:01, it would have eleven minutes left at 11:50. Such offers are renewed
        // first, and dropping is left to a later call.
        const auto isAhead = [&](const Seeker& one) { return one.IsAsked() && IsAhead(one.Deadline - TIME_TO_ANSWER, now); };
        if (std::ranges::any_of(queue.Seekers, isAhead))
            dispatcher.DoChore(key, [id = key](Call& call) { Change(call, id, [&](Queue& late) { Renew(late, call.now); }); });
        else if (std::ranges::any_of(queue.Seekers, isOut))
            dispatcher.DoChore(key, [&, id = key](Call& call) { Drop(call, id, isOut); });
    }
}

void RenewOffers(Store& store, DateTime now)
{
    // Written without Change, so no one is told, no offers are made and closed queues are not
    // emptied here.
    for (const auto& [id, queue] : store.queues.InMemory()) Renew(store.queues.Change(id), now);
}

} // namespace Server::Queues
