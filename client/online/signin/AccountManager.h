#pragma once

#include "backend/records/ServerResponse.h"
#include "backend/records/Users.h"
#include "base/Task.h"
#include "logic/model/players/PlayerData.h"

/// Who the player is, who the friends are, and who of them is there. The connection feeds it and screens read it; BackendEvents tell
/// of every change (OnRefreshUser, OnRefreshFriends, OnPlayersStatusesUpdated).
///
///     name.SetText(AccountManager::Alias());
///     const AccountManager::Friends friends = co_await AccountManager::GetFriends(false);
///
/// Pointers hold until the next wait.
namespace AccountManager {

/// Everybody with whom there is a friendship or a request, in the server's order.
using Friends = SmallMap<Guid, PlayerData>;

/// A run begins.
void Forget();

// ---- The player

/// The record of who is signed in, else the one that was last; null when there never was one.
const QuennoriaUserViewModel* UserModel();
/// Empty while nobody is signed in.
Guid PlayerAccountId();
/// That record as a seat; null without one.
const PlayerData* CurrentPlayerData();
void UpdateCurrentPlayerData();
const AvatarState* GetAvatarState();
/// The one that was shown here last, also while a new account has none yet.
const std::optional<std::vector<uint8_t>>& LastFace();
/// Here only: the caller tells the server.
void SetAvatarData(std::vector<uint8_t> avatar);

/// As it was typed.
std::string AliasInternal();
/// As it may be shown.
std::string Alias();
/// Who is signed in signs in once more, so that the server learns of it; that is what the task waits for.
Task<> SetAlias(const std::string& alias);
/// The name with which the player signs in, and plays while there is no record.
std::string GetFallbackName();
/// The name as a computer's ticket carries it. Behind a line break it is for a new account only: one that is known keeps its own,
/// unless the player has changed the name here since an earlier sign-in.
struct NameOfTicket {
    std::string text;
    int32_t change = 0; // the last one that it knows of
};
NameOfTicket GetNameOfTicket();
void OnNameArrived(const NameOfTicket& name);
/// Else the player is called what all are called who have not chosen.
bool HasChosenName();

/// The one way by which a record becomes the player's: into the token, onto the disk, into the seat, and to all who listen.
void CacheUserProfileData(QuennoriaUserViewModel user);
/// What is saved from now on goes to the folder of PlayerAccountId.
void FollowAccount();

// ---- Friends. Unless forced, the server is asked only for the first time. When it does not answer, there are none.

Task<Friends> GetFriends(bool forceUpdate);
Task<std::vector<QuennoriaFriendViewModel>> GetFriendViewModels(bool forceUpdate);
/// A request in either direction counts.
Task<bool> IsFriend(Guid userId, bool forceUpdate);
Task<std::optional<PlayerData>> GetFriendPlayerDataWithId(std::optional<Guid> userId, bool forceUpdate);
Task<std::optional<QuennoriaFriendViewModel>> GetFriendViewModelWithId(std::optional<Guid> userId);
const QuennoriaFriendViewModel* GetFriendViewModelWithId(std::optional<Guid> userId,
                                                         const std::vector<QuennoriaFriendViewModel>& friends);
Task<bool> TryGetFriendsFromServer(bool forceUpdate);
/// Null unless the last fetch has failed.
const ServerResponseList<QuennoriaFriendViewModel>* GetFriendErrorResponse();
bool HasLoadedFriends();
Platform GetPreloadedFriendPlatform(std::optional<Guid> userId);
/// Without the requests.
int32_t GetFriendCount();
Task<int32_t> GetFriendRequestCount();

void UpdateFriends(std::vector<QuennoriaFriendViewModel> friends);
void UpdateFriend(const QuennoriaUserViewModel& user);

// ---- Who is there

Task<> RefreshFriendsStatuses();
void UpdatePlayerStatus(const std::string& userId, const PlayerStatus& status);
void UpdatePlayersStatuses(const SmallMap<std::string, PlayerStatus>& statuses);
/// The server tells of them only while a match with them is open. Nothing while the friends are not known.
void ForgetStrangersStatuses();
bool IsPlayerOnline(std::optional<Guid> userId);
/// Has the match open that is open here.
bool IsPlayerPlayingCurrentGame(const std::string& userId);

/// Counts the matches and lobbies that wait for the player, once both have been listed.
void UpdateActionableGamesCount();

} // namespace AccountManager
