/*
 * Checks who hears presses, clicks, hovers, drags and focus, and in which order. Small components
 * write what they hear into one shared string, while MadeHands stands in for mouse, touches and
 * keys. Play turns a line of steps into states of these hands, runs a frame for each and gives
 * back the string. Buttons and fingers keep their state from step to step and from one Play to the
 * next, so a gesture may be spread over several calls.
 */
#include "stage/canvas/controls/Pointing.h"
#include "stage/canvas/Group.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/input/Input.h"
#include "tests/stage/canvas/CanvasTest.h"

#include <sstream>

namespace {

// Shared by all the components below and older than each test, so it is cleared before whatever is
// to be checked.
std::string heard;

// Adds an entry like "Button.press", with a space between entries but none in front, so that the
// string can be compared as a whole.
void Hear(const Component& who, const char* what) { heard += (heard.empty() ? "" : " ") + who.object.name + '.' + what; }

class HearsPress : public Kind<HearsPress>, public OnPress {
    void Pressed(const Pointer&) override { Hear(*this, "press"); }
    void Released(const Pointer&) override { Hear(*this, "release"); }
};
class HearsClick : public Kind<HearsClick>, public OnClick {
    void Clicked(const Pointer&) override { Hear(*this, "click"); }
};
class HearsHover : public Kind<HearsHover>, public OnHover {
    void Entered(const Pointer&) override { Hear(*this, "enter"); }
    void Exited(const Pointer&) override { Hear(*this, "exit"); }
};
// Hears the wheel too, as a list that can be scrolled both ways would.
class HearsDrag : public Kind<HearsDrag>, public OnDrag, public OnWheel {
    void DragStarted(const Pointer&) override { Hear(*this, "start"); }
    void Dragged(const Pointer&) override { Hear(*this, "drag"); }
    void DragEnded(const Pointer&) override { Hear(*this, "end"); }
    void WheelScrolled(const Pointer&) override { Hear(*this, "wheel"); }
};
/// As buttons in a list do.
class PassesDrag : public Kind<PassesDrag>, public OnDrag {
    // Begins at the parent, so the gesture goes on to whoever hears drags further up instead of
    // ending at the button.
    void DragStarted(const Pointer& pointer) override { Pass(object.Parent(), &OnDrag::DragStarted, pointer); }
    void Dragged(const Pointer& pointer) override { Pass(object.Parent(), &OnDrag::Dragged, pointer); }
    void DragEnded(const Pointer& pointer) override { Pass(object.Parent(), &OnDrag::DragEnded, pointer); }
};
class HearsFocus : public Kind<HearsFocus>, public OnFocus {
    // Tells a focus that came without a direction, as by a press, from one reached by keys.
    void Focused(FocusDirection by) override { Hear(*this, by == FocusDirection::None ? "focus" : "reach"); }
    void Unfocused() override { Hear(*this, "leave"); }
};

// The fields are what the next frame will find. The pointer begins outside the canvas, so nothing
// is hovered before the first step.
struct MadeHands : PointerSource {
    Vec2 position{-1, -1}, wheel, direction;
    bool isDown = false;
    std::vector<Touch> touches;

    Vec2 Position() override { return position; }
    // Only the first button is ever down; others read as up.
    bool IsDown(int button) override { return button == 0 && isDown; }
    Vec2 Wheel() override { return wheel; }
    std::vector<Touch> Touches() override { return touches; }
    Vec2 Direction() override { return direction; }
};

} // namespace

class PointingTest : public CanvasTest {
protected:
    PointingTest()
    {
        // The hands are declared further down, but members are made before the body of the
        // constructor runs, so they exist here.
        Object::Make("Pointing").Add<Pointing>().SetSource(hands);
        heard.clear();
    }

