/*
 * Plays single inputs through Puppet and steers the focus or the cursor to a control with them. A
 * press is a down and an up with a frame after each, so that the game can see both. Reach chooses
 * the way for each hand: MoveFocus goes by arrows, MoveCursorToControl by the sticks, and for
 * mouse and finger it is enough to scroll. The two that steer look anew after each movement and
 * throw after too many tries.
 */
#include "client/diagnostics/scripts/Gestures.h"

#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/ui/lists/UIHorizontalList.h"
#include "stage/canvas/Box.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/canvas/controls/Scroller.h"
#include "stage/canvas/controls/Slider.h"
#include "stage/core/Waits.h"

namespace Gestures {

void Hold(Hand hand, Vec2 place, bool isDown)
{
    if (hand == Hand::Mouse) {
        // The pointer moves before the button changes, so that both press and release happen at
        // the place.
        Puppet::MovePointer(place);
        Puppet::PressMouse(isDown);
    }
    if (hand == Hand::Finger) isDown ? Puppet::PutFinger(0, place) : Puppet::LiftFinger(0, place);
    if (hand == Hand::Keys) Puppet::PressKey(Key::Space, isDown);
    if (hand == Hand::Pad) Puppet::PressPad(PadPart::South, isDown);
}

Task<> Tap(Hand hand, Vec2 place)
{
    for (const bool isDown : {true, false}) {
        Hold(hand, place, isDown);
        co_await NextFrame();
    }
}

// A step on both axes presses two keys in the same frame: {1, -1} is Up and Right together. {0, 0}
// presses nothing and still takes two frames.
Task<> PressDirection(Hand hand, WorldCoordinates step)
{
    for (const bool isDown : {true, false}) {
        const auto press = [&](Key key, PadPart part) {
            hand == Hand::Keys ? Puppet::PressKey(key, isDown) : Puppet::PressPad(part, isDown);
        };
        if (step.x > 0) press(Key::Up, PadPart::Up);
        if (step.x < 0) press(Key::Down, PadPart::Down);
        if (step.y > 0) press(Key::Left, PadPart::Left);
        if (step.y < 0) press(Key::Right, PadPart::Right);
        co_await NextFrame();
    }
}

Task<> Strike(Key key)
{
    for (const bool isDown : {true, false}) {
        Puppet::PressKey(key, isDown);
        co_await NextFrame();
    }
}

Task<> Strike(PadPart part)
{
    Puppet::PlugInPad();
    if (!HasCursor()) co_await Delay(0.05f); // until the game has heard of it
    for (const bool isDown : {true, false}) {
        Puppet::PressPad(part, isDown);
        co_await NextFrame();
    }
}

// The direction's length does not matter, as the stick is pushed all the way; how far it leads
// depends on the seconds.
Task<> PushStick(bool isRight, Vec2 direction, float seconds)
{
    Puppet::PushStick(isRight, direction.Unit());
    co_await Delay(seconds);
    // Puppet's stick stays where it was put, so it has to be brought back to its middle.
    Puppet::PushStick(isRight, {});
    co_await Delay(0.1f);
}

// ---- To a control

bool HasCursor() { return QuennoriaInput::Mode() == QuennoriaInput::InputMode::Omnicursor; }

static void GiveUpAfterMany(int tries, const Control& goal)
{
    // Callers count after each try, so the 61st one that fails throws.
    constexpr int MAX_TRIES = 60;
    if (tries > MAX_TRIES) throw std::runtime_error(Format("the hand does not reach {0}", goal.object.name));
}

/// It has a use of its own for left and right.
static bool KeepsSides(const Control& control)
{
    return dynamic_cast<const Slider*>(&control) || dynamic_cast<const UIHorizontalListStrip*>(&control);
}

/// The first arrow on the shortest way from the focus to the control.
static Key ArrowTowards(const Control& goal)
{
    constexpr std::pair<FocusDirection, Key> ARROWS[] = {{FocusDirection::Up, Key::Up},
                                                         {FocusDirection::Down, Key::Down},
                                                         {FocusDirection::Right, Key::Right},
                                                         {FocusDirection::Left, Key::Left}};
    using Step = std::pair<const Control*, Key>;
    // A breadth-first search. Each entry holds a control and the first arrow of the way to it. If
    // Down leads from the focus to B and Right from B to the goal, the goal inherits B's Down, and
    // that is returned. The Right of the starting entry is never used.
    std::vector<Step> reached{{Focus::Selected(), Key::Right}};
    // Without a focus the first entry is null, and the search ends in the throw below.
    for (size_t i = 0; i < reached.size() && reached[i].first; ++i)
        for (const auto& [direction, key] : ARROWS) {
            // From such a control, left and right would change it instead of moving the focus on.
            if ((key == Key::Left || key == Key::Right) && KeepsSides(*reached[i].first)) continue;
            const Step next{reached[i].first->Next(direction), i == 0 ? key : reached[i].second};
            if (next.first == &goal) return next.second;
            // Leaving out what was reached before lets the search end where arrows lead in a
            // circle.
            if (next.first && !std::ranges::count(reached, next.first, &Step::first)) reached.push_back(next);
        }
    throw std::runtime_error(Format("no arrows lead to {0}", goal.object.name));
}

Task<> MoveFocus(Ref<Control> goal)
{
    // Takes one arrow at a time and searches anew, so a focus that went elsewhere is followed from
    // there.
    for (int tries = 0; !goal->HasFocus(); GiveUpAfterMany(++tries, *goal)) {
        const Key arrow = Focus::Selected() ? ArrowTowards(*goal) : Key::Down; // the first one only brings the focus back
        co_await Strike(arrow);
        co_await Delay(0.1f);
    }
}

/// The left stick steers; the right one scrolls to what is out of view.
static Task<> MoveCursorToControl(Ref<Control> goal)
{
    const OmnicursorController& cursor = QuennoriaInput::Omnicursor();
    Puppet::PlugInPad();
    // Pushes of the left stick last 0.05 s in the first four tries, then 0.1, 0.15 and 0.2 s for
    // four each, and from the seventeenth on 0.05 s again.
    for (int tries = 0;; GiveUpAfterMany(++tries, *goal)) {
        // Measured in each try, as both the list and the cursor have moved since.
        Vec2 place = goal->object.Get<Box>()->World().Center(), way = place - cursor.Position();
        const Scroller* list = goal->object.Above<Scroller>();
        if (list && !list->vertical) { // a row of choices follows the cursor: first to that row, then along it
            const Rect row = list->object.Get<Box>()->World();
            place = row.Center();
            way = row.Contains(cursor.Position()) ? Vec2{way.x, 0} : place - cursor.Position();
            // From here on list is what surrounds the row, so the scrolling below brings the whole
            // row into view.
            list = list->object.Parent()->Above<Scroller>();
        }
        const Rect view = list ? list->object.Get<Box>()->World() : Rect();
        if (list && !view.Contains(place)) {
            const Vec2 off = place - view.Center();
            // Sideways only where the list scrolls that way.
            co_await PushStick(true, {list->horizontal ? off.x : 0, off.y}, 0.1f);
        } else if (!HasCursor() || cursor.CurrentAffix().Transform != &goal->object) {
            // What lies in between may lead the cursor round in a circle; a longer push gets past it.
            co_await PushStick(false, way == Vec2() ? Vec2{1, 0} : way, 0.05f * static_cast<float>(1 + tries / 4 % 4));
        } else
            break;
        co_await Delay(0.3f); // until cursor and list have glided there
    }
}

static Task<> ScrollIntoView(Ref<Control> goal)
{
    // What is in no list is taken to be in view already.
    if (Scroller* const list = goal->object.Above<Scroller>()) list->BringIntoView(*goal->object.Get<Box>());
    co_await NextFrame();
}

Task<> Reach(Hand hand, Ref<Control> goal)
{
    if (hand == Hand::Keys) return MoveFocus(goal);
    if (hand == Hand::Pad) return MoveCursorToControl(goal);
    return ScrollIntoView(goal);
}

} // namespace Gestures
