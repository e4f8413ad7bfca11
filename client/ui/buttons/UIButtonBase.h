#pragma once

#include "client/ui/buttons/FocusFrame.h"
#include "client/ui/kit/Signal.h"
#include "stage/canvas/Box.h"
#include "stage/canvas/controls/Control.h"
#include "stage/core/Color.h"
#include "stage/motion/Tween.h"

/// What everything has in common that can be pressed: it lifts under the pointer and springs back, sounds, shows a frame while
/// keys or a pad rest on it, and leaves drags to the list behind it. A Control on the same object lets it take the focus.
///
///     ok->OnClickedSignal.Add(*this, &Shop::Buy);                          // when nothing more has to be known
///     row->OnClicked.Add(*this, [this](int id, const Pointer*) { … });     // with its id; keys and code have no pointer
///
/// Handlers stay until they are removed or their owner goes. One of them may destroy the button.
class UIButtonBase : public Kind<UIButtonBase>,
                     public OnPress,
                     public OnClick,
                     public OnHover,
                     public OnDrag,
                     public OnFocus,
                     public OnSubmit,
                     public PadFramed {
public:
    enum class ButtonStates { None, Over, Down };
    using ButtonAction = std::function<void(int id, const Pointer*)>;
    using ButtonEvent = SignalPayload<int, const Pointer*>;

    /// The highlighted ones are for buttons without a frame, while keys or a pad rest on them. A hover colour that is Clear stands
    /// for the default one in a little more light.
    struct ColorStates {
        Color defaultColor, hoverColor, highlightedColor, highlightedHoverColor, disabledColor;
        FIELDS_OF(ColorStates, defaultColor, hoverColor, highlightedColor, highlightedHoverColor, disabledColor)
    };

    Ref<Box> hoverObject;     // the part that lifts
    Ref<Box> selectionObject; // the frame
    bool debug = false;       // tells the log all that happens to it
    int id = 0;
    bool UpdateScrollerOnHighlight = true; // the focus brings it into the view of its list
    FIELDS_OF(UIButtonBase, hoverObject | Optional(), selectionObject | Optional(), debug, id, UpdateScrollerOnHighlight)

    ButtonStates buttonState = ButtonStates::None;
    ButtonEvent OnDown, OnUp, OnClicked, OnClickedWhenDisabled, OnEnter, OnExit;
    SignalPayload<int, FocusDirection> OnSelected; // None unless a direction key led here
    SignalPayload<int> OnDeselected;
    Signal OnClickedSignal; // after OnClicked

    /// Nobody hears clicks any more; ClearCallbacks ends only those of the signal.
    void ResetEvents();
    void ClearCallbacks() { OnClickedSignal.Clear(); }
    void SetActive(bool active) { object.SetActive(active); }
    /// A click by code.
    virtual void OnButtonClicked();

    /// A disabled one takes no focus, and tells only OnClickedWhenDisabled.
    bool ButtonEnabled() const { return buttonEnabled; }
    virtual void SetButtonEnabled(bool enabled);
    /// It has the focus.
    bool Highlighted() const { return highlighted; }
    virtual void SetHighlighted(bool highlighted);
    void SetPadCursor(bool isHere) override;
    bool AnimationsEnabled() const { return animationsEnabled && buttonEnabled; }
    void SetAnimationsEnabled(bool enabled);
    /// Whether the pointer becomes a hand over it.
    bool CanRegisterHover() const { return canRegisterHover && buttonEnabled; }
    void SetCanRegisterHover(bool can) { canRegisterHover = can; }

    Box& rectTransform() const { return *object.Get<Box>(); }
    /// What takes the focus for it; null when it cannot.
    Control* button() const { return object.Get<Control>(); }

    // How it moves, for whoever shows a press that nobody makes
    void OnPointerEnterAnimation();
    void OnPointerExitAnimation() { OnPointerUpAnimation(); }
    void OnPointerDownAnimation();
    void OnPointerUpAnimation();
    void PlayPressSound() const;

    void Pressed(const Pointer& pointer) final;
    void Released(const Pointer& pointer) final;
    void Clicked(const Pointer& pointer) final;
    void Entered(const Pointer& pointer) override;
    void Exited(const Pointer& pointer) override;
    void Focused(FocusDirection by) override;
    void Unfocused() override;
    void Submitted() override;
    void MayDrag(const Pointer& pointer) override;
    void DragStarted(const Pointer& pointer) override;
    void Dragged(const Pointer& pointer) override;
    void DragEnded(const Pointer& pointer) override;

    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

protected:
    // Only of the first button of the mouse, and of fingers
    virtual void PointerDown(const Pointer& pointer);
    virtual void PointerUp(const Pointer& pointer);
    virtual void PointerClick(const Pointer& pointer);

    /// A click that counts, by whatever means: tells the handlers.
    virtual void RaiseClick(const Pointer* pointer);
    /// Pointer, focus, the means of navigation or ButtonEnabled are others.
    virtual void StateChanged() {}
    /// How far it lifts under the pointer.
    virtual float HoverScale() const { return 1.05f; }

    void UpdateSelection();
    void ResetState();
    void CancelTweens();
    void DebugLog(std::string_view message) const;

private:
    void Click(const Pointer* pointer, std::string_view message);
    void ScaleHoverObject(float scale, float seconds, Ease ease);

    bool buttonEnabled = true, highlighted = false, animationsEnabled = true, canRegisterHover = true;
    bool blockClick = false; // it is being dragged
    bool hasPadCursor = false;
    Token hovered; // while it counts as such
    Subscription heardNavigation;
    SelectionFrame frame;
    Tween lift;
};
