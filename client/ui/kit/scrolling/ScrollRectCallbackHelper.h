/*
 * Receives the drag and wheel events of its object and passes each on through a signal of its own,
 * without changing the scroller itself.
 */
#pragma once

#include "client/ui/kit/Signal.h"
#include "stage/canvas/controls/Pointer.h"

/// Stands beside a Scroller and tells others how people move it.
class ScrollRectCallbackHelper final : public Kind<ScrollRectCallbackHelper>, public OnDrag, public OnWheel {
public:
    // Listeners get a reference to the very pointer of the event.
    SignalPayload<const Pointer&> OnDragBegin, OnDragging, OnDragEnd, OnScrolled;

    void DragStarted(const Pointer& pointer) override { OnDragBegin.Dispatch(pointer); }
    void Dragged(const Pointer& pointer) override { OnDragging.Dispatch(pointer); }
    void DragEnded(const Pointer& pointer) override { OnDragEnd.Dispatch(pointer); }
    void WheelScrolled(const Pointer& pointer) override { OnScrolled.Dispatch(pointer); }
};
