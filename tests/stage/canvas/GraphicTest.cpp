/*
 * Checks what a canvas draws and who it finds under the pointer. The tests build images in boxes,
 * read single pixels back with ColorAt and ask Canvas::HitAt for the picture at a point, so that
 * looks and hits are held to the same geometry. The later tests change one property of a picture
 * and look again, or count the vertices written in a frame, to see that changes are noticed and
 * stillness costs nothing. Places count from the lower left corner.
 */
#include "stage/canvas/Clip.h"
#include "stage/canvas/Group.h"
#include "stage/canvas/Image.h"
#include "stage/draw/Texture.h"
#include "tests/stage/canvas/CanvasTest.h"

class GraphicTest : public CanvasTest {
protected:
    Image& AddImage(const Rect& frame, Color color, Object* parent = nullptr)
    {
        Image& image = AddBox(frame, parent, "Image").Add<Image>();
        image.SetTint(color);
        return image;
    }

    // Read as alpha, red, green, blue from the highest byte down; they must stay in step with the
    // Color constants below, which are what the images are tinted with.
    static constexpr uint32_t RED = 0xFFFF0000, GREEN = 0xFF00FF00, BLUE = 0xFF0000FF;
    static constexpr Color Red{1, 0, 0, 1}, Green{0, 1, 0, 1}, Blue{0, 0, 1, 1};
};

TEST_F(GraphicTest, TheTreeGivesTheOrderAndCanvasesTheirs)
{
    Image& back = AddImage({0, 0, 100, 100}, Red);
    Image& child = AddImage({50, 50, 100, 100}, Green, &back.object);
    Image& front = AddImage({0, 0, 60, 60}, Blue);
    EXPECT_EQ(canvas->Graphics(), (std::vector<Graphic*>{&back, &child, &front}));
    // Here the three overlap and front, the last in the order, wins. At 70 front has ended, so the
    // child lies on top of its parent.
    EXPECT_EQ(ColorAt(55, 55), BLUE);
    EXPECT_EQ(ColorAt(70, 70), GREEN);
    // Setting the parent anew moves back to the end of its siblings and takes its child along, so
    // both now cover front, which becomes the first with depth 0.
    back.object.SetParent(&canvas->object);
    EXPECT_EQ(ColorAt(55, 55), GREEN);
    EXPECT_EQ(front.Depth(), 0);
    child.object.SetActive(false);
    EXPECT_EQ(ColorAt(55, 55), RED);
    // A picture that is off has no place in the order, which Depth tells by -1.
    EXPECT_EQ(child.Depth(), -1);

    Canvas& over = Object::Make("Over").Add<Canvas>();
    // The order between canvases goes before the order in the tree: at -1 the second canvas lies
    // below the first, at 1 above it.
    over.SetOrder(-1);
    AddImage({0, 0, 100, 100}, Green, &over.object);
    EXPECT_EQ(ColorAt(55, 55), RED);
    over.SetOrder(1);
    EXPECT_EQ(ColorAt(55, 55), GREEN);
    EXPECT_EQ(Canvas::HitAt({55, 55}), over.Graphics()[0]);
}

TEST_F(GraphicTest, GroupsFadeAndHideFromThePointer)
{
    Object& above = AddBox({0, 0, 100, 100});
    Group& group = above.Add<Group>();
    Image& image = AddImage({0, 0, 100, 100}, Red, &above);
    group.SetAlpha(0.5f);
    // Half of 255 is 127.5, so either way of rounding passes.
    EXPECT_NEAR(ColorAt(5, 5) >> 24, 128, 1);
    EXPECT_EQ(Canvas::HitAt({5, 5}), &image);
    group.SetCatchesPointer(false);
    EXPECT_EQ(Canvas::HitAt({5, 5}), nullptr);
    // A group that is off neither fades nor blocks, though its alpha and its pointer setting are
    // kept.
    group.SetEnabled(false);
    EXPECT_EQ(ColorAt(5, 5), RED);
    EXPECT_EQ(Canvas::HitAt({5, 5}), &image);
    image.SetCatchesPointer(false);
    EXPECT_EQ(Canvas::HitAt({5, 5}), nullptr);
}

TEST_F(GraphicTest, ClipsCutEachOther)
{
    Object& outer = AddBox({10, 10, 50, 50});
    outer.Add<Clip>();
    // A child's frame counts from its parent's corner: the inner clip begins at 10 + 20 = 30, the
    // outer one ends at 10 + 50 = 60. Pixels 30 to 59 are left, and the points below stand on both
    // sides of these edges.
    Object& inner = AddBox({20, 20, 100, 100}, &outer);
    inner.Add<Clip>();
    Image& image = AddImage({-30, -30, 200, 200}, Red, &inner);
    for (const auto& [x, y, isSeen] : {std::tuple{29, 40, false}, {30, 30, true}, {59, 59, true}, {60, 40, false}}) {
        EXPECT_EQ(ColorAt(x, y), isSeen ? RED : 0u) << x << ", " << y;
        // Half a pixel more aims at the middle of the pixel whose color was read.
        EXPECT_EQ(Canvas::HitAt({x + 0.5f, y + 0.5f}), isSeen ? &image : nullptr) << x << ", " << y;
    }
    EXPECT_FALSE(image.IsClipped());
    // The clips no longer meet, so nothing of the image can be seen.
    inner.Get<Box>()->SetPosition({60, 0});
    EXPECT_TRUE(image.IsClipped());
}

