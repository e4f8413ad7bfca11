#pragma once

#include "client/ui/popups/BasicPopup.h"
#include "logic/model/players/PlayerData.h"

class FaceView;
class PaperSheet;
class ValueRow;
class WinRatioSlider;
enum class FriendActions : int32_t;

/// Another player: face, name and numbers, what he is to oneself, and the buttons that change it. For a friend a bar shows who has
/// won more often. It follows what the server tells while it is open.
///
///     PopupManager::GetFriendInfoPopup(player).Show(InputManager::GetInputPosition());
class FriendInfoPopup final : public Kind<FriendInfoPopup, BasicPopup> {
public:
    // It is never lower than these
    static constexpr float POPUP_SIZE_WITHOUT_WINRATIO = 350, POPUP_SIZE_WITH_WINRATIO = 400,
                           POPUP_SIZE_CURRENT_PLAYER_INFO = 300;

    Ref<FaceView> avatarView;
    Ref<PaperSheet> invitationStateButton; // a chip; nobody presses it
    Ref<Label> invitationStateLabel;
    Ref<WinRatioSlider> winRatioSlider;
    Ref<Label> innerMessage; // its parent is its box
    Ref<ValueRow> friendsRow, gamesRow, ratingRow, versionRow;
    FIELDS_OF_DERIVED(FriendInfoPopup, BasicPopup, avatarView, invitationStateButton, invitationStateLabel, winRatioSlider,
                      innerMessage, friendsRow, gamesRow, ratingRow, versionRow)

    // For one showing, and set before SetData
    std::function<void(const PlayerData&)> PlayerPickedCallback; // a friend can then be picked, in the place of a new game
    std::function<void(FriendActions, bool success)> OnFriendActionComplete;

    /// Somebody has just asked: one opens, unless one shows that person already.
    static void ShowRequest(const PlayerData& asker);

    /// The avatar may be null.
    void SetData(Guid id, std::string name, PlayerData::State state, const AvatarState* avatar, PlayerData player);
    /// With the name, state and avatar that the record has.
    void SetData(const PlayerData& player);
    /// Somebody in a lobby, with his answer to its invitation. The buttons are the caller's, and stay.
    void SetLobbyData(const PlayerData& player, PlayerInvitationState invitationState);

    /// Shows what the account knows of that person now.
    Routine Refill();

    const Guid& FriendId() const { return friendId; }
    PlayerData::State FriendshipState() const { return friendshipState; }

    void ResetPopup() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Take(const PlayerData& player);
    void ShowPerson();
    void ShowNumbers();
    void ShowInvitation();
    void ShowButtons();
    void EnableButtons();
    void SetPopupHeightAccordingToState();

    Task<> OnFriendAction();
    Task<> OnRejectFriend();
    void PickFriend();
    static void StartGameWithFriend(const PlayerData& player);

    Guid friendId;
    PlayerData::State friendshipState = PlayerData::State::None;
    std::string friendName;
    std::optional<AvatarState> avatarState;
    PlayerData playerData;
    std::optional<PlayerInvitationState> invitation; // while it shows somebody in a lobby
    bool isWaitingForResponse = false;               // what is pushed meanwhile is not shown
    bool isRemoving = false;
    std::vector<Subscription> heard;
};
