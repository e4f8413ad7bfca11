/*
 * Brings together users who want the same kind of game. Submit puts a wish into the oldest search
 * that agrees with it, or opens a new one, and a full search gets a lobby to which all in it are
 * invited. Search.Wish holds what the members have in common, while Wishes keeps what each asked
 * for, so that it can be worked out again when somebody goes. A search and its lobby point at each
 * other by LobbyId and MatchmakingGameId, and these have to be set and cleared together. Remove
 * and BreakUp take people out, and MatchAnew then looks for new company for those who stay.
 */
#include "backend/server/lobbies/Matchmaking.h"

#include "backend/records/MapSize.h"
#include "backend/server/accounts/Accounts.h"
#include "backend/server/events/Ladder.h"
#include "backend/server/lobbies/Lobbies.h"
#include "backend/server/lobbies/Setup.h"

namespace Server::Matchmaking {

using Wish = SubmitMatchmakingBindingModel; // what is 0 or None in it is open

// The order matters: the map size follows from the number of opponents, and the score limit from
// the mode. A wish with everything open becomes one opponent, Glory to 10000, on small Continents;
// 3 opponents make the map normal and 4 make it large. In other modes an open score limit stays 0.
static Wish WithNothingOpen(Wish wish)
{
    constexpr int32_t USUAL_SCORE = 10'000;
    if (wish.OpponentCount == 0) wish.OpponentCount = 1;
    if (wish.GameMode == GameMode::None) wish.GameMode = GameMode::Glory;
    if (wish.ScoreLimit == 0 && wish.GameMode == GameMode::Glory) wish.ScoreLimit = USUAL_SCORE;
    if (wish.MapPreset == MapPreset::None) wish.MapPreset = MapPreset::Continents;
    if (wish.MapSize == MapSizeExtensions::ANY)
        wish.MapSize = wish.OpponentCount == 1  ? MapSizeExtensions::SMALL
                       : wish.OpponentCount < 4 ? MapSizeExtensions::NORMAL
                                                : MapSizeExtensions::LARGE;
    return wish;
}

// Serves twice: Submit only checks such a lobby and drops it, InviteAll stores it. It has no
// owner, and when somebody leaves, GoOnWithout goes by MatchmakingGameId instead.
static Lobby LobbyFor(Call& call, const Wish& open)
{
    const Wish wish = WithNothingOpen(open);
    Lobby lobby = Lobbies::New(call, wish.Version);
    LobbyGameViewModel& view = lobby.View;
    view.MapPreset = wish.MapPreset;
    view.MapSize = wish.MapSize;
    view.OpponentCount = wish.OpponentCount;
    view.GameMode = wish.GameMode;
    // Only Glory is played to a score; for other modes -1 stands in the lobby, even if the wish
    // names a limit.
    view.ScoreLimit = wish.GameMode == GameMode::Glory ? wish.ScoreLimit : -1;
    view.TimeLimit = wish.TimeLimit;
    view.IsPersistent = wish.TimeLimit != LIVE;
    return lobby;
}

/// What both want; none when they cannot agree.
static std::optional<Wish> Agree(Wish wish, const Wish& other)
{
    // Takes over the other's value where the wish is open, then tells whether the two are in
    // accord. 0 and 3 give 3, 3 and 0 stay 3, and 3 and 2 fail.
    const auto agreeOn = [&]<class T>(T Wish::*field) {
        if (wish.*field == T()) wish.*field = other.*field;
        return other.*field == T() || other.*field == wish.*field;
    };
    // These two cannot be left open, so they have to be the same.
    if (wish.Version != other.Version || wish.TimeLimit != other.TimeLimit) return std::nullopt;
    if (wish.Platform != other.Platform && !PlatformExtensions::IsCrossPlay(wish.Platform, other.Platform)) return std::nullopt;
    if (!agreeOn(&Wish::MapSize) || !agreeOn(&Wish::MapPreset) || !agreeOn(&Wish::OpponentCount) || !agreeOn(&Wish::GameMode) ||
        !agreeOn(&Wish::ScoreLimit))
        return std::nullopt;
    // Two wishes may agree field by field and still be impossible together, when one brings a
    // small map and the other many opponents. The usual values are filled in only for this test;
    // what is returned stays open for those who come later.
    const Wish whole = WithNothingOpen(wish);
    if (whole.OpponentCount > Setup::MaxOpponents(whole.Version, whole.MapSize, whole.MapPreset)) return std::nullopt;
    return wish;
}

/// What is left to agree on when somebody has gone.
static std::optional<Wish> WishOfAll(const Search& search)
{
    // Folds the wishes into one and stops at the first that does not fit. It gives none for a
    // search without wishes too, and callers then keep the old one. If A left the number open and
    // B wanted 3 opponents, it is open again once B is gone.
    std::optional<Wish> all;
    for (const auto& [id, wish] : search.Wishes)
        if (!(all = all ? Agree(*all, wish) : wish)) break;
    return all;
}

// The opponents and one more: with 1 opponent, two participators make it full. An open number
// counts as 1.
static bool IsFull(const Search& search)
{
    return std::ssize(*search.View.Participators) > WithNothingOpen(search.Wish).OpponentCount;
}

// Copies the common wish into the view, so a changed Wish shows only after this. The push carries
// just the number and the reason, and goes to those still in the search; FreeSeat therefore tells
// the leaver itself.
static void Tell(Call& call, Search& search, MatchmakingUpdateReason reason)
{
    MatchmakingGameSummaryViewModel& view = search.View;
    view.DateModified = call.now;
    view.MapPreset = search.Wish.MapPreset;
    view.MapSize = search.Wish.MapSize;
    view.OpponentCount = search.Wish.OpponentCount;
    view.GameMode = search.Wish.GameMode;
    call.Push(call.connections.Of(IdsOf(search)), Callbacks::OnMatchmakingGameUpdated, view.Id, reason);
}

/// A found group only while all who are in it have accepted, or each newcomer would give a silent one more time.
static bool IsOpen(Store& store, const Search& search)
{
    if (IsFull(search)) return false;
    if (!search.View.LobbyId) return true;
    const LobbyGameViewModel& lobby = store.lobbies.At(*search.View.LobbyId).View;
    // In a group of three where one declined and two accepted, the free seat is offered. With a
    // single one accepted it is not, since HasFailed is about to break that group up.
    return lobby.GetWaitingForPlayersCount() == 0 && lobby.GetAcceptedPlayersCount() > 1;
}

/// The oldest one that fits and has room for all of them, which from then on is for what both sides want.
static Search* FindFor(Call& call, const std::vector<Guid>& users, const Wish& wish, bool isOfLadder)
{
    for (const auto& [id, search] : call.store.searches.InMemory()) {
        const auto isIn = [&all = search](const Guid& user) { return FindParticipator(all, user) != nullptr; };
        // A search that one of them is in already is passed over, which also keeps MatchAnew from
        // finding the very search it starts from.
        if (search.IsOfLadder != isOfLadder || std::ranges::any_of(users, isIn) || !IsOpen(call.store, search)) continue;
        const std::optional<Wish> agreed = Agree(search.Wish, wish);
        // Counted by the agreed wish, as the newcomers may be the ones who set the number. With 3
        // opponents there are 4 seats: two may join two, but not three.
        if (!agreed || search.View.Participators->size() + users.size() > WithNothingOpen(*agreed).OpponentCount + 1u) continue;
        // The wish is narrowed here, before anybody has joined, so the caller has to enter the
        // users next. The loop is left at once after this change to the store.
        Search& found = call.store.searches.Change(id);
        found.Wish = *agreed;
        return &found;
    }
    return nullptr;
}

static Search& Open(Call& call, const Wish& wish, bool isOfLadder)
{
    // Counts up and reads in one statement, so a number is not given out twice, even after its
    // search has been removed.
    const int64_t id = call.store.database.Run("UPDATE counters SET searches = searches + 1 RETURNING searches").at(0).Number(0);
    return call.store.searches.Add(
        {{.Id = id, .DateCreated = call.now, .Name = Format("Match {0}", id), .Participators = Participators()},
         wish,
         isOfLadder});
}

static void GiveTime(Lobby& lobby, DateTime now, bool isAgain = false)
{
    // A live lobby made at 12:00 is to start at 12:02, and HasFailed gives it one minute more. A
    // persistent one has a day and then 12 hours.
    lobby.View.StartTime = now + (lobby.View.IsPersistent ? TimeSpan::FromDays(1) : TimeSpan::FromMinutes(2));
    lobby.HasTimeAgain = isAgain;
}

/// Also after a seat has been freed: the lobby stays, and invites who comes.
static void InviteAll(Call& call, Search& search)
{
    const bool isNew = !search.View.LobbyId;
    Lobby& lobby = isNew ? call.store.lobbies.Add(LobbyFor(call, search.Wish)) : call.store.lobbies.Change(*search.View.LobbyId);
    // Settles the wish on what the lobby was made with, so that whoever takes a freed seat later
    // has to agree to just that.
    search.Wish = WithNothingOpen(search.Wish);
    search.View.LobbyId = lobby.Key();
    lobby.View.Name = search.View.Name;
    lobby.View.MatchmakingGameId = search.Key();
    // A newcomer gives the whole group its time anew, and Resume may then extend it once again.
    GiveTime(lobby, call.now);
    // All of them are handed over, since Invite skips those who take part already. Both links are
    // set by now, so the first push shows a matchmaking lobby.
    Lobbies::Invite(call, lobby, IdsOf(search), isNew ? LobbyUpdatedReason::Created : LobbyUpdatedReason::PlayersInvited);
}

static void Enter(Call& call, Search& search, const Guid& user, const Wish& wish)
{
    search.Wishes[user.ToString()] = wish;
    search.View.Participators->emplace_back(Accounts::NewParticipator(call, user, PlayerInvitationState::Accepted))
        .SelectedTribe = wish.SelectedTribe;
    // With a lobby the newcomer is invited at once, even if seats stay free: four may be wanted
    // and three be willing to begin.
    if (IsFull(search) || search.View.LobbyId) InviteAll(call, search);
    Tell(call, search, MatchmakingUpdateReason::PlayerJoined);
}

// FindFor has already narrowed the wish of a search that it found. A new one starts with this
// user's wish as it is, open fields included.
static const Search& Place(Call& call, const Guid& user, const Wish& wish, bool isOfLadder)
{
    Search* const found = FindFor(call, {user}, wish, isOfLadder);
    Search& search = found ? *found : Open(call, wish, isOfLadder);
    Enter(call, search, user, wish);
    return search;
}

/// Nobody gains by waiting for the same twice.
static const Search* FindOwn(Call& call, const Wish& wish, bool isOfLadder)
{
    for (const auto& [id, search] : call.store.searches.InMemory()) {
        const Wish* const own = search.Wishes.Find(call.caller.ToString());
        // Once there is a lobby the same wish may be submitted again, for another game. The stored
        // wish is in the form that Submit gives it, so the two can be compared only after that.
        if (own && !search.View.LobbyId && search.IsOfLadder == isOfLadder && HaveEqualFields(*own, wish)) return &search;
    }
    return nullptr;
}

MatchmakingSubmissionViewModel Submit(Call& call, const SubmitMatchmakingBindingModel& request)
{
    Wish wish = request;
    if (wish.TimeLimit != LIVE) wish.TimeLimit = Setup::MinutesOf(wish.TimeLimit);
    // Below 0 means open as well; -1 becomes 0, which Agree and WithNothingOpen understand.
    wish.OpponentCount = std::max<int16_t>(wish.OpponentCount, 0);
    wish.ScoreLimit = std::max(wish.ScoreLimit, 0);
    // Never stored. It lets the usual checks for lobbies run on the wish, with the open fields
    // filled in, before any search is touched.
    const Lobby wanted = LobbyFor(call, wish);
    Setup::Check(wanted);
    Setup::CheckTribe(wanted, wish.SelectedTribe, 0);
    const bool isOfLadder = Ladder::IsAskedFor(call, request);

    const Search* const own = FindOwn(call, wish, isOfLadder);
    // Sending the same wish again takes no further place, so it needs no room.
    if (!own) Accounts::RequireRoomForGame(call);
    const Search& search = own ? *own : Place(call, call.caller, wish, isOfLadder);
    return {.GameName = search.View.Name,
            .IsWaitingForOpponents = !IsFull(search),
            .MatchmakingGameSummaryViewModel = Get(call, search.Key())};
}

MatchmakingGameSummaryViewModel Get(Call& call, int64_t id)
{
    const Search& search = call.store.searches.At(id);
    MatchmakingGameSummaryViewModel view = Accounts::Shown(call.store, search);
    // Depends on who asks, so it is set on the returned copy and not in the search.
    view.WithPickedTribe = FindParticipator(search, call.caller)->SelectedTribe != 0;
    return view;
}

void FreeSeat(Call& call, int64_t id, const Guid& user)
{
    Search& search = call.store.searches.Change(id);
    RemoveParticipator(search, user);
    search.Wishes.Remove(user.ToString());
    // With a lobby the wish stays, since that lobby was made for it. Otherwise what only the
    // leaver wanted is dropped, and more people may fit.
    if (!search.View.LobbyId) search.Wish = WishOfAll(search).value_or(search.Wish);
    // For the one who goes, the search is over. They are out of the list by now, so Tell reaches
    // only the others.
    call.Push(call.connections.Of({user}), Callbacks::OnMatchmakingGameUpdated, id, MatchmakingUpdateReason::GameDeleted);
    Tell(call, search, MatchmakingUpdateReason::PlayerLeft);
}

void Close(Call& call, int64_t id)
{
    // Tells before removing, as the members are read from the search. The lobby is left alone:
    // closing both at once is up to Lobbies::Close.
    Tell(call, call.store.searches.Change(id), MatchmakingUpdateReason::GameDeleted);
    call.store.searches.Remove(id);
}

/// Looks for others for those who are left behind. They may fit into another search now; and more people than want to play
/// together would never be called: the first of them keeps this search until somebody is found.
static void MatchAnew(Call& call, int64_t id)
{
    // May have been removed by an earlier step, and with a lobby there is nothing to look for.
    const Search* const found = call.store.searches.Find(id);
    if (!found || found->View.LobbyId) return;
    // A copy, because the search is changed or closed below while the wishes are still needed.
    const Search left = *found;
    std::vector<Guid> all = IdsOf(left), others;
    // Can happen when a wish has become open again: two remain of four, the one who wanted 3
    // opponents has gone, and one opponent is now enough. Joining is what calls a lobby, so the
    // second has to leave and come in anew.
    if (IsFull(left)) others.assign(all.begin() + 1, all.end()), all.resize(1);
    const auto wishOf = [&](const Guid& user) {
        const Wish* const own = left.Wishes.Find(user.ToString());
        return own ? *own : left.Wish; // an older server kept only that
    };

    // Before the search for a better one, so that the wish is only that of the one who stays.
    for (const Guid& user : others) FreeSeat(call, id, user);
    if (Search* const better = FindFor(call, all, call.store.searches.At(id).Wish, left.IsOfLadder)) {
        // Closed before they enter the other one, so that nobody is in both. Each brings their own
        // wish along, not the common one.
        Close(call, id);
        for (const Guid& user : all) Enter(call, *better, user, wishOf(user));
    }
    // Only now, when the first is settled: they may join them in either search, and thereby fill
    // it.
    for (const Guid& user : others) Place(call, user, wishOf(user), left.IsOfLadder);
}

/// From all searches that are meant, and only then matches who stays, or they would meet somebody who is about to go.
static void Remove(Call& call, const std::vector<Guid>& users, LobbyUpdatedReason reason,
                   const std::function<bool(const Search&)>& isMeant)
{
    // Gathered first, since freeing seats changes the store that is walked through here.
    std::vector<std::pair<int64_t, Guid>> seats;
    for (const auto& [id, search] : call.store.searches.InMemory())
        for (const Guid& user : users)
            if (isMeant(search) && FindParticipator(search, user)) seats.emplace_back(id, user);
    for (const auto& [id, user] : seats) {
        const Search& search = call.store.searches.At(id);
        // The lobby has to lose the user too; GoOnWithout then comes back to FreeSeat for the
        // search.
        if (search.View.LobbyId)
            Lobbies::Remove(call, *search.View.LobbyId, user, reason);
        else if (FreeSeat(call, id, user); search.View.Participators->empty())
            Close(call, id);
    }
    // A search that was closed or has a lobby is skipped there, so a number that comes up twice
    // does no harm.
    for (const auto& [id, user] : seats) MatchAnew(call, id);
}

void Leave(Call& call, int64_t id)
{
    Remove(call, {call.caller}, LobbyUpdatedReason::PlayerLeftByRequest, [id](const Search& one) { return one.Key() == id; });
}

void LeaveAll(Call& call)
{
    Remove(call, {call.caller}, LobbyUpdatedReason::PlayerLeftByRequest, [](const Search&) { return true; });
}

// ---- What is due

static bool IsLive(const Search& search) { return search.Wish.TimeLimit == LIVE; }

/// Who waits for a live game has to be there.
static void DropTheAbsent(Service& service, Dispatcher& dispatcher, DateTime now)
{
    // A set, since one user may wait in several live searches. Those who wait for persistent games
    // may be away.
    std::set<Guid> waiting;
    for (const auto& [id, search] : service.store.searches.InMemory())
        if (IsLive(search))
            for (const Guid& user : IdsOf(search)) waiting.insert(user);
    for (const Guid& user : service.absentFromSearches.Follow(service.connections, waiting, now))
        dispatcher.DoChore(user,
                           [user](Call& call) { Remove(call, {user}, LobbyUpdatedReason::PlayerLeftDueToDisconnect, &IsLive); });
}

/// Too few have accepted to begin, and the others have gone, or have had the time to answer.
static bool HasFailed(const LobbyGameViewModel& lobby, DateTime now)
{
    const TimeSpan patience = lobby.IsPersistent ? TimeSpan::FromHours(12) : TimeSpan::FromMinutes(1);
    // Two who have accepted keep the lobby going, however long the others are silent. With fewer,
    // it fails at once if no answer is pending, and otherwise when the patience is over.
    return lobby.GetAcceptedPlayersCount() < 2 && (lobby.GetWaitingForPlayersCount() == 0 || now >= *lobby.StartTime + patience);
}

static std::vector<Guid> FailedLobbies(Store& store, DateTime now)
{
    std::vector<Guid> failed;
    for (const auto& [id, lobby] : store.lobbies.InMemory())
        if (lobby.View.IsMatchmakingLobby() && HasFailed(lobby.View, now)) failed.push_back(id);
    return failed;
}

/// Whoever has accepted searches on. The silent are out, also of what else they wait for: they would keep the next one waiting.
static void BreakUp(Call& call, const Guid& id)
{
    const Lobby* const found = call.store.lobbies.Find(id);
    if (!found || !HasFailed(found->View, call.now)) return; // what ran just before has changed it
    LobbyGameViewModel& lobby = call.store.lobbies.Change(id).View;
    std::vector<Guid> silent;
    for (const ParticipatorViewModel& one : *lobby.Participators)
        if (!HasAccepted(&one)) silent.push_back(one.UserId);
    const int64_t number = std::exchange(lobby.MatchmakingGameId, std::nullopt).value(); // else the search would close with it
    Lobbies::Dissolve(call, id);

    Search& search = call.store.searches.Change(number);
    // Has to be cleared before Remove and MatchAnew, which would otherwise treat the search as one
    // with a lobby.
    search.View.LobbyId.reset();
    // InviteAll had filled in the open fields; this opens them again, as far as the members left
    // them open.
    search.Wish = WishOfAll(search).value_or(search.Wish);
    Tell(call, search, MatchmakingUpdateReason::PlayerLeft);
    // Covers this search as well, now that it has no lobby. Whether it is live is copied, because
    // the search may be closed on the way. No reason is needed, as only searches without a lobby
    // are meant.
    Remove(call, silent, {}, [isLive = IsLive(search)](const Search& one) { return !one.View.LobbyId && IsLive(one) == isLive; });
    // Needed when nobody was silent, because Remove then had no seat to free and matched nobody.
    MatchAnew(call, number);
}

void DoWhatIsDue(Service& service, Dispatcher& dispatcher, DateTime now)
{
    DropTheAbsent(service, dispatcher, now);
    for (const Guid& id : FailedLobbies(service.store, now)) dispatcher.DoChore(id, [id](Call& call) { BreakUp(call, id); });
}

void Resume(Service& service, Dispatcher& dispatcher, DateTime now)
{
    for (const Guid& id : FailedLobbies(service.store, now)) {
        Lobby& lobby = service.store.lobbies.Change(id);
        // InviteAll takes the mark away again when it gives the group new time.
        if (!lobby.HasTimeAgain) GiveTime(lobby, now, true); // once, or in the evenings it would wait for ever
        lobby.View.DateModified = now;                       // or it would soon be too old for any time
    }
    // These changes are made on the store directly and not in a chore, so they are written here,
    // before the chores begin.
    service.store.Commit();

    // The numbers are copied, because MatchAnew opens and closes searches. One that is gone when
    // its turn comes is passed over there.
    std::vector<int64_t> searches;
    for (const auto& [id, search] : service.store.searches.InMemory()) searches.push_back(id);
    for (const int64_t id : searches) dispatcher.DoChore(Guid::New(), [id](Call& call) { MatchAnew(call, id); });
}

} // namespace Server::Matchmaking
