/*
 * Hands the classes behind faces, profiles, pickers and friend lists to Know, so that templates
 * can refer to them.
 */
#include "client/multiplayer/people/Classes.h"

#include "client/menus/stats/rows/StatsRowView.h"
#include "client/multiplayer/people/FaceView.h"
#include "client/multiplayer/people/friends/FriendInfoPopup.h"
#include "client/multiplayer/people/friends/FriendsCategoryContainer.h"
#include "client/multiplayer/people/friends/FriendsList.h"
#include "client/multiplayer/people/friends/FriendsListComponent.h"
#include "client/multiplayer/people/friends/FriendsListPlayerInfo.h"
#include "client/multiplayer/people/friends/InvitePopup.h"
#include "client/multiplayer/people/friends/SearchPopups.h"
#include "client/multiplayer/people/friends/SharePopup.h"
#include "client/multiplayer/people/friends/WinRatioSlider.h"
#include "client/multiplayer/people/picker/FriendsRow.h"
#include "client/multiplayer/people/picker/PlayerPickerScreen.h"
#include "client/multiplayer/people/profile/AvatarPopups.h"
#include "client/multiplayer/people/profile/ProfileScreen.h"
#include "client/ui/buttons/PlayerButton.h"
#include "client/ui/lists/ListNotice.h"
#include "client/ui/lists/Rows.h"
#include "client/ui/lists/ScrollingColumn.h"
#include "client/ui/popups/PopupButtonContainer.h"
#include "stage/canvas/controls/PullToRefresh.h"
#include "stage/canvas/controls/TextField.h"
#include "stage/core/Template.h"

void KnowPeople()
{
    // The classes are template arguments, so the list is fixed when the program is built. A new
    // class of this area has to be added by hand, together with its header.
    Know<FaceView, FriendsRow, PlayerPickerScreen, ProfileScreen, UpdateAvatarPopup, UpdateHotseatPlayerPopup>();
    // This call holds the classes from the friends folder. FriendsRow stands in the call before,
    // as its header lies in the picker folder.
    Know<FriendInfoPopup, FriendsCategoryContainer, FriendsList, FriendsListComponent, FriendsListPlayerInfo, InvitePopup,
         SearchFriendCodePopup, SearchFriendPopup, SharePopup, WinRatioSlider>();
}
