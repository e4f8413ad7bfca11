/*
 * Runs a dialog with a row of buttons and an optional top button, from filling it to hiding it.
 * SetButtonData and SetTopButtonData keep the data beside the buttons built from it, and whatever
 * changes the buttons ends in WireNavigation, which does nothing until the popup is on and has
 * grown. Presses and Cancel hide the popup first and run the callback from a copy afterwards.
 * ReplayClickButton only prepares a shown press, which Update then plays step by step.
 */
#include "client/ui/popups/BasicPopup.h"

#include "base/Log.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/ui/kit/PadWiring.h"
#include "client/ui/popups/PopupButtonContainer.h"
#include "client/ui/screens/UINavigationManager.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/canvas/controls/TextField.h"
#include "stage/canvas/layout/Grid.h"

void BasicPopup::Init()
{
    PopupBase::Init();
    FindPart(buttonContainer, "Buttons");
    FindPart(topButton, "List/Content/Head/Top");
    if (topButton) {
        topButton->OnClicked.Add(*this, &BasicPopup::OnTopButtonClicked);
        topButton->SetActive(false);
    }
    if (!buttonContainer) return;
    // The container reports back through this, so its buttons reach the virtual OnHide and
    // overrides see the call.
    buttonContainer->hideCallback = [this](int id, const Pointer* pointer) { OnHide(id, pointer); };
    buttonContainer->object.SetActive(false);
}

// ---- Its buttons

void BasicPopup::SetButtonData(std::vector<PopupButtonData> buttons)
{
    // Asked before the row is replaced, because the control that has the focus may be one of the
    // old buttons. The focus returns only once the new ones are wired.
    const bool hadFocus = CurrentSelectable() && CurrentSelectable()->HasFocus();
    rowData = std::move(buttons);
    if (buttonContainer) buttonContainer->SetButtonData(rowData);
    WireNavigation();
    if (hadFocus) ReturnFocus();
}

void BasicPopup::SetTopButtonData(std::optional<PopupButtonData> data)
{
    if (!topButton) return;
    topButtonData = std::move(data);
    topButton->SetActive(topButtonData.has_value());
    // Without data the button counts as enabled, but it is inactive then anyway.
    topButton->SetButtonEnabled(!topButtonData || topButtonData->state != PopupButtonData::States::Disabled);
    if (topButtonData) {
        topButton->SetKey(topButtonData->text);
        topButton->object.name = Format("PopupButton_{0}", topButton->text());
        topButton->id = topButtonData->id;
    }
    WireNavigation();
}

void BasicPopup::OnTopButtonClicked(int id, const Pointer* pointer)
{
    if (!topButtonData) return;
    const PopupButtonData chosen = *topButtonData; // hiding lets go of it
    if (chosen.closesPopup) OnHide(id, pointer);
    if (chosen.callback) chosen.callback(id, pointer);
}

const std::vector<Ref<UITextButton>>& BasicPopup::Buttons() const
{
    // Static, because a reference to it is returned.
    static const std::vector<Ref<UITextButton>> NONE;
    return buttonContainer ? buttonContainer->Buttons() : NONE;
}

UITextButton* BasicPopup::GetButtonById(int id) const
{
    for (const Ref<UITextButton>& button : Buttons())
        if (button->id == id) return button.Get();
    return nullptr;
}

void BasicPopup::SetButtonsEnabled(bool enabled)
{
    if (buttonContainer) buttonContainer->SetButtonsEnabled(enabled);
    WireNavigation();
}

bool BasicPopup::ButtonAnimationsEnabled() const { return buttonContainer && buttonContainer->ButtonAnimationsEnabled(); }

void BasicPopup::SetButtonAnimationsEnabled(bool enabled)
{
    if (buttonContainer) buttonContainer->SetButtonAnimationsEnabled(enabled);
}

void BasicPopup::RefreshButtonState()
{
    for (size_t i = 0; i < rowData.size(); ++i) {
        // Runs from a copy, since a check may write to rowData through buttonData(). The state is
        // read only afterwards, so a change counts in the same pass. Data and buttons belong
        // together by index.
        if (const std::function<void()> check = rowData[i].stateCheck) check();
        if (i < Buttons().size()) Buttons()[i]->SetButtonEnabled(rowData[i].state != PopupButtonData::States::Disabled);
    }
    WireNavigation();
}

void BasicPopup::RefreshButtons()
{
    for (const Ref<UITextButton>& button : Buttons()) button->UpdateColors();
}

// ---- Showing and hiding

void BasicPopup::OnShowComplete()
{
    // A default that is still valid is kept. Otherwise one is chosen before the base class
    // completes the showing.
    if (!UINavigationManager::IsValidSelectable(DefaultSelectable())) SetDefaultSelectable(GetStandardDefault());
    PopupBase::OnShowComplete();
    WireNavigation();
}

/// Seen from the one button, something above them may lie nearer than the other.
static bool WireSideBySide(const UIButtonBase& left, const UIButtonBase& right)
{
    // Buttons at different heights stand one above the other, and the caller learns that nothing
    // was wired.
    if (left.object.position.y != right.object.position.y) return false;
    // A disabled right button cannot be reached from the left, but the way back from it stays set.
    UIUtils::SetSelectOnRight(*left.button(), right.ButtonEnabled() ? right.button() : nullptr);
    UIUtils::SetSelectOnLeft(*right.button(), left.button());
    return true;
}

