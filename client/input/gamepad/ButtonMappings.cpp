/*
 * Translates between where a pad's buttons are and what they mean, by walking small tables from
 * top to bottom. One table is written out, and the other is made from it by exchanging buttons, so
 * a new row in the first shows up in both. Rows may share a button: going from pad to meaning, the
 * matching rows are joined, while going back the first row with that meaning decides.
 */
#include "client/input/gamepad/ButtonMappings.h"

#include "base/Format.h"

#include <stdexcept>

namespace KorvuGamepad {

const ButtonMappings::Table ButtonMappings::DEFAULT{
    {LogicalButton::Accept, GamepadButton::RightClusterSouth},
    {LogicalButton::Cancel, GamepadButton::RightClusterEast},
    {LogicalButton::Hint, GamepadButton::RightClusterNorth},
    {LogicalButton::EndTurn, GamepadButton::RightClusterWest},
    {LogicalButton::MoveUp, GamepadButton::LeftClusterNorth},
    {LogicalButton::MoveRight, GamepadButton::LeftClusterEast},
    {LogicalButton::MoveDown, GamepadButton::LeftClusterSouth},
    {LogicalButton::MoveLeft, GamepadButton::LeftClusterWest},
    {LogicalButton::DirectionalUp, GamepadButton::LeftClusterNorth},
    {LogicalButton::DirectionalRight, GamepadButton::LeftClusterEast},
    {LogicalButton::DirectionalDown, GamepadButton::LeftClusterSouth},
    {LogicalButton::DirectionalLeft, GamepadButton::LeftClusterWest},
    {LogicalButton::Tech, GamepadButton::Start},
    {LogicalButton::GameStats, GamepadButton::Select},
    {LogicalButton::ButtonBarMoveLeft, GamepadButton::LeftBumper},
    {LogicalButton::ButtonBarMoveRight, GamepadButton::RightBumper},
    {LogicalButton::ZoomIn, GamepadButton::LeftTrigger},
    {LogicalButton::ZoomOut, GamepadButton::RightTrigger},
    {LogicalButton::ReplayPlayPause, GamepadButton::RightClusterNorth},
    {LogicalButton::ReplaySeekBackward, GamepadButton::LeftBumper},
    {LogicalButton::ReplaySeekForward, GamepadButton::RightBumper},
};

// Has to stay below DEFAULT, because it is computed from it at start-up and statics of one source
// file are initialised in the order they are written. Accept moves from south to east here, and
// Cancel from east to south.
const ButtonMappings::Table ButtonMappings::SWITCH_PRO =
    MapBySwapping(DEFAULT, {{GamepadButton::RightClusterSouth, GamepadButton::RightClusterEast},
                            {GamepadButton::RightClusterWest, GamepadButton::RightClusterNorth}});

LogicalButton ButtonMappings::MapGamepadButtonToLogical(const Table& table, GamepadButton buttons)
{
    LogicalButton meant = LogicalButton::None;
    // No early exit, as one button may stand in several rows: LeftBumper yields ButtonBarMoveLeft
    // and ReplaySeekBackward together.
    for (const ButtonMapping& row : table)
        if (HasAny(buttons, row.PrimaryGamepadButton | row.SecondaryGamepadButtons)) meant = meant | row.LogicalButton;
    return meant;
}

GamepadButton ButtonMappings::MapLogicalButtonToGamepad(const Table& table, LogicalButton logical)
{
    // Compares for equality, so joined meanings such as Accept | Cancel match no row and throw.
    for (const ButtonMapping& row : table)
        if (row.LogicalButton == logical) return row.PrimaryGamepadButton;
    throw std::invalid_argument(Format("Could not find reverse button mapping for {0}", logical));
}

static GamepadButton Swapped(GamepadButton mask, GamepadButton a, GamepadButton b)
{
    // Clears one bit, sets the other and keeps the rest: 66 (south and left bumper) becomes 65
    // when south, 2, gives way to east, 1.
    const auto replace = [&](GamepadButton old, GamepadButton by) { return GamepadButton(uint32_t(mask) & ~uint32_t(old)) | by; };
    return HasAny(mask, a) ? replace(a, b) : HasAny(mask, b) ? replace(b, a) : mask;
}

ButtonMappings::Table ButtonMappings::MapBySwapping(Table table,
                                                    const std::vector<std::pair<GamepadButton, GamepadButton>>& swaps)
{
    // The table came by value, so the caller's stays as it was. The swaps run one after another on
    // the same row; a button named in two pairs would be moved twice.
    for (ButtonMapping& row : table)
        for (const auto& [a, b] : swaps) {
            row.PrimaryGamepadButton = Swapped(row.PrimaryGamepadButton, a, b);
            row.SecondaryGamepadButtons = Swapped(row.SecondaryGamepadButtons, a, b);
        }
    return table;
}

} // namespace KorvuGamepad
