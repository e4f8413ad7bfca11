/*
 * Feeds made-up device messages to Input and checks what each frame shows of them. Puppet plays
 * the keyboard, mouse, fingers and pad, while Send raises raw SDL events for what is tested
 * without it. Messages sent before a Run are seen in the frame it runs, except that a release or a
 * further press may wait for a later frame so that none is missed. The fixture opens Input before
 * each test and closes it afterwards.
 */
#include "stage/input/Input.h"
#include "stage/core/Options.h"
#include "stage/core/Template.h"
#include "stage/draw/Window.h"
#include "stage/input/Puppet.h"
#include "tests/support/StageTest.h"

#include <SDL.h>

namespace {

// Raised directly on the window's event, so the message reaches its listeners without passing
// through SDL's queue.
void Send(SDL_Event event) { Window::OnMessage.Raise(event); }

void LoseFocus()
{
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    Send(event);
}

/// Something that goes down and up, and what is seen of it in a frame: d for down, h for held, u for up, and a dot for nothing.
struct Thing {
    const char* name;
    // One function for both directions lets the same story be played on every device.
    std::function<void(bool isDown)> press;
    std::function<char()> look;
};

template<class... W> char Look(const W&... which)
{
    // The changes are asked for before IsHeld, so that the frame of a press reads as d even if the
    // button also counts as held.
    return Input::WentDown(which...) ? 'd' : Input::WentUp(which...) ? 'u' : Input::IsHeld(which...) ? 'h' : '.';
}

char LookAtFinger()
{
    if (Input::Touches().empty()) return '.';
    const Touch::Phase phase = Input::Touches()[0].phase;
    // Relies on the order of the phases: Ended and whatever comes after it count as up. Began has
    // to be tested first, as h is what remains.
    return phase == Touch::Phase::Began ? 'd' : phase >= Touch::Phase::Ended ? 'u' : 'h';
}

char LookAtPad()
{
    const Pad& pad = Input::Pads()[0];
    return pad.WentDown(PadPart::South) ? 'd' : pad.WentUp(PadPart::South) ? 'u' : pad.IsHeld(PadPart::South) ? 'h' : '.';
}

} // namespace

class InputTest : public StageTest {
protected:
    InputTest() { Input::Open(Options()); }
    ~InputTest() override
    {
        // Also runs after tests that plugged in no pad or have pulled it out already.
        Puppet::PullOutPad();
        Input::Close();
    }
};

TEST_F(InputTest, SeesEachPressAndEachRelease)
{
    Puppet::PlugInPad();
    // A pad is listed only once a frame has run after it was plugged in.
    Run();
    ASSERT_EQ(Input::Pads().size(), 1);
    const Thing things[] = {
        {"key", [](bool isDown) { Puppet::PressKey(Key::Space, isDown); }, [] { return Look(Key::Space); }},
        {"button", &Puppet::PressMouse, [] { return Look(MouseButton::Left); }},
        {"finger", [](bool isDown) { isDown ? Puppet::PutFinger(3, {}) : Puppet::LiftFinger(3, {}); }, &LookAtFinger},
        {"pad", [](bool isDown) { Puppet::PressPad(PadPart::South, isDown); }, &LookAtPad},
    };
    struct Story {
        const char *what, *messages, *seen; // one word a frame: + for down, - for up, ! for a lost focus
    };
    // A frame can show one change, so further ones wait their turn: +-+- in a single frame is seen
    // as d, u, d, u over four. In "+ = -+ = -" the third frame shows the release and the fourth
    // the new press. Losing the focus lets go of everything held, and the real release that comes
    // later must not be seen as a second one. The sign = matches no message and just lets a frame
    // pass.
    const Story stories[] = {
        {"pressed and held", "+ = = - =", "dhhu."},           {"a tap within a frame", "+- = =", "du."},
        {"two taps within a frame", "+-+- = = = =", "dudu."}, {"let go and pressed again", "+ = -+ = -", "dhudu"},
        {"the window loses the focus", "+ = ! - =", "dhu.."}, {"in the frame of the press", "+ ! = =", "du.."},
    };
    for (const Thing& thing : things)
        for (const Story& story : stories) {
            std::string seen;
            std::istringstream frames(story.messages);
            for (std::string frame; frames >> frame;) {
                for (const char message : frame) {
                    if (message == '+' || message == '-') thing.press(message == '+');
                    if (message == '!') LoseFocus();
                }
                Run();
                seen += thing.look();
                // The loss is reported in its own frame and must be gone in the next.
                EXPECT_EQ(Input::isLost, frame == "!") << thing.name << ": " << story.what;
            }
            EXPECT_EQ(seen, story.seen) << thing.name << ": " << story.what;
        }
}

