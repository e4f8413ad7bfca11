#pragma once

#include "base/SmallMap.h"
#include "logic/model/players/PlayerData.h"

/// Who stands under which heading of a list of people.
struct FriendCategory {
    std::string headerKey;
    std::vector<PlayerData> entries;
    bool picks = false; // a press picks the entry; else it tells of him
    int32_t disableFlags = 0;
    bool isSorted = false;
};

/// From the top down, without the empty ones.
namespace FriendCategories {

std::vector<FriendCategory> OfFriends(const SmallMap<Guid, PlayerData>& friends);
/// To invite from: computer players, too, and nobody who has declined.
std::vector<FriendCategory> ToPickFrom(const SmallMap<Guid, PlayerData>& friends);
std::vector<FriendCategory> OfThisDevice(const std::vector<PlayerProfileState>& profiles);

} // namespace FriendCategories