    Object& AddImage(const Rect& frame, std::string name, Object* parent = nullptr)
    {
        Object& object = AddBox(frame, parent, std::move(name));
        object.Add<Image>();
        return object;
    }
    /// Steps like "to 10 20", "down", "up", "wheel", "touch 1 10 20", "lift 1", "lose 1" or "lose", each for a frame. Gives what was heard.
    std::string Play(const std::string& steps)
    {
        heard.clear();
        std::istringstream stream(steps);
        for (std::string step; std::getline(stream, step, ',');) {
            std::istringstream words(step);
            std::string verb;
            words >> verb;
            if (verb == "to") words >> hands->position.x >> hands->position.y;
            if (verb == "down") hands->isDown = true;
            if (verb == "up") hands->isDown = false;
            if (verb == "wheel") hands->wheel = {0, 1};
            if (verb == "touch") {
                Touch touch;
                words >> touch.finger >> touch.position.x >> touch.position.y;
                // A finger has one touch at a time, so naming it again moves it instead of adding
                // a second one.
                std::erase_if(hands->touches, [&](const Touch& other) { return other.finger == touch.finger; });
                hands->touches.push_back(touch);
            }
            // No touch has this number, so steps that name no finger end none.
            int finger = -1;
            if (verb == "lift" || verb == "lose") words >> finger;
            // Without touches "lose" means that the window loses the focus, and the mouse button
            // comes up with it. With touches it cancels the named finger instead. Being set in
            // each step, the flag lasts for one.
            Input::isLost = verb == "lose" && hands->touches.empty();
            if (Input::isLost) hands->isDown = false;
            for (Touch& touch : hands->touches)
                if (touch.finger == finger) touch.phase = verb == "lose" ? Touch::Phase::Canceled : Touch::Phase::Ended;
            Run();
            // A lifted finger has to be seen once in its last phase, so it is removed only after
            // the frame.
            std::erase_if(hands->touches, [&](const Touch& touch) { return touch.finger == finger; });
            // The wheel turns for a single frame, unlike the button, which stays down until "up".
            hands->wheel = {};
        }
        return heard;
    }

    std::shared_ptr<MadeHands> hands = std::make_shared<MadeHands>();
};

// The list hears drags and holds two buttons: one hands drags on by itself, the other does not
// know of them. The icon lies on the second and hears nothing, so its presses go to its parent.
TEST_F(PointingTest, GesturesAreHeardInOrder)
{
    Object& list = AddImage({0, 0, 200, 200}, "List");
    list.Add<HearsDrag>();
    Object& button = AddImage({10, 10, 50, 50}, "Button", &list);
    button.Add<HearsPress>();
    button.Add<HearsClick>();
    button.Add<PassesDrag>();
    Object& plain = AddImage({10, 100, 50, 50}, "Plain", &list);
    plain.Add<HearsPress>();
    plain.Add<HearsClick>();
    AddImage({5, 5, 10, 10}, "Icon", &plain);

    struct Gesture {
        const char *what, *steps, *expected;
    };
    // Moving by 5 is still a click, moving by 20 a drag, whose start and first move come in the
    // same frame. Going from 55 to 62 leaves the button, which ends at 60, so no click follows. A
    // button that passes the drag on keeps its press and is clicked at the end, while one that
    // does not is released as soon as the list takes over. Two fingers are followed apart from
    // each other, and a canceled touch releases without a click.
    for (const Gesture& g : std::initializer_list<Gesture>{
             {"click", "to 20 20, down, up", "Button.press Button.release Button.click"},
             {"hold still", "to 20 20, down, to 25 25, to 20 20, up", "Button.press Button.release Button.click"},
             {"on a child without ears", "to 17 107, down, up", "Plain.press Plain.release Plain.click"},
             {"released elsewhere", "to 55 55, down, to 62 55, up", "Button.press Button.release"},
             {"drag the list itself", "to 150 150, down, to 150 170, to 150 180, up", "List.start List.drag List.drag List.end"},
             {"drag the list by its button", "to 20 20, down, to 20 40, up",
              "Button.press List.start List.drag Button.release Button.click List.end"},
             {"drag the list by what does not hand on", "to 20 120, down, to 20 140, up",
              "Plain.press Plain.release List.start List.drag List.end"},
             {"wheel", "to 20 20, wheel", "List.wheel"},
             {"beside everything", "to 300 250, down, to 20 20, up", ""},
             {"tap", "touch 0 20 20, lift 0", "Button.press Button.release Button.click"},
             {"two fingers", "touch 0 20 20, touch 1 20 120, lift 0, lift 1",
              "Button.press Plain.press Button.release Button.click Plain.release Plain.click"},
             {"one finger drags, the other taps", "touch 0 150 150, touch 0 150 180, touch 1 20 20, lift 1, lift 0",
              "List.start List.drag Button.press Button.release Button.click List.end"},
             {"taken away by the system", "touch 0 20 20, lose 0", "Button.press Button.release"},
             {"the window loses the focus", "to 20 20, down, lose", "Button.press Button.release"},
         })
        EXPECT_EQ(Play(g.steps), g.expected) << g.what;
}