TEST_F(InputTest, ShowsEachPressWhereItWas)
{
    // All of this arrives before one frame. The release has to wait for the second frame, and the
    // move before it waits too, so the pointer is still at the place of the press when the press
    // is seen. Wheel and text do not wait, though they were sent last.
    Puppet::MovePointer({10, 20});
    Puppet::PressMouse(true);
    Puppet::MovePointer({300, 20});
    Puppet::PressMouse(false);
    Puppet::TurnWheel({0, 2});
    // SDL's text message holds 32 bytes, so this comes in pieces that must be joined in order. The
    // Cyrillic letters take two bytes each in UTF-8 and must survive the cuts.
    Puppet::Type("a longer text than one message could ever hold: съешь ещё этих мягких булок");
    Run();
    EXPECT_TRUE(Input::WentDown(MouseButton::Left));
    EXPECT_EQ(Input::pointer, (Vec2{10, 20}));
    EXPECT_EQ(Input::wheel, (Vec2{0, 2}));
    EXPECT_EQ(Input::typed, "a longer text than one message could ever hold: съешь ещё этих мягких булок");
    Run();
    EXPECT_TRUE(Input::WentUp(MouseButton::Left));
    EXPECT_EQ(Input::pointer, (Vec2{300, 20}));
    // Wheel and text belong to one frame and are empty again in the next.
    EXPECT_EQ(Input::wheel, Vec2());
    EXPECT_EQ(Input::typed, "");
}

TEST_F(InputTest, KeepsFingersApart)
{
    const auto look = [] {
        std::string seen;
        for (const Touch& t : Input::Touches())
            seen += Format("{0} {1} ({2} {3}) by {4}; ", t.finger, t.phase, t.position.x, t.position.y, t.moved.x);
        return seen;
    };
    Puppet::PutFinger(7, {64, 180});
    Puppet::PutFinger(8, {128, 180});
    Run();
    // Fingers are numbered from 0 in the order they came, whatever the numbers of the device: 7
    // becomes 0 and 8 becomes 1.
    EXPECT_EQ(look(), "0 Began (64 180) by 0; 1 Began (128 180) by 0; ");
    Puppet::MoveFinger(8, {160, 180});
    // Both moves fall into one frame and add up: from 128 to 192 is 64.
    Puppet::MoveFinger(8, {192, 180});
    Puppet::LiftFinger(7, {64, 180});
    Run();
    EXPECT_EQ(look(), "0 Ended (64 180) by 0; 1 Moved (192 180) by 64; ");
    Puppet::PutFinger(9, {0, 0});
    Run();
    // Finger 9 gets the number 0 that was freed, but stands behind finger 1, which was there
    // before.
    EXPECT_EQ(look(), "1 Stationary (192 180) by 0; 0 Began (0 0) by 0; ");
    EXPECT_FALSE(Input::IsHeld(MouseButton::Left)) << "a finger is no mouse";
}

