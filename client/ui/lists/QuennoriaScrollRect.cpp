/*
 * Drives the base Scroller from two sources, the pointer and the right stick. Update reads the
 * stick and plays it through the same MayDrag, DragStarted, Dragged and DragEnded as a finger, so
 * the page around and the signals hear both alike. While a drag lasts, positionOffset holds what
 * OffsetContent has shifted, and is added to each pointer position on its way to the base.
 */
#include "client/ui/lists/QuennoriaScrollRect.h"

#include "client/input/InputManager.h"
#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/input/gamepad/InputManager.h"
#include "client/platform/NativeHelpers.h"
#include "client/ui/popups/PopupManager.h"
#include "stage/core/Frame.h"

// ---- By pointer

void QuennoriaScrollRect::OffsetContent(Vec2 offset)
{
    content->SetPosition(content->position + offset);
    // Pointers are in world units, so the shift is turned into them. The next Dragged then sees a
    // finger that moved along with the content, and does not pull it back.
    positionOffset += object.World().Turn(offset);
}

/// A second finger does not make the list jump.
Pointer QuennoriaScrollRect::GetInputPosition(Pointer pointer) const
{
    if (QuennoriaInput::touchCount() >= 2) pointer.position = InputManager::GetInputPosition();
    pointer.position += positionOffset;
    return pointer;
}

void QuennoriaScrollRect::MayDrag(const Pointer& pointer)
{
    if (routeToParent) Pass(object.Parent(), &OnDrag::MayDrag, pointer);
}

void QuennoriaScrollRect::DragStarted(const Pointer& pointer)
{
    // Cleared before the first position is read, or shifts made between two drags would count in
    // this one.
    positionOffset = {};
    const Pointer moved = GetInputPosition(pointer);
    if (routeToParent) Pass(object.Parent(), &OnDrag::DragStarted, moved);
    Scroller::DragStarted(moved);
    onDragStarted.Dispatch();
}

void QuennoriaScrollRect::Dragged(const Pointer& pointer)
{
    const Pointer moved = GetInputPosition(pointer);
    if (routeToParent) Pass(object.Parent(), &OnDrag::Dragged, moved);
    Scroller::Dragged(moved);
}

void QuennoriaScrollRect::DragEnded(const Pointer& pointer)
{
    const Pointer moved = GetInputPosition(pointer);
    if (routeToParent) Pass(object.Parent(), &OnDrag::DragEnded, moved);
    Scroller::DragEnded(moved);
    positionOffset = {};
    onDragEnded.Dispatch();
}

void QuennoriaScrollRect::WheelScrolled(const Pointer& pointer)
{
    // A drag goes to the page and to this list, but the wheel to just one of them.
    if (routeToParent)
        Pass(object.Parent(), &OnWheel::WheelScrolled, pointer);
    else if (!wasScrolling && !NativeHelpers::IsTrackpadInMomentumPhase()) { // the list has its own swing
        Pointer turned = pointer;
        turned.wheel = turned.wheel * wheelFactor;
        Scroller::WheelScrolled(turned);
    }
}

// ---- By stick

Vec2 QuennoriaScrollRect::ReadStick() const
{
    const KorvuGamepad::InputManager* const pad = InputManager::GamepadInputManager();
    if (!allowGamepadScroll || !pad || !QuennoriaInput::isTrackingOmnicursor()) return {};
    // With a popup in front, a list listens to the stick only if it lies inside that popup.
    if (const PopupBase* const front = PopupManager::GetCurrentPopup(); front && !object.IsBelow(front->object)) return {};
    const Object& area = gamepadScrollGroupParent ? gamepadScrollGroupParent->object : object;
    if (!globalGamepadScroll && !QuennoriaInput::Omnicursor().IsCursorAffixedToChildOf(area)) return {};
    const Vec2 stick = pad->GetSecondaryStick();
    return {horizontal ? stick.x : 0, vertical ? stick.y : 0};
}

void QuennoriaScrollRect::Update()
{
    constexpr float RESTING = 0.01f;
    const Vec2 stick = ReadStick();
    if (stick.Length() >= RESTING) {
        lastScrollFrame = Frame::Number();
        ScrollAsDrag(stick);
    } else if (wasScrolling && Frame::Number() - lastScrollFrame >= SCROLL_GRACE_FRAMES) {
        wasScrolling = false;
        DragEnded({.position = accumulatedScrollDelta});
        velocity = {}; // a stick has no swing
        elastic = true;
    }
}

void QuennoriaScrollRect::ScrollAsDrag(Vec2 stick)
{
    constexpr float RATE = 20; // a stick at its end counts as so many notches of the wheel each second
    // True from the second frame on, so the drag is begun once and then only moved.
    if (!std::exchange(wasScrolling, true)) {
        elastic = false;
        accumulatedScrollDelta = {};
        MayDrag({});
        DragStarted({});
    }
    // At full tilt downwards, with a sensitivity of 10 and a step of 0.02 s, this is 1 * 10 * 20 *
    // 0.02 = 4 units up for the content.
    const Vec2 way = Vec2{stick.x, -stick.y} * (sensitivity * RATE * Frame::UnscaledStep()), before = content->position;
    const Vec2 from = accumulatedScrollDelta;
    Dragged({.position = from + object.World().Turn(way)});
    // What it pushes against an end is not kept, or the way back would begin late.
    accumulatedScrollDelta = from + object.World().Turn(content->position - before);
}

void QuennoriaScrollRect::OnDisabled()
{
    if (std::exchange(wasScrolling, false)) elastic = true;
    // Asked before the base is disabled, while the drag still counts as running.
    if (routeToParent && IsDragging()) Pass(object.Parent(), &OnDrag::DragEnded, Pointer()); // nobody else will tell the page
    Scroller::OnDisabled();
}
