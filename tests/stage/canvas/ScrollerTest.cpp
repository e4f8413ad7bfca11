/*
 * Drives a Scroller by hand: the tests feed it pointers, wheel turns and frames, and read back
 * where the list stands. The list's y runs from -600 at its start to 0 at its end, which
 * Scrolled() turns into 0 to 600, while Normalized() counts the other way, from 1 down to 0. A
 * pull of the list stands between DragStarted and DragEnded, and movement is measured from where
 * the pointer was at the start.
 */
#include "stage/canvas/controls/Scroller.h"
#include "stage/canvas/controls/PullToRefresh.h"
#include "tests/stage/canvas/CanvasTest.h"

/// A view of 200 x 400 units onto a list that is 1000 units high.
class ScrollerTest : public CanvasTest {
protected:
    ScrollerTest()
    {
        Object& view = AddBox({0, 0, 200, 400}, nullptr, "View");
        // 400 - 1000 = -600 puts the top edge of the list at the top edge of the view.
        content = AddBox({0, -600, 200, 1000}, &view, "Content").Get<Box>();
        content->SetPosition({0, -600});
        content->SetSize({200, 1000});
        scroller = &view.Add<Scroller>();
        scroller->content = content;
        Run();
    }
    /// How far the list has moved up.
    float Scrolled() const { return content->position.y + 600; }
    /// Moves a finger up by so many pixels in a time, from frame to frame.
    void Drag(float way, double seconds, int rate = 60)
    {
        Pointer pointer;
        scroller->DragStarted(pointer);
        // Rounded, because 0.3 s at 144 frames a second makes 43.2 frames; the 43 that are run
        // still cover the whole way, as the last step has i equal to frames.
        const int frames = static_cast<int>(std::lround(seconds * rate));
        Run(1.0 / rate, rate);
        for (int i = 1; i <= frames; ++i) {
            pointer.position.y = way * static_cast<float>(i) / static_cast<float>(frames);
            scroller->Dragged(pointer);
            Run(1.0 / rate, rate);
        }
        scroller->DragEnded(pointer);
    }

    Box* content;
    Scroller* scroller;
};

TEST_F(ScrollerTest, KnowsWhereItIs)
{
    EXPECT_EQ(scroller->Normalized(), (Vec2{0, 1}));
    // The list can move 1000 - 400 = 600 units, and 0.25 leaves a quarter of them below: 600 *
    // 0.75 = 450.
    scroller->SetNormalized(1, 0.25f);
    EXPECT_NEAR(Scrolled(), 450, 0.01f);
    scroller->SetNormalized(1, 0);
    EXPECT_NEAR(Scrolled(), 600, 0.01f);
    EXPECT_FLOAT_EQ(scroller->Normalized().y, 0);
    content->SetSize({200, 100}); // shorter than the view: it stays above, whatever anybody asks
    // A place that is not finite must not get into the position either. With 100 units in a view
    // of 400 the top edges meet at y = 300.
    for (const float place : {NAN, INFINITY, 0.0f, 0.5f}) {
        scroller->SetNormalized(1, place);
        Run(1);
        EXPECT_EQ(content->position.y, 300) << place;
        EXPECT_EQ(scroller->Normalized().y, 1);
    }
}

TEST_F(ScrollerTest, RunsOnAndComesBackAtAnyFrameRate)
{
    std::vector<float> ends[3];
    for (const int rate : {30, 60, 144}) {
        scroller->SetNormalized(1, 1);
        // 90 units in 0.3 s are 300 a second, the speed the list must keep when the finger lets
        // go.
        Drag(90, 0.3, rate);
        EXPECT_NEAR(Scrolled(), 90, 0.1f);
        EXPECT_NEAR(scroller->velocity.y, 300, 15) << rate;
        Run(0.2, rate);
        ends[0].push_back(Scrolled());
        Run(5, rate);
        ends[1].push_back(Scrolled());
        // The list runs on for another 150 units or so after the 90 it was dragged.
        EXPECT_NEAR(Scrolled(), 240, 10) << rate;

        scroller->SetNormalized(1, 0.02f); // it runs over the end and comes back
        scroller->velocity = {0, 1000};
        Run(0.1, rate);
        EXPECT_GT(Scrolled(), 605) << rate;
        EXPECT_LT(scroller->Normalized().y, 0);
        ends[2].push_back(Scrolled());
        Run(2, rate);
        EXPECT_EQ(Scrolled(), 600);
    }
    // Each row holds the places for 30, 60 and 144 frames a second in this order, and the first is
    // the measure for the others.
    for (const std::vector<float>& places : ends)
        for (const float place : places) EXPECT_NEAR(place, places[0], 6);
    EXPECT_NEAR(ends[2][0], ends[2][2], 0.5f);
}

