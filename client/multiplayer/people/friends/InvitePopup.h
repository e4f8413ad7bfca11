#pragma once

#include "client/ui/popups/BasicPopup.h"

class FriendsListComponent;
struct LobbyGameViewModel;
struct PlayerData;

/// Where the owner of a lobby picks a friend or a computer player, or copies the link that lets anybody in. It does not close by
/// itself when somebody is picked.
///
///     InvitePopup& popup = PopupManager::GetInvitePopup();
///     popup.SetData(lobby, maxPlayers);
///     popup.OnFriendClicked = [this](const PlayerData& chosen) { … };
///     popup.Show(InputManager::GetInputPosition());
class InvitePopup final : public Kind<InvitePopup, BasicPopup> {
public:
    Ref<FriendsListComponent> friendsListComponent;
    FIELDS_OF_DERIVED(InvitePopup, BasicPopup, friendsListComponent)

    // For one showing. They may hide the popup.
    std::function<void(const PlayerData&)> OnFriendClicked;
    std::function<void(int32_t difficulty)> OnBotClicked; // a BotDifficulty

    void SetData(const LobbyGameViewModel& lobby, int32_t maxPlayers);

    void Init() override;
    void OnEnabled() override;
    void OnDisabled() override;
    using BasicPopup::Show;
    /// Without buttons of the caller's it has the way back.
    void Show(Vec2 origin) override;
    void ResetPopup() override;

    void PlayerPickedCallback(const PlayerData& player);
    void OnInviteLinkButtonClicked();

private:
    void UpdateHeader();
    void OnLobbiesUpdated();
    Task<> OnEnableInviteLink(std::shared_ptr<const LobbyGameViewModel> lobby);

    Subscription heardLobbies;
    int32_t maxPlayers = 0;
    std::shared_ptr<const LobbyGameViewModel> lobbyData;
};
