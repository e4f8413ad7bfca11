#pragma once

#include "client/hud/HudScreen.h"
#include "client/ui/buttons/UIRoundButton.h"

class PositionDisplay;
enum class SettingsType : int32_t;

/// The tray with the four buttons of a match. It says what the last one would do now, lets it and the one for knowledge glow, and
/// gives way to a selection where the screen is narrow. What they do is the HudScreen's.
///
/// A refresh is only noted, and done once when the frame ends.
class HudButtonBar final : public Kind<HudButtonBar, UIBasicComponent> {
public:
    /// Seconds for which the match may be busy before the last button looks disabled.
    static constexpr float DISABLED_LOOK_DELAY = 0.2f;
    /// Seconds for which the last button does nothing: after it has changed what it does, and after it has ended a turn, for a short
    /// round may be over before a double click is.
    static constexpr float REST = 1, DOUBLE_CLICK = 0.5f;

    Ref<Group> canvasGroup;
    Ref<Object> raycastBlocker; // over the buttons while a popup has to be answered
    Ref<UIRoundButton> menuButton, statsButton, techTreeButton, nextTurnButton;
    Ref<PositionDisplay> positionDisplay;
    bool forceToRight = false; // where the screen is wide enough for a selection beside it
    FIELDS_OF(HudButtonBar, canvasGroup, raycastBlocker, menuButton, statsButton, techTreeButton, nextTurnButton, positionDisplay,
              forceToRight)

    /// For the tutorial: such a button keeps the look that it was given, and neither key nor pad does its work.
    bool blockRefreshingStatsButton = false, blockRefreshingTechTreeButton = false, blockRefreshingNextTurnButton = false;

    UIRoundButton& GetButton(HudButton which) const;
    bool IsBlocked(HudButton which) const;
    /// The last button is not to be pressed now, whatever it looks like.
    bool RefusesNextTurn() const;
    /// Who presses the last button now has meant what it did before.
    bool IsNextTurnResting();
    void RestNextTurn(float seconds);
    /// It leaves the match.
    bool LeadsOut() const;

    bool IsShowing() const { return isShowing; }
    void Show() { SetShowing(true); }
    void Hide() { SetShowing(false); }
    bool IsRightAligned() const { return isRightAligned; }

    /// The pad's cursor goes from one to the next.
    void MoveSelectedButton(int offset);
    void SetSelectedButton(int selectedButton);

    void RefreshComponents();
    void RefreshNextTurnButton() { isNextTurnStale = true; }
    void RefreshTechTreeButton() { isTechTreeStale = true; }
    void RefreshStatsButton();
    void RefreshPositionDisplay();
    /// The player's head looks different.
    void OnStyleUpdated() { RefreshStatsButton(); }
    /// How often it has asked the rules whether a button glows.
    int32_t GlowCount() const { return glowCount; }

    void Init() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void LateUpdate() override;

private:
    void SetShowing(bool showing);
    void OnFinishedProcessing();
    void OnPopupStackChanged();
    void OnSettingsUpdated(SettingsType type);
    void OnSelected(bool isSomething);
    void Align();
    void UpdateNextTurnEnabled();
    void UpdateNextTurnButton();
    void SetBeating(bool isBeating);
    void UpdateTechTreeButton();

    std::vector<Subscription> heard;
    SpriteHandle head;
    Tween fade, beat;
    std::optional<double> waitingSince;
    double nextTurnRestsUntil = 0;
    int oldSelectedButton = -1;
    int32_t glowCount = 0;
    bool isShowing = true, isRightAligned = false;
    bool isNextTurnStale = false, isTechTreeStale = false, hasNextTurnLook = false;
};