TEST_F(PointingTest, AButtonThatMovesFromUnderAStillPointerIsClickedUnlessItIsCovered)
{
    Object &behind = AddImage({0, 0, 200, 200}, "Behind"), &button = AddImage({10, 10, 50, 50}, "Button"),
           &cover = AddImage({100, 0, 200, 200}, "Cover");
    for (Object* const object : {&behind, &button, &cover}) object->Add<HearsClick>();
    Box& box = *button.Get<Box>();
    // Presses the button at its first place, shifts it while the pointer rests, and then plays the
    // end. The first place is copied, since the box has moved by the next call.
    const auto press = [&, home = box.position](float slip, const char* end) {
        box.SetPosition(home);
        Play("to 20 20, down");
        box.SetPosition(home + Vec2{slip, 0});
        return Play(end);
    };
    // The button now begins at 50 and the pointer at 20 is over what lies behind, yet the click
    // belongs to the one that was pressed.
    EXPECT_EQ(press(40, "up"), "Button.click");
    EXPECT_EQ(press(40, "to 22 35, up"), "") << "it was let go elsewhere";
    // Shifted to between 130 and 180 the button lies under the cover, and so it gets no click.
    EXPECT_EQ(press(120, "up"), "");
}

TEST_F(PointingTest, EverythingBelowThePointerHoversOnce)
{
    Object &page = AddImage({0, 0, 200, 200}, "Page"), &left = AddImage({0, 0, 50, 50}, "Left", &page),
           &right = AddImage({50, 0, 50, 50}, "Right", &page);
    for (Object* const object : {&page, &left, &right}) object->Add<HearsHover>();
    // Both the picture and its parent are entered, the inner one first, and the second step within
    // the same picture adds nothing.
    EXPECT_EQ(Play("to 10 10, to 20 20"), "Left.enter Page.enter");
    // The page stays hovered while the pointer goes from one of its children to the other.
    EXPECT_EQ(Play("to 60 10"), "Left.exit Right.enter");
    right.SetActive(false);
    EXPECT_EQ(Play("to 60 10"), "") << "who is off hears nothing";
    EXPECT_EQ(Play("to 300 10"), "Page.exit");
    // A finger hovers only while it touches, so lifting it leaves everything it had entered.
    EXPECT_EQ(Play("touch 0 10 10, lift 0"), "Left.enter Page.enter Left.exit Page.exit");
}

TEST_F(PointingTest, WhatGoesInThePressLetsNothingFallThrough)
{
    Object& behind = AddImage({0, 0, 200, 200}, "Behind");
    behind.Add<HearsPress>();
    behind.Add<HearsClick>();
    // Closes its popup while it is still being told of the press, by switching it off or by
    // destroying it, itself included. Its release and click would be written down if they came.
    struct Closer : Kind<Closer>, OnPress, OnClick {
        bool isDestroying = false;
        void Pressed(const Pointer&) override { isDestroying ? object.Parent()->Destroy() : object.Parent()->SetActive(false); }
        void Released(const Pointer&) override { Hear(*this, "release"); }
        void Clicked(const Pointer&) override { Hear(*this, "click"); }
    };
    for (const bool isDestroying : {false, true}) {
        Object& popup = AddImage({0, 0, 100, 100}, "Popup");
        AddImage({0, 0, 50, 50}, "Close", &popup).Add<Closer>().isDestroying = isDestroying;
        // The rest of the gesture belongs to the press that began it, so what lies behind hears
        // nothing until the next one.
        EXPECT_EQ(Play("to 10 10, down, up"), "");
        EXPECT_EQ(Play("down, up"), "Behind.press Behind.release Behind.click");
        // Takes the pointer away before the next popup is made.
        Play("to 300 250");
    }
}

