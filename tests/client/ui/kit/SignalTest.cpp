/*
 * Checks who is told when a signal is dispatched. Listeners are added under an owner, for good or
 * for one time, and write what they hear into a shared list, so that its order and length show
 * each call. The cases cover owners that are gone, changes made in the middle of a dispatch, a
 * dispatch within a dispatch, and the one click signal of a box.
 */
#include "client/ui/kit/Signal.h"

#include "client/ui/kit/Clickable.h"
#include "stage/canvas/Box.h"
#include "tests/support/StageTest.h"

using testing::ElementsAre;

struct Listener : Owner {
    SignalPayload<int>& signal;
    std::string name;
    std::vector<std::string>& told;
    Listener(SignalPayload<int>& signal, std::string name, std::vector<std::string>& told)
        : signal(signal), name(std::move(name)), told(told)
    {}

    void Hear(int number) { told.push_back(name + std::to_string(number)); }
    void Again(int number) { signal.Dispatch(number); }
    // Adds a listener while the signal is being told.
    void Invite(int) { signal.Add(*this, &Listener::Hear); }
};

TEST(Signals, EveryoneHearsEachThingOnce)
{
    SignalPayload<int> signal;
    std::vector<std::string> told;
    Listener a(signal, "a", told), b(signal, "b", told);
    std::optional<Listener> gone(std::in_place, signal, "gone", told);
    signal.Dispatch(0); // nobody is there
    signal.AddOneShot(b, &Listener::Hear);
    // The second Add() changes nothing: b stays a one-shot and hears 1 but not 2. The lasting
    // listeners are told before the one-shots, so a1 comes before b1 although b was added first.
    signal.Add(b, &Listener::Hear); // is there already
    signal.Add(a, &Listener::Hear);
    signal.Add(a, &Listener::Hear);
    signal.Add(*gone, &Listener::Hear);
    signal.Add(*gone, [&](int) { told.push_back("gone, too"); });
    signal.AddOneShot(a, [&](int number) { told.push_back("once" + std::to_string(number)); });
    // With its owner destroyed, neither the method nor the lambda added under it may be called.
    gone.reset();
    signal.Dispatch(1);
    signal.Dispatch(2);
    EXPECT_THAT(told, ElementsAre("a1", "b1", "once1", "a2"));

    told.clear();
    signal.Remove(a, &Listener::Hear);
    signal.Add(b, &Listener::Invite);
    signal.Dispatch(3);
    EXPECT_THAT(told, ElementsAre()) << "who comes meanwhile hears the next one";
    // Invite() runs again here, but Hear() is already there, so b is told once.
    signal.Dispatch(4);
    EXPECT_THAT(told, ElementsAre("b4"));
    signal.Clear();
    signal.Dispatch(5);
    EXPECT_EQ(told.size(), 1u);
}

TEST(Signals, NobodyTellsASignalThatIsBeingTold)
{
    SignalPayload<int> signal;
    std::vector<std::string> told;
    Listener a(signal, "a", told);
    signal.AddOneShot(a, &Listener::Again);
    // The error from the inner Dispatch() comes out through the outer one.
    EXPECT_THROW(signal.Dispatch(1), std::logic_error);
    signal.Add(a, &Listener::Hear);
    signal.Dispatch(2); // it can be told again, and who failed has had its turn
    EXPECT_THAT(told, ElementsAre("a2"));
}

TEST_F(StageTest, ABoxHasOneSignalForClicks)
{
    Box& box = Object::Make("Row").Add<Box>();
    Signal& signal = RectTransformClickSignalFactory::GetOrCreateClickableSignal(box);
    EXPECT_EQ(&RectTransformClickSignalFactory::GetOrCreateClickableSignal(box), &signal);
    int clicks = 0;
    signal.Add(box, [&] { ++clicks; });
    Tell<OnClick>(Ref<Object>(box.object), &OnClick::Clicked, Pointer());
    EXPECT_EQ(clicks, 1);
    // A click that ends a drag does not count.
    Tell<OnClick>(Ref<Object>(box.object), &OnClick::Clicked, Pointer{.isDragging = true});
    EXPECT_EQ(clicks, 1);
}
