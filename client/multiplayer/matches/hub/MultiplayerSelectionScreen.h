#pragma once

#include "client/ui/screens/UIScreenBase.h"

class NotificationBadge;
class PlayerButton;
class UIHorizontalList;
class UIRoundButton;
struct ConnectionChangeEvent;
enum class GameType : int32_t;

/// The hub: the tabs above and the tray below whichever NetworkListScreen is shown, and the banner that tells how the connection
/// stands. It is not on the stack of screens; those lists show and hide it with themselves. A tab or a button is there as soon as
/// the scene has the screen to which it leads.
class MultiplayerSelectionScreen final : public Kind<MultiplayerSelectionScreen, UIScreenBase> {
public:
    /// Where the rows of a list begin, below the window's upper edge.
    static constexpr int TOP_PADDING_TAB_ENABLED = 170, TOP_PADDING_TAB_DISABLED = 100;

    Ref<UIHorizontalList> screenSelectionList;
    Ref<UIRoundButton> newGameButton, tournamentsButton, friendsButton;
    Ref<PlayerButton> profileButton;
    Ref<NotificationBadge> friendsNotificationBadge;
    FIELDS_OF_DERIVED(MultiplayerSelectionScreen, UIScreenBase, screenSelectionList, newGameButton, tournamentsButton,
                      friendsButton, profileButton, friendsNotificationBadge)

    static Screens IndexToScreen(int index);
    /// −1 for a screen without a tab.
    static int ScreenToIndex(Screens screen);

    bool IsConnectingBannerShowing() const { return isConnectingBannerShowing; }
    int TopPadding() const { return SelectedTab() ? TOP_PADDING_TAB_ENABLED : TOP_PADDING_TAB_DISABLED; }
    /// Null while there are no tabs.
    Control* SelectedTab() const;
    /// Those that are offered, from left to right.
    std::vector<Control*> TrayButtons() const;

    void UpdateScreenSelectionListSelectedIndex(Screens screen);
    Task<> UpdateFriendsBadgeAsync();

    /// The settings of the next match become the last ones of that type. False when there were none, and they are new.
    static bool TryLoadPreviousSettings(GameType type);
    /// On to the setup, with the settings as they are.
    static void OnNewGameCommon();
    /// On to the setup, online or at this device as the last time.
    static void StartNewGame();

    void ShowScreen(Screens, bool) override {}
    /// The list that is shown remembers the focus, also while that is up here.
    void SetCurrentSelectable(Control* control) override;
    void Show(bool instant) override;
    /// It stays while one of its lists is on top.
    void Hide(bool instant) override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnScreenSelectionListChanged(int index);
    void OnBackendConnectionChanged(ConnectionChangeEvent change);
    void ShowAvatar();
    void TournamentsButton_OnClicked();
    void FriendsButton_OnClicked();
    void ProfileButton_OnClicked();

    bool isConnectingBannerShowing = false;
    std::vector<Subscription> heard;
};
