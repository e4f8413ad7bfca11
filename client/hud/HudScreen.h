#pragma once

#include "client/ui/screens/UIScreenBase.h"

class HudButtonBar;
class InteractionBar;
class PopupBase;
class QuickActions;
class ReplayInterface;
class TaskPanel;
class Template;
enum class SettingsType : int32_t;
struct PlayerState;

/// The four round buttons of a match, from the left.
enum class HudButton { Menu, Stats, TechTree, NextTurn };

/// The screen that lies over the map while a match is played. Here a turn is ended, the other screens of a match are opened, and
/// the camera learns how much of the map is covered.
///
///     if (HudScreen* const hud = HudScreen::Current(); hud && hud->Allows(HudButton::NextTurn)) hud->OnNextTurn(true);
class HudScreen final : public Kind<HudScreen, UIScreenBase> {
public:
    static constexpr const char* END_TURN_POPUP_ID = "endturnpopup";

    float SELECT_NEXT_UNIT_DELAY = 1; // seconds for which the last button is held
    /// Who lets go between this and that was impatient, and is asked.
    static constexpr float LONGEST_PRESS = 0.4f;
    /// So long after something has closed, Cancel was meant for that, and does not leave the match.
    static constexpr float CANCEL_DELAY = 1;
    Ref<HudButtonBar> buttonBar;
    Ref<InteractionBar> interactionBarMobile, interactionBarPc;
    const Template* quickActionTemplate = nullptr;
    Ref<ReplayInterface> replayInterface;
    Ref<TaskPanel> taskPanel; // the tutorial's
    FIELDS_OF_DERIVED(HudScreen, UIScreenBase, SELECT_NEXT_UNIT_DELAY, buttonBar, interactionBarMobile, interactionBarPc,
                      quickActionTemplate, replayInterface, taskPanel)

    /// The one of this level, also while another screen lies over it; null in the menus.
    static HudScreen* Current();

    /// The one of the two that is in use; null before Init.
    InteractionBar* GetInteractionBar() const { return interactionBar.Get(); }
    /// The ring, which is made when it is first asked for and lies below all else.
    QuickActions& GetQuickActions();

    // ---- What its buttons do

    /// Keys and pad ask this first: the button would do something, and no popup has to be answered.
    bool Allows(HudButton button) const;
    void ShowMenu();
    void ShowStats();
    void ShowTechTree();
    /// Ends the turn or the match, perhaps after a question; shows the result; or leaves, where there is nothing else to do.
    void OnNextTurn(bool forceConfirmation);
    /// The same for the one who is to move, without any question.
    void DoNextTurn();
    void OnNextUnit();
    /// The last button, or the key for it, goes down: held long enough, it leads to the next unit.
    void HoldNextTurn();
    /// True when it has done so, and letting go means nothing any more.
    bool EndHold();
    void OnExit();
    /// The winner of a replay or of a match that has ended; else null.
    static const PlayerState* ShouldSpectatorFinishGame();

    // ---- Shares of the screen's height, from its lower edge, between two shares of its width

    /// Up to where something covers the map, once the action bar shows what is selected now.
    float GetCoveredBottomArea(float from, float to) const;
    /// Up to where the map is free.
    float GetCoveredTopArea(float from, float to) const;

    /// One of its bars lies there, in pixels.
    bool Covers(Vec2 place) const;

    void Init() override;
    void DeInit() override;
    void Update() override;
    void OnButtonUp(Buttons button) override;
    /// The arrows belong to the map.
    Control* GetDefaultSelectableOrFallback() override { return nullptr; }
    Control* GetCurrentSelectableOrFallback() override { return nullptr; }

protected:
    void SubscribeButtonsEvents() override;
    void UnsubscribeButtonsEvents() override;

private:
    void OnSettingsUpdated(SettingsType type);
    void ChooseInteractionBar();
    void OnMatchStart();
    Task<> AnnounceTurn();
    void OnButtonDown(Buttons button);
    void ShowOver(Screens screen);
    void AskToEndTurn();
    static bool CanAnyUnitAct();
    bool HasSelection() const;
    void NextTurnButtonOnDown(int id, const Pointer* pointer);
    void NextTurnButtonOnClicked(int id, const Pointer* pointer);
    void NextTurnButtonOnExit(int id, const Pointer* pointer);

    Ref<InteractionBar> interactionBar;
    Ref<QuickActions> quickActions;
    bool isButtonHeld = false, hasHoldEnded = false;
    double buttonPressTime = 0;
    Ref<PopupBase> frontWhenPressed;
    double lastCoveredTime = 0; // something lay over the map, or was selected there
};
