/*
 * Carries out friend requests and builds the small sign shown beside a player's name. An action
 * goes from the button's state through GetActionFromState to PerformFriendActionAsync, which holds
 * the loader during the request and shows a popup on refusal. The sign functions all end in
 * GetSpriteStringForFriendInternal; they differ in where the platform and the online state come
 * from. The variants with a format wrap that result. Nothing is stored here: online state and
 * preloaded platforms are asked of AccountManager at each call.
 */
#include "client/online/lists/FriendUtils.h"

#include "client/core/settings/SystemManager.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/NetworkUtils.h"

namespace FriendUtils {

// Whatever is neither Add nor Accept ends in RemoveFriend, so Decline takes that way too. None
// would as well, which is why the caller sorts it out first.
static PendingResponse<ResponseViewModel> Send(const Guid& friendId, FriendActions action)
{
    QuennoriaBackendAdapter& backend = QuennoriaBackendAdapter::Instance();
    if (action == FriendActions::Add) return backend.SendFriendRequest({friendId});
    return action == FriendActions::Accept ? backend.AcceptFriendRequest({friendId}) : backend.RemoveFriend({friendId});
}

// The id is taken by value, because the coroutine may still run when the caller's own Guid is
// gone. None counts as success without a request.
Task<bool> PerformFriendActionAsync(Guid friendId, FriendActions action)
{
    if (action == FriendActions::None) co_return true;
    Token loader = NetworkUtils::HoldLoader();
    const ServerResponse<ResponseViewModel> response = co_await Send(friendId, action);
    // Ended before the popup, so the loader does not stay up behind it.
    loader.End();
    if (!response.Success) PopupManager::ShowBackendErrorPopup(Localization::GetErrorMessage(response));
    co_return response.Success;
}

void PerformFriendAction(const Guid& friendId, FriendActions action) { PerformFriendActionAsync(friendId, action); }

FriendActions GetActionFromState(PlayerData::State state)
{
    using enum FriendActions;
    // Indexed by the number of the state, so the order must follow PlayerData::State: 2 and 3 give
    // Remove, 4 gives Accept. A number outside the table, even a negative one after the cast,
    // gives None.
    static constexpr FriendActions BY_STATE[] = {Add, None, Remove, Remove, Accept, Add};
    return static_cast<size_t>(state) < std::size(BY_STATE) ? BY_STATE[static_cast<size_t>(state)] : None;
}

// Returns copies, in the order of the map.
std::vector<PlayerData> GetFriendsByCategory(const SmallMap<Guid, PlayerData>& friends, PlayerData::State state)
{
    std::vector<PlayerData> found;
    for (const auto& [id, player] : friends)
        if (player.state == state) found.push_back(player);
    return found;
}

int32_t GetIndexOfFriend(std::span<const PlayerData> friends, const Guid& userId)
{
    const auto found = std::ranges::find_if(friends, [&](const PlayerData& player) { return player.profile.id == userId; });
    return found == friends.end() ? -1 : static_cast<int32_t>(found - friends.begin());
}

// ---- The sign beside a name

std::string GetSpriteStringForFriendInternal(bool isOnline, Platform platform)
{
    // On Apple Arcade both device signs are skipped and just the dot for online players remains.
    // Elsewhere the device wins over the dot, so an offline phone still shows its sign, in white.
    const bool showsDevices = !SystemManager::IsAppleArcade();
    const char* const sprite = showsDevices && PlatformExtensions::IsMobile(platform)     ? "mobile_platform"
                               : showsDevices && PlatformExtensions::IsComputer(platform) ? "computer_platform"
                               : isOnline                                                 ? "circle_30"
                                                                                          : nullptr;
    return sprite ? Format("<sprite=\"{0}\" index=0 color=#{1}>", sprite, isOnline ? "1CBA21" : "FFFFFF") : "";
}

std::string GetSpriteStringForFriendIdWithPlatform(std::optional<Guid> userId, Platform platform)
{
    return GetSpriteStringForFriendInternal(AccountManager::IsPlayerOnline(userId), platform);
}

std::string GetSpriteStringForFriend(const PlayerData& player)
{
    return GetSpriteStringForFriendIdWithPlatform(player.profile.id, player.profile.platform);
}

std::string GetSpriteStringForFriendId(std::optional<Guid> userId)
{
    // Without a platform from the caller, the one preloaded for this friend is used.
    return GetSpriteStringForFriendIdWithPlatform(userId, AccountManager::GetPreloadedFriendPlatform(userId));
}

std::string GetSpriteStringWithFormatInternal(std::string_view tag, std::string_view format)
{
    // An empty tag skips the format entirely, so its spaces or brackets do not appear around
    // nothing.
    return tag.empty() ? "" : Format(format, tag);
}

std::string GetSpriteStringForFriendWithFormat(const PlayerData& player, std::string_view format)
{
    return GetSpriteStringWithFormatInternal(GetSpriteStringForFriend(player), format);
}

std::string GetSpriteStringForFriendIdWithFormat(std::optional<Guid> userId, std::string_view format)
{
    return GetSpriteStringWithFormatInternal(GetSpriteStringForFriendId(userId), format);
}

std::string GetSpriteStringForFriendIdOnPlatformWithFormat(std::optional<Guid> userId, Platform platform, std::string_view format)
{
    return GetSpriteStringWithFormatInternal(GetSpriteStringForFriendIdWithPlatform(userId, platform), format);
}

} // namespace FriendUtils
