#pragma once

#include "backend/server/Call.h"

/// A user's own record, and how users are shown to each other.
namespace Server::Accounts {

/// Refuses when there is none.
const Account& Require(Call& call, const Guid& id);
/// As the caller sees it.
FriendshipStatus FriendshipWith(Call& call, const Guid& other);
/// Refuses to invite anybody else.
void RequireFriend(Call& call, const Guid& other);
std::vector<Guid> FriendsOf(const Account& account);
/// To itself and its friends.
void TellOfChange(Call& call, const Guid& id);

ParticipatorViewModel NewParticipator(Call& call, const Guid& id, PlayerInvitationState state);
/// A lobby, search or summary with its participators' present names, faces and ratings.
void Present(Store& store, Participators& participators);
template<class Record> auto Shown(Store& store, const Record& record)
{
    auto view = record.View;
    Present(store, *view.Participators);
    return view;
}
/// Refuses when the caller has agreed to as many lobbies, searches and matches as one may.
void RequireRoomForGame(Call& call);

void UpdateAvatar(Call& call, const AvatarBindingModel& request);
void AllowFriendRequests(Call& call, const AllowsFriendRequestsBindingModel& request);
std::vector<QuennoriaUserViewModel> GetUsers(Call& call, const std::vector<Guid>& ids);
SteamNotificationsModels::RequestSteamNotificationsResponse RequestNotifications(Call& call);

} // namespace Server::Accounts
