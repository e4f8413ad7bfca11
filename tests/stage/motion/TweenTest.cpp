/*
 * Checks tweens, sequences and routines by running the stage for set times and comparing places
 * and the order of callbacks. The tests make tweens on the ball, let Run move the clock, and
 * collect in said what Then, Call and waiting coroutines report. Most expected places follow from
 * linear easing, so a share of the time is the same share of the way.
 */
#include "stage/core/Frame.h"
#include "stage/core/Kind.h"
#include "stage/core/Waits.h"
#include "stage/motion/Sequence.h"
#include "tests/support/StageTest.h"

namespace {

using testing::ElementsAre;

class TweenTest : public StageTest {
protected:
    TweenTest() : ball(Object::Make("ball")) {}
    // The speed belongs to the whole program, so a test that slows or stops the time must not
    // leave it so for the next one.
    ~TweenTest() override { Frame::SetSpeed(1); }

    Object& ball;
    std::vector<std::string> said;

    std::function<void()> Say(std::string what)
    {
        // The text is copied into the callback, but said is reached through the fixture, which
        // must outlive the tween.
        return [this, what] { said.push_back(what); };
    }
};

TEST_F(TweenTest, EndsInTheSamePlaceAtEveryFrameRate)
{
    for (const int rate : {30, 60, 144}) {
        ball.SetPosition({1, 1});
        ball.SetAngle(0);
        ball.SetScale(1);
        MoveBy(ball, {2, 3}, 0.7f, Ease::OutBounce);
        // The sequence plays on though this temporary is gone after the statement. Join starts the
        // turn together with the second scaling, so all is over after 0.25 + 0.3 = 0.55 seconds,
        // and the move after 0.7.
        Sequence(ball)
            .Append(ScaleTo(ball, 3, 0.25f))
            .Append(ScaleTo(ball, 2, 0.3f))
            .Join(TurnBy(ball, 90, 0.2f, Ease::OutElastic));
        Run(0.8, rate);
        // The comparison is exact: the last frame must set the end value itself, not a sum of
        // small steps.
        EXPECT_EQ(ball.position, Vec2(3, 4));
        EXPECT_EQ(ball.scale, Vec2(2, 2));
        EXPECT_EQ(ball.angle, 90);
        EXPECT_FALSE(IsMoving(ball));
    }
}

TEST_F(TweenTest, ReadsItsStartWhenTheDelayIsOver)
{
    const Tween tween = MoveTo(ball, {10, 0}, 1, Ease::Linear).After(0.5f);
    Run(0.25, 1);
    // The delay still runs, so this becomes the start. A quarter of a second after the delay the
    // ball is at 2 + 0.25 * 8 = 4.
    ball.SetPosition({2, 0});
    Run(0.25, 1);
    EXPECT_EQ(ball.position.x, 2);
    Run(0.25, 1);
    EXPECT_NEAR(ball.position.x, 4, 1e-4);
    EXPECT_TRUE(tween.IsRunning());
}

TEST_F(TweenTest, ShowsItsStartInTheFrameThatMakesIt)
{
    // Posting makes the tweens inside a frame of the loop. That frame must still show the move at
    // 0 and not count its own length, so the move reaches 0.25 only in the second Run. A scaling
    // that takes no time arrives without asking its curve; the exception would otherwise end up in
    // the journal.
    Loop::Current().Post([&] {
        MoveTo(ball, {1, 0}, 1, Ease::Linear);
        ScaleTo(ball, 5, 0, [](float) -> float { throw std::logic_error("a curve has nothing to say about no time"); });
    });
    Run(0.25, 4);
    EXPECT_EQ(ball.position.x, 0);
    EXPECT_EQ(ball.scale.x, 5);
    Run(0.25, 4);
    EXPECT_EQ(ball.position.x, 0.25f);
    EXPECT_TRUE(journal.entries.empty());
}

// The tween is taken by value because the coroutine goes on after the caller's argument is gone;
// said is only referred to and must live longer. Callers drop the returned Task, and the waiting
// continues all the same.
Task<> Follow(std::vector<std::string>& said, Tween tween)
{
    try {
        co_await tween;
        said.push_back("arrived");
    } catch (const Cancelled&) {
        said.push_back("cancelled");
    }
}

TEST_F(TweenTest, CanBeStoppedAndFinished)
{
    Tween stopped = MoveTo(ball, {4, 0}, 1, Ease::Linear).Then(Say("never"));
    Follow(said, stopped);
    Run(0.5, 4);
    // Stop leaves the ball where it is, at 0.5 * 4 = 2, and skips Then. The waiting coroutine gets
    // Cancelled in a later frame, not within this call.
    stopped.Stop();
    EXPECT_TRUE(said.empty()) << "who waits hears it from the loop";
    Run(1);
    EXPECT_EQ(ball.position.x, 2);
    EXPECT_THAT(said, ElementsAre("cancelled"));

    said.clear();
    Follow(said, MoveTo(ball, {4, 0}, 1).Then(Say("then")));
    // Finishing, unlike stopping, jumps to the end and reports at once, Then before the waiting
    // coroutine, without any frame between.
    FinishTweens(ball);
    EXPECT_EQ(ball.position.x, 4);
    EXPECT_THAT(said, ElementsAre("then", "arrived"));

    // From 4 it goes to 5, back to 4, and after 2.75 seconds stands at 4.75. Having no end to jump
    // to, it stays there when finished, and Then is not called.
    Tween endless = MoveBy(ball, {1, 0}, 1, Ease::Linear).Loop(Repeat::BackAndForth).Then(Say("never"));
    Run(2.75, 4);
    EXPECT_NEAR(ball.position.x, 4.75, 1e-4);
    endless.Finish();
    EXPECT_FALSE(IsMoving(ball));
    EXPECT_NEAR(ball.position.x, 4.75, 1e-4);
    EXPECT_EQ(said.size(), 2u);
}

TEST_F(TweenTest, EndsSilentlyWithItsTargetButNotWhenThatSleeps)
{
    Object& other = Object::Make("other");
    MoveTo(ball, {1, 0}, 1).Then(Say("ball"));
    Follow(said, MoveTo(other, {1, 0}, 1).Then(Say("other")));
    After(other, 0.1f, Say("late"));
    ball.SetActive(false);
    // Destroying the target cancels its tween and its After, so neither "other" nor "late" is
    // said, but whoever waits is told. The ball only sleeps and still arrives.
    other.Destroy();
    Run(1.1);
    EXPECT_THAT(said, ElementsAre("cancelled", "ball"));
    EXPECT_EQ(ball.position.x, 1);
}

TEST_F(TweenTest, GoesByTheTimeOfTheStage)
{
    // At half speed, 0.5 seconds of the stage take 1 real second, so nothing is said after 0.9. In
    // that second the move gets half way, while the unscaled scaling is complete.
    Frame::SetSpeed(0.5f);
    MoveTo(ball, {1, 0}, 1, Ease::Linear);
    After(ball, 0.5f, Say("after"));
    // The lambda captures nothing and gets all it needs as arguments, because the closure is gone
    // after this statement while the coroutine still waits.
    [](Object&, std::vector<std::string>& said) -> Task<> {
        co_await Delay(0.5f);
        said.push_back("delay");
    }(ball, said);
    ScaleTo(ball, 2, 1, Ease::Linear).Unscaled();
    Run(0.9);
    EXPECT_TRUE(said.empty());
    Run(0.1);
    EXPECT_THAT(said, ElementsAre("after", "delay"));
    EXPECT_NEAR(ball.position.x, 0.5, 1e-4);
    EXPECT_EQ(ball.scale.x, 2);
    // A negative speed holds the time still and does not play the move backwards.
    Frame::SetSpeed(-1);
    Run(10);
    EXPECT_NEAR(ball.position.x, 0.5, 1e-4);
}

TEST_F(TweenTest, PlaysSequencesInOrderHoweverLongAFrameIs)
{
    for (const int rate : {1, 100}) {
        said.clear();
        ball.SetPosition({});
        Object& other = Object::Make("other");
        Tween lost = MoveTo(other, {1, 0}, 0.1f).Then(Say("lost"));
        // The first move takes 0 to 0.1, then comes the call; the second move waits until 0.2 and
        // ends at 0.3. After the pause the inner sequence runs from 0.35 to 0.4. Insert counts
        // from the start of the whole, so "inserted" comes first, at 0.05.
        Sequence sequence(ball);
        sequence.Append(MoveTo(ball, {1, 0}, 0.1f).Then(Say("one")))
            .Call(Say("call"))
            .Append(MoveBy(ball, {1, 0}, 0.1f).After(0.1f).Then(Say("two")))
            .Join(lost)
            .Pause(0.05f)
            .Append(Sequence(ball).Call(Say("inner")).Append(MoveBy(ball, {0, 1}, 0.05f)))
            .Insert(0.05f, After(ball, 0, Say("inserted")))
            .Then(Say("end"));
        Run(0.01, 100);
        // Once joined, a tween waits for its turn at 0.1, so the other object has not moved yet.
        // Stopping it takes only this part out, and the sequence plays on.
        lost.Stop();
        Run(0.29, rate);
        EXPECT_TRUE(sequence.IsRunning());
        Run(0.2, rate);
        EXPECT_THAT(said, ElementsAre("inserted", "one", "call", "two", "inner", "end")) << rate;
        EXPECT_EQ(ball.position, Vec2(2, 1));
        EXPECT_EQ(other.position, Vec2());
    }
}

TEST_F(TweenTest, RepeatsSequences)
{
    Sequence again(ball);
    again.Append(MoveTo(ball, {1, 0}, 0.1f, Ease::Linear)).Call(Say("tick")).Append(MoveTo(ball, {1, 1}, 0.1f, Ease::Linear));
    again.Loop(Repeat::Restart, 3).Then(Say("end"));
    // A round takes 0.2, so this is 0.05 into the second. Each round starts from the first start:
    // a move from the last place (1, 1) would keep x at 1 instead of 0.5.
    Run(0.25);
    EXPECT_NEAR(ball.position.x, 0.5, 1e-3);
    EXPECT_NEAR(ball.position.y, 0, 1e-3);
    Run(0.4);
    EXPECT_THAT(said, ElementsAre("tick", "tick", "tick", "end"));

    Object& other = Object::Make("other");
    Sequence back(other);
    back.Append(MoveTo(other, {1, 0}, 0.1f, Ease::Linear)).Append(MoveTo(other, {1, 1}, 0.1f, Ease::Linear));
    back.Loop(Repeat::BackAndForth);
    // The way back runs from 0.2 to 0.4, so at 0.35 the first move is half undone. At 0.55 the
    // third pass is half way through its second move.
    Run(0.35);
    EXPECT_NEAR(other.position.x, 0.5, 1e-3);
    EXPECT_NEAR(other.position.y, 0, 1e-3);
    Run(0.2);
    EXPECT_NEAR(other.position.x, 1, 1e-3);
    EXPECT_NEAR(other.position.y, 0.5, 1e-3);
    back.Stop();
    EXPECT_FALSE(IsMoving(other));
}

TEST_F(TweenTest, TakesPathsAtAnEvenPace)
{
    // The stretches are 1 and 9 long, yet half of the time must give half of the length, 5, and
    // not the middle point.
    MoveAlong(ball, Path::Through({{1, 0}, {10, 0}}), 1, Ease::Linear, true);
    Run(0.5, 10);
    EXPECT_NEAR(ball.position.x, 5, 0.01);
    Run(0.5, 10);
    EXPECT_EQ(ball.position, Vec2(10, 0));
    EXPECT_NEAR(ball.angle, 0, 0.01);

    // A quarter of a circle around (0, 0), very nearly.
    constexpr float HANDLE = 0.5522847f;
    ball.SetPosition({1, 0});
    MoveAlong(ball, Path::Bezier({{0, 1}, {1, HANDLE}, {HANDLE, 1}}), 1, Ease::Linear, true);
    Run(1.0 / 3, 10);
    // A third of the quarter circle is 30 degrees; the direction of travel stands at a right angle
    // to that, at 120.
    EXPECT_NEAR(ball.position.Angle(), 30, 0.2);
    EXPECT_NEAR(ball.angle, 120, 1);
}

/// Pops up, rises, and is gone.
class Puff : public Kind<Puff> {
public:
    std::vector<std::string>* said = nullptr;