TEST_F(ScrollerTest, HoldsBackWhoPullsTooFar)
{
    Pointer pointer;
    scroller->DragStarted(pointer);
    pointer.position.y = -100;
    scroller->Dragged(pointer);
    // Past the end the list follows less than half of the 100 units.
    EXPECT_NEAR(Scrolled(), -48.35f, 0.01f);
    EXPECT_GT(scroller->Normalized().y, 1);
    scroller->DragEnded(pointer);
    // No frame has run since the release, so the list had no time to spring back. The new drag
    // must start from the stretched place without holding it back a second time.
    scroller->DragStarted(pointer); // caught again before it moved
    scroller->Dragged(pointer);
    EXPECT_NEAR(Scrolled(), -48.35f, 0.01f);
    // Without elasticity the same pull stops at the end itself.
    scroller->elastic = false;
    scroller->Dragged(pointer);
    EXPECT_NEAR(Scrolled(), 0, 0.01f);
    scroller->DragEnded(pointer);
    pointer.wheel = {0, 1};
    scroller->WheelScrolled(pointer);
    EXPECT_EQ(Scrolled(), 0);
    // One notch moves 30 units, so two make 60; the notch upwards before had nowhere to go.
    pointer.wheel = {0, -2};
    scroller->WheelScrolled(pointer);
    EXPECT_EQ(Scrolled(), 60);
}

TEST_F(ScrollerTest, BarsShowAndMoveIt)
{
    Object& track = AddBox({190, 0, 10, 400}, nullptr, "Bar");
    Scrollbar& bar = track.Add<Scrollbar>();
    bar.handle = AddBox({}, &track, "Handle").Get<Box>();
    // The bar is put in while the scroller is off, so that it is there when the scroller is
    // enabled.
    scroller->SetEnabled(false);
    scroller->verticalBar = &bar;
    scroller->SetEnabled(true);
    int changes = 0;
    const Subscription heard = scroller->OnScrolled.Add(*canvas, [&](Vec2) { ++changes; });
    scroller->SetNormalized(1, 0.5f);
    Run();
    // A second frame without movement must not report another change.
    Run();
    EXPECT_EQ(changes, 1);
    // The handle takes 400 / 1000 of the track, 160 units, and half of the remaining 240 lies
    // below it.
    EXPECT_NEAR(bar.handle->World().y, 120, 0.01f);
    EXPECT_NEAR(bar.handle->World().height, 160, 0.01f);
    Pointer pointer;
    pointer.position = {195, 200};
    bar.Pressed(pointer);
    // 120 units down bring the handle from 120 to 0, which is the end of the list.
    pointer.position = {195, 80};
    bar.Dragged(pointer);
    EXPECT_NEAR(Scrolled(), 600, 0.01f);
    Run();
    scroller->verticalBar = nullptr;
    scroller->SetNormalized(1, 0.5f);
    Run();
    // One change each for the first SetNormalized, the pull at the bar and the SetNormalized after
    // the bar was taken away.
    EXPECT_EQ(changes, 3);
}

TEST_F(ScrollerTest, PullsToRefresh)
{
    PullToRefresh& refresh = scroller->object.Add<PullToRefresh>();
    refresh.distance = 40;
    refresh.room = 30;
    std::string heard;
    const Subscription subscriptions[] = {refresh.OnFarEnough.Add(*canvas, [&] { heard += "far "; }),
                                          refresh.OnCancelled.Add(*canvas, [&] { heard += "cancelled "; }),
                                          refresh.OnReleased.Add(*canvas, [&] { heard += "released "; })};
    Pointer pointer;
    const auto pull = [&](float down) {
        pointer.position.y = -down;
        scroller->Dragged(pointer);
        Run();
    };
    scroller->DragStarted(pointer);
    // 20 is too short for the distance of 40, 100 goes past it, 110 must not report it again, and
    // 30 takes it back before the release.
    for (const float down : {20.0f, 100.0f, 110.0f, 30.0f}) pull(down);
    scroller->DragEnded(pointer);
    Run(1);
    EXPECT_EQ(heard, "far cancelled ");
    EXPECT_NEAR(Scrolled(), 0, 0.01f);

    // The finger starts from zero again; otherwise the next pull would be measured from the 30
    // units where the last one ended.
    pointer = {};
    scroller->DragStarted(pointer);
    pull(200);
    scroller->DragEnded(pointer);
    Run(2);
    EXPECT_EQ(heard, "far cancelled far released ");
    // The list rests at the room of 30 that was set above until End() is called.
    EXPECT_NEAR(Scrolled(), -30, 0.01f) << "it stays open";
    EXPECT_TRUE(refresh.IsOpen());
    refresh.End();
    Run(2);
    EXPECT_NEAR(Scrolled(), 0, 0.01f);
}
