/*
 * Checks how tasks start, wait, fail and end, all on one thread with a clock that stands still. A
 * task runs as soon as it is called, up to its first unfinished co_await, and goes on from there
 * when its promise is set. Waits by the clock, workers' results, news of a stopped task and
 * forgotten completions come later, from the loop. Turn moves the clock and then runs the loop,
 * and said records in which order things happened.
 */
#include "base/Task.h"
#include "base/Clock.h"
#include "base/Completion.h"
#include "tests/support/JournalRecorder.h"

#include <thread>

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class TaskTest : public testing::Test {
protected:
    // Time passes in Turn alone, so no test depends on how fast the machine is.
    TaskTest() { Clock::Freeze(DateTime({2026, 1, 1, 12, 0, 0})); }

    void Turn(double seconds)
    {
        // The clock moves first, so that a wait which becomes due at the new time ends in this
        // same turn.
        Clock::Advance(TimeSpan::FromSeconds(seconds));
        Loop::Current().Run();
    }

    std::vector<std::string> said;
    JournalRecorder journal;
};

/// Somebody with tasks, who can go.
struct Person : Owner {
    std::vector<std::string>& said;
    explicit Person(std::vector<std::string>& said) : said(said) {}
    // Ends the tasks while said can still be reached: their tokens write to it through this. In
    // the destructor of Owner the members of Person would already be gone.
    ~Person() override { LetGo(); }
    using Owner::LetGo;
    using Owner::SwitchOff;

    Task<> Greet(std::string name, Task<> after)
    {
        // Speaks when the coroutine's frame is destroyed, whether the task ran to its end or was
        // stopped while it waited.
        const Token end([this, name] { said.push_back("bye " + name); });
        said.push_back("hello " + name);
        co_await after;
        said.push_back("how are you " + name);
    }
    // Has no end of its own: it stops when its owner is switched off or gone.
    Routine Walk()
    {
        const Token end([this] { said.push_back("rests"); });
        for (;;) co_await Wait(TimeSpan::FromSeconds(1));
    }
    Task<> Leave(Task<> after)
    {
        // Lets go of the very task that is running. It still runs to its next co_await and ends
        // there, so "gone" is said and "back" is not.
        LetGo();
        said.push_back("gone");
        co_await after;
        said.push_back("back");
    }
};

Task<int> Sum(Task<int> a, Task<int> b) { co_return co_await a + co_await b; }

// Notes how the wait for another task came out. A stop of that task arrives as an exception with
// its own text, but if Listen itself is stopped, it says nothing. It has no owner, so said must
// outlive it.
Task<> Listen(std::vector<std::string>& said, std::string name, Task<> to)
{
    try {
        co_await to;
        said.push_back(name);
    } catch (const std::exception& exception) {
        said.push_back(name + ": " + exception.what());
    }
}

// Fails when after is done and not before, which lets a test first arrange who waits for it.
Task<> Fall(Task<> after)
{
    co_await after;
    throw std::runtime_error("fell");
}

TEST_F(TaskTest, RunsAtOnceAndGoesOnWithTheResult)
{
    const Promise<int> a, b;
    const Task<int> sum = Sum(a.GetTask(), b.GetTask());
    const Task<int> twice = Sum(sum, sum);
    b.Set(2);
    EXPECT_FALSE(sum.IsDone());
    a.Set(1);
    // A promise takes its first value only: sum is 1 + 2 = 3 and twice is 6. With 100 it would be
    // 204.
    a.Set(100);
    EXPECT_TRUE(sum.IsDone());
    EXPECT_TRUE(twice.IsDone());
    int result = 0;
    // The lambda captures nothing and gets all it needs as parameters. These are kept in the
    // coroutine's frame, while captures would die with the lambda at the end of the statement.
    [](Task<int> task, int& result) -> Task<> { result = co_await task; }(twice, result);
    EXPECT_EQ(result, 6);
}

