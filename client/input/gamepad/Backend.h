#pragma once

#include "base/Event.h"
#include "client/input/gamepad/Buttons.h"

#include <optional>

struct Pad;

namespace KorvuGamepad {

/// Where the states of gamepads come from.
struct IBackend {
    virtual ~IBackend() = default;

    /// The pad in use has come, has gone or is another one: pictures of its buttons are out of date.
    Event<> OnControllerMappingChanged;

    /// Adds one for each pad.
    virtual void Update(std::vector<ControllerState>& states) = 0;
    virtual void Destroy() {}
    virtual bool IsControllerRebindingRequired() const { return false; }
    /// No pad is in use.
    virtual bool IsKeyboard() const = 0;
    virtual void ShowRebindScreen() {}
    virtual GamepadButton MapButtonToPhysical(LogicalButton logical) const = 0;
    virtual GamepadType GetGamepadType() const = 0;
};

/// The pads of the stage's Input.
class BackendInputSystem : public IBackend {
public:
    void Update(std::vector<ControllerState>& states) override;
    bool IsKeyboard() const override { return !lastActiveDeviceID; }
    GamepadButton MapButtonToPhysical(LogicalButton logical) const override;
    GamepadType GetGamepadType() const override;

    static ControllerState StateOf(const Pad& pad);

private:
    std::optional<int> lastActiveDeviceID;
};

/// For a system that knows no pads.
class BackendStub : public IBackend {
public:
    static constexpr int MAX_TOTAL_CONTROLLERS = 0;

    void Update(std::vector<ControllerState>&) override {}
    bool IsKeyboard() const override { return false; }
    GamepadButton MapButtonToPhysical(LogicalButton) const override { return GamepadButton::None; }
    GamepadType GetGamepadType() const override { return GamepadType::Stub; }
};

/// The backend in use; there is one while a reader lives. Ask IsInitialized first.
struct Backend {
    static void Initialize();
    static bool IsInitialized();
    /// Throws std::logic_error when there is none.
    static IBackend& GetInstance();
    static void Destroy();
};

} // namespace KorvuGamepad
