#pragma once

#include "base/SmallMap.h"
#include "base/Task.h"
#include "client/multiplayer/people/friends/FriendsListType.h"
#include "client/ui/kit/Signal.h"
#include "client/ui/screens/UIBasicComponent.h"
#include "logic/model/players/PlayerData.h"

class ButtonRow;
class Control;
class FriendsCategoryContainer;
class ListNotice;
class PullToRefresh;
class Template;
struct FriendCategory;

/// The list of people on the friends screen and in the invitation of a lobby. It shows what the AccountManager holds and follows
/// it: all news of one frame make one rebuild, which waits while an entry is pressed, and leaves the focus with its person.
///
///     list->ListType = FriendsListType::FriendsPicker;
///     list->PlayerPickedCallback = [this](const PlayerData& picked) { … };
///     list->Show();                                                            // once it is switched on
class FriendsListComponent final : public Kind<FriendsListComponent, UIBasicComponent> {
public:
    Ref<Object> container;    // of the categories
    Ref<ButtonRow> buttonRow; // finds new friends
    Ref<ListNotice> notice;
    const Template* friendsCategoryTemplate = nullptr;
    FIELDS_OF(FriendsListComponent, container, buttonRow, notice, friendsCategoryTemplate)

    FriendsListType ListType = FriendsListType::None;
    /// A computer player is another one each time.
    std::function<void(const PlayerData&)> PlayerPickedCallback;
    /// Who is dimmed where one picks: in a new match already, unless it is told otherwise.
    std::function<bool(const Guid&)> IsPicked;
    Signal OnRebuilt;

    /// Asks the server only if the friends are not known yet.
    Routine Show();
    /// What pulling it down does.
    Routine OnRefreshList();
    /// Others are picked now.
    void RefreshItems();

    const std::vector<Ref<FriendsCategoryContainer>>& Categories() const { return friendCategories; }
    /// Of the first entry, else of the button above them; or null.
    Control* FirstSelectable() const;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { heard.clear(); }
    void Update() override;

private:
    bool IsOnline() const { return ListType == FriendsListType::FriendsList || ListType == FriendsListType::FriendsPicker; }
    Routine LoadFriends(std::string loaderKey);
    void ShowFriends(const SmallMap<Guid, PlayerData>& friends);
    void Rebuild(std::vector<FriendCategory> categories);
    void Fill(std::vector<FriendCategory> categories);
    std::optional<PlayerData> PersonAt(const Control* control) const;
    Control* ControlOf(const PlayerData& person) const;

    void OnShowplayerInfo(const PlayerData& player);
    void OnPlayerPicked(PlayerData player);
    void OnAddFriend();

    Ref<PullToRefresh> refresher; // of the list in which it lies
    std::vector<Ref<FriendsCategoryContainer>> friendCategories;
    FriendsListType lastFriendsListType = FriendsListType::None; // for which they were filled
    bool isStale = false;
    bool hasOtherFriends = false; // and not only other signs
    std::vector<Subscription> heard;
};
