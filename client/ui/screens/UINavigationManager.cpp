/*
 * Each frame, input is sorted into mouse mode or buttons mode, and a released Accept becomes a
 * press on one control. Update first settles popups and typing, then hands over to the half for
 * the current mode, and either half can switch to the other through ChangeInputMode. Default and
 * suggested controls come from Front, so a curtain, popup or cover takes precedence over the
 * screen behind it. The mode is static and outlives the component, while lastMousePos, wasTyping
 * and wasSteering carry facts from one frame to the next.
 */
#include "client/ui/screens/UINavigationManager.h"

#include "client/core/settings/SystemManager.h"
#include "client/input/InputManager.h"
#include "client/input/QuennoriaInput.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/OffFocusPath.h"
#include "client/ui/screens/ScreenCover.h"
#include "client/ui/screens/UIManager.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/canvas/controls/FocusScope.h"
#include "stage/canvas/controls/Pointing.h"
#include "stage/canvas/controls/TextField.h"
#include "stage/input/Input.h"

namespace {

constexpr std::string_view ACCEPT = "Accept", ACROSS = "Horizontal", UPWARDS = "Vertical";

/// Fields and sliders keep the focus under the mouse.
void DeselectButton()
{
    if (const Control* const selected = Focus::Selected(); selected && selected->object.Get<UIButtonBase>())
        Focus::Select(nullptr);
}

// Accept is eaten before the control is told, so the press is already spent when its handler runs.
// A null control, or one without OnSubmit, leaves the press uneaten.
void SubmitTo(Control* control)
{
    if (!control || !control->object.Get<OnSubmit>()) return;
    InputManager::EatButton(ACCEPT);
    Tell(&control->object, &OnSubmit::Submitted);
}

TextField* SelectedField() { return dynamic_cast<TextField*>(Focus::Selected()); }
bool IsTyping() { return SelectedField() && SelectedField()->IsEditing(); }

bool IsSteering()
{
    return QuennoriaInput::IsPadSteered() || InputManager::GetAxisRaw(ACROSS) != 0 || InputManager::GetAxisRaw(UPWARDS) != 0;
}

} // namespace

// The order differs by mode: listeners hear of the mouse while a button may still have the focus,
// but of the keys after a focus has been sought. Without a current Pointing, buttons mode is
// stored and nobody is told.
void UINavigationManager::ChangeInputMode(NavigationType type)
{
    navigationType = type;
    if (type == NavigationType::Mouse) {
        OnUINavigationTypeChanged.Raise(type);
        DeselectButton();
    } else if (type == NavigationType::Buttons && Pointing::Current()) {
        if (!Focus::Selected()) Select(GetSuggestedSelectable());
        OnUINavigationTypeChanged.Raise(type);
    }
}

ISelectableContainer* UINavigationManager::Front()
{
    if (UIBlackFader::IsShowing()) return UIBlackFader::instance.Get();
    if (PopupBase* const popup = PopupManager::GetCurrentPopup()) return popup;
    // A cover that is no container gives null here; the search does not go on to the screen
    // beneath it.
    if (const Object* const cover = ScreenCover::Current()) return cover->Get<ISelectableContainer>();
    return UIManager::Exists() ? UIManager::Instance->GetCurrentScreen() : nullptr;
}

const Object* UINavigationManager::FrontScope()
{
    const auto* const front = dynamic_cast<const Component*>(Front());
    return front && front->object.Get<FocusScope>() ? &front->object : nullptr;
}

void UINavigationManager::Select(Control* control)
{
    // A control that is not valid clears the focus instead of leaving the old one in place.
    if (Pointing::Current()) Focus::Select(IsValidSelectable(control) ? control : nullptr);
}

Control* UINavigationManager::GetDefaultSelectable()
{
    ISelectableContainer* const front = Front();
    return front ? front->DefaultSelectable() : nullptr;
}

Control* UINavigationManager::GetSuggestedSelectable()
{
    ISelectableContainer* const front = Front();
    return front ? front->GetCurrentSelectableOrFallback() : nullptr;
}

Control* UINavigationManager::GetNextPressed()
{
    for (Control* const control : {Focus::Selected(), GetDefaultSelectable()})
        if (IsValidSelectable(control)) return control;
    return GetSuggestedSelectable();
}

