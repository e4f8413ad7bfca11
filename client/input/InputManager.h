#pragma once

#include "base/Token.h"
#include "client/core/events/InputEvents.h"
#include "client/core/seams/IMapInput.h"
#include "client/input/QuennoriaTouch.h"
#include "stage/core/Kind.h"
#include "stage/input/Key.h"

#include <map>
#include <optional>

namespace KorvuGamepad {
class InputManager;
}

/// What can be blocked: moving the camera, tapping the map, keys, the interface, and the curtain's own button.
ENUMERATION(InputType, int32_t, Camera = 1, Map = 2, Input = 4, UI = 8, Loading = 16);

constexpr InputType operator|(InputType a, InputType b) { return InputType(int32_t(a) | int32_t(b)); }

/// What InputEvents::OnButtonDown and OnButtonUp tell, whether it came from a key or from a pad.
ENUMERATION(Buttons, int32_t, None = 0, Accept, Cancel, Start, Select, Tech, EndTurn, Menu, Hint, ButtonBarMoveLeft,
            ButtonBarMoveRight, GameStats, ReplayPlayPause, ReplaySeekForward, ReplaySeekBackward);

/// What of the interface lay at a place when somebody looked. It still knows that something was there once that is gone.
struct PointerEventData {
    Vec2 position;
    Ref<Object> pointerEnter;
    std::optional<int> layer; // the tag of that object; none where there was none
};

/// The one gate for what players do: keys, named buttons and fingers, as far as nobody blocks them.
///
///     Token block = InputManager::Block(InputType::Map | InputType::Camera);    // until the token goes
///     if (InputManager::GetButtonUp("Accept")) InputManager::EatButton("Accept");
///
/// Every scene with hands has one, from the template input/Input. No click goes through a button because of the order within a
/// frame: this, the pad's cursor and Pointing (−50), the navigation, the camera (−10), and last the map.
class InputManager : public Kind<InputManager>, IMapInput {
public:
    using InputType = ::InputType;
    using Buttons = ::Buttons;

    static constexpr int ORDER = -100;
    static constexpr InputType GameInputs = InputType::Camera | InputType::Map;
    static constexpr InputType LoadingScreenInputs = GameInputs | InputType::Input | InputType::UI;
    static constexpr InputType AllInputs = LoadingScreenInputs | InputType::Loading;
    /// The tag of graphics that are glued to the map: the map can be dragged by them.
    static constexpr int WORLD_UI_LAYER = 9;

    // ---- Blocks (InputBlocks.cpp). They are counted for each kind.

    /// A token from before the last ResetInputBlocker gives nothing back.
    static Token Block(InputType input);
    static bool IsEnabled(InputType input);
    static bool IsKeyInputEnabled();
    static const std::map<InputType, int32_t>& Blockers();
    static void ResetInputBlocker();

    // For the loading of scenes, which no object outlives to hold a token.
    static void DisableInput(InputType input);
    static void EnableInput(InputType input);
    static void DisableAllInput();
    static void EnableAllInput();
    static void DisableInputDuringLoadingScreen() { DisableInput(LoadingScreenInputs); }
    static void EnableInputDuringLoadingScreen() { EnableInput(LoadingScreenInputs); }
    static void BlockInputIfShowingLoadingScreen();

    // ---- Keys, and the buttons and axes of assets/data/KeyNames.stage. Most things happen when one goes up, and one that is held
    // while the window loses the focus never does.

    static bool GetKey(Key key), GetKeyDown(Key key), GetKeyUp(Key key);
    static bool GetButton(std::string_view name), GetButtonDown(std::string_view name);
    /// The focus may be accepted while keys are blocked for everybody else.
    static bool GetButtonUp(std::string_view name, bool isUINavigation = false);
    /// The right stick of a pad answers for the secondary ones, blocked or not.
    static float GetAxis(std::string_view name), GetAxisRaw(std::string_view name);
    /// Nobody else hears of it until it has been let go.
    static void EatButton(std::string_view name);

    // ---- Fingers, of which the mouse is one while its button is down. Places are pixels from the lower left corner.

    static const std::vector<QuennoriaTouch>& CurrentTouches();
    static int GetTouchCount() { return int(CurrentTouches().size()); }
    static bool HasTouches() { return GetTouchCount() > 0; }
    static bool HasNewTouch(), HasEndedTouch(), HasActiveTouch();
    /// Fingers move or zoom the map: none of those that are down with them taps any more.
    static bool HasGesture();
    static void AddFakeTouchForMouseButton(int index);
    /// A finger that rests where the left Alt key went down.
    static void AddAltFakeTouch(int index);

    static Vec2 GetInputPosition();
    static Vec2 ViewportPosition();
    static bool OutsideWindow();
    /// None while no Pointing is on.
    static std::optional<PointerEventData> RaycastEventDataAtPosition(Vec2 position);
    /// Where a finger was lifted in this frame, it tells what was there before the click took it away.
    static bool IsPositionOverUIObject(Vec2 position, int excludeLayer = -1);

    /// Null on the phone, and between two scenes.
    static const KorvuGamepad::InputManager* GamepadInputManager();

    void OnCreated() override;
    void Update() override;
    void OnDestroyed() override;

private:
    // What the camera asks
    std::span<const Touch> Touches() override { return activeTouches; }
    Vec2 Position() override;
    Vec2 Stick() override;
    float Wheel() override;
    float PadZoom() override;
    float DragThreshold() override;
    bool WentUp(Key key) override { return GetKeyUp(key); }
    bool IsOutside() override { return OutsideWindow(); }
    bool IsOverInterface(Vec2 position) override { return IsPositionOverUIObject(position, WORLD_UI_LAYER); }
    bool BeganOnMap(const Touch& touch) override;
    bool IsBlocked() override;

    std::vector<Touch> activeTouches;
    Token plug;
};
