#include "backend/server/lobbies/Matchmaking.h"

#include "backend/records/MapSize.h"
#include "backend/server/accounts/Accounts.h"
#include "backend/server/events/Ladder.h"
#include "backend/server/lobbies/Lobbies.h"
#include "backend/server/lobbies/Setup.h"

namespace Server::Matchmaking {

using Wish = SubmitMatchmakingBindingModel; // what is 0 or None in it is open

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

static Lobby LobbyFor(Call& call, const Wish& open)
{
    const Wish wish = WithNothingOpen(open);
    Lobby lobby = Lobbies::New(call, wish.Version);
    LobbyGameViewModel& view = lobby.View;
    view.MapPreset = wish.MapPreset;
    view.MapSize = wish.MapSize;
    view.OpponentCount = wish.OpponentCount;
    view.GameMode = wish.GameMode;
    view.ScoreLimit = wish.GameMode == GameMode::Glory ? wish.ScoreLimit : -1;
    view.TimeLimit = wish.TimeLimit;
    view.IsPersistent = wish.TimeLimit != LIVE;
    return lobby;
}

/// What both want; none when they cannot agree.
static std::optional<Wish> Agree(Wish wish, const Wish& other)
{
    const auto agreeOn = [&]<class T>(T Wish::*field) {
        if (wish.*field == T()) wish.*field = other.*field;
        return other.*field == T() || other.*field == wish.*field;
    };
    if (wish.Version != other.Version || wish.TimeLimit != other.TimeLimit) return std::nullopt;
    if (wish.Platform != other.Platform && !PlatformExtensions::IsCrossPlay(wish.Platform, other.Platform)) return std::nullopt;
    if (!agreeOn(&Wish::MapSize) || !agreeOn(&Wish::MapPreset) || !agreeOn(&Wish::OpponentCount) || !agreeOn(&Wish::GameMode) ||
        !agreeOn(&Wish::ScoreLimit))
        return std::nullopt;
    const Wish whole = WithNothingOpen(wish);
    if (whole.OpponentCount > Setup::MaxOpponents(whole.Version, whole.MapSize, whole.MapPreset)) return std::nullopt;
    return wish;
}

/// What is left to agree on when somebody has gone.
static std::optional<Wish> WishOfAll(const Search& search)
{
    std::optional<Wish> all;
    for (const auto& [id, wish] : search.Wishes)
        if (!(all = all ? Agree(*all, wish) : wish)) break;
    return all;
}

static bool IsFull(const Search& search)
{
    return std::ssize(*search.View.Participators) > WithNothingOpen(search.Wish).OpponentCount;
}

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

static Search& FindOrOpen(Call& call, const Wish& wish, bool isOfLadder)
{
    for (const auto& [id, search] : call.store.searches.InMemory()) {
        if (search.IsOfLadder != isOfLadder) continue;
        const std::optional<Wish> agreed =
            IsFull(search) || FindParticipator(search, call.caller) ? std::nullopt : Agree(search.Wish, wish);
        if (!agreed) continue;
        Search& found = call.store.searches.Change(id);
        found.Wish = *agreed;
        return found;
    }
    const int64_t id = call.store.database.Run("UPDATE counters SET searches = searches + 1 RETURNING searches").at(0).Number(0);
    return call.store.searches.Add(
        {{.Id = id, .DateCreated = call.now, .Name = Format("Match {0}", id), .Participators = Participators()},
         wish,
         isOfLadder});
}

/// Also after a seat has been freed: the lobby stays, and invites who comes.
static void InviteAll(Call& call, Search& search)
{
    const bool isNew = !search.View.LobbyId;
    Lobby& lobby = isNew ? call.store.lobbies.Add(LobbyFor(call, search.Wish)) : call.store.lobbies.Change(*search.View.LobbyId);
    search.Wish = WithNothingOpen(search.Wish);
    search.View.LobbyId = lobby.Key();
    lobby.View.Name = search.View.Name;
    lobby.View.MatchmakingGameId = search.Key();
    lobby.View.StartTime = call.now + (lobby.View.IsPersistent ? TimeSpan::FromDays(1) : TimeSpan::FromMinutes(2));
    Lobbies::Invite(call, lobby, IdsOf(search), isNew ? LobbyUpdatedReason::Created : LobbyUpdatedReason::PlayersInvited);
}

MatchmakingSubmissionViewModel Submit(Call& call, const SubmitMatchmakingBindingModel& request)
{
    Wish wish = request;
    if (wish.TimeLimit != LIVE) wish.TimeLimit = Setup::MinutesOf(wish.TimeLimit);
    wish.OpponentCount = std::max<int16_t>(wish.OpponentCount, 0);
    wish.ScoreLimit = std::max(wish.ScoreLimit, 0);
    const Lobby wanted = LobbyFor(call, wish);
    Setup::Check(wanted);
    Setup::CheckTribe(wanted, wish.SelectedTribe, 0);
    Accounts::RequireRoomForGame(call);

    Search& search = FindOrOpen(call, wish, Ladder::IsAskedFor(call, request));
    search.Wishes[call.caller.ToString()] = wish;
    search.View.Participators->emplace_back(Accounts::NewParticipator(call, call.caller, PlayerInvitationState::Accepted))
        .SelectedTribe = wish.SelectedTribe;
    if (IsFull(search) || search.View.LobbyId) InviteAll(call, search);
    Tell(call, search, MatchmakingUpdateReason::PlayerJoined);
    return {.GameName = search.View.Name,
            .IsWaitingForOpponents = !IsFull(search),
            .MatchmakingGameSummaryViewModel = Get(call, search.Key())};
}

MatchmakingGameSummaryViewModel Get(Call& call, int64_t id)
{
    const Search& search = call.store.searches.At(id);
    MatchmakingGameSummaryViewModel view = Accounts::Shown(call.store, search);
    view.WithPickedTribe = FindParticipator(search, call.caller)->SelectedTribe != 0;
    return view;
}

void FreeSeat(Call& call, int64_t id, const Guid& user)
{
    Search& search = call.store.searches.Change(id);
    RemoveParticipator(search, user);
    search.Wishes.Remove(user.ToString());
    if (!search.View.LobbyId) search.Wish = WishOfAll(search).value_or(search.Wish);
    call.Push(call.connections.Of({user}), Callbacks::OnMatchmakingGameUpdated, id, MatchmakingUpdateReason::GameDeleted);
    Tell(call, search, MatchmakingUpdateReason::PlayerLeft);
}

void Close(Call& call, int64_t id)
{
    Tell(call, call.store.searches.Change(id), MatchmakingUpdateReason::GameDeleted);
    call.store.searches.Remove(id);
}

static void Remove(Call& call, int64_t id, const Guid& user, LobbyUpdatedReason reason)
{
    const Search& search = call.store.searches.At(id);
    if (search.View.LobbyId) return Lobbies::Remove(call, *search.View.LobbyId, user, reason);
    FreeSeat(call, id, user);
    if (search.View.Participators->empty()) Close(call, id);
}

void Leave(Call& call, int64_t id) { Remove(call, id, call.caller, LobbyUpdatedReason::PlayerLeftByRequest); }

void LeaveAll(Call& call)
{
    std::vector<int64_t> ids;
    for (const auto& [id, search] : call.store.searches.InMemory())
        if (FindParticipator(search, call.caller)) ids.push_back(id);
    for (const int64_t id : ids) Leave(call, id);
}

void DropTheAbsent(Service& service, Dispatcher& dispatcher, DateTime now)
{
    std::vector<std::pair<int64_t, Guid>> seats;
    std::set<Guid> waiting;
    for (const auto& [id, search] : service.store.searches.InMemory()) {
        if (search.Wish.TimeLimit != LIVE) continue;
        for (const Guid& user : IdsOf(search)) waiting.insert(seats.emplace_back(id, user).second);
    }
    const std::set<Guid> absent = service.absentFromSearches.Follow(service.connections, waiting, now);
    std::erase_if(seats, [&](const auto& seat) { return !absent.contains(seat.second); });
    for (const auto& seat : seats)
        dispatcher.DoChore(seat.second, [seat](Call& call) {
            Remove(call, seat.first, seat.second, LobbyUpdatedReason::PlayerLeftDueToDisconnect);
        });
}

} // namespace Server::Matchmaking
