/*
 * Turns events of pointer, focus and drag into a button state, signals, a sound and a movement.
 * Pointer events pass a check for the primary pointer and then reach the virtual PointerDown,
 * PointerUp and PointerClick, while clicks by pointer, key or code meet in Click, which decides
 * whether they count. Subclasses repaint in StateChanged, which is called once the new state is
 * stored. Drags go on to the parents, and OnDisabled undoes what a hidden button could no longer
 * finish by itself.
 */
#include "client/ui/buttons/UIButtonBase.h"

#include "base/Log.h"
#include "client/assets/audio/AudioManager.h"
#include "client/ui/screens/UINativeButtonCursorHelper.h"
#include "client/ui/screens/UINavigationManager.h"

// ---- What it is

void UIButtonBase::ResetEvents()
{
    OnClicked.Clear();
    OnClickedSignal.Clear();
}

void UIButtonBase::SetButtonEnabled(bool enabled)
{
    if (Control* const control = button()) control->SetEnabled(enabled);
    if (!enabled && buttonEnabled) { // it will not hear the pointer leave
        // This must happen while buttonEnabled still has its old value: AnimationsEnabled asks for
        // it, and with false the movement back to normal size would never start.
        ResetState();
        OnPointerUpAnimation();
    }
    // Stored before StateChanged, because subclasses choose their colours by ButtonEnabled.
    buttonEnabled = enabled;
    StateChanged();
}

void UIButtonBase::SetHighlighted(bool to)
{
    highlighted = to;
    UpdateSelection();
    StateChanged();
}

void UIButtonBase::SetAnimationsEnabled(bool enabled)
{
    animationsEnabled = enabled;
    if (!enabled) CancelTweens();
}

void UIButtonBase::ResetState()
{
    buttonState = ButtonStates::None;
    // Gives back the hover taken in Entered, so the pointer is no longer held as a hand by this
    // button.
    hovered.End();
}

void UIButtonBase::DebugLog(std::string_view message) const
{
    if (debug) Log::Verbose("{0} :: {1}", object.name, message);
}

// ---- The pointer

void UIButtonBase::Pressed(const Pointer& pointer)
{
    if (pointer.IsPrimary()) PointerDown(pointer);
}

void UIButtonBase::Released(const Pointer& pointer)
{
    if (pointer.IsPrimary()) PointerUp(pointer);
}

void UIButtonBase::Clicked(const Pointer& pointer)
{
    if (pointer.IsPrimary()) PointerClick(pointer);
}

void UIButtonBase::PointerDown(const Pointer& pointer)
{
    if (!buttonEnabled) return;
    buttonState = ButtonStates::Down;
    OnDown.Dispatch(id, &pointer);
    OnPointerDownAnimation();
    PlayPressSound();
    StateChanged();
    DebugLog("On Pointer Down");
}

void UIButtonBase::PointerUp(const Pointer& pointer)
{
    if (!buttonEnabled) return;
    // The state is None here if the pointer left during the press, and then it stays None.
    // Otherwise a button with a listener on OnClicked or with a Control also goes to None, and one
    // with neither returns to Over.
    const bool isStillOver = buttonState != ButtonStates::None, doesSomething = OnClicked.HasListeners() || button();
    buttonState = isStillOver && !doesSomething ? ButtonStates::Over : ButtonStates::None;
    OnUp.Dispatch(id, &pointer);
    OnPointerUpAnimation();
    StateChanged();
    DebugLog("On Pointer Up");
}

void UIButtonBase::PointerClick(const Pointer& pointer)
{
    // Between DragStarted and DragEnded a pointer click is ignored. Clicks by key or code do not
    // ask for this.
    if (!blockClick) Click(&pointer, "On Pointer Click");
}

void UIButtonBase::OnButtonClicked() { Click(nullptr, "On Button Click"); }
void UIButtonBase::Submitted() { Click(nullptr, "On Submit"); }

void UIButtonBase::Click(const Pointer* pointer, std::string_view message)
{
    // A disabled button still answers, but on a signal of its own, so that a caller can explain
    // why nothing happens.
    if (!buttonEnabled) return OnClickedWhenDisabled.Dispatch(id, pointer);
    if (const Control* const control = button(); control && control->IsOn() && !control->IsUsable()) return; // input is blocked
    RaiseClick(pointer);
    DebugLog(message);
}

void UIButtonBase::RaiseClick(const Pointer* pointer)
{
    OnClicked.Dispatch(id, pointer);
    OnClickedSignal.Dispatch();
}

void UIButtonBase::Entered(const Pointer& pointer)
{
    if (!buttonEnabled) return;
    buttonState = ButtonStates::Over;
    OnEnter.Dispatch(id, &pointer);
    // The token is taken only if none is held, since Entered can come again without an Exited
    // between.
    if (CanRegisterHover() && !hovered && IsOn()) hovered = UINativeButtonCursorHelper::HoldHover();
    // Under a pad cursor the part stays at the size that SetPadCursor gave it.
    if (!hasPadCursor) ScaleHoverObject(HoverScale(), 0.2f, Ease::OutQuad);
    StateChanged();
    DebugLog("On Pointer Enter");
}

