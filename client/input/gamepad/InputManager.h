#pragma once

#include "client/input/gamepad/Buttons.h"
#include "stage/core/Geometry.h"

namespace KorvuGamepad {

struct IInputManager {
    virtual ~IInputManager() = default;

    virtual bool IsPressedThisFrame(LogicalButton button) const = 0;
    virtual bool IsReleasedThisFrame(LogicalButton button) const = 0;
    virtual bool IsHeldDown(LogicalButton button) const = 0;
    /// The left one and the right one; up is positive.
    virtual Vec2 GetPrimaryStick() const = 0;
    virtual Vec2 GetSecondaryStick() const = 0;
};

/// Reads the first pad that was plugged in; without one nothing is pressed. It brings the Backend with it.
class InputManager : public IInputManager {
public:
    static constexpr float stickThreshold = 0.05f; // up to here a stick rests

    InputManager();
    void Destroy();
    /// Once in a frame.
    void Update();

    bool IsPressedThisFrame(LogicalButton button) const override { return First().IsPressedThisFrame(button); }
    bool IsReleasedThisFrame(LogicalButton button) const override { return First().IsReleasedThisFrame(button); }
    bool IsHeldDown(LogicalButton button) const override { return First().IsHeldDown(button); }
    bool IsAnyButtonHeldDown() const { return First().ButtonsNow != LogicalButton::None; }
    Vec2 GetPrimaryStick() const override;
    Vec2 GetSecondaryStick() const override;

    static float FilterStickDeadzone(float value);

private:
    ControllerState First() const { return states.empty() ? ControllerState() : states.front(); }

    std::vector<ControllerState> states;
};

} // namespace KorvuGamepad
