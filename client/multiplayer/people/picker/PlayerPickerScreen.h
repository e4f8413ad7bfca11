#pragma once

#include "base/Guid.h"
#include "client/ui/screens/UIScreenBase.h"

class FriendsRow;
class HeaderRow;
class Template;
class TextLocalizer;
class UITextButton;
struct GameSettings;
enum class FriendActions : int32_t;

/// Between the setup and the tribes: who plays at this device, people and computer players. It shows and changes the seats of
/// GameManager::PreliminaryGameSettings, and keeps nothing of its own.
class PlayerPickerScreen final : public Kind<PlayerPickerScreen, UIScreenBase> {
public:
    Ref<HeaderRow> gameNameHeader;
    Ref<TextLocalizer> gameDescription, playerCountHeader;
    Ref<Object> hint; // while too few are there
    Ref<UITextButton> addplayerButton, startGameButton;
    Ref<Object> playerList;
    const Template* friendRowTemplate = nullptr;
    FIELDS_OF_DERIVED(PlayerPickerScreen, UIScreenBase, gameNameHeader, gameDescription, playerCountHeader, hint, addplayerButton,
                      startGameButton, playerList, friendRowTemplate)

    /// As many as the game and that map have room for.
    static int32_t MaxPlayers(const GameSettings& settings);

    void Show(bool instant) override;
    void OnScreenUpdated() override;

protected:
    void SubscribeButtonsEvents() override;
    void UnsubscribeButtonsEvents() override;

private:
    void UpdatePlayerList();
    void UpdateButtonStates();
    void UpdateNavigation();
    void OnFriendAction(FriendActions action, Guid id);
    void AddPlayer();
    void StartGame();

    std::vector<Ref<FriendsRow>> friendRows; // those that nobody needs are switched off
    bool haveSentGameStartRequest = false;
};
