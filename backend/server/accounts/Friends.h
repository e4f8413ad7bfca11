#pragma once

#include "backend/server/Call.h"

/// How players find each other. A friendship stands in both accounts, each time as that one sees it.
namespace Server::Friends {

std::vector<QuennoriaFriendViewModel> SearchByName(Call& call, const SearchUsersBindingModel& request);
QuennoriaFriendViewModel SearchByCode(Call& call, const SearchUsersBindingModel& request);
std::vector<QuennoriaFriendViewModel> List(Call& call);

void Ask(Call& call, const FriendRequestBindingModel& request);
void Accept(Call& call, const FriendRequestBindingModel& request);
/// Also declines a request, or takes one back.
void Remove(Call& call, const FriendRequestBindingModel& request);

} // namespace Server::Friends
