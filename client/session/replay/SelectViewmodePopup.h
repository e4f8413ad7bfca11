#pragma once

#include "client/assets/SpriteAddress.h"
#include "client/ui/popups/BasicPopup.h"

class Template;
class UIRoundButton;
struct GameState;
struct PlayerState;

/// Asks through whose eyes a replay is watched: those of one player, or of whoever has the turn. It stays open after a choice.
class SelectViewmodePopup final : public Kind<SelectViewmodePopup, BasicPopup> {
public:
    /// The id of the button that lets the view follow the turn; the others have that of their player.
    static constexpr int AUTO = 0;

    Ref<Box> gridLayout;
    const Template* buttonPrefab = nullptr;
    FIELDS_OF_DERIVED(SelectViewmodePopup, BasicPopup, gridLayout, buttonPrefab)

    UIButtonBase::ButtonAction onAutoClicked, onPlayerClicked;

    void SetData(const GameState& state);
    void ClearButtons();
    void SetSelectedButton(int id);

private:
    UIRoundButton& AddButton(std::string name, int id, Color color, std::vector<SpriteAddress> head);
    void AddPlayerButton(const PlayerState& player, const GameState& state);
    void OnButtonClicked(int id, const Pointer* pointer);

    std::vector<Ref<UIRoundButton>> buttons;
};