void UIButtonBase::Exited(const Pointer& pointer)
{
    if (!buttonEnabled) return;
    ResetState();
    OnExit.Dispatch(id, &pointer);
    OnPointerExitAnimation();
    StateChanged();
    DebugLog("On Pointer Exit");
}

// ---- Drags are for the list behind it

void UIButtonBase::MayDrag(const Pointer& pointer) { Pass(object.Parent(), &OnDrag::MayDrag, pointer); }

// The click is blocked first, then the drag is handed on from the parent upwards, so this button
// does not receive it again.
void UIButtonBase::DragStarted(const Pointer& pointer)
{
    blockClick = true;
    Pass(object.Parent(), &OnDrag::DragStarted, pointer);
}

void UIButtonBase::Dragged(const Pointer& pointer) { Pass(object.Parent(), &OnDrag::Dragged, pointer); }

void UIButtonBase::DragEnded(const Pointer& pointer)
{
    blockClick = false;
    Pass(object.Parent(), &OnDrag::DragEnded, pointer);
}

// ---- The focus

void UIButtonBase::Focused(FocusDirection by)
{
    if (!buttonEnabled) return;
    SetHighlighted(true);
    // The list moves only when a direction led here; a focus given by other means leaves the
    // scroll position alone.
    if (by != FocusDirection::None && UpdateScrollerOnHighlight) FocusFrame::ScrollTo(rectTransform());
    FocusFrame::Remember(object);
    OnSelected.Dispatch(id, by);
    DebugLog("On Select");
}

void UIButtonBase::Unfocused()
{
    if (!buttonEnabled) return;
    SetHighlighted(false);
    OnDeselected.Dispatch(id);
    DebugLog("On Deselect");
}

void UIButtonBase::SetPadCursor(bool isHere)
{
    // If nothing changed it stops here, so repeated calls do not restart the movement.
    if (std::exchange(hasPadCursor, isHere) == isHere) return;
    if (isHere) ScaleHoverObject(1, 0.2f, Ease::OutQuad); // or its frame would reach what stands beside it
    UpdateSelection();
}

void UIButtonBase::UpdateSelection() { frame.Show(selectionObject.Get(), highlighted, hasPadCursor); }

// ---- How it moves and sounds

void UIButtonBase::OnPointerEnterAnimation() { ScaleHoverObject(1.1f, 0.2f, Ease::OutQuad); }
void UIButtonBase::OnPointerDownAnimation() { ScaleHoverObject(1.1f, 0.2f, Ease::OutQuad); }
void UIButtonBase::OnPointerUpAnimation() { ScaleHoverObject(1, 0.3f, Ease(Ease::OutBack, 5)); }

void UIButtonBase::ScaleHoverObject(float scale, float seconds, Ease ease)
{
    constexpr float WIDEST = 200; // a whole row grows by no more units than a button of this width
    CancelTweens();
    if (!hoverObject || !AnimationsEnabled()) return;
    // At a width of 100 the share is 1 and a scale of 1.1 stays 1.1. At 400 the share is 0.5 and
    // the goal 1.05, which adds 20 units, as much as 1.1 does at 200. The lower bound of 1 keeps a
    // width of zero from being divided by.
    const float share = std::min(WIDEST / std::max(hoverObject->Local().width, 1.0f), 1.0f);
    const float goal = std::round(Mix(1.0f, scale, share) * 100) / 100; // at whole percents its letters are sharp
    lift = ScaleTo(hoverObject->object, goal, seconds, std::move(ease));
}

void UIButtonBase::CancelTweens()
{
    DebugLog("Cancel Tween");
    lift.Finish();
}

void UIButtonBase::PlayPressSound() const
{
    AudioManager::PlaySFX(SFXTypes::Press, SkinType::Default, 1, 1, AudioManager::GetPanFromPosition(object.WorldPosition()));
}

// ---- Shown and hidden

void UIButtonBase::OnEnabled()
{
    // OnDisabled switched the animations off, so each showing has to switch them on again.
    animationsEnabled = true;
    // Setting the same highlight again looks idle, but it redraws the frame and calls
    // StateChanged, since colours depend on the means of navigation.
    heardNavigation = UINavigationManager::OnUINavigationTypeChanged.Add(*this, [this](auto) { SetHighlighted(highlighted); });
    StateChanged();
    DebugLog("Enable");
}

void UIButtonBase::OnDisabled()
{
    DebugLog("Disable");
    heardNavigation.End();
    if (std::exchange(blockClick, false)) Pass(object.Parent(), &OnDrag::DragEnded, Pointer()); // nobody else will tell the list
    highlighted = hasPadCursor = false;
    UpdateSelection();
    // Read before ResetState clears it. The animations are off by then, so a lifted part is put
    // back to scale 1 directly, or it would still be large at the next showing.
    const bool isLifted = buttonState != ButtonStates::None;
    SetAnimationsEnabled(false);
    ResetState();
    if (hoverObject && isLifted) hoverObject->object.SetScale(1);
}

void UIButtonBase::OnDestroyed() { DebugLog("Destroy"); }
