#pragma once

#include "base/Event.h"
#include "stage/core/Kind.h"

class Timeline;
class UIRoundButton;
enum class Buttons : int32_t;
struct GameState;

/// What the HUD has only in a replay: the strip, and the head through whose eyes one looks. It hears the keys and pad buttons of
/// a replay, and holds playback while the views are offered or another screen lies in the place of the HUD.
class ReplayInterface final : public Kind<ReplayInterface> {
public:
    Ref<Timeline> timeline;
    Ref<UIRoundButton> viewmodeSelectButton;
    FIELDS_OF(ReplayInterface, timeline, viewmodeSelectButton)

    void SetData(const GameState& state);
    void ShowViewModePopup();
    void CloseViewModePopup();
    /// The view follows the turn.
    void OnAutoClicked();
    void OnPlayerClicked(int playerId);

    void OnEnabled() override;
    void OnDisabled() override;
    void Update() override;

private:
    void UpdateButton();
    void UpdateHold();
    void OnButtonDown(Buttons button);

    std::vector<Subscription> heard;
};
