#pragma once

#include "stage/canvas/Clip.h"
#include "stage/canvas/controls/Scrollbar.h"
#include "stage/motion/Spring.h"

/// Shows a part of its content, which is a child of its object, and lets people move it with a finger, the wheel or scrollbars. The
/// content has weight: it runs on when it is let go, and comes back when it was pulled over its end.
///
/// Who wants to change the drags overrides their operations and calls the ones here, with pointers of his own if need be.
class Scroller : public Kind<Scroller, Clip>, public OnDrag, public OnWheel {
public:
    Ref<Box> content;
    bool horizontal = false, vertical = true;
    bool elastic = true; // no: it stops at its ends
    bool inertia = true;
    float sensitivity = 30; // units for a notch of the wheel
    float margin = 8;       // around what is brought into view
    Ref<Scrollbar> horizontalBar, verticalBar;
    FIELDS_OF(Scroller, content, horizontal, vertical, elastic, inertia, sensitivity, margin, horizontalBar | Optional(),
              verticalBar | Optional())

    /// From 0 (left, below) to 1 (right, above) on each axis, and beyond while it is stretched.
    Vec2 Normalized() const;
    /// What is no number counts as 0.
    void SetNormalized(int axis, float place);
    /// Moves the content just far enough for something in it to be seen; of what is too large, its beginning. Keys and pads do so
    /// with whatever they reach.
    void BringIntoView(const Box& box);
    /// Once in each frame in which something was moved or has another size.
    Event<Vec2> OnScrolled;

    Vec2 velocity; // of the content, in units a second
    bool IsDragging() const { return isDragging; }
    /// Keeps some room open over the upper end of the content.
    void SetRoomAbove(float room) { roomAbove = room; }
    /// How far the upper end of the content has been pulled into the view.
    float PulledDown() const;

    void DragStarted(const Pointer& pointer) override;
    void Dragged(const Pointer& pointer) override;
    void DragEnded(const Pointer& pointer) override;
    void WheelScrolled(const Pointer& pointer) override;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void LateUpdate() override;

private:
    /// Where the lower end of the content may lie along an axis, and lies.
    struct Range {
        float min, max;
        float end; // the least without the room above
        float place, length, view;
        /// How far a place lies beyond its end.
        float Over(float at) const { return at < min ? at - min : at > max ? at - max : 0; }
    };
    Range RangeOf(int axis) const;
    bool Scrolls(int axis) const { return axis ? vertical : horizontal; }
    void MoveTo(int axis, float place);
    void Settle(int axis, float seconds);
    void Watch();

    bool isDragging = false;
    Vec2 dragStart;    // of the pointer, in the view
    Vec2 contentStart; // as if nothing had been held back
    struct Moment {
        double time;
        Vec2 place;
    };
    std::vector<Moment> lately; // while it is dragged
    float roomAbove = 0;
    std::array<float, 6> seen{};
    Subscription heardBars[2];
};
