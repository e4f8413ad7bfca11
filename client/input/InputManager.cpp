/*
 * Gathers once a frame what keys, pad, mouse and fingers do, and answers questions about it until
 * the next. Update reads the pad, carries the touches over from the frame before, frees the
 * buttons that were eaten, and raises the button events last, so that listeners find the new
 * state. That state lies in statics, which lets the static questions work without an object.
 * Blocked input silences the keys, while touches, the pointer, the pad's sticks and its listed
 * buttons are still read.
 */
#include "client/input/InputManager.h"

#include "client/core/seams/Seam.h"
#include "client/core/settings/SystemManager.h"
#include "client/input/QuennoriaInput.h"
#include "client/input/gamepad/InputManager.h"
#include "client/mapview/CameraController.h"
#include "client/ui/screens/ScalingUtils.h"
#include "client/ui/screens/UINavigationManager.h"
#include "stage/canvas/Canvas.h"
#include "stage/canvas/Graphic.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/canvas/controls/Pointing.h"
#include "stage/canvas/controls/Scroller.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Window.h"
#include "stage/input/Input.h"

using KorvuGamepad::LogicalButton;

static std::optional<KorvuGamepad::InputManager> gamepadInputManager;
static std::vector<std::string> eatenButtons;
static std::vector<QuennoriaTouch> currentTouches, previousTouches;
static std::vector<PointerEventData> releasedPointerEventDatas;
static Vec2 viewportPosition;

const KorvuGamepad::InputManager* InputManager::GamepadInputManager()
{
    return gamepadInputManager ? &*gamepadInputManager : nullptr;
}

// ---- Keys, buttons and axes

bool InputManager::GetKey(Key key) { return IsKeyInputEnabled() && Input::IsHeld(key); }
bool InputManager::GetKeyDown(Key key) { return IsKeyInputEnabled() && Input::WentDown(key); }
// What goes up while Input::isLost is set does not count as a release. GetButtonUp and
// RaiseButtons keep to the same rule, and TrackTouches turns such an end into a Canceled touch.
bool InputManager::GetKeyUp(Key key) { return IsKeyInputEnabled() && !Input::isLost && Input::WentUp(key); }

static bool IsEaten(std::string_view name) { return std::ranges::find(eatenButtons, name) != eatenButtons.end(); }
// From now on GetButton, GetButtonDown and GetButtonUp say no to this name, until Update finds its
// press over. The events of RaiseButtons do not ask this list.
void InputManager::EatButton(std::string_view name) { eatenButtons.emplace_back(name); }
/// Also when the next one follows in the very next frame.
static bool IsPressOver(const std::string& name)
{
    // The frame of the release still belongs to the press, so that GetButtonUp stays silent as
    // well. The name is freed in the frame after, or at once if a new press begins.
    return Input::WentDown(name) || (!Input::IsHeld(name) && !Input::WentUp(name));
}

// The caller hands in which question the pad is asked: held, pressed or released. Jump is the only
// name that reaches the pad this way.
static bool PadJumps(std::string_view name, bool (KorvuGamepad::InputManager::*how)(LogicalButton) const)
{
    return gamepadInputManager && name == "Jump" && (*gamepadInputManager.*how)(LogicalButton::Jump);
}

bool InputManager::GetButton(std::string_view name)
{
    if (!IsKeyInputEnabled() || IsEaten(name)) return false;
    return PadJumps(name, &KorvuGamepad::InputManager::IsHeldDown) || Input::IsHeld(name);
}

bool InputManager::GetButtonDown(std::string_view name)
{
    if (!IsKeyInputEnabled() || IsEaten(name)) return false;
    return PadJumps(name, &KorvuGamepad::InputManager::IsPressedThisFrame) || Input::WentDown(name);
}

bool InputManager::GetButtonUp(std::string_view name, bool isUINavigation)
{
    // Navigation of the interface gets its releases even while keys are blocked, as long as there
    // is a Pointing and the focus may move. DisableAllInput closes this way too.
    const bool isAllowed = IsKeyInputEnabled() || (isUINavigation && Pointing::Current() && Focus::moves);
    if (!isAllowed || IsEaten(name) || Input::isLost) return false;
    return PadJumps(name, &KorvuGamepad::InputManager::IsReleasedThisFrame) || Input::WentUp(name);
}

static float AxisOfStickOrKeys(std::string_view name, float (*ofKeys)(std::string_view))
{
    // The stick is asked before the block, so one that is off its centre answers even while keys
    // are blocked. An axis at exactly 0 leaves the answer to the keys.
    const Vec2 stick = gamepadInputManager ? gamepadInputManager->GetSecondaryStick() : Vec2();
    if (name == "SecondaryHorizontal" && stick.x != 0) return stick.x;
    if (name == "SecondaryVertical" && stick.y != 0) return stick.y;
    return InputManager::IsKeyInputEnabled() ? ofKeys(name) : 0;
}