Control* UINavigationManager::FindFirstNavigableSelectable(const Object& from)
{
    // The first control off the focus path is kept in reserve. If a back button on such a path
    // comes before a play button, the play button wins; the back button is returned when nothing
    // else can be navigated.
    Control* wayBack = nullptr;
    for (Control* const control : from.Below<Control>()) {
        if (!control->IsEnabled() || control->neighbours.way == Way::Nowhere) continue;
        if (!control->object.Above<OffFocusPath>()) return control;
        if (!wayBack) wayBack = control;
    }
    return wayBack;
}

void UINavigationManager::SendDeselectMessages(Control& control) { Tell(&control.object, &OnFocus::Unfocused); }

void UINavigationManager::OnCreated()
{
    lastMousePos = QuennoriaInput::mousePosition();
    if (navigationType != NavigationType::Buttons) ChangeInputMode(NavigationType::Mouse); // else keys have led to this scene
}

void UINavigationManager::Update()
{
    if (SystemManager::ShouldUseTouchInterface()) return;
    // The exchange yields last frame's value and stores the new one, so this holds just when
    // steering begins: false then true ends the interruption, true then true does not.
    if (!std::exchange(wasSteering, IsSteering()) && wasSteering) PopupManager::EndInterruption();
    const PopupBase* const popup = PopupManager::GetCurrentPopup();
    // Has to come before Accept is read below, or the press would reach a popup that cannot be
    // answered yet.
    if ((popup && !popup->CanBeAnswered()) || PopupManager::HasJustInterrupted()) InputManager::EatButton(ACCEPT);
    bool isAccepted = InputManager::GetButtonUp(ACCEPT, true);
    if (isAccepted && wasTyping) {
        InputManager::EatButton(ACCEPT);
        isAccepted = false;
    }
    if (navigationType == NavigationType::Buttons)
        UpdateButtons(isAccepted);
    else if (navigationType == NavigationType::Mouse)
        UpdateMouse(isAccepted);
    lastMousePos = QuennoriaInput::mousePosition();
    // Frozen while Accept is held. If the press itself ends the editing, IsTyping is already false
    // at the release, but wasTyping is still true and the release is swallowed above.
    if (!Input::IsHeld(ACCEPT)) wasTyping = IsTyping();
}

void UINavigationManager::UpdateButtons(bool isAccepted)
{
    // The pad's cursor also moves by itself, to what opens.
    const bool hasCursor = QuennoriaInput::Mode() == QuennoriaInput::InputMode::Omnicursor;
    const bool hasMoved = hasCursor ? QuennoriaInput::IsPadUsed() : QuennoriaInput::mousePosition() != lastMousePos;
    if (hasMoved || QuennoriaInput::GetMouseButton(0)) return ChangeInputMode(NavigationType::Mouse);
    const bool hasDirection =
        std::max(std::abs(InputManager::GetAxisRaw(ACROSS)), std::abs(InputManager::GetAxisRaw(UPWARDS))) > 0.001f;
    // A valid focus is left alone here; the direction merely brings one back where it was lost.
    if (hasDirection && !IsValidSelectable(Focus::Selected())) Select(GetSuggestedSelectable());
    if (!isAccepted) return;
    if (TextField* const field = SelectedField()) {
        InputManager::EatButton(ACCEPT);
        field->Submit();
    } else
        SubmitTo(Focus::Selected());
}

/// By the keys as they are held: an axis that is still swinging back would take the interface from the mouse again.
void UINavigationManager::UpdateMouse(bool isAccepted)
{
    DeselectButton();
    const bool goesAcross = std::abs(InputManager::GetAxisRaw(ACROSS)) > 0.01f && !IsTyping(); // or it moves the caret
    // Unlike left and right, up and down count even while typing. A held left button blocks them,
    // so a drag is not cut short by a change of mode.
    const bool goesUpwards = std::abs(InputManager::GetAxisRaw(UPWARDS)) > 0.01f && !QuennoriaInput::GetMouseButton(0);
    // Accept goes to the default control when nothing has the focus, or when a field has it
    // without being edited. Another focused control, such as a slider, keeps the default from
    // being pressed.
    if (goesAcross || goesUpwards)
        ChangeInputMode(NavigationType::Buttons);
    else if (isAccepted && (!Focus::Selected() || (SelectedField() && !IsTyping())))
        SubmitTo(GetDefaultSelectable());
}
