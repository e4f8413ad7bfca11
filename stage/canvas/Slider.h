#pragma once

#include "stage/canvas/Box.h"
#include "stage/canvas/Control.h"

/// A value that is set by moving a handle from the left to the right, by pointer or by keys.
class Slider final : public Kind<Slider, Control>, public OnPress, public OnDrag {
public:
    float least = 0, most = 1;
    float value = 0;
    bool whole = false; // only whole numbers
    Ref<Box> handle;    // its anchors show the value in the box above it
    Ref<Box> fill;      // reaches from the left to the value
    FIELDS_OF_DERIVED(Slider, Control, least, most, value, whole, handle | Optional(), fill | Optional())

    void SetValue(float value);
    void SetRange(float least, float most);
    /// Every change, also those by code.
    Event<float> OnChanged;

    bool Take(Direction direction) override;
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
