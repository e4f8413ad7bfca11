/*
 * Checks the small helpers under the views: a buffer of fixed size, the layout that a view puts
 * off until it is asked for, the measuring of boxes, texts and lines, and the report on obsolete
 * components. The tests share no state but what the stage fixture sets up; Row stands in for a
 * view and counts how often it is set up and laid out.
 */
#include "client/core/settings/Config.h"
#include "client/ui/kit/CircularBuffer.h"
#include "client/ui/kit/ObsoleteObjectTracker.h"
#include "client/ui/kit/UIViewBase.h"
#include "client/ui/kit/geometry/LayoutHelpers.h"
#include "client/ui/kit/geometry/RectExtensions.h"
#include "tests/support/LogRecorder.h"
#include "tests/support/StageTest.h"

using testing::ElementsAre;

TEST(CircularBuffer, HoldsNoMoreThanItWasMadeFor)
{
    CircularBuffer<char> buffer(3);
    for (const char c : {'a', 'b', 'c'}) buffer.Add(c);
    EXPECT_THROW(buffer.Add('x'), std::invalid_argument);
    // Taking out 'a' makes room for 'd', and indexes count from the oldest entry, so 'b' is now at
    // 0 and 'd' at 2. The refused 'x' has left no trace.
    buffer.RemoveFromStart(1);
    buffer.Add('d');
    EXPECT_EQ(std::string(buffer.begin(), buffer.end()), "bcd");
    EXPECT_EQ(buffer.First(), 'b');
    EXPECT_EQ(buffer.Last(), 'd');
    EXPECT_EQ(buffer[2], 'd');
    // Three are held, so four cannot be taken.
    EXPECT_THROW(buffer.RemoveFromStart(4), std::invalid_argument);
    buffer.FastClear();
    EXPECT_EQ(buffer.Count(), 0u);
}

class Row : public Kind<Row, UIViewBase> {
public:
    int inits = 0, layouts = 0;
    // Only raises the flag that RunLayout() looks at. However often it is raised, the next
    // RunLayout() lays out once and lowers it again.
    void SetLabel() { enqueueReLayout = true; }

protected:
    void InitInternal() override { ++inits; }
    void RunLayoutInternal() override { ++layouts; }
};

TEST_F(StageTest, AViewLaysItselfOutOnceForAllChanges)
{
    Row& row = Object::Make("Row").Add<Row>();
    row.Init();
    row.Init();
    EXPECT_EQ(row.inits, 1);
    row.RunLayout();
    EXPECT_EQ(row.layouts, 0) << "nothing has changed";
    row.SetLabel();
    row.SetLabel();
    row.RunLayout();
    row.RunLayout();
    EXPECT_EQ(row.layouts, 1);
    // true forces a layout although no change is waiting.
    row.RunLayout(true);
    EXPECT_EQ(row.layouts, 2);
}

TEST_F(StageTest, ATextEndsWithItsLastLine)
{
    Object& object = Object::Make("Text");
    Box& box = object.Add<Box>();
    box.SetPosition({10, -20});
    box.SetSize({200, 500});
    Label& label = object.Add<Label>();
    label.SetText("One line");
    // The box ends at its edges: -20 - 500 = -520 below and 10 + 200 = 210 to the right. The label
    // on the same object is measured by its text instead, so it ends far above and further left.
    EXPECT_EQ(LayoutHelperExtensions::GetBottomAnchoredY(box), -520);
    EXPECT_EQ(LayoutHelperExtensions::GetRightAnchoredX(box), 210);
    const float one = LayoutHelperExtensions::GetBottomAnchoredY(label);
    EXPECT_GT(one, -60);
    EXPECT_LT(LayoutHelperExtensions::GetRightAnchoredX(label), 200);
    label.SetText("This is by far too long for a single line of that width");
    EXPECT_LT(LayoutHelperExtensions::GetBottomAnchoredY(label), one - 10);
}

TEST_F(StageTest, BoxesAreMeasuredWithTheirOriginAndTheirEdges)
{
    Object& object = Object::Make("Holder");
    Box &holder = object.Add<Box>(), &right = Object::Make("Right", &object).Add<Box>();
    holder.SetSize({10, 10});
    holder.SetPosition({5, 0});
    right.SetSize({20, 20});
    right.SetPosition({30, 0});
    // The child's middle is at 5 + 30 = 35, so it reaches from 25 to 45. From the holder's origin
    // at 5 that is 40 wide with its middle at 25; from the holder's left edge at 0 it is 45 wide
    // with its middle at 22.5.
    EXPECT_EQ(UIUtils::GetActualRect(holder, false), (Rect{25, 0, 40, 20})) << "its middle, and from the origin on";
    EXPECT_EQ(UIUtils::GetActualRect(holder, true), (Rect{22.5f, 0, 45, 20}));

    const Rect rect{0, 0, 10, 10};
    EXPECT_TRUE(RectExtensions::Contains(rect, rect));
    EXPECT_FALSE(RectExtensions::Contains(rect, {1, 1, 10, 5}));
    EXPECT_EQ(GeometryUtils::ClosestPoint(rect, {-5, 4}), (Vec2{0, 4}));
    const struct {
        Vec2 end, point, nearest;
    } lines[] = {{{10, 0}, {4, 7}, {4, 0}}, {{10, 0}, {40, 7}, {10, 0}}, {{0, 0}, {4, 7}, {0, 0}}};
    for (const auto& [end, point, nearest] : lines) EXPECT_EQ(GeometryUtils::ClosestPointOnLine({}, end, point), nearest);
}

TEST_F(StageTest, WhatIsObsoleteIsReportedToThoseWhoWantIt)
{
    Config::defaults["trackObsoleteComponents"] = "1";
    LogRecorder log;
    ObsoleteObjectTracker::Track(Object::Make("Row", &Object::Make("List")).Add<Row>());
    EXPECT_THAT(log.lines, ElementsAre("Error: Obsolete component: Row  At path: [Scene: '']/List/Row\n"));
}