TEST_F(GraphicTest, ImagesFillAPartAndLeaveAHole)
{
    Image& image = AddImage({100, 100, 100, 100}, Red);
    image.SetFill(ImageFill::Across);
    // A quarter of a width of 100 that begins at 100 ends at 125.
    image.SetAmount(0.25f);
    EXPECT_EQ(ColorAt(124, 150), RED);
    EXPECT_EQ(ColorAt(126, 150), 0u);

    image.SetFill(ImageFill::Radial); // clockwise from straight below
    for (const auto& [amount, seen] : {std::pair{0.2f, "1000"}, {0.45f, "1100"}, {0.7f, "1110"}, {1.0f, "1111"}}) {
        image.SetAmount(amount);
        const Pixels pixels = Look();
        std::string found;
        // Around the middle at 150, 150 the points lie at about 0.06, 0.31, 0.56 and 0.81 of the
        // turn, so each amount above reaches one point more.
        for (const auto& [x, y] : {std::pair{135, 110}, {110, 165}, {165, 190}, {190, 135}})
            found += pixels.At(x, Window::Height() - 1 - y) == RED ? '1' : '0';
        EXPECT_EQ(found, seen) << amount;
    }

    // In the window the hole spans 130 to 170. The point 133, 133 is inside its box but outside
    // its rounding, and 172 is just above it.
    Object& hole = AddBox({30, 30, 40, 40}, &image.object);
    image.hole = hole.Get<Box>();
    image.SetAmount(0.99f);
    EXPECT_EQ(ColorAt(150, 150), 0u);
    EXPECT_EQ(ColorAt(133, 133), RED) << "its corners are round";
    EXPECT_EQ(ColorAt(150, 172), RED);
    // The hole now reaches up to 180. Nothing is called on the image itself, so it has to notice
    // the change of the other box.
    hole.Get<Box>()->SetEdges({20, 20}, {80, 80});
    EXPECT_EQ(ColorAt(150, 172), 0u) << "the picture hears that its hole has grown";
}

TEST_F(GraphicTest, SpritesFillTheirBoxWithTheirWholeFrame)
{
    Pixels pixels(20, 10);
    std::fill(pixels.colors.begin(), pixels.colors.end(), 0xFFFFFFFF);
    const std::shared_ptr<Texture> texture = Texture::Make(pixels);
    Image& image = AddImage({100, 100, 80, 80}, Green);
    image.SetSprite(texture->Whole());
    // The texture is twice as wide as high, yet the square box is filled up to its corner.
    EXPECT_EQ(ColorAt(178, 178), GREEN);
    // The first color is the lower one. Both multiply the tint, so green runs from nearly nothing
    // at 102 to nearly full at 178.
    image.SetColors(BLACK, WHITE);
    EXPECT_LT(ColorAt(140, 102), 0xFF001400u);
    EXPECT_GT(ColorAt(140, 178), 0xFF00F000u);
    image.SetNativeSize();
    EXPECT_EQ(image.Local().Size(), (Vec2{20, 10}));
}

TEST_F(GraphicTest, WhatComesBackLooksLikeItself)
{
    Image& red = AddImage({0, 0, 10, 10}, Red);
    AddImage({20, 0, 10, 10}, Blue);
    Look();
    red.object.SetActive(false);
    EXPECT_EQ(ColorAt(5, 5), 0u); // the blue one's triangles now lie where its own did
    red.object.SetActive(true);
    EXPECT_EQ(ColorAt(5, 5), RED);
    EXPECT_EQ(ColorAt(25, 5), BLUE);
}

TEST_F(GraphicTest, AStillCanvasWritesNothing)
{
    Image& image = AddImage({0, 0, 10, 10}, Red);
    AddImage({0, 0, 10, 10}, Blue);
    Look();
    // Clears the counters, draws one frame and gives the vertices written in it. The Look before
    // has already written the first picture.
    const auto written = [&] {
        Graphics::work = {};
        Look();
        return Graphics::work.vertices;
    };
    EXPECT_EQ(written(), 0u);
    // Setting what is already set must not count as a change.
    image.SetTint(Red);
    image.object.Get<Box>()->SetPosition(image.object.Get<Box>()->position);
    EXPECT_EQ(written(), 0u);
    image.object.SetAngle(5);
    // Eight fits two images of four corners each: one has turned, and both are written again.
    EXPECT_EQ(written(), 8u);
}
