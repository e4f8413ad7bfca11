#pragma once

#include "stage/canvas/Box.h"
#include "stage/canvas/controls/Control.h"

/// A value that is set by moving a handle from the left to the right, by pointer or by keys.
class Slider final : public Kind<Slider, Control>, public OnPress, public OnDrag {
public:
    float min = 0, max = 1;
    float value = 0;
    bool whole = false; // only whole numbers
    Ref<Box> handle;    // its anchors show the value in the box above it
    Ref<Box> fill;      // reaches from the left to the value
    FIELDS_OF_DERIVED(Slider, Control, min, max, value, whole, handle | Optional(), fill | Optional())

    void SetValue(float value);
    void SetRange(float min, float max);
    /// Every change, also those by code.
    Event<float> OnChanged;

    bool Take(FocusDirection direction) override;
    void Pressed(const Pointer& pointer) override { Follow(pointer); }
    void Released(const Pointer&) override {}
    void DragStarted(const Pointer&) override {}
    void Dragged(const Pointer& pointer) override { Follow(pointer); }
    void DragEnded(const Pointer&) override {}
    void OnCreated() override { Show(); }

private:
    void Follow(const Pointer& pointer);
    void Show();
};
