/*
 * Keeps popups in pools keyed by id and on one stack, whose last entry is the one in front. A
 * getter takes a popup from its pool or makes it from a template. AddPopupToStack gives it a
 * scroller and puts it in front; RemoveLastPopupFromStack resets it and returns both for reuse.
 * The first popup stores the focus and may block map and camera, and the last to go undoes this.
 * The static functions reach this state through instance, which Init sets.
 */
#include "client/ui/popups/PopupManager.h"

#include "client/core/events/BackendEvents.h"
#include "client/core/events/GameEvents.h"
#include "client/core/events/UIEvents.h"
#include "client/input/InputManager.h"
#include "client/input/gamepad/InputManager.h"
#include "client/ui/overlays/ScreenKeyboardManager.h"
#include "client/ui/popups/PopupScroller.h"
#include "client/ui/screens/UICanvasScalerHelper.h"
#include "client/ui/screens/UINavigationManager.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/core/Template.h"
#include "stage/input/Input.h"

#include <limits>
#include <ranges>

namespace {

// Marks a popup that was covered before it took presses. RemoveLastPopupFromStack looks for
// exactly this value to start the wait anew.
constexpr double NEVER = std::numeric_limits<double>::infinity();

/// assets/data/Popups.stage
struct PopupTable {
    SmallMap<std::string, std::string> templates; // by popup id
    FIELDS_OF(PopupTable, templates)
};

} // namespace

void PopupManager::Init()
{
    UIBasicComponent::Init();
    instance = this;
    RefreshActive();
    heardKeyboard =
        ScreenKeyboardManager::OnTouchScreenHeightChanged.Add(*this, [this](float height) { AdjustAvailableArea(height); });
    for (Event<>* const news :
         {&GameEvents::OnFinishedProcessing, &BackendEvents::OnGameSummariesUpdated, &BackendEvents::OnLobbiesUpdated})
        heardNews.push_back(news->Add(*this, &PopupManager::CloseLapsed));
}

void PopupManager::DeInit()
{
    UIBasicComponent::DeInit();
    heardKeyboard.End();
    heardButtons.End();
    heardButtonsDown.End();
    heardNews.clear();
    // The manager may go while popups are open, so the blocks cannot wait for the last popup to
    // close.
    mapBlock.End();
    cameraBlock.End();
}

// ---- The pools

PopupBase& PopupManager::GetPopup(const std::string& popupId)
{
    // Read at the first call and kept for the rest of the run.
    static const PopupTable TABLE = ReadData<PopupTable>("Popups");
    const std::string* const name = TABLE.templates.Find(popupId);
    if (!name) throw DerevuvoException("assets/data/Popups.stage has no line for " + popupId);
    return GetPopup(popupId, Template::Get(*name));
}

// Needs an instance. A popup leaves its pool as it is handed out, so two calls in a row give two
// different popups even if neither has been shown yet.
PopupBase& PopupManager::GetPopup(const std::string& popupId, const Template& from)
{
    PopupManager& manager = *instance;
    std::vector<Ref<PopupBase>>& pool = manager.popupCache[popupId];
    if (!pool.empty()) {
        PopupBase& popup = *pool.back();
        pool.pop_back();
        popup.RestoreMarks();
        return popup;
    }
    PopupBase& popup = *Ref(from.Make(manager.object).Get<PopupBase>());
    // The id must be set before the popup is shown, because it is the key of the pool to which the
    // popup later returns.
    popup.popupId = popupId;
    popup.popupManager = manager;
    popup.Init();
    popup.RememberMarks();
    return popup;
}

PopupScroller& PopupManager::GetScroller()
{
    if (cachedScrollers.empty()) return *popupScrollerPrefab->Make(object).Get<PopupScroller>();
    PopupScroller& scroller = *cachedScrollers.back();
    cachedScrollers.pop_back();
    scroller.object.SetParent(&object);
    scroller.object.SetActive(true);
    return scroller;
}

// ---- The stack

static bool IsCancelHeld()
{
    const KorvuGamepad::InputManager* const pad = InputManager::GamepadInputManager();
    return Input::IsHeld("Cancel") || (pad && pad->IsHeldDown(KorvuGamepad::LogicalButton::Cancel));
}

