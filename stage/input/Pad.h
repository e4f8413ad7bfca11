#pragma once

#include "base/Enumeration.h"
#include "stage/core/Geometry.h"

#include <array>

/// What can be pressed on a gamepad, with the numbers that the window library gives the buttons. The four for the right thumb are
/// named by their places: each maker writes other letters on them.
ENUMERATION(PadPart, uint8_t, South, East, West, North, Select, Start = 6, LeftStick, RightStick, LeftBumper, RightBumper, Up,
            Down, Left, Right, TouchPad = 20, LeftTrigger, RightTrigger);

/// Whose signs its buttons bear.
ENUMERATION(PadKind, uint8_t, Xbox, PlayStation4, SwitchPro, Other);

/// A gamepad in this frame and the one before. When it is pulled out, it lets go of everything for a last frame.
struct Pad {
    static constexpr size_t PARTS = static_cast<size_t>(PadPart::RightTrigger) + 1;

    int id = 0;
    PadKind kind = PadKind::Other;
    std::array<float, PARTS> now{}, before{}; // from 0 to 1; only triggers know anything between
    Vec2 leftStick, rightStick;               // to each side from −1 to 1, up is positive; 0 while nobody pushes it
    Vec2 cross;                               // likewise

    float Now(PadPart part) const { return now[static_cast<size_t>(part)]; }
    float Before(PadPart part) const { return before[static_cast<size_t>(part)]; }
    bool IsHeld(PadPart part) const { return Now(part) > 0.5f; }
    bool WentDown(PadPart part) const { return Now(part) > 0.5f && Before(part) <= 0.5f; }
    bool WentUp(PadPart part) const { return Now(part) <= 0.5f && Before(part) > 0.5f; }
};
