/*
 * Puts simulated keys, pads, fingers and the mouse through the client's input layer and checks
 * what the game sees of them: buttons, axes, touches, the pointer, events and the camera. Most
 * cases share a fixture with a small match; they set a device through Puppet, let frames pass and
 * only then look. A device left pressed stays so for the lines after it, and several cases rely on
 * that. The last test needs no match and asks the button tables directly.
 */
#include "client/input/gamepad/InputManager.h"
#include "client/core/settings/SystemManager.h"
#include "client/input/gamepad/Backend.h"
#include "client/input/gamepad/ButtonMappings.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "stage/canvas/controls/Focus.h"
#include "tests/client/input/HandsTest.h"

namespace input_manager_test {

using KorvuGamepad::GamepadButton;
using KorvuGamepad::LogicalButton;
using InputMode = QuennoriaInput::InputMode;

class Gate : public HandsTest {
protected:
    Gate() { Begin({"f f f", "f f f", "f1/city f f"}); }
};

TEST_F(Gate, BlocksAreCountedAndOldTokensGiveNothingBack)
{
    // Map is now blocked twice and Input once. Ending the second token takes one block off each,
    // which leaves Map at one and so still shut.
    Token first = InputManager::Block(InputType::Map), second = InputManager::Block(InputType::Map | InputType::Input);
    EXPECT_TRUE(InputManager::IsEnabled(InputType::Camera));
    EXPECT_FALSE(InputManager::IsEnabled(InputType::Camera | InputType::Input));
    second.End();
    EXPECT_FALSE(InputManager::IsEnabled(InputType::Map));

    // The reset drops the counts while the first token is still open. Its late End must then
    // change nothing, or it would take the block that belongs to the new token.
    InputManager::ResetInputBlocker();
    EXPECT_TRUE(InputManager::IsEnabled(InputManager::AllInputs));
    second = InputManager::Block(InputType::Map);
    first.End();
    EXPECT_FALSE(InputManager::IsEnabled(InputType::Map)) << "the older token took the newer one's block";
    second.End();

    InputManager::EnableAllInput(); // nothing is owed afterwards
    InputManager::DisableAllInput();
    // Enabling with nothing blocked must not push a count below zero; otherwise the single
    // disabling would end at 0 instead of the 1 expected here.
    EXPECT_THAT(InputManager::Blockers(), testing::Each(testing::Pair(testing::_, 1)));
    EXPECT_FALSE(Focus::moves);
    InputManager::EnableAllInput();
    EXPECT_TRUE(InputManager::IsEnabled(InputManager::AllInputs) && Focus::moves);
}

TEST_F(Gate, BlockedKeysStillAcceptTheFocusAndEatenOnesDoNot)
{
    Do(Hands::Choose(Hand::Mouse, {1, 1})); // or the HUD would take Return for itself
    TakePad();
    Token block = InputManager::Block(InputType::Input);
    // D and the stick are held from here on, so the same axes can be read during the block and
    // after it: D gives 0 and then 1, while the stick's -1 comes through the block.
    Puppet::PressKey(Key::D, true);
    Puppet::PushStick(true, {0, -1});
    Strike(Key::Return);
    EXPECT_FALSE(InputManager::GetButtonUp("Accept") || InputManager::GetKey(Key::D));
    EXPECT_TRUE(InputManager::GetButtonUp("Accept", true));
    EXPECT_EQ(InputManager::GetAxisRaw("SecondaryHorizontal"), 0);
    EXPECT_EQ(InputManager::GetAxisRaw("SecondaryVertical"), -1);
    block.End();
    EXPECT_EQ(InputManager::GetAxisRaw("SecondaryHorizontal"), 1);

    // Eating takes the press in its own frame and its release too, even for those who ask past a
    // block. It ends with that press: Accept from the other key counts again.
    Puppet::PressKey(Key::Return, true);
    Step();
    InputManager::EatButton("Accept");
    EXPECT_FALSE(InputManager::GetButtonDown("Accept"));
    Puppet::PressKey(Key::Return, false);
    Step();
    EXPECT_FALSE(InputManager::GetButtonUp("Accept", true));
    Strike(Key::KeypadEnter); // at once
    EXPECT_TRUE(InputManager::GetButtonUp("Accept"));
}

TEST_F(Gate, KeysAndPadTellOfTheirButtonsOnce)
{
    TakePad();
    std::vector<Buttons> downs, ups;
    const Subscription down = InputEvents::OnButtonDown.Add(journal, [&](Buttons button) { downs.push_back(button); });
    const Subscription up = InputEvents::OnButtonUp.Add(journal, [&](Buttons button) { ups.push_back(button); });
    for (const Key key : {Key::Escape, Key::Return}) Strike(key);
    const Token block = InputManager::Block(InputType::Input);
    Strike(Key::Escape);
    for (const PadPart part : {PadPart::South, PadPart::East, PadPart::West, PadPart::North, PadPart::Start, PadPart::Select})
        Strike(part);
    EXPECT_THAT(downs, testing::ElementsAre(Buttons::Cancel, Buttons::Accept, Buttons::Cancel, Buttons::EndTurn, Buttons::Hint,
                                            Buttons::ReplayPlayPause, Buttons::Tech, Buttons::GameStats));
    EXPECT_EQ(ups, downs);
}

TEST_F(Gate, WhatIsHeldWhenTheWindowLosesTheFocusIsNotPressed)
{
    Do(Hands::Choose(Hand::Mouse, {1, 1})); // or the HUD would take Return for itself
    TakePad();
    std::vector<Buttons> ups;
    const Subscription up = InputEvents::OnButtonUp.Add(journal, [&](Buttons button) { ups.push_back(button); });
    for (const Key key : {Key::Escape, Key::Return, Key::N}) Puppet::PressKey(key, true);
    for (const PadPart part : {PadPart::East, PadPart::West}) Puppet::PressPad(part, true);
    // Were the loss of focus taken for a release, Accept and N would be reported as used below.
    Step(2);
    OpenHands::LoseFocus();
    Step();
    EXPECT_FALSE(InputManager::GetButtonUp("Accept", true) || InputManager::GetKeyUp(Key::N));
    EXPECT_THAT(ups, testing::IsEmpty());

    int ways = 0;
    // The fader's callback answers to Escape. A press cut short by the loss of focus leaves the
    // count at 0, and a whole one afterwards brings it to exactly 1.
    UIBlackFader::FadeIn(0, {}, "onlineview.loading.title", [&] { ++ways; });
    Puppet::PressKey(Key::Escape, true);
    Step();
    OpenHands::LoseFocus();
    Step();
    EXPECT_EQ(ways, 0);
    Strike(Key::Escape);
    EXPECT_EQ(ways, 1);
}

TEST_F(Gate, MouseFingerAndCursorAreEachBothAFingerAndAButton)
{
    // Each call lets one frame pass before it looks, so the four calls in the loop read four
    // frames in a row.
    const auto look = [&] {
        Step();
        const auto& touches = InputManager::CurrentTouches();
        return (touches.empty() ? "none" : EnumText(touches.front().phase)) + (QuennoriaInput::GetMouseButton(0) ? " held" : "") +
               (QuennoriaInput::GetMouseButtonUp(0) ? " up" : "");
    };
    const std::function<void(bool)> hands[] = {&Puppet::PressMouse,
                                               [](bool isDown) {
                                                   isDown ? Puppet::PutFinger(0, {640, 360}) : Puppet::LiftFinger(0, {640, 360});
                                               },
                                               [](bool isDown) { Puppet::PressPad(PadPart::South, isDown); }};
    Puppet::PlugInPad();
    Step(2);
    for (const auto& press : hands) {
        press(true);
        EXPECT_EQ(look(), "Began held");
        EXPECT_THAT(look(), testing::AnyOf("Stationary held", "Moved held"));
        press(false);
        // The touch outlives the press by one frame, to be seen as Ended, and is gone in the next,
        // so the following hand starts from nothing.
        EXPECT_EQ(look(), "Ended up");
        EXPECT_EQ(look(), "none");
    }
}

TEST_F(Gate, WhoeverWasUsedLastHasThePointer)
{
    Puppet::PlugInPad();
    // Rounding shifts the place by at most half a pixel each way, about 0.71 in all, which stays
    // within the 1 pixel allowed below.
    const Vec2 onTile{std::round(PlaceOf(2, 1).x), std::round(PlaceOf(2, 1).y)};
    MoveMouse(onTile);
    Puppet::PushStick(true, {0.49f, 0});
    Step(3);
    EXPECT_EQ(QuennoriaInput::Mode(), InputMode::MouseOrTouch);
    EXPECT_TRUE(SystemManager::ShouldShowControllerIcons());
    Puppet::PushStick(true, {});
    Strike(PadPart::North);
    EXPECT_TRUE(QuennoriaInput::isTrackingOmnicursor());
    EXPECT_LT((QuennoriaInput::mousePosition() - PlaceOf(2, 1)).Length(), 1) << "it begins where the mouse was";
    // Three pixels are too few to take the pointer back from the pad's cursor; seven from the same
    // start are enough.
    MoveMouse(onTile + Vec2{3, 0});
    EXPECT_EQ(QuennoriaInput::Mode(), InputMode::Omnicursor);
    MoveMouse(onTile + Vec2{7, 0});
    EXPECT_EQ(QuennoriaInput::Mode(), InputMode::MouseOrTouch);

    Input::pointer = {};
    Input::pointerInWindow = false; // as if it had never been there
    Step();
    Puppet::PressPad(PadPart::South, true);
    Step();
    EXPECT_EQ(QuennoriaInput::mousePosition(), Window::Size() / 2);
}

TEST_F(Gate, TheCameraFollowsEveryHandUnlessItIsBlocked)
{
    TakePad();
    const Object& camera = Camera::Main()->object;
    // The shift is measured right at the release, after 0.2 seconds from a known place; the 0.5
    // seconds that follow let the camera settle, so no push carries over into the next.
    const auto push = [&](const auto& press) {
        CameraController::Instance()->SetPosition(View(1, 1).Position());
        press(true);
        Run(0.2);
        press(false);
        const float moved = camera.position.x - View(1, 1).Position().x;
        Run(0.5);
        return moved;
    };
    const auto key = [](bool isDown) { Puppet::PressKey(Key::D, isDown); };
    EXPECT_GT(push(key), 0.05f);
    EXPECT_LT(push([](bool isDown) { Puppet::PushStick(true, {isDown ? -1.0f : 0.0f, 0}); }), -0.05f);
    Strike(PadPart::LeftTrigger);
    EXPECT_GT(CameraController::NormalizedZoom(), 0);
    Strike(PadPart::RightTrigger);
    EXPECT_EQ(CameraController::NormalizedZoom(), 0);

    const Token block = InputManager::Block(InputType::Camera);
    EXPECT_EQ(push(key), 0);
}

TEST_F(Gate, OfTwoFingersTheOneThatStaysKeepsTheMapWhereItIs)
{
    Puppet::PutFinger(0, {500, 360});
    Puppet::PutFinger(1, {800, 360});
    Step(3);
    const Vec2 before = Camera::Main()->object.position;
    // The middle between the fingers lies at 650. If the map went on holding that point with one
    // finger left, it would jump 150 pixels to the one at 800.
    Puppet::LiftFinger(0, {500, 360});
    Step(3);
    EXPECT_LT((Camera::Main()->object.position - before).Length(), 0.001f);
}

TEST_F(Gate, OnlyTheDesktopReadsPadsAndTellsWhenOneComesOrGoes)
{
    using KorvuGamepad::Backend;
    int changes = 0;
    const Subscription heard = Backend::GetInstance().OnControllerMappingChanged.Add(journal, [&] { ++changes; });
    for (const bool isThere : {true, false}) {
        isThere ? Puppet::PlugInPad() : Puppet::PullOutPad();
        Step(3);
        EXPECT_EQ(Backend::GetInstance().IsKeyboard(), !isThere);
    }
    // Coming and going are told once each, though three frames pass after either; a repeat in
    // every frame would give six.
    EXPECT_EQ(changes, 2);

    SystemManager::edition = SystemManager::Edition::Phone;
    // The edition counts while the match is set up, so it can go back to Desktop at once. The
    // checks below still find no backend, and asking for one throws instead of making it.
    Begin({"f1/city"});
    SystemManager::edition = SystemManager::Edition::Desktop;
    EXPECT_FALSE(Backend::IsInitialized() || InputManager::GamepadInputManager());
    EXPECT_THROW(Backend::GetInstance(), std::logic_error);
}

TEST(Gamepads, ButtonsMeanWhatTheirTableSays)
{
    using KorvuGamepad::ButtonMappings;
    const auto meaning = [](PadKind kind, PadPart part) {
        Pad pad{.kind = kind};
        pad.now[size_t(part)] = 1;
        return KorvuGamepad::BackendInputSystem::StateOf(pad).ButtonsNow;
    };
    EXPECT_EQ(meaning(PadKind::Xbox, PadPart::Up), LogicalButton::MoveUp | LogicalButton::DirectionalUp);
    EXPECT_EQ(meaning(PadKind::SwitchPro, PadPart::South), LogicalButton::Accept);
    EXPECT_EQ(meaning(PadKind::PlayStation4, PadPart::TouchPad), LogicalButton::Tech);
    EXPECT_EQ(meaning(PadKind::PlayStation4, PadPart::Start), LogicalButton::None);

    EXPECT_EQ(ButtonMappings::MapLogicalButtonToGamepad(ButtonMappings::DEFAULT, LogicalButton::Accept),
              GamepadButton::RightClusterSouth);
    // The way back from button to part has its own table for the pad: Accept leads to South by
    // default, but to East on SWITCH_PRO.
    EXPECT_EQ(ButtonMappings::MapLogicalButtonToGamepad(ButtonMappings::SWITCH_PRO, LogicalButton::Accept),
              GamepadButton::RightClusterEast);
    EXPECT_EQ(ButtonMappings::MapLogicalButtonToGamepad(ButtonMappings::SWITCH_PRO, LogicalButton::Hint),
              GamepadButton::RightClusterWest);
    EXPECT_THAT([] { ButtonMappings::MapLogicalButtonToGamepad(ButtonMappings::DEFAULT, LogicalButton::Jump); },
                testing::ThrowsMessage<std::invalid_argument>("Could not find reverse button mapping for Jump"));
}

} // namespace input_manager_test
