#pragma once

#include "client/ui/screens/UIScreenBase.h"

class PlayerButton;
class PullToRefresh;
class StatsRowView;
class TextLocalizer;
class UITextButton;
class UpdateAvatarPopup;

/// The player as the server knows him: face, name and numbers, the code by which others find him, and whether they may ask to be
/// his friends.
class ProfileScreen final : public Kind<ProfileScreen, UIScreenBase> {
public:
    Ref<PullToRefresh> refresher;
    Ref<PlayerButton> playerButton;
    Ref<UIButtonBase> editButton, faqButton;
    Ref<UITextButton> allowsFriendRequestsButton; // says what a press will do
    Ref<StatsRowView> aliasRow, friendsRow, gamesRow, ratingRow, versionRow, friendCodeRow;
    std::vector<Ref<Object>> hiddenSwitchElements;
    FIELDS_OF_DERIVED(ProfileScreen, UIScreenBase, refresher, playerButton, editButton, faqButton, allowsFriendRequestsButton,
                      aliasRow, friendsRow, gamesRow, ratingRow, versionRow, friendCodeRow, hiddenSwitchElements)

    /// What pulling it down does.
    Routine OnRefresh();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { heard.clear(); }

private:
    void UpdateValues();
    void EditAvatar();
    void EditName();
    UpdateAvatarPopup& ShowAvatarPopup();
    Task<> ShowSavedAvatar(Task<> saving);
    void FriendCodeClicked();
    Task<> SwitchFriendRequests();
    void ShowFaq();

    std::vector<Subscription> heard;
};