float InputManager::GetAxis(std::string_view name) { return AxisOfStickOrKeys(name, &Input::Axis); }
float InputManager::GetAxisRaw(std::string_view name) { return AxisOfStickOrKeys(name, &Input::RawAxis); }

/// The pad's Accept is not among them: it clicks with the cursor.
static constexpr std::pair<LogicalButton, Buttons> PAD_BUTTONS[] = {
    {LogicalButton::Cancel, Buttons::Cancel},
    {LogicalButton::EndTurn, Buttons::EndTurn},
    {LogicalButton::Tech, Buttons::Tech},
    {LogicalButton::GameStats, Buttons::GameStats},
    {LogicalButton::ButtonBarMoveLeft, Buttons::ButtonBarMoveLeft},
    {LogicalButton::ButtonBarMoveRight, Buttons::ButtonBarMoveRight},
    {LogicalButton::Hint, Buttons::Hint},
    {LogicalButton::ReplayPlayPause, Buttons::ReplayPlayPause},
    {LogicalButton::ReplaySeekBackward, Buttons::ReplaySeekBackward},
    {LogicalButton::ReplaySeekForward, Buttons::ReplaySeekForward},
};

static void RaiseButtons()
{
    // A button that goes down and up within one frame raises both events, down first.
    const auto raise = [](Buttons button, bool wentDown, bool wentUp) {
        if (wentDown) InputEvents::OnButtonDown.Raise(button);
        if (wentUp && !Input::isLost) InputEvents::OnButtonUp.Raise(button);
    };
    // The block holds back only these two keys. The pad's buttons below are raised in any case, so
    // a listener has to ask for itself whether input is allowed, as HintIcon::OnClicked does.
    if (InputManager::IsKeyInputEnabled()) {
        raise(Buttons::Cancel, Input::WentDown("Cancel"), Input::WentUp("Cancel"));
        raise(Buttons::Accept, Input::WentDown("Accept"), Input::WentUp("Accept"));
    }
    for (const auto& [logical, button] : PAD_BUTTONS)
        if (const auto& pad = gamepadInputManager)
            raise(button, pad->IsPressedThisFrame(logical), pad->IsReleasedThisFrame(logical));
}

// ---- Fingers

const std::vector<QuennoriaTouch>& InputManager::CurrentTouches() { return currentTouches; }
bool InputManager::HasGesture() { return std::ranges::any_of(currentTouches, &QuennoriaTouch::isGesture); }
bool InputManager::HasActiveTouch() { return std::ranges::any_of(currentTouches, &QuennoriaTouch::IsActive); }
// False without touches, since all_of holds for an empty list.
bool InputManager::HasEndedTouch() { return !std::ranges::all_of(currentTouches, &QuennoriaTouch::IsActive); }
bool InputManager::HasNewTouch() { return std::ranges::count(currentTouches, Touch::Phase::Began, &QuennoriaTouch::phase) > 0; }

/// The finger as it was in the frame before, or a new one.
static QuennoriaTouch FindOrCreateTouch(int finger, Vec2 position, bool isNew)
{
    // A touch that has just begun skips the search, because a finger's number can be used again
    // and the old start must not pass to it. One that has ended is not continued either.
    for (const QuennoriaTouch& touch : previousTouches)
        if (!isNew && touch.fingerId == finger && touch.IsActive()) return touch;
    QuennoriaTouch touch = QuennoriaTouch::Create(finger, position);
    if (const Camera* const camera = Camera::Main()) touch.startPlace = camera->ToWorld(position);
    // The way of the map that has not been seen yet is taken off, as in HintIcon::WasSeenAt, so
    // that the start is the place the finger was aimed at.
    if (const CameraController* const map = CameraController::Instance()) touch.startPlace = touch.startPlace - map->UnseenWay();
    // Asked only when the touch is made. A finger that slides from the interface onto the map
    // keeps the origin it had.
    const auto below = InputManager::RaycastEventDataAtPosition(position);
    touch.beganOnInterface = below && below->layer;
    // What lies on WORLD_UI_LAYER counts as interface and as map, so a finger that starts there
    // can still move the map. Reading below is allowed here, as beganOnInterface is true only when
    // it has a value.
    touch.beganOnMap = !touch.beganOnInterface || below->layer == InputManager::WORLD_UI_LAYER;
    return touch;
}