TEST_F(TaskTest, TellsThoseWhoWaitInTheirOrder)
{
    const Promise<> start;
    Task<> first = Listen(said, "first", start.GetTask());
    // Dropping the returned task does not stop it.
    Listen(said, "second", start.GetTask());
    Listen(said, "third", start.GetTask());
    first.Stop();
    start.Set();
    EXPECT_THAT(said, ElementsAre("second", "third"));
}

TEST_F(TaskTest, EndsWithItsOwnerAtTheLineWhereItWaits)
{
    const Promise<> never;
    {
        Person person(said);
        const Task<> greeting = person.Greet("Ann", never.GetTask());
        Listen(said, "heard", greeting);
        // Greet ends at its co_await: its token says bye, and the line after the wait is never
        // reached.
        person.LetGo();
        EXPECT_TRUE(greeting.IsDone());
        EXPECT_THAT(said, ElementsAre("hello Ann", "bye Ann")) << "who waits hears it from the loop, not from here";
    }
    Turn(0);
    EXPECT_THAT(said, ElementsAre("hello Ann", "bye Ann", "heard: The task was stopped"));
    // The promise outlives the task that waited for it, and setting it now must wake nobody.
    never.Set();
    EXPECT_EQ(said.size(), 3u);
}

TEST_F(TaskTest, RunsToItsNextWaitWhenItEndsItsOwner)
{
    const Promise<> never;
    Person person(said);
    EXPECT_TRUE(person.Leave(never.GetTask()).IsDone());
    EXPECT_TRUE(person.Greet("Bo", never.GetTask()).IsDone()) << "a gone owner's task has no time to wait";
    EXPECT_THAT(said, ElementsAre("gone", "hello Bo", "bye Bo"));
}

TEST_F(TaskTest, EndsARoutineWhenItsOwnerIsSwitchedOff)
{
    const Promise<> later;
    Person person(said);
    const Routine walk = person.Walk();
    const Task<> greeting = person.Greet("Cy", later.GetTask());
    Turn(1);
    Turn(1);
    EXPECT_FALSE(walk.IsDone());
    // This ends routines but not tasks: Walk rests at once, while Greet waits on and finishes when
    // later is set.
    person.SwitchOff();
    EXPECT_TRUE(walk.IsDone());
    EXPECT_FALSE(greeting.IsDone());
    later.Set();
    EXPECT_THAT(said, ElementsAre("hello Cy", "rests", "how are you Cy", "bye Cy"));
}

TEST_F(TaskTest, GivesFailuresToWhoeverWaits)
{
    const Promise<> start;
    std::string place;
    const Subscription hears = Journal::OnEntry.Add(journal, [&place](const Journal::Entry& entry) { place = entry.stack; });
    {
        const Task<> fall = Fall(start.GetTask());
        Task<> forgotten = Fall(start.GetTask());
        start.Set();
        // The last handle to a failed task goes, and nobody has waited for it: now the failure is
        // written to the journal.
        forgotten = {};
        EXPECT_THAT(journal.entries, ElementsAre(HasSubstr("Error: A task failed and nobody waited for it: fell")));
        EXPECT_THAT(place, HasSubstr("test-base+0x")) << "a developer finds the line that threw";
        // A failure can be fetched after the fact and more than once. As it has been heard, fall
        // leaves no entry when it goes, and the journal keeps its single one.
        Listen(said, "late", fall);
        Listen(said, "later", fall);
    }
    EXPECT_THAT(said, ElementsAre("late: fell", "later: fell"));
    EXPECT_EQ(journal.entries.size(), 1u);
}

TEST_F(TaskTest, AFailureAfterWhoeverWaitedWasStoppedIsNoError)
{
    const auto wait = [](Promise<int> promise) -> Task<> { co_await promise.GetTask(); };
    {
        const Promise<int> promise;
        // The task had begun to wait before it was stopped. That is enough for the later failure
        // not to count as one that nobody waited for.
        wait(promise).Stop();
        promise.Fail(std::make_exception_ptr(std::runtime_error("fell")));
    }
    EXPECT_THAT(journal.entries, testing::IsEmpty());
}

