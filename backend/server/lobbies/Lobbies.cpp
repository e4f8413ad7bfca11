/*
 * Holds the lobbies from their creation until they close or become a match. A change fetches the
 * lobby with Change, edits its View and ends in one of two ways: Tell stamps DateModified and
 * pushes the new view, or Close pushes a view without participators and removes the lobby.
 * Declining, leaving and being taken out by the server lead through GoOnWithout, which chooses
 * between the two. Matchmaking lobbies are tied to a search by MatchmakingGameId, and tournament
 * lobbies to a round by GameContext; both take their own branch there. Expire works from
 * DateModified, so each Tell also gives a lobby its full time again.
 */
#include "backend/server/lobbies/Lobbies.h"

#include "backend/server/accounts/Accounts.h"
#include "backend/server/accounts/Names.h"
#include "backend/server/accounts/Presence.h"
#include "backend/server/events/Ladder.h"
#include "backend/server/events/Rounds.h"
#include "backend/server/lobbies/Matchmaking.h"
#include "backend/server/lobbies/Setup.h"
#include "backend/server/matches/Moves.h"
#include "logic/match/GameStateUtils.h"

namespace Server::Lobbies {

// The reason is put on the view that goes out and not on the stored lobby, so it describes one
// message and no state.
static LobbyGameViewModel Shown(Call& call, const Lobby& lobby, LobbyUpdatedReason reason)
{
    LobbyGameViewModel view = Accounts::Shown(call.store, lobby);
    view.UpdatedReason = reason;
    return view;
}

// Whoever has already been taken out of the list is not found here, so callers hand them over in
// others to reach them one last time. The merge keeps a connection once, even if it belongs to a
// participator and has subscribed as well.
static Connections::Audience AudienceOf(Call& call, const Lobby& lobby, std::vector<Guid> others)
{
    for (const ParticipatorViewModel& one : *lobby.View.Participators)
        if (TakesPart(&one)) others.push_back(one.UserId);
    Presence::Recount(call, others);
    Connections::Audience audience = call.connections.Of(others);
    audience.merge(call.connections.Subscribers(Topic::Lobby, lobby.Key()));
    return audience;
}

// The id and the audience are copied into the task, because the lobby may be removed before it
// runs.
static void Unsubscribe(Call& call, const Guid& id, Connections::Audience audience)
{
    call.Afterwards([&call, id, audience] {
        for (Connection* const connection : audience) call.connections.Subscribe(*connection, Topic::Lobby, id, false);
    });
}

/// Also who has been asked again since.
static bool HasEverAccepted(const Lobby& lobby, const ParticipatorViewModel* one)
{
    // UpdateSettings turns Accepted back into Invited and notes the user in HadAccepted; they
    // count here for as long as they take part.
    return HasAccepted(one) || (TakesPart(one) && Contains(lobby.HadAccepted, one->UserId));
}

// Sorts the connections by the reason their account gets, then pushes once for each reason. With
// three connections, two for PlayersKicked and one for Unknown, that makes two pushes of the same
// view. The view is a copy, since its reason is overwritten for each group.
static void Push(Call& call, const Connections::Audience& audience, LobbyGameViewModel view, auto reasonFor)
{
    std::map<LobbyUpdatedReason, Connections::Audience> told;
    for (Connection* const connection : audience) told[reasonFor(connection->account)].insert(connection);
    for (const auto& [reason, connections] : told) {
        view.UpdatedReason = reason;
        call.Push(connections, Callbacks::OnLobbyUpdated, view);
    }
}

/// Those who have just gone hear of it this once; who was only invited, without a reason that clients show.
static LobbyGameViewModel Tell(Call& call, Lobby& lobby, LobbyUpdatedReason reason, const std::vector<Guid>& gone = {},
                               const std::vector<Guid>& onlyInvited = {})
{
    // Set before the view is made, so that clients see the new date too.
    lobby.View.DateModified = call.now;
    const LobbyGameViewModel view = Shown(call, lobby, reason);
    Push(call, AudienceOf(call, lobby, gone), view,
         [&](const Guid& account) { return Contains(onlyInvited, account) ? LobbyUpdatedReason::Unknown : reason; });
    Unsubscribe(call, lobby.Key(), call.connections.Of(gone));
    return view;
}

/// Its last push has no participators, by which clients know to drop it. Only who had accepted is given a reason, and who has
/// closed it by going hears only that they have gone.
static LobbyGameViewModel Close(Call& call, Guid id, LobbyUpdatedReason reason, std::optional<Guid> leaver = {},
                                LobbyUpdatedReason leaving = {})
{
    // The id is taken by value, since a caller's may come from the lobby that is removed below.
    // This reference holds only until then.
    const Lobby& lobby = call.store.lobbies.At(id);
    // Only the copy is emptied. The stored list is still needed to find the audience and to see
    // who had accepted.
    LobbyGameViewModel view = lobby.View;
    view.Participators->clear();
    const Connections::Audience audience = AudienceOf(call, lobby, leaver ? std::vector{*leaver} : std::vector<Guid>());
    Push(call, audience, view, [&](const Guid& account) {
        // Has to be asked first: the leaver is already out of the list or marked as declined, and
        // would get Unknown below.
        if (account == leaver) return leaving;
        return HasEverAccepted(lobby, FindParticipator(lobby, account)) ? reason : LobbyUpdatedReason::Unknown;
    });
    view.UpdatedReason = reason;
    Unsubscribe(call, id, audience);
    // The search ends together with its lobby. BreakUp clears MatchmakingGameId beforehand to keep
    // the search alive.
    if (view.MatchmakingGameId) Matchmaking::Close(call, *view.MatchmakingGameId);
    call.store.lobbies.Remove(id);
    return view;
}

// The three lists are optional fields and are made empty here, because the rest of the code uses
// Participators without asking whether it is there. Owner and settings are left to the caller.
Lobby New(Call& call, int32_t version)
{
    Lobby lobby{.View = {.Id = Guid::New(), .DateCreated = call.now, .DateModified = call.now}, .Version = version};
    lobby.View.InviteLink = "quennoria://joinlobby?id=" + lobby.View.Id.ToString();
    lobby.View.DisabledTribes.emplace();
    lobby.View.Participators.emplace();
    lobby.View.Bots.emplace();
    return lobby;
}

// Whoever declined or was removed gets a fresh entry in place of the old one, so nobody is listed
// twice, and what they accepted earlier no longer counts. A user named twice in the list is
// skipped the second time. An empty list is fine: the lobby is still checked and told, which
// ModifyPlayers needs when only the bots change.
LobbyGameViewModel Invite(Call& call, Lobby& lobby, const std::vector<Guid>& users, LobbyUpdatedReason reason)
{
    std::vector<Guid> invited;
    for (const Guid& user : users) {
        if (TakesPart(FindParticipator(lobby, user))) continue;
        RemoveParticipator(lobby, user);
        std::erase(lobby.HadAccepted, user);
        lobby.View.Participators->push_back(Accounts::NewParticipator(call, user, PlayerInvitationState::Invited));
        invited.push_back(user);
    }
    // Checked with the list complete, and before anybody hears of it.
    Setup::Check(lobby);
    const LobbyGameViewModel view = Tell(call, lobby, reason);
    call.Push(call.connections.Of(invited), Callbacks::OnLobbyInvitation, view);
    return view;
}

/// By a player. Others come by the link.
static LobbyGameViewModel InviteFriends(Call& call, Lobby& lobby, const std::vector<Guid>& users, LobbyUpdatedReason reason)
{
    // All are checked before the first is invited. Those who take part already are passed over, as
    // they may have come by the link without being a friend.
    for (const Guid& user : users)
        if (!TakesPart(FindParticipator(lobby, user))) Accounts::RequireFriend(call, user);
    return Invite(call, lobby, users, reason);
}

// IsPersistent has to be right before this runs, because it decides on the time limit: without it
// the lobby is LIVE, whatever limit the request names.
template<class Request> static void TakeSettings(LobbyGameViewModel& view, const Request& request)
{
    view.Name = PlainName(request.GameName.value_or(""));
    view.MapPreset = request.MapPreset;
    view.MapSize = request.MapSize;
    view.OpponentCount = request.OpponentCount;
    view.GameMode = request.GameMode;
    view.ScoreLimit = request.ScoreLimit;
    view.TimeLimit = view.IsPersistent ? Setup::MinutesOf(request.TimeLimit) : LIVE;
}

LobbyGameViewModel Create(Call& call, const CreateLobbyBindingModel& request)
{
    Accounts::RequireRoomForGame(call);
    Lobby& lobby = call.store.lobbies.Add(New(call, request.Version));
    lobby.View.OwnerId = call.caller;
    lobby.View.IsPersistent = request.IsPersistent;
    lobby.View.DisabledTribes = request.DisabledTribes.value_or(std::vector<int32_t>());
    TakeSettings(lobby.View, request);
    ParticipatorViewModel& owner =
        lobby.View.Participators->emplace_back(Accounts::NewParticipator(call, call.caller, PlayerInvitationState::Accepted));
    // Filled in before InviteFriends, which may make the list grow and so move the owner's entry
    // in memory.
    owner.SelectedTribe = request.OwnerTribe;
    owner.SelectedTribeSkin = request.OwnerTribeSkin;
    // TakeBots gives back the users who remain to be invited. This goes through Invite even if
    // there are none, because the check and the first push happen there.
    return InviteFriends(call, lobby, Setup::TakeBots(call, lobby, request.Invitations), LobbyUpdatedReason::Created);
}

LobbyGameViewModel Get(Call& call, const Guid& id) { return Shown(call, call.store.lobbies.At(id), LobbyUpdatedReason::Get); }

GetLobbyInvitationsViewModel List(Call& call)
{
    GetLobbyInvitationsViewModel list;
    list.Lobbies.emplace();
    // Lobbies that the caller declined or was removed from are left out; an open invitation is
    // listed like an accepted one.
    for (const auto& [id, lobby] : call.store.lobbies.InMemory())
        if (TakesPart(FindParticipator(lobby, call.caller))) list.Lobbies->push_back(Get(call, id));
    return list;
}

void Subscribe(Call& call, const SubscribeToLobbyBindingModel& request)
{
    for (const Guid& id : request.LobbyIds.value_or(std::vector<Guid>())) {
        // The lobby is looked up only for subscribing, so one can still unsubscribe when it is
        // gone. Who was removed by the owner is unsubscribed even when asking to subscribe.
        const bool isWanted = request.Subscribe && call.store.lobbies.At(id).View.GetInvitationStateForPlayer(call.caller) !=
                                                       PlayerInvitationState::Done;
        call.Subscribe(Topic::Lobby, id, isWanted);
    }
}

// ---- Coming and going

/// After somebody has stopped taking part. Gives the lobby as it is then.
static LobbyGameViewModel GoOnWithout(Call& call, Lobby& lobby, Guid user, LobbyUpdatedReason reason)
{
    // This is the live list, so it shows who is left after the removal below. After a refusal the
    // user is still in it as Declined; after Remove they are not.
    const Participators& all = *lobby.View.Participators;
    if (lobby.View.GameContext) {
        // A tournament lobby does not go on without one of its players. It is closed first, and
        // the context for the forfeit then comes from the returned view, as the lobby no longer
        // exists.
        const LobbyGameViewModel view = Close(call, lobby.Key(), reason, user, reason); // the tournament tells the other one
        Rounds::Forfeit(call, *view.GameContext, user);
        return view;
    }
    if (lobby.View.MatchmakingGameId) {
        // After a refusal the entry is still there and would hold the seat that FreeSeat gives up
        // in the search.
        RemoveParticipator(lobby, user);
        Matchmaking::FreeSeat(call, *lobby.View.MatchmakingGameId, user);
        if (all.empty()) return Close(call, lobby.Key(), LobbyUpdatedReason::Deleted, user, reason);
    } else if (lobby.View.OwnerId == user) {
        // The first in the list who has accepted takes over. If A leaves while B is invited and C
        // has accepted, C becomes the owner; with B alone the lobby is closed. A leaving owner is
        // not found here, being declined or taken out already.
        const auto heir = std::ranges::find(all, PlayerInvitationState::Accepted, &ParticipatorViewModel::InvitationState);
        if (heir == all.end()) return Close(call, lobby.Key(), LobbyUpdatedReason::Deleted, user, reason);
        lobby.View.OwnerId = heir->UserId;
    }
    return Tell(call, lobby, reason, {user});
}

LobbyGameViewModel Respond(Call& call, const RespondToLobbyInvitation& request)
{
    constexpr auto REASON = LobbyUpdatedReason::PlayerRespondedToInvitation;
    Lobby& lobby = call.store.lobbies.Change(request.LobbyId);
    ParticipatorViewModel* own = FindParticipator(lobby, call.caller);
    if (!request.Accepted) {
        // Declining twice, or without having been asked, changes nothing and tells nobody.
        if (!TakesPart(own)) return Get(call, request.LobbyId);
        own->InvitationState = PlayerInvitationState::Declined;
        return GoOnWithout(call, lobby, call.caller, REASON);
    }
    // Who was removed can come back only by a new invitation, since Invite replaces the entry. Who
    // merely declined may still change their mind.
    if (own && own->InvitationState == PlayerInvitationState::Done)
        Refuse(ErrorCode::MissingLobby, "You were removed from this lobby.");
    // Accepting again, perhaps with another tribe, takes no further room. For matchmaking, Submit
    // has asked for it already.
    if (!HasAccepted(own) && !lobby.View.IsMatchmakingLobby()) Accounts::RequireRoomForGame(call);
    // Somebody who was not invited. The state is set on the next line, as for the others.
    if (!own) own = &lobby.View.Participators->emplace_back(Accounts::NewParticipator(call, call.caller, {}));
    own->InvitationState = PlayerInvitationState::Accepted;
    own->SelectedTribe = request.TribeId;
    own->SelectedTribeSkin = request.TribeSkinId;
    Setup::Check(lobby);
    return Tell(call, lobby, REASON);
}

void ChangeTribe(Call& call, const ChangeTribeInLobbyModel& request)
{
    Lobby& lobby = call.store.lobbies.Change(request.LobbyId);
    ParticipatorViewModel& own = *FindParticipator(lobby, call.caller);
    // A skin goes with its tribe: from tribe 3 with skin 2 to tribe 4 the skin becomes 0, while
    // choosing 3 again keeps skin 2.
    if (std::exchange(own.SelectedTribe, request.TribeId) != request.TribeId) own.SelectedTribeSkin = 0;
    Setup::Check(lobby);
    Tell(call, lobby, LobbyUpdatedReason::PlayerChangedTribe);
}

void Remove(Call& call, Guid id, Guid user, LobbyUpdatedReason reason)
{
    // Takes the entry out altogether, unlike ModifyPlayers, which leaves it as Done to bar the way
    // back.
    Lobby& lobby = call.store.lobbies.Change(id);
    RemoveParticipator(lobby, user);
    GoOnWithout(call, lobby, user, reason);
}

void Leave(Call& call, const Guid& id) { Remove(call, id, call.caller, LobbyUpdatedReason::PlayerLeftByRequest); }

void LeaveAll(Call& call)
{
    // Collected first, because Remove may close a lobby and so change the store that is being
    // walked through. Entries of those who declined count too, so that no trace of the user stays.
    std::vector<Guid> ids;
    for (const auto& [id, lobby] : call.store.lobbies.InMemory())
        if (FindParticipator(lobby, call.caller)) ids.push_back(id);
    for (const Guid& id : ids) Remove(call, id, call.caller, LobbyUpdatedReason::DeleteUser);
}

// ---- The owner

void ModifyPlayers(Call& call, const ModifyPlayersInLobbyBindingModel& request)
{
    Lobby& lobby = call.store.lobbies.Change(request.LobbyId);
    std::vector<Guid> removed, onlyInvited;
    for (const Guid& user : request.RemovePlayers.value_or(std::vector<Guid>())) {
        if (user == call.caller)
            Refuse(ErrorCode::StateProhibitsOperation, "You cannot remove yourself; leave the lobby instead.");
        ParticipatorViewModel* const one = FindParticipator(lobby, user);
        if (!one || one->InvitationState == PlayerInvitationState::Done) continue;
        // Has to come before the state is set to Done, which would hide that they had accepted.
        if (!HasEverAccepted(lobby, one)) onlyInvited.push_back(user);
        one->InvitationState = PlayerInvitationState::Done;
        removed.push_back(user);
    }
    // A push of its own, before anybody new is invited, so that those removed hear the right
    // reason.
    if (!removed.empty()) Tell(call, lobby, LobbyUpdatedReason::PlayersKicked, removed, onlyInvited);
    if (request.Bots) lobby.View.Bots = request.Bots;
    if (request.Bots || request.InvitePlayers)
        InviteFriends(call, lobby, request.InvitePlayers.value_or(std::vector<Guid>()), LobbyUpdatedReason::PlayersInvited);
}

void UpdateSettings(Call& call, const UpdateLobbySettingsBindingModel& request)
{
    Lobby& lobby = call.store.lobbies.Change(request.LobbyId);
    TakeSettings(lobby.View, request);
    // Nobody plays by a time limit that they did not accept.
    for (ParticipatorViewModel& one : *lobby.View.Participators) {
        if (!HasAccepted(&one) || one.UserId == call.caller) continue;
        one.InvitationState = PlayerInvitationState::Invited;
        // Remembered so that they still get a reason if the lobby closes or they are removed
        // before answering. The test is for those who accepted again between two changes of the
        // settings.
        if (!Contains(lobby.HadAccepted, one.UserId)) lobby.HadAccepted.push_back(one.UserId);
    }
    Setup::Check(lobby);
    Tell(call, lobby, LobbyUpdatedReason::UpdatedSettings);
}

LobbyGameViewModel ActivateLink(Call& call, const Guid& id)
{
    Lobby& lobby = call.store.lobbies.Change(id);
    lobby.View.IsSharable = true;
    return Tell(call, lobby, LobbyUpdatedReason::ActivatedLinkInvitations);
}

void Delete(Call& call, const Guid& id) { Close(call, id, LobbyUpdatedReason::Deleted); }
void Dissolve(Call& call, const Guid& id) { Close(call, id, LobbyUpdatedReason::Unknown); }

LobbyGameViewModel Start(Call& call, const Guid& id)
{
    // A copy, from which those who have not accepted are dropped. The stored lobby keeps them, so
    // that Close can still reach them.
    Lobby seated = call.store.lobbies.At(id);
    Participators& people = *seated.View.Participators;
    std::erase_if(people, [](const ParticipatorViewModel& one) { return !HasAccepted(&one); });
    // Taken before the names are replaced by the current aliases, so the input holds the lobby as
    // it was stored.
    const std::string input = ToJson(seated);
    for (ParticipatorViewModel& one : people) one.Name = Accounts::Require(call, one.UserId).User.Alias;

    GameState state = Setup::Seat(seated);
    for (const ParticipatorViewModel& one : people) {
        PlayerState& player = *state.TryGetPlayer(one.UserId);
        player.tribe = static_cast<TribeData::Type>(one.SelectedTribe);
        player.skinType = static_cast<SkinType>(one.SelectedTribeSkin);
        player.hasChosenTribe = player.tribe != TribeData::Type::None;
    }
    SubtractiveRandom random = call.service.options.NewChance();
    // Runs only when all chosen tribes are in the state, since the random pick is made from that
    // state. It also covers players who are not among the people, such as bots.
    for (PlayerState& player : state.PlayerStates) {
        if (!player.hasChosenTribe) player.tribe = GameStateUtils::GetRandomPickableTribe(state, &random);
        player.hasChosenTribe = true;
    }

    // Has to be asked now, because Close removes the search together with the lobby.
    const bool isOfLadder = seated.View.MatchmakingGameId && call.store.searches.At(*seated.View.MatchmakingGameId).IsOfLadder;
    // Set before Close, whose last push thereby tells clients that a match with this id has
    // started.
    call.store.lobbies.Change(id).View.StartedGameId = id;
    const LobbyGameViewModel view = Close(call, id, LobbyUpdatedReason::Unknown);
    Match& match = Setup::AddMatch(call, seated);
    if (isOfLadder) Ladder::Enter(call, match);
    Moves::Begin(call, id, States::Encode(state), input);
    // Comes last, when the match exists and has begun.
    if (view.GameContext) Rounds::HearOfStart(call, *view.GameContext);
    return view;
}

/// After the clock was set back it has as much time as when it was last touched.
static void Restart(Call& call, const Guid& id)
{
    Lobby& lobby = call.store.lobbies.Change(id);
    // Has to happen before Tell overwrites DateModified. Touched at 12:00 with a start at 12:02,
    // and the clock now at 11:00, the start becomes 11:02.
    if (lobby.View.StartTime) lobby.View.StartTime = call.now + (*lobby.View.StartTime - *lobby.View.DateModified);
    Tell(call, lobby, LobbyUpdatedReason::Unknown);
}

void Expire(Service& service, Dispatcher& dispatcher, DateTime now)
{
    // Only ids are gathered, as the chores change the store. A lobby dated ahead of the clock is
    // restarted and not tested for its age; one with a GameContext does not run out here.
    std::vector<Guid> expired, ahead;
    for (const auto& [id, lobby] : service.store.lobbies.InMemory())
        if (IsAhead(*lobby.View.DateModified, now))
            ahead.push_back(id);
        else if (!lobby.View.GameContext && Setup::HasExpired(lobby.View.TimeLimit, *lobby.View.DateModified, now))
            expired.push_back(id);
    for (const Guid& id : ahead) dispatcher.DoChore(id, [id](Call& call) { Restart(call, id); });
    for (const Guid& id : expired) dispatcher.DoChore(id, [id](Call& call) { Delete(call, id); });
}

} // namespace Server::Lobbies