TEST_F(PointingTest, TheFocusFollowsPressesAndKeys)
{
    const auto add = [&](const Rect& frame, const char* name) {
        Object& object = AddImage(frame, name);
        object.Add<HearsFocus>();
        return &object.Add<Control>();
    };
    // A and B stand in the upper row, C in the middle to the left, D at the bottom straight below
    // B.
    Control *const a = add({0, 200, 50, 20}, "A"), *const b = add({100, 200, 50, 20}, "B"),
                   *const c = add({10, 100, 50, 20}, "C"), *const d = add({100, 0, 50, 20}, "D");
    EXPECT_EQ(Play("to 10 210, down, up"), "A.focus");
    EXPECT_EQ(Focus::Selected(), a);
    // A press beside all controls takes the focus away.
    EXPECT_EQ(Play("to 300 100, down, up"), "A.leave");

    Focus::Select(a);
    // Holds the direction for one frame and lets go for another, so that the next call counts as a
    // new press and not as a held key. The string is cleared first, which also drops what Select
    // above made A say.
    const auto press = [&](Vec2 direction) {
        heard.clear();
        hands->direction = direction;
        Run();
        hands->direction = {};
        Run();
        return heard;
    };
    EXPECT_EQ(press({1, 0}), "A.leave B.reach");
    // Nothing lies further to the right, so the focus stays and nobody is told.
    EXPECT_EQ(press({1, 0}), "");
    // C is nearer in height and is taken, though D stands straight below B.
    EXPECT_EQ(press({0, -1}), "B.leave C.reach");
    EXPECT_EQ(press({0, -1}), "C.leave D.reach");
    d->neighbours.wraps = true;
    // With nothing below D, wrapping goes on at the top, to B in the same column and not to A.
    EXPECT_EQ(press({0, -1}), "D.leave B.reach");
    // A neighbour set by hand goes before the search, which took C from here.
    b->neighbours.Set(FocusDirection::Down, d);
    EXPECT_EQ(press({0, 1}), "");
    EXPECT_EQ(press({0, -1}), "B.leave D.reach");
    b->SetInteractive(false);
    EXPECT_EQ(press({0, 1}), "D.leave C.reach");
    Focus::moves = false;
    EXPECT_EQ(press({0, 1}), "");
    // The switch is shared by all tests, so it must be set back.
    Focus::moves = true;
    c->object.SetActive(false);
    // Switching off the selected control leaves nothing selected.
    EXPECT_EQ(Focus::Selected(), nullptr);
}

TEST_F(PointingTest, HeldKeysGoOnAfterAWhile)
{
    std::vector<Control*> row;
    for (int i = 0; i < 20; ++i) row.push_back(&AddImage({i * 20.0f, 0, 10, 10}, "Cell").Add<Control>());
    for (const int rate : {30, 60, 144}) {
        Focus::Select(row[0]);
        hands->direction = {1, 0};
        // The times add up. The first step comes at once and is alone until 0.45 seconds; the
        // second has come by 0.55, and from there on one follows about every 0.1, so the half
        // second at the end gives five. The places must be the same at each frame rate.
        for (const auto& [seconds, place] : {std::pair{0.45, 1}, {0.1, 2}, {0.1, 3}, {0.5, 8}}) {
            Run(seconds, rate);
            EXPECT_EQ(Focus::Selected(), row[static_cast<size_t>(place)]) << rate;
        }
        // Letting go for a frame ends the repeating, so the next rate begins with a fresh press.
        hands->direction = {};
        Run();
    }
}
