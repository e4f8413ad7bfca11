#include "stage/canvas/BoxTween.h"
#include "tests/stage/canvas/CanvasTest.h"

static void ExpectRect(const Rect& rect, const Rect& expected)
{
    constexpr float SAME = 1e-3f;
    EXPECT_NEAR(rect.x, expected.x, SAME);
    EXPECT_NEAR(rect.y, expected.y, SAME);
    EXPECT_NEAR(rect.width, expected.width, SAME);
    EXPECT_NEAR(rect.height, expected.height, SAME);
}

class BoxTest : public CanvasTest {};

TEST_F(BoxTest, AnchorsSpanIt)
{
    Object& parent = AddBox({0, 0, 400, 300});
    Box& box = Object::Make("Child", &parent).Add<Box>();
    box.SetAnchors({0, 0.5f}, {1, 0.5f});
    box.SetPosition({10, 20});
    box.SetSize({-40, 60});
    ExpectRect(box.World(), {30, 140, 360, 60});

    parent.Get<Box>()->SetEdges({100, 0}, {300, 100});
    ExpectRect(box.World(), {130, 40, 160, 60});
    EXPECT_EQ(box.Local().Center(), Vec2());

    box.SetLength(0, 50);
    ExpectRect(box.World(), {185, 40, 50, 60});
    box.SetAnchors({0, 0}, {1, 1});
    box.SetEdges({5, 6}, {-7, -8});
    ExpectRect(box.World(), {105, 6, 188, 86});
    EXPECT_EQ(box.LowerLeftEdge(), (Vec2{5, 6}));
    EXPECT_EQ(box.UpperRightEdge(), (Vec2{-7, -8}));
    box.SetWorldPosition({200, 50});
    ExpectRect(box.World(), {106, 7, 188, 86});
}

TEST_F(BoxTest, SizesAreTrueBelowWhatIsHiddenOrHasNoBox)
{
    Object& hidden = AddBox({10, 10, 100, 50});
    hidden.SetActive(false);
    Box& child = Object::Make("Child", &hidden).Add<Box>();
    child.anchorMin = {0, 0};
    child.anchorMax = {1, 1};
    child.size = {0, 0};
    hidden.Get<Box>()->SetEdges({20, 20}, {220, 120});
    EXPECT_EQ(child.Local().Size(), (Vec2{200, 100}));
    ExpectRect(child.World(), {20, 20, 200, 100});

    Object& plain = Object::Make("Plain");
    child.object.SetParent(&plain);
    child.SetSize({7, 8});
    EXPECT_EQ(child.Local().Size(), (Vec2{7, 8}));
    EXPECT_EQ(child.object.position, Vec2());
    child.object.SetParent(&canvas->object);
    ExpectRect(child.World(), {-3.5f, -4, 407, 308});
}

TEST_F(BoxTest, MovesBitByBit)
{
    Box& box = *AddBox({0, 0, 100, 50}).Get<Box>();
    MoveTo(box, {100, 0}, 1, Ease::Linear);
    SizeTo(box, {200, 50}, 1, Ease::Linear);
    Run();
    Run(0.5);
    ExpectRect(box.World(), {50, 0, 150, 50});
    StopTweens(box.object);
    EdgesTo(box, {10, 10}, {20, 20}, 0.5f);
    Run(1);
    ExpectRect(box.World(), {10, 10, 10, 10});
}

TEST_F(BoxTest, TheCanvasFollowsTheWindow)
{
    Box& corner = Object::Make("Corner", &canvas->object).Add<Box>();
    corner.SetAnchors({1, 1}, {1, 1});
    corner.SetPivot({1, 1});
    corner.SetSize({50, 20});
    canvas->SetScale(2);
    EXPECT_EQ(canvas->Size(), (Vec2{200, 150}));
    ExpectRect(corner.World(), {300, 260, 100, 40});
    Window::Resize(301, 200);
    ExpectRect(corner.World(), {201, 160, 100, 40});
    EXPECT_EQ(canvas->Snap({10.3f, 7.2f}), (Vec2{10.5f, 7}));
}
