#pragma once

#include "client/ui/kit/Signal.h"
#include "stage/canvas/controls/Scroller.h"

/// The scroller of the game's lists. The right stick of a pad drags it as a finger would; it can hand its drags on to the page
/// around it; and it tells what is done to it.
class QuennoriaScrollRect : public Kind<QuennoriaScrollRect, Scroller>, public OnPress, public OnClick {
public:
    static constexpr int SCROLL_GRACE_FRAMES = 2; // for which the stick may rest without ending its drag

    bool routeToParent = false;       // the page around it hears its drags too, and gets the wheel
    bool globalGamepadScroll = false; // wherever the pad's cursor is
    bool allowGamepadScroll = true;
    Ref<Box> gamepadScrollGroupParent; // in which that cursor has to rest; else in this one
    FIELDS_OF_DERIVED(QuennoriaScrollRect, Scroller, routeToParent, globalGamepadScroll, allowGamepadScroll,
                      gamepadScrollGroupParent | Optional())

    Signal onClicked, onPress, onRelease, onDragStarted, onDragEnded;

    /// So many times as far does a notch of the wheel lead. The stick keeps its pace.
    float wheelFactor = 1;

    /// Moves the content by so many units; a drag goes on from there.
    void OffsetContent(Vec2 offset);

    void MayDrag(const Pointer& pointer) override;
    void DragStarted(const Pointer& pointer) override;
    void Dragged(const Pointer& pointer) override;
    void DragEnded(const Pointer& pointer) override;
    void WheelScrolled(const Pointer& pointer) override;
    void Pressed(const Pointer&) override { onPress.Dispatch(); }
    void Released(const Pointer&) override { onRelease.Dispatch(); }
    void Clicked(const Pointer&) override { onClicked.Dispatch(); }

    void Update() override;
    void OnDisabled() override;

private:
    Vec2 ReadStick() const;
    void ScrollAsDrag(Vec2 stick);
    Pointer GetInputPosition(Pointer pointer) const;

    bool wasScrolling = false; // by the stick
    int64_t lastScrollFrame = -SCROLL_GRACE_FRAMES;
    Vec2 accumulatedScrollDelta; // where the stick's finger is
    Vec2 positionOffset;
};
