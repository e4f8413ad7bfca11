#pragma once

#include "base/Enumeration.h"

/// What a list of people is there for: to look after one's friends, to invite some of them, or to seat those at this device.
ENUMERATION(FriendsListType, int32_t, None = 0, FriendsList = 1, FriendsPicker = 2, PassAndPlayPicker = 3);