static void AddFakeTouch(int index, bool isTouchEnd, bool isTouchBegin, bool isTouchContinued, bool shouldForceStationary)
{
    // A button that is neither down nor changing leaves no touch at all, and the list can stay
    // empty.
    if (!isTouchEnd && !isTouchBegin && !isTouchContinued) return;
    const Vec2 pointer = QuennoriaInput::mousePosition();
    QuennoriaTouch touch = FindOrCreateTouch(index, pointer, isTouchBegin);
    const Vec2 moved = pointer - touch.position;
    // The end is tested first: if the button goes down and up in one frame, a new touch is made
    // and ended at once, and none stays behind as active.
    if (isTouchEnd)
        touch.UpdateWithData(Touch::Phase::Ended, pointer, moved);
    else if (isTouchBegin)
        touch.UpdateWithData(Touch::Phase::Began, pointer, {});
    else if (shouldForceStationary || moved == Vec2())
        touch.UpdateWithData(Touch::Phase::Stationary, touch.position, {});
    else
        touch.UpdateWithData(Touch::Phase::Moved, pointer, moved);
    currentTouches.push_back(touch);
}

void InputManager::AddFakeTouchForMouseButton(int index)
{
    AddFakeTouch(index, QuennoriaInput::GetMouseButtonUp(index), QuennoriaInput::GetMouseButtonDown(index),
                 QuennoriaInput::GetMouseButton(index), false);
}

void InputManager::AddAltFakeTouch(int index)
{
    // With the last argument true, the touch keeps its place while the key is held, however far
    // the pointer moves.
    AddFakeTouch(index, GetKeyUp(Key::LeftAlt), GetKeyDown(Key::LeftAlt), GetKey(Key::LeftAlt), true);
}

static void TrackTouches()
{
    // Has to come before any touch is looked up, since FindOrCreateTouch searches the list of the
    // frame before.
    previousTouches.swap(currentTouches);
    currentTouches.clear();
    for (const Touch& touch : QuennoriaInput::touches()) {
        // The touch brings its start and its origin along from the frame before; the update after
        // it adds the phase and place of this frame.
        currentTouches.push_back(FindOrCreateTouch(touch.finger, touch.position, touch.phase == Touch::Phase::Began));
        currentTouches.back().UpdateWithTouch(touch);
    }
    const bool isPad = QuennoriaInput::Mode() == QuennoriaInput::InputMode::Omnicursor;
    const auto movesMap = [](const QuennoriaTouch& touch) { return touch.beganOnMap && touch.HasWandered(); };
    // One finger that began on the map and has wandered makes a gesture of all of them, even of
    // one that rests. While the pad's cursor is in use, none is marked.
    if (!isPad && std::ranges::any_of(currentTouches, movesMap))
        for (QuennoriaTouch& touch : currentTouches) touch.isGesture = true;
    // The mouse stands in as finger 0 only when there are no real touches. It is added after the
    // marking above, which therefore does not reach it in this frame.
    if (currentTouches.empty()) InputManager::AddFakeTouchForMouseButton(0);

    releasedPointerEventDatas.clear();
    for (QuennoriaTouch& touch : currentTouches) {
        if (Input::isLost && !touch.IsActive()) touch.phase = Touch::Phase::Canceled;
        // What lies under a finger is noted as it lifts, so that IsPositionOverUIObject gives the
        // answer of this moment later in the frame, even if the interface has changed since.
        const auto data = touch.IsActive() ? std::nullopt : InputManager::RaycastEventDataAtPosition(touch.position);
        if (data) releasedPointerEventDatas.push_back(*data);
    }
}

// ---- Where the pointer is

Vec2 InputManager::GetInputPosition() { return QuennoriaInput::mousePosition(); }
Vec2 InputManager::ViewportPosition() { return viewportPosition; }

bool InputManager::OutsideWindow()
{
    // Inside, both parts run from 0 to 1, and the edges belong to the window. A pointer at x 2000
    // in a window 1920 wide has about 1.04, and is outside.
    return std::min(viewportPosition.x, viewportPosition.y) < 0 || std::max(viewportPosition.x, viewportPosition.y) > 1;
}

std::optional<PointerEventData> InputManager::RaycastEventDataAtPosition(Vec2 position)
{
    // An empty result means that there is no Pointing to ask. A place where nothing is hit still
    // gives a value, with no object and layer 0, so callers can tell the two apart.
    if (!Pointing::Current()) return std::nullopt;
    const Graphic* const hit = Canvas::HitAt(position);
    return hit ? PointerEventData{position, hit->object, hit->object.tag} : PointerEventData{position, {}, {}};
}

