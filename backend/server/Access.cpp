/*
 * Decides whether a call may go ahead. Each check fetches the match, lobby, attempt, search or
 * queue entry in question, compares it with call.caller, and either returns nothing or ends the
 * call by throwing. The static helpers look things up or answer yes or no, and the checks are put
 * together from them and from each other. A row of the operation table names the check that runs
 * before its handler, in the same transaction, so the handler can rely on what was checked.
 */
#include "backend/server/Access.h"

#include "backend/server/accounts/Accounts.h"
#include "backend/server/events/Events.h"
#include "backend/server/events/Queues.h"
#include "backend/server/events/Tournaments.h"
#include "backend/server/matches/Moves.h"
#include "backend/server/weekly/Attempts.h"
#include "backend/server/weekly/Weeks.h"

namespace Server::Access {

// Refuse does not return, so callers get a reference and need no test for null.
static const Match& MatchOf(Call& call, const Guid& game)
{
    const Match* const match = call.store.matches.Find(game);
    if (!match) Refuse(ErrorCode::GameNotFound, "There is no such match.");
    return *match;
}

// Having a seat is not the same as playing: a player listed in Out keeps the seat but fails here.
// HasFinished relies on the same difference.
static bool Plays(const Match& match, const Guid& user)
{
    return match.IsRunning() && FindParticipator(match, user) && !Contains(match.Out, user);
}

/// The caller still plays, and the other one has been on the move for this part of the time.
static bool HasWaitedFor(Call& call, const Match& match, const Guid& other, double part)
{
    // This has to come first: the lines below dereference the other player's seat and both of its
    // turn dates, which only the player on the move is expected to have.
    if (!Plays(match, call.caller) || other == call.caller || match.OnTheMove != other) return false;
    const ParticipatorViewModel& seat = *FindParticipator(match, other);
    // A turn from 12:00 to 12:00 the next day allows 24 hours. With a part of 0.5 the test passes
    // from midnight on, with a part of 1 only when the deadline is reached.
    const TimeSpan allowed = *seat.DateCurrentTurnDeadline - *seat.DateLastStartTurn;
    // Counts up to the arrival of the call, not to call.now, so time that the call itself spent
    // waiting or computing does not help the caller.
    return (call.received - *seat.DateLastStartTurn).TotalSeconds() >= allowed.TotalSeconds() * part;
}

void HasSeat(Call& call, const Guid& game)
{
    // Asks for the seat alone, so it also holds for players who are out and for matches that have
    // ended.
    if (!FindParticipator(MatchOf(call, game), call.caller)) Refuse(ErrorCode::PlayerNotFound, "You are not in this match.");
}

void KnowsOfMatch(Call& call, const Guid& game)
{
    // A match in the store passes without a seat. Another id is tried as an attempt, and one that
    // is neither ends in MatchOf's refusal, by way of AfterTheEnd.
    if (!call.store.matches.Find(game)) MayWatch(call, game);
}

void AfterTheEnd(Call& call, const Guid& game)
{
    if (!MatchOf(call, game).HasEnded()) Refuse(ErrorCode::ReplayGameStillOngoing, "This match has not ended yet.");
}

void MayWatch(Call& call, const Guid& game)
{
    const std::optional<Attempts::Attempt> attempt = Attempts::Find(call, game);
    if (!attempt) return AfterTheEnd(call, game);
    // A finished attempt is open to its own account at once and to others when its week is closed.
    // An unfinished one is open to nobody, its owner included.
    if (!attempt->hasFinished || (attempt->account != call.caller && !Weeks::IsClosed(call, attempt->week)))
        Refuse(ErrorCode::ReplayGameStillOngoing, "This attempt cannot be watched yet.");
    // Tested last, so that only those who may watch learn that the replay is gone.
    if (!attempt->hasReplay) Refuse(ErrorCode::GameNotFound, "This replay is no longer kept.");
}

void HasSeatOrMayWatch(Call& call, const Guid& game)
{
    const Match* const match = call.store.matches.Find(game);
    // A seat is enough even while the match runs. Without one, a running match is refused by
    // AfterTheEnd.
    if (!match || !FindParticipator(*match, call.caller)) MayWatch(call, game);
}

void OfAllSummaries(Call& call, const SubscribeToGameSummariesBindingModel& request)
{
    // One forbidden match refuses the whole request; a missing list counts as an empty one and
    // passes.
    for (const Guid& game : request.GameIds.value_or(std::vector<Guid>())) HasSeatOrMayWatch(call, game);
}

void OfStatuses(Call& call, const SubscribeToGameParticipantsStatusesBindingModel& request) { HasSeat(call, request.GameId); }

void IsOnTheMove(Call& call, const SendCommandBindingModel& request)
{
    const Match& match = MatchOf(call, request.GameId);
    if (match.IsRunning() && match.OnTheMove == call.caller) return;
    // A participant may send a command again after the turn has passed on, as long as
    // Moves::IsRepeated recognises it.
    if (!FindParticipator(match, call.caller) || !Moves::IsRepeated(call, request))
        Refuse(ErrorCode::InvalidUserCommand, "It is not your turn.");
}

void StillPlays(Call& call, const Guid& game)
{
    if (!Plays(MatchOf(call, game), call.caller)) Refuse(ErrorCode::StateProhibitsOperation, "You do not play in this match.");
}

void MaySkip(Call& call, const SkipTurnBindingModel& request)
{
    const Match& match = MatchOf(call, request.GameId);
    // With IsAutoSkip a seat is enough at this point. Otherwise the named player must have used up
    // the whole turn, hence the part of 1.
    if (request.IsAutoSkip ? !FindParticipator(match, call.caller) : !HasWaitedFor(call, match, request.UserId, 1))
        Refuse(ErrorCode::StateProhibitsOperation, "You cannot skip this player now.");
}

void MayKick(Call& call, const KickBindingModel& request)
{
    if (!HasWaitedFor(call, MatchOf(call, request.GameId), request.UserId, 1))
        Refuse(ErrorCode::KickPlayerFailed, "You cannot kick this player now.");
}

void MayRemind(Call& call, const RemindPlayerBindingModel& request)
{
    const Match& match = MatchOf(call, request.GameId);
    // Half of the turn is enough for a reminder, but none is accepted while ReminderSent is set.
    if (match.View.ReminderSent || !HasWaitedFor(call, match, request.UserId, 0.5))
        Refuse(ErrorCode::RemindPlayerFailed, "You cannot remind this player now.");
}

void HasFinished(Call& call, const Guid& game)
{
    const Match& match = MatchOf(call, game);
    // Whoever is out has finished, even if the others play on.
    if (!FindParticipator(match, call.caller) || !(match.HasEnded() || Contains(match.Out, call.caller)))
        Refuse(ErrorCode::StateProhibitsOperation, "You have not finished this match.");
}

// ---- Before a match

[[noreturn]] static void MissLobby() { Refuse(ErrorCode::MissingLobby, "This lobby is gone, or not open to you."); }

static const Lobby& LobbyOf(Call& call, const Guid& id)
{
    const Lobby* const lobby = call.store.lobbies.Find(id);
    if (!lobby) MissLobby();
    return *lobby;
}

void SeesLobby(Call& call, const Guid& id)
{
    const Lobby& lobby = LobbyOf(call, id);
    // A sharable lobby is open to whoever has its id. The refusal is the same as for a missing
    // lobby, so it does not give away that a private one exists.
    if (!lobby.View.IsSharable && !FindParticipator(lobby, call.caller)) MissLobby();
}

void SeesAllLobbies(Call& call, const SubscribeToLobbyBindingModel& request)
{
    // Unsubscribing is not checked, so it also works for lobbies that have gone in the meantime.
    if (!request.Subscribe) return;
    for (const Guid& lobby : request.LobbyIds.value_or(std::vector<Guid>())) SeesLobby(call, lobby);
}

void TakesPartInLobby(Call& call, const Guid& lobby)
{
    if (!TakesPart(FindParticipator(LobbyOf(call, lobby), call.caller))) MissLobby();
}

void OwnsLobby(Call& call, const Guid& lobby)
{
    if (LobbyOf(call, lobby).View.OwnerId != call.caller)
        Refuse(ErrorCode::StateProhibitsOperation, "Only the lobby's host can do that.");
}

void MayStartLobby(Call& call, const Guid& id)
{
    const Lobby& lobby = LobbyOf(call, id);
    // Judged at call.now, the time of this run, since the lobby is also seen as it is in this run.
    if (!HasAccepted(FindParticipator(lobby, call.caller)) ||
        !LobbyHelpers::CanBeStartedByPlayer(lobby.View, call.caller, call.now))
        Refuse(ErrorCode::StartGameFailed, "You cannot start this match now.");
}

void IsInSearch(Call& call, int64_t id)
{
    const Search* const search = call.store.searches.Find(id);
    if (!search || !FindParticipator(*search, call.caller))
        Refuse(ErrorCode::GameNotFound, "You are not waiting for this match.");
}

void IsInGathering(Call& call, const Guid& game)
{
    const Match& match = MatchOf(call, game);
    if (!match.IsGathering() || !FindParticipator(match, call.caller))
        Refuse(ErrorCode::StateProhibitsOperation, "This match does not wait for you.");
}

void OwnsGathering(Call& call, const Guid& game)
{
    // Refuses a missing match, one that no longer gathers and a caller without a seat, so the host
    // needs a seat too.
    IsInGathering(call, game);
    if (MatchOf(call, game).View.OwnerId != call.caller)
        Refuse(ErrorCode::StateProhibitsOperation, "Only the host can start this match.");
}

void OwnsAttempt(Call& call, const Guid& game)
{
    const std::optional<Attempts::Attempt> attempt = Attempts::Find(call, game);
    if (!attempt || attempt->account != call.caller) Refuse(ErrorCode::GameNotFound, "You have begun no such attempt.");
}

void WasAsked(Call& call, const FriendRequestBindingModel& request)
{
    Accounts::Require(call, request.FriendUserId);
    // The status is seen from the caller's side: a request that the caller has sent does not
    // count.
    if (Accounts::FriendshipWith(call, request.FriendUserId) != FriendshipStatus::ReceivedRequest)
        Refuse(ErrorCode::InvalidFriendshipStatus, "This player has not asked to be your friend.");
}

// ---- Events

void HasPass(Call& call)
{
    if (!Accounts::Require(call, call.caller).Pass)
        Refuse(ErrorCode::CmGameAccountNotLinked, "You need a tournament pass for that.");
}

void HasSignedUp(Call& call, const Guid& tournament)
{
    Events::DemandMoment(Contains(Tournaments::Require(call, tournament).Entrants, call.caller), "You have not signed up.");
}

void WaitsInQueue(Call& call, const Guid& queue)
{
    const Seeker* const own = Queues::FindCaller(call, queue);
    // An entry without an offer can be left, one with an offer can be answered. HasOffer tests the
    // opposite, so an entry passes exactly one of the two.
    Events::DemandMoment(own && !own->Offer, "You are not waiting in this queue.");
}

void HasOffer(Call& call, const Guid& queue)
{
    const Seeker* const own = Queues::FindCaller(call, queue);
    Events::DemandMoment(own && own->Offer, "You have no offer of this queue.");
}

} // namespace Server::Access