TEST_F(TaskTest, StopsWhenItsPromiseIsForgotten)
{
    {
        const Promise<> forgotten;
        // The promise goes at the brace below without having been set. This stops whoever waits,
        // but they hear of it in the next turn.
        Listen(said, "heard", forgotten.GetTask());
    }
    EXPECT_TRUE(said.empty());
    Turn(0);
    EXPECT_THAT(said, ElementsAre("heard: The task was stopped"));
}

TEST_F(TaskTest, WaitsByTheClock)
{
    Listen(said, "two", Wait(TimeSpan::FromSeconds(2)));
    Listen(said, "one", Wait(TimeSpan::FromSeconds(1)));
    // Together is done when the later of the two is, after two seconds.
    Listen(said, "both", Together(Wait(TimeSpan::FromSeconds(2)), Wait(TimeSpan::FromSeconds(1))));
    Turn(0.5);
    EXPECT_TRUE(said.empty());
    Turn(0.5);
    EXPECT_THAT(said, ElementsAre("one"));
    // Passes the end of both remaining waits in one step, and they still finish in their proper
    // order.
    Turn(10);
    EXPECT_THAT(said, ElementsAre("one", "two", "both"));
}

TEST_F(TaskTest, GivesTheWorkersResultsHereAndInTheOrderOfTheJobs)
{
    const std::thread::id here = std::this_thread::get_id();
    std::vector<int> results;
    for (int i = 0; i < 20; ++i) {
        [](int i, std::vector<int>& results, std::thread::id here) -> Task<> {
            const auto work = OnWorker([i] {
                // Earlier jobs sleep longer, job 0 for 400 microseconds and job 19 for 20, so that
                // several workers would finish them out of order.
                std::this_thread::sleep_for(std::chrono::microseconds((20 - i) * 20));
                // A result that can be moved but not copied must get through as well.
                return std::make_unique<int>(i);
            });
            const auto number = co_await work;
            EXPECT_EQ(std::this_thread::get_id(), here);
            results.push_back(*number);
        }(i, results, here);
    }
    EXPECT_TRUE(results.empty());
    // This one turn has to bring all twenty results, even if some jobs are still running when it
    // begins.
    Turn(0);
    EXPECT_EQ(results.size(), 20u);
    EXPECT_TRUE(std::is_sorted(results.begin(), results.end()));

    Listen(said, "worker", OnWorker([] { throw std::runtime_error("tired"); }));
    Turn(0);
    EXPECT_THAT(said, ElementsAre("worker: tired"));
}

TEST_F(TaskTest, LetsTheLoopGoOnAfterAnException)
{
    Loop::Current().Post([&] {
        // What is posted during a run waits for the next one, so "next" is missing after the first
        // turn. The exception costs just the rest of its own function: "this" is still said.
        Loop::Current().Post([&] { said.push_back("next"); });
        throw std::runtime_error("stumbled");
    });
    Loop::Current().Post([&] { said.push_back("this"); });
    Turn(0);
    EXPECT_THAT(said, ElementsAre("this"));
    EXPECT_THAT(journal.entries, ElementsAre(HasSubstr("Exception: std::runtime_error: stumbled")));
    Turn(0);
    EXPECT_THAT(said, ElementsAre("this", "next"));
}

TEST_F(TaskTest, CompletesExactlyOnce)
{
    int count = 0;
    {
        const Completion called([&] { ++count; });
        // The copy shares its call with the original, so whichever is called first uses it up for
        // both.
        const std::function<void()> copy = called;
        copy();
        called();
    }
    Turn(0);
    EXPECT_EQ(count, 1);
    {
        // Never called, so the loop makes up for it in its next turn. The destructor itself calls
        // nothing.
        const Completion dropped([&] { ++count; });
    }
    EXPECT_EQ(count, 1);
    Turn(0);
    EXPECT_EQ(count, 2);
}

} // namespace
