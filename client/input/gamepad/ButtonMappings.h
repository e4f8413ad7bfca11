#pragma once

#include "client/input/gamepad/Buttons.h"
#include "stage/input/Key.h"

namespace KorvuGamepad {

struct ButtonMapping {
    KorvuGamepad::LogicalButton LogicalButton;
    GamepadButton PrimaryGamepadButton;
    GamepadButton SecondaryGamepadButtons = GamepadButton::None;
};

struct KeyboardMapping {
    KorvuGamepad::LogicalButton LogicalButton;
    Key PrimaryKeyCode;
    int32_t Modifiers = 0;
};

/// Which button of a pad means what. One button may mean several things.
struct ButtonMappings {
    using Table = std::vector<ButtonMapping>;

    static const Table DEFAULT;
    static const Table SWITCH_PRO; // its letters lie the other way round

    static LogicalButton MapGamepadButtonToLogical(const Table& table, GamepadButton buttons);
    /// Throws std::invalid_argument when no button means that.
    static GamepadButton MapLogicalButtonToGamepad(const Table& table, LogicalButton logical);
    static Table MapBySwapping(Table table, const std::vector<std::pair<GamepadButton, GamepadButton>>& swaps);
};

} // namespace KorvuGamepad
