#pragma once

#include "client/multiplayer/people/friends/FriendsListType.h"
#include "client/ui/screens/UIScreenBase.h"

class FriendsListComponent;
class TextLocalizer;
struct PlayerData;

/// The screen around a FriendsListComponent. Whoever is picked on it takes part in the next match.
///
///     FriendsList::Open(FriendsListType::FriendsList);
class FriendsList final : public Kind<FriendsList, UIScreenBase> {
public:
    Ref<FriendsListComponent> friendsListComponent;
    Ref<TextLocalizer> title;
    FIELDS_OF_DERIVED(FriendsList, UIScreenBase, friendsListComponent, title)

    /// Puts it on top of the menu's screens.
    static void Open(FriendsListType type);

    FriendsListType ListType() const;
    /// Before it is shown.
    void SetListType(FriendsListType type);

    void Show(bool instant) override;
    void PlayerPickedCallback(const PlayerData& player);
};