TEST_F(InputTest, KnowsWhichPadIsInUse)
{
    int changes = 0;
    struct Listener : Owner {
    } listener;
    // Declared after the listener and the counter, so it is destroyed before both, which its
    // callback needs.
    const Subscription heard = Input::OnCurrentPadChanged.Add(listener, [&] { ++changes; });
    EXPECT_EQ(Input::CurrentPad(), nullptr);
    Puppet::PlugInPad();
    Run();
    ASSERT_TRUE(Input::CurrentPad());
    EXPECT_EQ(changes, 1);
    // A pad that is announced again must not be added again: the list still has one entry below,
    // and changes ends at 2, one for coming and one for going.
    for (int device = 0; device < SDL_NumJoysticks(); ++device) { // the library may say so twice
        SDL_Event event{};
        event.type = SDL_CONTROLLERDEVICEADDED;
        event.cdevice.which = device;
        Send(event);
    }

    Puppet::PushStick(false, {0.5f, 0.7f});
    // So small a push counts as rest, and the right stick must read exactly zero.
    Puppet::PushStick(true, {0.04f, -0.05f});
    Puppet::PressPad(PadPart::LeftTrigger, true);
    Puppet::PressPad(PadPart::Up, true);
    Puppet::PressPad(PadPart::TouchPad, true);
    Run();
    const Pad& pad = *Input::CurrentPad();
    EXPECT_NEAR(pad.leftStick.x, 0.5f, 1e-4f);
    EXPECT_NEAR(pad.leftStick.y, 0.7f, 1e-4f) << "up is positive";
    EXPECT_EQ(pad.rightStick, Vec2()) << "nobody pushes it";
    EXPECT_EQ(pad.cross, (Vec2{0, 1}));
    for (const PadPart part : {PadPart::LeftTrigger, PadPart::Up, PadPart::TouchPad})
        EXPECT_TRUE(pad.WentDown(part)) << EnumText(part);
    for (const PadPart part : {PadPart::RightTrigger, PadPart::South}) EXPECT_FALSE(pad.IsHeld(part));

    Puppet::PullOutPad();
    Run();
    // For one more frame the pad stays listed with its parts released and its sticks at rest, so
    // that whoever waits for a release gets it. The next frame removes it.
    ASSERT_EQ(Input::Pads().size(), 1) << "it lets go of everything first";
    EXPECT_TRUE(Input::Pads()[0].WentUp(PadPart::Up));
    EXPECT_EQ(Input::Pads()[0].leftStick, Vec2());
    Run();
    EXPECT_TRUE(Input::Pads().empty());
    EXPECT_EQ(Input::CurrentPad(), nullptr);
    EXPECT_EQ(changes, 2);
}

TEST_F(InputTest, NamesButtonsAndAxes)
{
    KeyNames names;
    NotationReader reader("keys");
    // The names are read from text, field by field through the description of KeyNames.
    for (const Notation::Line& line :
         Notation::Read("buttons={Accept=[Return Space]}\naxes={PrimaryHorizontal={less=[Left A] more=[Right D]}}", "keys"))
        for (const Notation::Assignment& field : line.fields) reader.ReadField(Describe<KeyNames>(), &names, field);
    Input::SetNames(names);

    Puppet::PressKey(Key::Return, true);
    Puppet::PressKey(Key::D, true);
    // One frame of 0.1 seconds. The axis moves by 3 a second towards its key, hence 0.3.
    Run(0.1, 10);
    EXPECT_TRUE(Input::WentDown("Accept"));
    EXPECT_NEAR(Input::Axis("PrimaryHorizontal"), 0.3f, 1e-4f);
    Puppet::PressKey(Key::Space, true);
    Puppet::PressKey(Key::Return, false);
    // Four frames add 1.2 to the 0.3, which is cut off at 1. Space went down before Return was let
    // go, so the name stays held without a new press or a release.
    Run(0.4, 10);
    EXPECT_TRUE(Input::IsHeld("Accept") && !Input::WentDown("Accept") && !Input::WentUp("Accept")) << "by the other key";
    EXPECT_EQ(Input::Axis("PrimaryHorizontal"), 1);
    Puppet::PressKey(Key::D, false);
    Puppet::PressKey(Key::Left, true);
    // The keys now pull the other way, so the value jumps from 1 to 0 and then moves to -0.3,
    // instead of sinking to 0.7.
    Run(0.1, 10);
    EXPECT_EQ(Input::RawAxis("PrimaryHorizontal"), -1);
    EXPECT_NEAR(Input::Axis("PrimaryHorizontal"), -0.3f, 1e-4f) << "it starts from 0 when it turns";
    Puppet::PressKey(Key::D, true);
    // With both keys down the target is 0, and the value returns at the same pace: -0.3 + 0.05 * 3
    // = -0.15.
    Run(0.05, 20);
    EXPECT_EQ(Input::RawAxis("PrimaryHorizontal"), 0) << "both";
    EXPECT_NEAR(Input::Axis("PrimaryHorizontal"), -0.15f, 1e-4f);
    // An unknown name throws rather than reading as not held. A button's name is just as unknown
    // among the axes.
    EXPECT_THROW(Input::IsHeld("Acept"), std::invalid_argument);
    EXPECT_THROW(Input::Axis("Accept"), std::invalid_argument);
}
