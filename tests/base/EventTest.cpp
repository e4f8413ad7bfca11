/*
 * Checks who is called when an Event is raised while handlers are added, removed or destroyed, on
 * one thread and on several. Listener notes what it hears and can run a further step from inside
 * its handler, which lets a test change the list in the middle of a raise. Count is a plain
 * function without an owner, and its counter is shared, so a test sets it to zero before the
 * raises it counts.
 */
#include "base/Event.h"

#include <thread>

namespace {

using testing::ElementsAre;

struct Listener : Owner {
    std::vector<std::string> heard;
    std::function<void()> then;

    void Hear(int number)
    {
        heard.push_back("number " + std::to_string(number));
        // An empty std::function throws when it is called, and most listeners here have no further
        // step.
        if (then) then();
    }
    using Owner::LetGo;
};

int calls = 0;
void Count(int) { ++calls; }

TEST(Event, TakesOutTheLastEqualHandler)
{
    Event<int> event;
    Listener a, b;
    event.Raise(0);
    event.Add(a, &Listener::Hear);
    event.Add(b, &Listener::Hear);
    event.Add(a, &Listener::Hear);
    event.Add(Count);
    // a was added twice and loses one of its two entries, so it still hears number 1 once.
    event.Remove(a, &Listener::Hear);
    calls = 0;
    event.Raise(1);
    EXPECT_THAT(a.heard, ElementsAre("number 1"));
    EXPECT_THAT(b.heard, ElementsAre("number 1"));
    event.Remove(a, &Listener::Hear);
    // Nothing of a is left by now: removing what is not there does no harm.
    event.Remove(a, &Listener::Hear);
    event.Raise(2);
    EXPECT_EQ(a.heard.size(), 1u);
    EXPECT_EQ(calls, 2);
    event.Remove(b, &Listener::Hear);
    event.Remove(Count);
    EXPECT_FALSE(event.HasHandlers());
}

TEST(Event, SkipsThoseWhoAreGoneAlsoInTheRaiseThatRuns)
{
    Event<int> event;
    Listener first, third;
    auto second = std::make_unique<Listener>();
    event.Add(first, &Listener::Hear);
    event.Add(*second, &Listener::Hear);
    event.Add(third, &Listener::Hear);
    // The second listener dies while the raise is under way and before its turn. The raise must
    // notice this itself, for its list was fixed when it began.
    first.then = [&] { second.reset(); };
    event.Raise(1);
    event.Raise(2);
    EXPECT_THAT(first.heard, ElementsAre("number 1", "number 2"));
    EXPECT_THAT(third.heard, ElementsAre("number 1", "number 2"));
}

TEST(Event, WorksOnTheListAsItWasWhenTheRaiseBegan)
{
    Event<int> event;
    Listener early, late;
    early.then = [&] {
        event.Add(late, &Listener::Hear);
        // Without this the second raise would add late once more.
        early.then = nullptr;
    };
    event.Add(early, &Listener::Hear);
    event.Raise(1);
    EXPECT_TRUE(late.heard.empty());
    event.Raise(2);
    EXPECT_THAT(late.heard, ElementsAre("number 2"));
}

TEST(Event, HearsUntilTheSubscriptionOrItsOwnerGoes)
{
    Event<int> event;
    Listener owner;
    int sum = 0;
    const auto held = std::make_shared<int>(10);
    Subscription own;
    // own is captured by reference because the function exists before Add has returned the
    // subscription it is to end.
    own = event.Add(owner, [&, held](int number) {
        sum += number * *held;
        own.End(); // with everything that the function holds, but not while it runs
        sum += number * *held;
    });
    Subscription other = event.Add(owner, [&](int number) { sum += number; });
    event.Raise(1);
    event.Raise(1);
    // The first handler runs once and adds 10 twice, before and after its own end. The second adds
    // 1 in each of two raises: 20 + 2 = 22.
    EXPECT_EQ(sum, 22);
    // Just the local pointer is left, so the ended function has been destroyed together with its
    // copy.
    EXPECT_EQ(held.use_count(), 1);
    owner.LetGo();
    event.Raise(1);
    EXPECT_EQ(sum, 22);
    {
        Event<int> shortLived;
        Listener longLived;
        other = shortLived.Add(longLived, [](int) {});
    }
    // The subscription has outlived both its event and its owner, and ending it must still be
    // harmless.
    other.End();
}

TEST(Event, LosesNobodyWhenThreadsSubscribeAtOnce)
{
    Event<int> event;
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; ++i)
        threads.emplace_back([&] {
            for (int k = 0; k < 250; ++k) {
                event.Add(Count);
                event.Add(Count);
                // This may take out an entry that another thread added, but they are all equal.
                // Each round leaves one more: 4 * 250 = 1000.
                event.Remove(Count);
            }
        });
    for (std::thread& thread : threads) thread.join();
    calls = 0;
    event.Raise(0);
    EXPECT_EQ(calls, 1000);
}

TEST(Event, KeepsAHandlerWhileAnyThreadIsInIt)
{
    Event<int> event;
    const Listener owner;
    std::atomic<int> wrong = 0, calls = 0;
    std::atomic<bool> isOver = false;
    std::vector<std::thread> threads;
    for (int i = 0; i < 2; ++i)
        threads.emplace_back([&] {
            while (!isOver) event.Raise(7);
        });
    // Each pass ends its subscription while two threads may be inside the handler. If the function
    // were freed too early, its three sevens could be overwritten and would no longer be counted
    // as 3. The loop goes by calls and not by passes, so that the handler has really run.
    while (calls < 20000) {
        const Subscription heard = event.Add(owner, [&wrong, &calls, held = std::vector(3, 7)](int number) {
            ++calls;
            if (std::count(held.begin(), held.end(), number) != 3) ++wrong;
        });
    }
    isOver = true;
    for (std::thread& thread : threads) thread.join();
    EXPECT_EQ(wrong, 0);
}

} // namespace