static void WireUnderGrid(const Object& content, const UIButtonBase& left, const UIButtonBase& right)
{
    // Takes the last grid in the content and leads up from both buttons to its last usable cell:
    // with five usable cells, both go to the fifth.
    const std::vector<Grid*> grids = content.Below<Grid>();
    std::vector<Control*> cells = grids.empty() ? std::vector<Control*>() : grids.back()->object.Below<Control>();
    // Cells that cannot be used or have no ways out would be a dead end.
    std::erase_if(cells, [](const Control* cell) { return cell->neighbours.way == Way::Nowhere || !cell->IsUsable(); });
    if (cells.empty() || !WireSideBySide(left, right)) return;
    for (const UIButtonBase* const one : {&left, &right}) UIUtils::SetSelectOnUp(*one->button(), cells.back());
}

void BasicPopup::WireNavigation()
{
    if (!IsOn() || !HasGrown()) return;
    // Positions are compared below, so a pending layout has to be done first.
    Layout::Now(rectTransform());
    // Contents that stay put get fixed neighbours. In a scrolling popup, named neighbours go back
    // to the nearest one, and only a pair of buttons under a grid is wired by name.
    if (!IsScrolling()) {
        UIUtils::SetExplicitNavigation(object, false, 1);
        if (Buttons().size() == 2) WireSideBySide(*Buttons()[0], *Buttons()[1]);
        return;
    }
    for (Control* const control : object.Below<Control>()) // where they lie now says nothing of where they will
        if (control->neighbours.way == Way::Named) control->neighbours.way = Way::Nearest;
    if (content && Buttons().size() == 2) WireUnderGrid(content->object, *Buttons()[0], *Buttons()[1]);
}

// Prefers the container's start selection, then the first button of the row, then the top button
// if it has data. Null means that there is nothing to select.
Control* BasicPopup::GetStandardDefault()
{
    if (buttonContainer && buttonContainer->StartSelection()) return buttonContainer->StartSelection();
    if (!Buttons().empty()) return Buttons().front()->button();
    return topButtonData ? topButton->button() : nullptr;
}

void BasicPopup::OnHide(int id, const Pointer* pointer)
{
    // Later calls, such as a second press during hiding, end here.
    if (!IsShowing()) return;
    // Goes straight to the container, past the virtual SetButtonsEnabled, so nothing is wired
    // again for a popup that is leaving.
    if (buttonContainer) buttonContainer->SetButtonsEnabled(false);
    PopupBase::OnHide(id, pointer);
}

// True means that Cancel has been used up by leaving a text field of this popup, and Skip must not
// hide it.
bool BasicPopup::LeaveField()
{
    const auto* const field = dynamic_cast<TextField*>(Focus::Selected());
    if (!field || !field->object.IsBelow(object)) return false;
    UINavigationManager::Select(Buttons().empty() ? nullptr : Buttons().front()->button());
    return true;
}

void BasicPopup::Skip()
{
    if (LeaveField()) return;
    const bool choosesTop = cancelMeansTopButton && topButtonData;
    // With no button to choose, the popup just hides and no callback runs.
    if (!choosesTop && rowData.empty()) return Hide();
    const PopupButtonData chosen = choosesTop ? *topButtonData : rowData.front(); // hiding lets go of it
    // Hides whatever closesPopup says, unlike a press on the top button.
    OnHide(chosen.id, nullptr);
    if (chosen.callback) chosen.callback(chosen.id, nullptr);
}

void BasicPopup::ResetPopup()
{
    PopupBase::ResetPopup();
    // Empties the row without the virtual SetButtonData, so no override runs and no focus is
    // returned.
    rowData.clear();
    if (buttonContainer) buttonContainer->SetButtonData({});
    SetButtonAnimationsEnabled(true);
    SetTopButtonData({});
    cancelMeansTopButton = false;
    // Ends a replay under way, as Update does nothing without a delay.
    replayClickDelay.reset();
}

// ---- A press that somebody else has made

void BasicPopup::ReplayClickButton(int index, std::function<void()> hideCallback, float delay)
{
    if (index < 0 || index >= std::ssize(Buttons()))
        return Log::Warning("{0}.ReplayClickButton does not have a button index: {1}", object.name, index);
    ReplayClickButton(*Buttons()[static_cast<size_t>(index)], std::move(hideCallback), delay);
}

void BasicPopup::ReplayClickButton(UIButtonBase& button, std::function<void()> hideCallback, float delay)
{
    replayClickButton = button;
    button.SetAnimationsEnabled(true);
    replayClickAnimationStep = 0;
    // This arms Update, which checks the delay first. A new call replaces a replay under way and
    // starts at step 0.
    replayClickDelay.emplace(delay);
    HideCallback = std::move(hideCallback);
}

// Plays one step whenever the delay has run out, then sets the delay to that step's length. With a
// first delay of 1 second, the button is entered at 1.0, pressed with its sound at 1.1 and
// released at 1.2, and the popup hides at about 1.4, each rounded up to a frame.
void BasicPopup::Update()
{
    static constexpr struct {
        void (UIButtonBase::*move)();
        bool sounds;
        float seconds;
    } STEPS[] = {{&UIButtonBase::OnPointerEnterAnimation, false, 0.1f},
                 {&UIButtonBase::OnPointerDownAnimation, true, 0.1f},
                 {&UIButtonBase::OnPointerUpAnimation, false, 0.2f}};
    if (!replayClickDelay || !replayClickDelay->IsCompleted()) return;
    // Outside spectating the replay waits with its step and delay kept, and nothing hides.
    if (!Seam<IMatchView>::Get().IsSpectating()) return;
    // Also ends early when the button's reference has become empty, since the steps below go
    // through it.
    if (replayClickAnimationStep == std::ssize(STEPS) || !replayClickButton) {
        replayClickDelay.reset();
        return Hide();
    }
    const auto& step = STEPS[replayClickAnimationStep++];
    (replayClickButton.Get()->*step.move)();
    if (step.sounds) replayClickButton->PlayPressSound();
    replayClickDelay.emplace(step.seconds);
}
