/*
 * Covers the user's avatar, the search for other users, and friendships with their statuses. The
 * methods log what is about to be asked and return the pending answer of Call without waiting, so
 * a log line shows an attempt and not a success. Sending, accepting and removing a friend share
 * one model, and only the operation tells the server which is meant.
 */
#include "backend/client/operations/Calls.h"

PendingResponse<ResponseViewModel> BackendAdapter::UpdateAvatar(AvatarBindingModel model)
{
    LogDebug("Updating avatar");
    return Call(Operations::UpdateAvatar, model);
}

PendingResponse<ResponseViewModel> BackendAdapter::UpdateAllowsFriendRequestsHttp(AllowsFriendRequestsBindingModel model)
{
    return Call(Operations::UpdateAllowsFriendRequestsHttp, model);
}

// Takes the same model as SearchUsers but answers with a single friend entry, where SearchUsers
// answers with a list.
PendingResponse<QuennoriaFriendViewModel> BackendAdapter::SearchUserUsingFriendCode(SearchUsersBindingModel model)
{
    // A missing search string is logged as empty text; the model itself goes out unchanged, still
    // without one.
    LogDebug("Searching for user with friend code: {0}", model.SearchString.value_or(""));
    return Call(Operations::SearchUserUsingFriendCode, model);
}

PendingResponseList<QuennoriaFriendViewModel> BackendAdapter::SearchUsers(SearchUsersBindingModel model)
{
    LogDebug("Searching for users: {0}", model.SearchString.value_or(""));
    return Call(Operations::SearchUsers, model);
}

// The vector of ids is the argument itself, with no binding model around it.
PendingResponseList<QuennoriaUserViewModel> BackendAdapter::GetUserViewModelsByIds(std::vector<Guid> userIds)
{
    LogDebug("Getting users by id");
    return Call(Operations::GetUserViewModelsByIds, userIds);
}

PendingResponseList<QuennoriaFriendViewModel> BackendAdapter::GetFriends()
{
    LogDebug("Getting friends");
    return Call(Operations::GetFriends);
}

PendingResponse<PlayersStatusesResponse> BackendAdapter::GetFriendsStatuses()
{
    LogDebug("Getting friends statuses");
    return Call(Operations::GetFriendsStatuses);
}

// Answers with the same type as GetFriendsStatuses, so one handler can take both results.
PendingResponse<PlayersStatusesResponse>
BackendAdapter::SubscribeToGameParticipantsStatuses(SubscribeToGameParticipantsStatusesBindingModel model)
{
    LogDebug("Subscribing to game participants");
    return Call(Operations::SubscribeToGameParticipantsStatuses, model);
}

PendingResponse<ResponseViewModel> BackendAdapter::SendFriendRequest(FriendRequestBindingModel model)
{
    LogDebug("Sending friend request: {0}", model.FriendUserId);
    return Call(Operations::SendFriendRequest, model);
}

PendingResponse<ResponseViewModel> BackendAdapter::AcceptFriendRequest(FriendRequestBindingModel model)
{
    LogDebug("Accepting friend request: {0}", model.FriendUserId);
    return Call(Operations::AcceptFriendRequest, model);
}

// FriendUserId names the other user; the model has to be filled just as for SendFriendRequest.
PendingResponse<ResponseViewModel> BackendAdapter::RemoveFriend(FriendRequestBindingModel model)
{
    LogDebug("Removing friend: {0}", model.FriendUserId);
    return Call(Operations::RemoveFriend, model);
}
