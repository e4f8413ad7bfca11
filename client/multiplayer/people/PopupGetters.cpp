/*
 * Defines the getters through which the popups about people are fetched, each by its class and a
 * fixed name. Two of them also fill the popup before they return it; showing it is left to the
 * caller.
 */
#include "client/multiplayer/people/friends/FriendInfoPopup.h"
#include "client/multiplayer/people/friends/InvitePopup.h"
#include "client/multiplayer/people/friends/SearchPopups.h"
#include "client/multiplayer/people/friends/SharePopup.h"
#include "client/multiplayer/people/profile/AvatarPopups.h"
#include "client/ui/popups/PopupManager.h"

// The compiler checks the class but not the string, so a changed popup name has to be changed
// here, too.
FriendInfoPopup& PopupManager::GetFriendInfoPopup() { return GetPopup<FriendInfoPopup>("friendInfoPopup"); }
SearchFriendPopup& PopupManager::GetSearchFriendPopup() { return GetPopup<SearchFriendPopup>("searchFriendPopup"); }
SearchFriendCodePopup& PopupManager::GetSearchFriendCodePopup()
{
    return GetPopup<SearchFriendCodePopup>("searchFriendCodePopup");
}
InvitePopup& PopupManager::GetInvitePopup() { return GetPopup<InvitePopup>("invitePopup"); }
UpdateAvatarPopup& PopupManager::GetUpdateAvatarPopup() { return GetPopup<UpdateAvatarPopup>("updateAvatarPopup"); }

UpdateHotseatPlayerPopup& PopupManager::GetUpdateHotseatPlayerPopup()
{
    return GetPopup<UpdateHotseatPlayerPopup>("updateHotseatPlayerPopup");
}

// Going through SetData also clears an invitation that a lobby has left in the popup.
FriendInfoPopup& PopupManager::GetFriendInfoPopup(const PlayerData& player)
{
    FriendInfoPopup& popup = GetFriendInfoPopup();
    popup.SetData(player);
    return popup;
}

SharePopup& PopupManager::GetSharePopup(const Guid& gameId)
{
    SharePopup& popup = GetPopup<SharePopup>("sharePopup");
    popup.SetData(gameId);
    return popup;
}
