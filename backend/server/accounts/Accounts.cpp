/*
 * Looks up accounts, refusing the call where one is needed and missing, and turns them into what
 * players see of each other. Lobbies, searches and matches refer to accounts by id, and Present
 * fills in the current names, faces and ratings when they are shown. A change to an account is
 * made through the store first and then announced by TellOfChange, which reads the account afresh,
 * so that order has to stay.
 */
#include "backend/server/accounts/Accounts.h"

#include "logic/model/bytes/Serialization.h"
#include "logic/model/players/AvatarState.h"

namespace Server::Accounts {

const Account& Require(Call& call, const Guid& id)
{
    const Account* const account = call.store.accounts.Find(id);
    if (!account) Refuse(ErrorCode::UserNotFound, "There is no such player.");
    return *account;
}

// Read from the caller's own account; the other account may hold a different status for the same
// pair. No entry counts as None.
FriendshipStatus FriendshipWith(Call& call, const Guid& other)
{
    const FriendshipStatus* const status = Require(call, call.caller).Friends.Find(other.ToString());
    return status ? *status : FriendshipStatus::None;
}

void RequireFriend(Call& call, const Guid& other)
{
    if (FriendshipWith(call, other) != FriendshipStatus::Accepted)
        Refuse(ErrorCode::StateProhibitsOperation, "Only friends can be invited to this match.");
}

// Requests that are still open or were rejected stand in the same map, so they are filtered out
// here. The keys must be written with Guid::ToString, or value() throws.
std::vector<Guid> FriendsOf(const Account& account)
{
    std::vector<Guid> friends;
    for (const auto& [id, status] : account.Friends)
        if (status == FriendshipStatus::Accepted) friends.push_back(Guid::Parse(id).value());
    return friends;
}

void TellOfChange(Call& call, const Guid& id)
{
    const Account& account = Require(call, id);
    std::vector<Guid> told = FriendsOf(account);
    told.push_back(id);
    call.Push(call.connections.Of(told), Callbacks::OnUserUpdated, account.User);
}

ParticipatorViewModel NewParticipator(Call& call, const Guid& id, PlayerInvitationState state)
{
    return {.UserId = id, .Name = Require(call, id).User.Alias, .InvitationState = state};
}

// Overwrites the entries in place, so Shown passes it a copy of the view and the stored record
// stays as it was.
void Present(Store& store, Participators& participators)
{
    for (ParticipatorViewModel& one : participators) {
        const Account* const account = store.accounts.Find(one.UserId);
        if (!account) continue; // it keeps the name under which it came
        const QuennoriaUserViewModel& user = account->User;
        one.Name = user.Alias;
        one.NumberOfFriends = user.NumFriends.value_or(0);
        one.NumberOfMultiplayerGames = user.NumMultiplayergames.value_or(0);
        one.GameVersion = user.GameVersions;
        one.MultiplayerRating = user.Elo;
        one.AvatarStateData = user.AvatarStateData;
    }
}

// Invitations not yet accepted and matches that have ended take no room, while a search counts as
// soon as the caller is in it. With a limit of 3, two accepted lobbies and one search refuse a
// further game.
void RequireRoomForGame(Call& call)
{
    size_t count = 0;
    for (const auto& [id, lobby] : call.store.lobbies.InMemory())
        count += !lobby.View.IsMatchmakingLobby() && HasAccepted(FindParticipator(lobby, call.caller));
    for (const auto& [id, search] : call.store.searches.InMemory()) count += FindParticipator(search, call.caller) != nullptr;
    for (const Guid& game : call.store.matches.WithoutGone(Require(call, call.caller).Games)) {
        const Match& match = call.store.matches.At(game);
        count += !match.HasEnded() && HasAccepted(FindParticipator(match, call.caller));
    }
    if (count >= call.service.options.limits.openGames)
        Refuse(ErrorCode::StateProhibitsOperation, "You are in too many matches. Finish or leave one first.");
}

void UpdateAvatar(Call& call, const AvatarBindingModel& request)
{
    // Parsed just to find out whether it can be read; what is stored are the bytes as they came.
    const auto avatar = SerializationHelpers::FromByteArray<AvatarState>(request.AvatarStateData.value_or(Bytes()));
    constexpr size_t MAX_SIZE = 1024; // it travels with every summary
    if (!avatar || request.AvatarStateData->size() > MAX_SIZE) Refuse(ErrorCode::MissingData, "This face cannot be read.");
    call.store.accounts.Change(call.caller).User.AvatarStateData = request.AvatarStateData;
    TellOfChange(call, call.caller);
}

void AllowFriendRequests(Call& call, const AllowsFriendRequestsBindingModel& request)
{
    call.store.accounts.Change(call.caller).User.AllowsFriendRequests = request.AllowsFriendRequests;
    TellOfChange(call, call.caller);
}

std::vector<QuennoriaUserViewModel> GetUsers(Call& call, const std::vector<Guid>& ids)
{
    std::vector<QuennoriaUserViewModel> users;
    for (const Guid& id : call.store.accounts.WithoutGone(ids)) users.push_back(call.store.accounts.At(id).User);
    // Ids without an account are left out of the answer. When none of them has one, this refuses
    // by way of the first id, while an empty request gets an empty list.
    if (users.empty() && !ids.empty()) Require(call, ids[0]);
    return users;
}

SteamNotificationsModels::RequestSteamNotificationsResponse RequestNotifications(Call&) { return {.Allow_Notifications = true}; }

} // namespace Server::Accounts