void PopupManager::AddPopupToStack(PopupBase& popup)
{
    // Only the first popup does this. If B opens over A, the stored focus is still the one from
    // before A, and B's own wishes for blocks are not looked at.
    if (popupStack.empty()) {
        lastSelection = Focus::Selected();
        if (popup.IsUnskippable) mapBlock = InputManager::Block(InputType::Map);
        if (popup.forceScrollerBg) cameraBlock = InputManager::Block(InputType::Camera);
    } else if (PopupBase& covered = *popupStack.back(); !covered.TakesPresses()) {
        covered.takesPressesFrom = NEVER; // its first moment begins once it can be read
    }
    std::erase(popupCache[popup.popupId], &popup); // its last caller shows it once more
    popup.SetParent(GetScroller());
    popupStack.emplace_back(popup);
    interruptedUntil = 0; // this one has a first moment of its own
    RefreshActive();
    // Without this, letting go of a Cancel that was already down could close the popup that has
    // just opened.
    isCancelLost = IsCancelHeld(); // what is held went down before
    if (Input::IsHeld("Accept")) InputManager::EatButton("Accept");
}

// The popup may stand anywhere in the stack. One that is not in it is left alone, so a second call
// does no harm to the pools.
void PopupManager::RemoveLastPopupFromStack(PopupBase& popup)
{
    // Has to be asked before the erase, after which another popup is in front.
    const bool wasInFront = GetCurrentPopup() == &popup;
    if (std::erase(popupStack, &popup) == 0) return;
    if (wasInFront && (popup.cameByItself || !Input::HasPressOrRelease()))
        interruptedUntil = Frame::Time() + double(PopupBase::surpriseSeconds);
    popup.scroller->object.SetActive(false);
    cachedScrollers.push_back(std::exchange(popup.scroller, nullptr));
    popup.ResetPopup();
    // Taken out of its scroller before anyone can get that scroller again; otherwise the next
    // popup would share it with this one.
    popup.object.SetParent(&object);
    popupCache[popup.popupId].emplace_back(popup);
    RefreshActive();
    if (!popupStack.empty()) {
        PopupBase& next = *popupStack.back();
        // A popup that already took presses when it was covered keeps its time and can be used at
        // once.
        if (next.takesPressesFrom == NEVER) next.RefusePresses();
        next.ReturnFocus();
    } else {
        // The stored control may have gone or become unusable while popups were open; then a
        // suggested one takes its place, if there is any.
        const bool returns = UINavigationManager::IsValidSelectable(lastSelection.Get());
        if (Control* const next = returns ? lastSelection.Get() : UINavigationManager::GetSuggestedSelectable())
            UINavigationManager::Select(next);
        // The blocks belong to the stack as a whole: the popup that asked for them may have closed
        // earlier, from beneath others.
        mapBlock.End();
        cameraBlock.End();
    }
    UIEvents::OnPopupStackChanged.Raise();
}

void PopupManager::RefreshActive()
{
    object.SetActive(!popupStack.empty());
    // It begins to listen after the screens do: so they hear Cancel while the popup is still open, and stay.
    if (popupStack.empty()) {
        heardButtons.End();
        heardButtonsDown.End();
    } else if (!heardButtons) {
        heardButtons = InputEvents::OnButtonUp.Add(*this, [this](Buttons button) { OnButtonUp(button); });
        heardButtonsDown = InputEvents::OnButtonDown.Add(*this, [this](Buttons button) { OnButtonDown(button); });
    }
}

// This is the live stack, not a copy. Whoever hides popups while walking through it must copy it
// first, as CloseLapsed does.
const std::vector<Ref<PopupBase>>& PopupManager::OpenPopups()
{
    static const std::vector<Ref<PopupBase>> NONE;
    return instance ? instance->popupStack : NONE;
}

PopupBase* PopupManager::GetCurrentPopup() { return PopupShowing() ? OpenPopups().back().Get() : nullptr; }

PopupBase* PopupManager::FindOpenPopup(const std::type_info& type, std::string_view identifier)
{
    // The class must match exactly: a search for BasicPopup does not find a WhatsNewPopup, though
    // that derives from it.
    for (const Ref<PopupBase>& open : OpenPopups() | std::views::reverse)
        if (PopupBase& popup = *open; typeid(popup) == type && (identifier.empty() || popup.identifier == identifier))
            return &popup;
    return nullptr;
}

