#pragma once

#include "base/SmallMap.h"
#include "base/Task.h"
#include "logic/model/players/PlayerData.h"

#include <span>

ENUMERATION(FriendActions, int32_t, None = 0, Add = 1, Remove = 2, Accept = 3, Decline = 4);

/// What the screens that show other people have in common.
namespace FriendUtils {

/// False when the server has refused, and the player has been told. The list of friends follows by a push.
Task<bool> PerformFriendActionAsync(Guid friendId, FriendActions action);
void PerformFriendAction(const Guid& friendId, FriendActions action);
/// What the button beside such a person offers.
FriendActions GetActionFromState(PlayerData::State state);

std::vector<PlayerData> GetFriendsByCategory(const SmallMap<Guid, PlayerData>& friends, PlayerData::State state);
/// -1 when there is none.
int32_t GetIndexOfFriend(std::span<const PlayerData> friends, const Guid& userId);

// A tag that shows the kind of device, green while the person is there; of an unknown device a green dot, or nothing.

std::string GetSpriteStringForFriend(const PlayerData& player);
std::string GetSpriteStringForFriendId(std::optional<Guid> userId);
std::string GetSpriteStringForFriendIdWithPlatform(std::optional<Guid> userId, Platform platform);
std::string GetSpriteStringForFriendInternal(bool isOnline, Platform platform);

// The same in the place of the format's {0}; nothing stays nothing.

std::string GetSpriteStringForFriendWithFormat(const PlayerData& player, std::string_view format);
std::string GetSpriteStringForFriendIdWithFormat(std::optional<Guid> userId, std::string_view format);
std::string GetSpriteStringForFriendIdOnPlatformWithFormat(std::optional<Guid> userId, Platform platform,
                                                           std::string_view format);
std::string GetSpriteStringWithFormatInternal(std::string_view tag, std::string_view format);

} // namespace FriendUtils
