/*
 * Turns the pads of the stage into logical buttons and stick values, and keeps the one backend in
 * use. Update takes the buttons of each pad as they are now and as they were before, both through
 * the same mapping, so that a press can be told from holding. Initialize has to come before
 * GetInstance, which throws without a backend.
 */
#include "client/input/gamepad/Backend.h"

#include "client/input/gamepad/ButtonMappings.h"
#include "stage/input/Input.h"

#include <stdexcept>

namespace KorvuGamepad {

// ---- The pads of the stage

static constexpr std::pair<PadPart, GamepadButton> PLACES[] = {
    {PadPart::South, GamepadButton::RightClusterSouth}, {PadPart::East, GamepadButton::RightClusterEast},
    {PadPart::West, GamepadButton::RightClusterWest},   {PadPart::North, GamepadButton::RightClusterNorth},
    {PadPart::LeftBumper, GamepadButton::LeftBumper},   {PadPart::RightBumper, GamepadButton::RightBumper},
    {PadPart::LeftTrigger, GamepadButton::LeftTrigger}, {PadPart::RightTrigger, GamepadButton::RightTrigger},
    {PadPart::LeftStick, GamepadButton::StickL},        {PadPart::RightStick, GamepadButton::StickR},
    {PadPart::Select, GamepadButton::Select},
};

// Zero on an axis adds nothing, and a diagonal joins two buttons: {1, 1} gives east and north.
static GamepadButton MapDpadButton(Vec2 cross)
{
    const auto side = [](float value, GamepadButton less, GamepadButton more) {
        return value < 0 ? less : value > 0 ? more : GamepadButton::None;
    };
    return side(cross.x, GamepadButton::LeftClusterWest, GamepadButton::LeftClusterEast) |
           side(cross.y, GamepadButton::LeftClusterSouth, GamepadButton::LeftClusterNorth);
}

/// By Pad::Now or Pad::Before.
static LogicalButton Held(const Pad& pad, float (Pad::*when)(PadPart) const)
{
    const auto value = [&](PadPart part) { return (pad.*when)(part); };
    // Opposite sides pressed together cancel out: 1 - 1 is 0, so neither is held.
    GamepadButton held = MapDpadButton({value(PadPart::Right) - value(PadPart::Left), value(PadPart::Up) - value(PadPart::Down)});
    for (const auto& [part, button] : PLACES)
        if (value(part) > 0.5f) held = held | button;
    // On a PlayStation 4 pad the touch pad acts as Start and the Start part is not read. The
    // choice depends on the kind of pad, so Start has no entry in PLACES.
    if (value(pad.kind == PadKind::PlayStation4 ? PadPart::TouchPad : PadPart::Start) > 0.5f) held = held | GamepadButton::Start;
    return ButtonMappings::MapGamepadButtonToLogical(ButtonMappings::DEFAULT, held);
}

ControllerState BackendInputSystem::StateOf(const Pad& pad)
{
    // The vertical axis of both sticks is turned round: 0.5 comes out as -0.5.
    return {Held(pad, &Pad::Now),
            Held(pad, &Pad::Before),
            {pad.leftStick.x, -pad.leftStick.y},
            {pad.rightStick.x, -pad.rightStick.y}};
}

void BackendInputSystem::Update(std::vector<ControllerState>& states)
{
    // States are appended; whatever the caller left in the list stays in front of them.
    for (const Pad& pad : Input::Pads()) states.push_back(StateOf(pad));
    const Pad* const pad = Input::CurrentPad();
    const std::optional<int> current = pad ? std::optional(pad->id) : std::nullopt;
    // The new id is stored as it is compared, so the event is raised once per change, also when no
    // pad is current any more.
    if (std::exchange(lastActiveDeviceID, current) != current) OnControllerMappingChanged.Raise();
}

GamepadButton BackendInputSystem::MapButtonToPhysical(LogicalButton logical) const
{
    const bool isSwapped = GetGamepadType() == GamepadType::SwitchPro;
    return ButtonMappings::MapLogicalButtonToGamepad(isSwapped ? ButtonMappings::SWITCH_PRO : ButtonMappings::DEFAULT, logical);
}

GamepadType BackendInputSystem::GetGamepadType() const
{
    const Pad* const pad = Input::CurrentPad();
    return pad && pad->kind == PadKind::PlayStation4 ? GamepadType::Dualshock4 : GamepadType::XboxOneOr360;
}

// ---- The one in use

static std::unique_ptr<IBackend> backend;

void Backend::Initialize() { backend = std::make_unique<BackendInputSystem>(); }
bool Backend::IsInitialized() { return backend && backend->GetGamepadType() != GamepadType::Stub; }

IBackend& Backend::GetInstance()
{
    if (!backend) throw std::logic_error("Input backend has not been initialized");
    return *backend;
}

// A second call does nothing, since IsInitialized is false without a backend. References from
// GetInstance must not be used after this.
void Backend::Destroy()
{
    if (IsInitialized()) backend->Destroy();
    backend.reset();
}

} // namespace KorvuGamepad