    Routine Play()
    {
        // The token calls its function when it is destroyed, so "end" is said whether the routine
        // runs through or is cut off. The pointer is copied into it, as the Puff itself may be
        // gone by then.
        const Token end([said = said] { said->push_back("end"); });
        co_await ScaleTo(object, 1, 0.3f, Ease::OutBack);
        said->push_back("up");
        // Together waits for the longer of the two, so "gone" comes 0.6 seconds after the start.
        co_await Together(MoveBy(object, {0, 0.3f}, 0.3f), ScaleTo(object, 2, 0.1f));
        said->push_back("gone");
        object.Destroy();
    }
};

TEST_F(TweenTest, CarriesRoutines)
{
    const Ref<Puff> whole = Object::Make("whole").Add<Puff>(), cut = Object::Make("cut").Add<Puff>();
    whole->said = cut->said = &said;
    whole->Play();
    Run(0.7);
    EXPECT_FALSE(whole);
    EXPECT_THAT(said, ElementsAre("up", "gone", "end"));
    said.clear();
    cut->Play();
    Run(0.4);
    // At 0.4 the routine is in its second part. Putting the object to sleep ends a routine, though
    // not a plain tween: "gone" is never said, but the token is still released.
    cut->object.SetActive(false);
    Run(0.4);
    EXPECT_THAT(said, ElementsAre("up", "end"));
    EXPECT_TRUE(journal.entries.empty());
}

} // namespace
