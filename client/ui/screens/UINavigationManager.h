#pragma once

#include "base/Event.h"
#include "stage/canvas/controls/Control.h"

struct ISelectableContainer;

/// Notices whether the player uses the mouse, or keys and pad. For those there is a focus, and Accept presses what has it; with
/// the mouse there is none, and Accept presses the default control of what lies in front.
class UINavigationManager final : public Kind<UINavigationManager> {
public:
    NESTED_ENUMERATION(NavigationType, int32_t, None = 0, Buttons = 1, Mouse = 2);

    static constexpr int ORDER = -40; // after the pointer and the direction keys have had their turn

    /// Change it by ChangeInputMode.
    static inline NavigationType navigationType = NavigationType::None;
    static inline Event<NavigationType> OnUINavigationTypeChanged;
    static void ChangeInputMode(NavigationType type);

    /// The curtain, else the front popup, else what covers the screens, else the top screen; or null.
    static ISelectableContainer* Front();
    /// What lies in front, if neither keys nor pad leave it before it closes; or null.
    static const Object* FrontScope();
    /// Null takes the focus away.
    static void Select(Control* control);
    static bool IsValidSelectable(const Control* control) { return control && control->IsOn(); }
    /// Of what lies in front; null when that has none.
    static Control* GetDefaultSelectable();
    static Control* GetSuggestedSelectable();
    /// What Accept would press now; where that is nothing, what keys would go to.
    static Control* GetNextPressed();
    /// From the object downwards, the first one that keys can leave; or null.
    static Control* FindFirstNavigableSelectable(const Object& from);
    static void SendDeselectMessages(Control& control);

    void OnCreated() override;
    void Update() override;

private:
    void UpdateButtons(bool isAccepted);
    void UpdateMouse(bool isAccepted);

    Vec2 lastMousePos;
    bool wasTyping = false;   // when Accept went down, so the field has dealt with it
    bool wasSteering = false; // what is held since before an interruption has not gone on from it
};
