/*
 * Decides once a frame whether mouse and fingers or the pad's cursor are the pointer, and answers
 * for position, buttons and touches from whichever has it. The public questions go through Mode(),
 * which runs that check first, while those ending in Internal read the devices directly and ignore
 * the mode. What has to last between frames lies in statics, so all callers share one pointer. A
 * change to the pad goes through Omnicursor().TakeUp, which gives the cursor its starting place
 * before the mode changes.
 */
#include "client/input/QuennoriaInput.h"

#include "client/input/InputManager.h"
#include "client/input/cursor/InputSystemCursorOverride.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/input/gamepad/InputManager.h"
#include "stage/core/Frame.h"
#include "stage/draw/Window.h"
#include "stage/input/Input.h"

using KorvuGamepad::LogicalButton;

// ---- Mouse and fingers

std::span<const Touch> QuennoriaInput::GetTouchesInternal() { return Input::Touches(); }

/// The pointer stays where the last finger left it, until the mouse moves.
Vec2 QuennoriaInput::GetMousePositionInternal()
{
    static std::optional<Vec2> finger;
    static Vec2 mouse;
    // A pointer that differs from the last one seen makes the finger's place void. A finger that
    // is down sets it again below, so it wins over a mouse that moves in the same frame.
    if (std::exchange(mouse, Input::pointer) != Input::pointer) finger.reset();
    if (!Input::Touches().empty()) finger = Input::Touches().front().position;
    return finger.value_or(mouse);
}

/// The first finger is the first button, too.
static bool IsFirstFinger(int button, Touch::Phase from, Touch::Phase to)
{
    // The test relies on the order of the phases: Began to Stationary is held, Ended to Canceled
    // is up.
    return button == 0 && !Input::Touches().empty() && Input::Touches().front().phase >= from &&
           Input::Touches().front().phase <= to;
}

bool QuennoriaInput::GetMouseButtonInternal(int button)
{
    return Input::IsHeld(MouseButton(button)) || IsFirstFinger(button, Touch::Phase::Began, Touch::Phase::Stationary);
}

bool QuennoriaInput::GetMouseButtonDownInternal(int button)
{
    return Input::WentDown(MouseButton(button)) || IsFirstFinger(button, Touch::Phase::Began, Touch::Phase::Began);
}

bool QuennoriaInput::GetMouseButtonUpInternal(int button)
{
    return Input::WentUp(MouseButton(button)) || IsFirstFinger(button, Touch::Phase::Ended, Touch::Phase::Canceled);
}

// ---- Who has the pointer

static QuennoriaInput::InputMode inputMode = QuennoriaInput::InputMode::MouseOrTouch;

bool QuennoriaInput::IsPadUsed()
{
    const KorvuGamepad::InputManager* const pad = InputManager::GamepadInputManager();
    return IsPadSteered() || (pad && pad->IsHeldDown(LogicalButton::Accept));
}

bool QuennoriaInput::IsPadSteered()
{
    constexpr auto OTHERS = LogicalButton(~int64_t(LogicalButton::Accept));
    const KorvuGamepad::InputManager* const pad = InputManager::GamepadInputManager();
    return pad && (pad->IsHeldDown(OTHERS) || pad->GetPrimaryStick().Length() > 0.5f || pad->GetSecondaryStick().Length() > 0.5f);
}

static bool AreArrowsUsed() { return Input::RawAxis("Horizontal") != 0 || Input::RawAxis("Vertical") != 0; }

static bool IsMouseOrTouchUsed(Vec2 moved)
{
    constexpr float SQUARED_NUDGE = 10; // somebody bumped into the table
    // The frame in which a button or the first finger goes up counts as use too, so the pad cannot
    // take the pointer in the middle of a click.
    for (const int button : {0, 1})
        if (QuennoriaInput::GetMouseButtonInternal(button) || QuennoriaInput::GetMouseButtonUpInternal(button)) return true;
    // Measured since the last check: 3 by 1 pixels give 10 and are not enough, 3 by 2 give 13 and
    // are.
    return moved.x * moved.x + moved.y * moved.y > SQUARED_NUDGE;
}

