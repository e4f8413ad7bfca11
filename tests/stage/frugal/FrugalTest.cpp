/*
 * Replaces the global new and delete to count allocations, and checks that scenes which have
 * settled make none. Each test builds its scene, lets it run for a while so that first-time
 * allocations are over, notes the counter and runs on. The counter covers the whole program, so an
 * allocation anywhere between the two readings fails the test.
 */
#include "stage/canvas/controls/Pointing.h"
#include "stage/canvas/controls/Scroller.h"
#include "stage/canvas/layout/Row.h"
#include "stage/core/Waits.h"
#include "stage/input/Input.h"
#include "stage/input/Puppet.h"
#include "stage/motion/Tween.h"
#include "stage/sound/Sound.h"
#include "stage/sound/Voice.h"
#include "tests/support/StageTest.h"

#include <atomic>
#include <cstdlib>
#include <new>

// Every allocation of this program is counted. Not inlined, or the compiler sees memory of malloc given to delete.
static std::atomic<size_t> allocations = 0;

[[gnu::noinline]] void* operator new(size_t size)
{
    ++allocations;
    if (void* const memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void* operator new(size_t size, const std::nothrow_t&) noexcept
{
    ++allocations;
    return std::malloc(size);
}
// Both forms of delete use free, since both forms of new above take their memory from malloc.
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace {

class FrugalTest : public StageTest {};

class Walker : public Kind<Walker> {
public:
    void Update() override { object.SetPosition(object.position + Vec2{0.1f, 0}); }
    Routine Wait()
    {
        // Never ends, so each walker keeps one waiting routine that is resumed frame after frame
        // during the count.
        for (;;) co_await NextFrame();
    }
};

TEST_F(FrugalTest, AllocatesNothingInAFrameInWhichNothingNewHappens)
{
    Object& street = Object::Make("street");
    for (int i = 0; i < 10; ++i) Object::Make("walker", &street).Add<Walker>().Wait();
    // The turn and the delayed call are given 100 seconds, far more than the 1.1 that run here, so
    // neither finishes while allocations are counted.
    TurnBy(street, 360, 100);
    After(street, 100, [] {});
    Run(0.1);
    const size_t before = allocations;
    Run(1);
    EXPECT_EQ(allocations, before);
}

TEST_F(FrugalTest, AllocatesNothingForAStillPage)
{
    Object& canvas = Object::Make("Canvas");
    canvas.Add<Canvas>();
    canvas.Add<Pointing>();
    Object& list = Object::Make("List", &canvas);
    list.Add<Box>().SetSize({300, 300});
    Object& content = Object::Make("Content", &list);
    list.Add<Scroller>().content = &content.Add<Box>();
    content.Add<Column>();
    for (int i = 0; i < 10; ++i) {
        Object& row = Object::Make("Row", &content);
        row.Add<Box>();
        row.Add<Label>().SetText("A row");
    }
    Input::pointer = {640, 360}; // over one of them
    Run(0.5);
    // Makes sure the pointer really rests on something, or the count would leave out the work of
    // pointing.
    EXPECT_NE(Pointing::Current()->Record(-1)->hit, nullptr);
    const size_t before = allocations;
    Run(1);
    EXPECT_EQ(allocations, before);
    // The pointer is static and would otherwise stay there for the tests that follow.
    Input::pointer = {};
}

TEST_F(FrugalTest, AllocatesNothingForBusyHandsAndKnownSounds)
{
    Input::Open(Options());
    Voice& voice = Object::Make("Voice").Add<Voice>();
    // 800 samples at 8000 a second last 0.1 seconds, about six frames. One is started each frame,
    // so several sound at once.
    const Sound& coin = Sound::Make("Coin", 8000, 1, std::vector<int16_t>(800));
    const auto play = [&] {
        for (int i = 0; i < 60; ++i) {
            Puppet::MovePointer({static_cast<float>(i), 0});
            Puppet::PressMouse(i % 2);
            // The finger comes down in one frame and lifts in the next, then two frames pass
            // without it, so touches begin and end all through the second.
            if (i % 4 == 0) Puppet::PutFinger(0, {0, 1});
            if (i % 4 == 1) Puppet::LiftFinger(0, {0, 1});
            voice.PlayOnce(coin);
            Run(1 / 60.0);
        }
    };
    // The first round may allocate whatever the devices and voices need. The second, with the same
    // input, must manage with that.
    play();
    const size_t before = allocations;
    play();
    EXPECT_EQ(allocations, before);
    Input::Close();
}

} // namespace
