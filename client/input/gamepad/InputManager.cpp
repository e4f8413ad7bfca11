/*
 * Keeps this frame's pad states, fetched from the backend, and shapes raw stick values for the
 * client.
 */
#include "client/input/gamepad/InputManager.h"

#include "client/input/gamepad/Backend.h"

namespace KorvuGamepad {

InputManager::InputManager() { Backend::Initialize(); }
void InputManager::Destroy() { Backend::Destroy(); }

void InputManager::Update()
{
    // The backend appends, so the last frame's pads must go first.
    states.clear();
    IBackend& source = Backend::GetInstance();
    if (source.IsControllerRebindingRequired()) source.ShowRebindScreen();
    source.Update(states);
}

static Vec2 Pushed(StickState state)
{
    // StickState counts down as positive, callers expect up.
    const Vec2 stick{state.X, -state.Y};
    return stick.Length() > InputManager::stickThreshold ? stick : Vec2();
}

Vec2 InputManager::GetPrimaryStick() const { return Pushed(First().LeftStick); }
Vec2 InputManager::GetSecondaryStick() const { return Pushed(First().RightStick); }

float InputManager::FilterStickDeadzone(float value)
{
    constexpr float DEAD = 0.01f;
    // Rescales so that output starts at 0 behind the dead zone: 0.505 gives 0.5, and 1 stays 1.
    return std::abs(value) < DEAD ? 0 : std::copysign((std::abs(value) - DEAD) / (1 - DEAD), value);
}

} // namespace KorvuGamepad
