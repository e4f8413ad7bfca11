#pragma once

#include "stage/canvas/controls/Control.h"

/// At most one control has the focus: it hears the keys.
class Focus {
public:
    /// Null when there is none.
    static Control* Selected();
    /// Null takes it away.
    static void Select(Control* control, FocusDirection by = FocusDirection::None);
    /// As a press there does: gives it to the control that is hit, and takes it from all others.
    static void SelectAt(Object* hit);
    static void Go(FocusDirection direction);

    /// Whether direction keys move it.
    static inline bool moves = true;
    /// Once a frame, with −1, 0 or 1 on each axis. A direction that is held counts again after half a second, and then ten times a
    /// second.
    static void Step(Vec2 direction);
};
