#pragma once

#include "base/Journal.h"
#include "stage/core/Kind.h"

/// What a mouse button or a finger does, as those hear it who are pressed, clicked or dragged.
struct Pointer {
    int id = -1;   // the mouse's first, second and third button are −1, −2 and −3; fingers count from 0
    Vec2 position; // in pixels of the screen
    Vec2 moved;    // since the frame before
    Vec2 wheel;    // turned since the frame before
    bool isDown = false;
    Vec2 pressPosition;
    bool isDragging = false;
    Ref<Object> hit;     // what lies in front there
    Ref<Object> pressed; // what heard the press

    /// Buttons only care for this one.
    bool IsPrimary() const { return id >= -1; }
};

/// What components inherit to hear of the pointer. An event goes to the nearest object, from what is hit upwards, that wants to
/// hear it; all of its components do.
struct OnPress {
    virtual void Pressed(const Pointer& pointer) = 0;
    virtual void Released(const Pointer& pointer) = 0; // wherever it is by then
};
/// Pressed and released on the same object.
struct OnClick {
    virtual void Clicked(const Pointer& pointer) = 0;
};
/// These go to everything between the hit and the stage, once each.
struct OnHover {
    virtual void Entered(const Pointer& pointer) = 0;
    virtual void Exited(const Pointer& pointer) = 0;
};
struct OnDrag {
    virtual void MayDrag(const Pointer&) {} // it went down here
    virtual void DragStarted(const Pointer& pointer) = 0;
    virtual void Dragged(const Pointer& pointer) = 0;
    virtual void DragEnded(const Pointer& pointer) = 0;
};
struct OnWheel {
    virtual void WheelScrolled(const Pointer& pointer) = 0;
};

/// Only those hear it that are on, and it may destroy them.
template<class I> bool Hears(const I* listener)
{
    const auto* const component = dynamic_cast<const Component*>(listener);
    return component && component->IsOn();
}

/// The nearest object, from here upwards, with a component that hears such events; or null.
template<class I> Object* FindListener(Object* from)
{
    for (; from; from = from->Parent())
        for (const I* const listener : from->GetAll<I>())
            if (Hears(listener)) return from;
    return nullptr;
}

/// Tells all components of one object.
template<class I, class... P, class... A> void Tell(const Ref<Object>& object, void (I::*what)(P...), const A&... arguments)
{
    if (!object || !object->IsActiveInTree()) return;
    for (I* const listener : object->GetAll<I>())
        if (Hears(listener)) Journal::Guard([&] { (listener->*what)(arguments...); });
}

/// Hands an event on to the nearest object that wants it, from here upwards:
///
///     void Dragged(const Pointer& pointer) override { Pass(object.Parent(), &OnDrag::Dragged, pointer); }
template<class I, class... P, class... A> Object* Pass(Object* from, void (I::*what)(P...), const A&... arguments)
{
    Object* const found = FindListener<I>(from);
    Tell(found, what, arguments...);
    return found;
}