void QuennoriaInput::UpdateInputMode()
{
    static int64_t lastUpdateCheckFrame = -1;
    static Vec2 lastUpdateMousePosition = GetMousePositionInternal();
    // The frame is marked before anything else happens, so a question that TakeUp causes further
    // down finds the check done and starts no second one.
    if (!InputManager::GamepadInputManager() || std::exchange(lastUpdateCheckFrame, Frame::Number()) == Frame::Number()) return;

    const Vec2 mouse = GetMousePositionInternal(), moved = mouse - std::exchange(lastUpdateMousePosition, mouse);
    static bool hasGivenWay = false; // to keys, which have a frame and a mark of their own
    // The mouse goes first and ends the mode. Arrow keys only set hasGivenWay: the mode stays, and
    // the next use of the pad takes the cursor up again from where it was.
    if (inputMode == InputMode::Omnicursor) {
        if (IsMouseOrTouchUsed(moved))
            inputMode = InputMode::MouseOrTouch;
        else if (!IsPadUsed())
            hasGivenWay |= AreArrowsUsed();
        else if (std::exchange(hasGivenWay, false))
            Omnicursor().TakeUp(Omnicursor().SimulatedMousePosition());
    } else if (IsPadUsed() && !IsMouseOrTouchUsed({})) { // or the two would take it from each other in every frame
        // A pointer at zero and outside the window is no place to start from, so the cursor begins
        // in the middle.
        const bool wasNeverThere = mouse == Vec2() && !Input::pointerInWindow;
        Omnicursor().TakeUp(wasNeverThere ? Window::Size() / 2 : mouse);
        inputMode = InputMode::Omnicursor;
        hasGivenWay = false;
    }
    if (const auto& picture = InputSystemCursorOverride::INSTANCE)
        picture->object.SetActive(inputMode == InputMode::Omnicursor && !hasGivenWay);
}

QuennoriaInput::InputMode QuennoriaInput::Mode()
{
    UpdateInputMode();
    // The check returns early without a pad and leaves inputMode as it was, so the answer has to
    // be forced here.
    return InputManager::GamepadInputManager() ? inputMode : InputMode::MouseOrTouch;
}

OmnicursorController& QuennoriaInput::Omnicursor()
{
    // Built at the first call, since its constructor asks the window for its size.
    static OmnicursorController omnicursor;
    return omnicursor;
}

// ---- What it says

static bool IsCursor() { return QuennoriaInput::Mode() == QuennoriaInput::InputMode::Omnicursor; }

bool QuennoriaInput::isTrackingOmnicursor() { return IsCursor() && touches().empty(); }
Vec2 QuennoriaInput::mousePosition() { return IsCursor() ? Omnicursor().SimulatedMousePosition() : GetMousePositionInternal(); }

bool QuennoriaInput::GetMouseButton(int button)
{
    return IsCursor() ? button == 0 && Omnicursor().IsPrimaryButtonHeld() : GetMouseButtonInternal(button);
}

bool QuennoriaInput::GetMouseButtonDown(int button)
{
    return IsCursor() ? button == 0 && Omnicursor().IsPrimaryButtonDown() : GetMouseButtonDownInternal(button);
}

bool QuennoriaInput::GetMouseButtonUp(int button)
{
    return IsCursor() ? button == 0 && Omnicursor().IsPrimaryButtonUp() : GetMouseButtonUpInternal(button);
}

std::span<const Touch> QuennoriaInput::touches()
{
    if (!IsCursor()) return GetTouchesInternal();
    const OmnicursorController& cursor = Omnicursor();
    // The frame of the release still has its finger, or nobody would see the phase Ended. In
    // between it is Moved, even if the cursor stands still.
    if (!cursor.IsPrimaryButtonHeld() && !cursor.IsPrimaryButtonUp()) return {};
    static Touch finger;
    finger.position = cursor.SimulatedMousePosition();
    finger.phase = cursor.IsPrimaryButtonDown() ? Touch::Phase::Began
                   : cursor.IsPrimaryButtonUp() ? Touch::Phase::Ended
                                                : Touch::Phase::Moved;
    return {&finger, 1};
}

Touch QuennoriaInput::GetTouch(int index)
{
    const std::span<const Touch> all = touches();
    // A negative index becomes a huge size_t and so fails the same test as one that is too large.
    return size_t(index) < all.size() ? all[size_t(index)] : Touch();
}