bool InputManager::IsPositionOverUIObject(Vec2 position, int excludeLayer)
{
    const Pointing* const pointing = Pointing::Current();
    if (!pointing) return false;
    const auto isNear = [&](Vec2 other) { return (other - position).Length() < 0.1f; };
    const auto counts = [&](const PointerEventData& data) { return data.layer && data.layer != excludeLayer; };
    // Three sources are tried in turn: the hits on record for pointers -1 and 0, if a layer is to
    // be left out; then what was noted under lifted fingers; and last a new look at the canvas.
    // The first that knows this place decides.
    for (const int id : {-1, 0}) {
        const Pointer* const pointer = excludeLayer == -1 ? nullptr : pointing->Record(id);
        if (pointer && pointer->hit && isNear(pointer->position)) return pointer->hit->tag != excludeLayer;
    }
    for (const PointerEventData& data : releasedPointerEventDatas)
        if (isNear(data.position)) return counts(data);
    // Can be read without a test: the result is empty only without a Pointing, and that case has
    // returned above.
    return counts(*RaycastEventDataAtPosition(position));
}

// ---- What the camera asks

/// Of two fingers, the one that was just lifted must not pull the map to its place.
Vec2 InputManager::Position() { return activeTouches.empty() ? GetInputPosition() : activeTouches.front().position; }
Vec2 InputManager::Stick() { return {GetAxis("SecondaryHorizontal"), GetAxis("SecondaryVertical")}; }

/// Over something that scrolls, the wheel belongs to that.
float InputManager::Wheel()
{
    const Pointer* const mouse = Pointing::Current() ? Pointing::Current()->Record(-1) : nullptr;
    return mouse && mouse->hit && mouse->hit->Above<Scroller>() ? 0 : Input::wheel.y;
}

bool InputManager::BeganOnMap(const Touch& touch)
{
    // The touches handed to the camera do not carry their origin, so it is looked up by finger
    // among the tracked ones. A finger that is not found did not begin on the map.
    const auto found = std::ranges::find(currentTouches, touch.finger, &QuennoriaTouch::fingerId);
    return found != currentTouches.end() && found->beganOnMap;
}

float InputManager::DragThreshold() { return ScalingUtils::ScaledDragThreshold(); }

float InputManager::PadZoom()
{
    if (!gamepadInputManager) return 0;
    // 1 for in, -1 for out, and 0 when both or neither are held.
    return float(gamepadInputManager->IsHeldDown(LogicalButton::ZoomIn)) -
           float(gamepadInputManager->IsHeldDown(LogicalButton::ZoomOut));
}

// ---- On the stage

static Ref<InputManager> newestManager; // the reader is its own

/// The system's own pointer is in the way of those who play with keys or a pad.
static void ShowSystemPointer()
{
    // Empty at first, so that the first call sets the pointer whatever it should be; after that
    // only a change reaches the window.
    static std::optional<bool> isShown;
    const bool shows = SystemManager::ShouldShowMouseCursor() &&
                       QuennoriaInput::Mode() == QuennoriaInput::InputMode::MouseOrTouch &&
                       UINavigationManager::navigationType != UINavigationManager::NavigationType::Buttons;
    if (std::exchange(isShown, shows) != shows) Window::ShowCursor(shows);
}

void InputManager::OnCreated()
{
    newestManager = this;
    // On a mobile there is no reader for a pad, which is why each use of it has to ask first
    // whether it is there.
    if (!SystemManager::IsMobile()) gamepadInputManager.emplace();
    plug = Seam<IMapInput>::Plug(*this);
}

void InputManager::Update()
{
    if (gamepadInputManager) gamepadInputManager->Update();
    TrackTouches();
    // Holds only fingers that are still down, since Position takes the first of them. If the first
    // of two lifts, the second leads from this frame on.
    activeTouches.clear();
    for (const QuennoriaTouch& touch : currentTouches)
        if (touch.IsActive()) activeTouches.push_back({touch.fingerId, touch.phase, touch.position, touch.deltaPosition});
    std::erase_if(eatenButtons, &IsPressOver);
    const Vec2 pointer = QuennoriaInput::mousePosition();
    viewportPosition = {pointer.x / Window::Size().x, pointer.y / Window::Size().y};
    ShowSystemPointer();
    RaiseButtons();
}

void InputManager::OnDestroyed()
{
    plug.End();
    // OnCreated of the newer manager has already put its own reader in place, and ending that here
    // would take the pad from the one in use.
    if (newestManager) return; // a newer one has taken over
    if (gamepadInputManager) gamepadInputManager->Destroy();
    gamepadInputManager.reset();
}