bool PopupManager::IsUnskippablePopupShowing()
{
    return std::ranges::any_of(OpenPopups(), [](const Ref<PopupBase>& popup) { return popup->IsUnskippable; });
}

bool PopupManager::HasToBeReadFirst()
{
    return std::ranges::any_of(OpenPopups(), [](const Ref<PopupBase>& popup) {
        // A notice is excused only from the second condition; an unskippable notice still counts.
        return popup->IsUnskippable || !(popup->IsNotice || popup->TakesPresses());
    });
}

bool PopupManager::HasJustInterrupted() { return instance && Frame::Time() < instance->interruptedUntil - Frame::SAME; }

void PopupManager::EndInterruption()
{
    if (instance) instance->interruptedUntil = 0;
}

// ---- Closing

void PopupManager::OnButtonDown(Buttons button)
{
    // The press decides, not the release. If Cancel goes down at 1.0, the popup takes presses from
    // 1.2 and Cancel comes up at 1.3, the popup stays open.
    if (button == Buttons::Cancel) isCancelLost = PopupShowing() && !GetCurrentPopup()->TakesPresses();
}

void PopupManager::OnButtonUp(Buttons button)
{
    // The button is tested first, so that the release of another button does not wipe the mark
    // that belongs to Cancel.
    if (button != Buttons::Cancel || std::exchange(isCancelLost, false) || !PopupShowing()) return;
    if (GetCurrentPopup()->TakesPresses() && !GetCurrentPopup()->IsUnskippable) SkipCurrentPopup();
}

static void Skip(PopupBase& popup)
{
    popup.Skip();
    UIEvents::OnPopupStackChanged.Raise();
}

void PopupManager::HideCurrentPopup()
{
    const auto fromFront = OpenPopups() | std::views::reverse;
    // The search ends at the first popup that is no notice. If that one may not be skipped,
    // nothing behind it is skipped instead.
    const auto popup = std::ranges::find_if(fromFront, [](const Ref<PopupBase>& open) { return !open->IsNotice; });
    if (popup != fromFront.end() && !(*popup)->IsUnskippable && (*popup)->TakesPresses()) Skip(**popup);
}

void PopupManager::SkipCurrentPopup()
{
    if (PopupShowing()) Skip(*GetCurrentPopup());
}

void PopupManager::RemoveAllPopups()
{
    std::vector<std::function<void()>> callbacks;
    // The count is fixed at the start, so popups that open while others hide cannot keep the loop
    // going. PopupShowing covers the case that one Hide closes several.
    for (size_t left = OpenPopups().size(); left > 0 && PopupShowing(); --left) {
        callbacks.push_back(std::exchange(GetCurrentPopup()->SweptCallback, nullptr));
        GetCurrentPopup()->Hide();
    }
    UIEvents::OnPopupStackChanged.Raise();
    // They run only after the hiding is done, so one that opens a popup does not have it swept
    // away here. With A, B and C open, C hides first, but A's callback runs first.
    for (const std::function<void()>& callback : callbacks | std::views::reverse)
        if (callback) callback();
}

void PopupManager::CloseLapsed()
{
    // Hiding one popup may close or destroy others, hence the copy and the fresh look at each. A
    // popup without StillAsked never lapses.
    for (const std::vector<Ref<PopupBase>> open = OpenPopups(); const Ref<PopupBase>& popup : open | std::views::reverse)
        if (popup && popup->IsShowing() && popup->StillAsked && !popup->StillAsked()) popup->Hide();
}

// ---- Around them

Control* PopupManager::LastSelection() { return instance ? instance->lastSelection.Get() : nullptr; }

void PopupManager::SetLastSelection(Control* control)
{
    if (instance) instance->lastSelection = control;
}

float PopupManager::GetHeight() { return instance->rectTransform().Local().height; }

void PopupManager::AdjustAvailableArea(float keyboardHeight)
{
    // The height is brought to canvas units: 600 at an inverted scale of 0.5 leaves 300 units for
    // the keyboard.
    rectTransform().SetEdges({0, keyboardHeight * UICanvasScalerHelper::GetInvertedUIScale()}, {});
    for (const std::vector<Ref<PopupBase>> open = popupStack; const Ref<PopupBase>& popup : open | std::views::reverse) {
        Layout::Mark(popup->object);
        popup->OnAvailableAreaChanged();
    }
}
