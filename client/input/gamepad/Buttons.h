#pragma once

#include "base/Enumeration.h"

/// Turns gamepads into what their buttons mean and two sticks. It knows nothing of the rest of the client.
namespace KorvuGamepad {

/// What a button means. Several may be joined with |.
ENUMERATION(LogicalButton, int64_t, None = 0, Accept = 1, Cancel = 2, Jump = 4, Tech = 8, GameStats = 16, MoveUp = 32,
            MoveRight = 64, MoveDown = 128, MoveLeft = 256, DirectionalUp = 512, DirectionalRight = 1024, DirectionalDown = 2048,
            DirectionalLeft = 4096, ButtonBarMoveLeft = 8192, ButtonBarMoveRight = 16384, ZoomIn = 32768, ZoomOut = 65536,
            EndTurn = 131072, Hint = 262144, ReplayPlayPause = 524288, ReplaySeekForward = 1048576, ReplaySeekBackward = 2097152);

/// Where a button is. The left cluster is the cross, the right one the four for the thumb.
ENUMERATION(GamepadButton, uint32_t, None = 0, RightClusterEast = 1, RightClusterSouth = 2, RightClusterNorth = 4,
            RightClusterWest = 8, StickL = 16, StickR = 32, LeftBumper = 64, RightBumper = 128, LeftTrigger = 256,
            RightTrigger = 512, Start = 1024, Select = 2048, LeftClusterWest = 4096, LeftClusterNorth = 8192,
            LeftClusterEast = 16384, LeftClusterSouth = 32768, StickLLeft = 65536, StickLUp = 131072, StickLRight = 262144,
            StickLDown = 524288, StickRLeft = 1048576, StickRUp = 2097152, StickRRight = 4194304, StickRDown = 8388608,
            LeftBumperSmall = 16777216, RightBumperSmall = 33554432);

ENUMERATION(GamepadType, int32_t, XboxOneOr360 = 0, SwitchPro = 1, Dualshock4 = 2, Other = 3, Stub = 4);

constexpr LogicalButton operator|(LogicalButton a, LogicalButton b) { return LogicalButton(int64_t(a) | int64_t(b)); }
constexpr GamepadButton operator|(GamepadButton a, GamepadButton b) { return GamepadButton(uint32_t(a) | uint32_t(b)); }
constexpr bool HasAny(LogicalButton mask, LogicalButton of) { return int64_t(mask) & int64_t(of); }
constexpr bool HasAny(GamepadButton mask, GamepadButton of) { return uint32_t(mask) & uint32_t(of); }

/// Down is positive.
struct StickState {
    float X = 0, Y = 0;
};

/// One gamepad in one frame.
struct ControllerState {
    LogicalButton ButtonsNow = LogicalButton::None, ButtonsPrevious = LogicalButton::None;
    StickState LeftStick, RightStick;

    bool IsHeldDown(LogicalButton b) const { return HasAny(ButtonsNow, b); }
    bool IsPressedThisFrame(LogicalButton b) const { return HasAny(ButtonsNow, b) && !HasAny(ButtonsPrevious, b); }
    bool IsReleasedThisFrame(LogicalButton b) const { return !HasAny(ButtonsNow, b) && HasAny(ButtonsPrevious, b); }
};

} // namespace KorvuGamepad
