#pragma once

#include "stage/canvas/Box.h"
#include "stage/canvas/controls/Control.h"

/// Shows which part of something is seen, and moves it when its handle is dragged. It lies along the longer side of its box.
class Scrollbar final : public Kind<Scrollbar, Control>, public OnPress, public OnDrag {
public:
    Ref<Box> handle;
    FIELDS_OF_DERIVED(Scrollbar, Control, handle)

    /// The part that is seen, and where it lies: from 0, on the left or below, to 1.
    void Show(float part, float place);
    /// Somebody has moved the handle there.
    Event<float> OnChanged;

    void Pressed(const Pointer& pointer) override;
    void Released(const Pointer&) override {}
    void DragStarted(const Pointer&) override {}
    void Dragged(const Pointer& pointer) override;
    void DragEnded(const Pointer&) override {}

private:
    int Axis() const;
    /// Where it lies along the bar, from 0 to 1.
    float PlaceOf(Vec2 screen) const;

    float part = 1, place = 0;
    float held = 0; // where the handle is held, as a share of the bar from its start
};
