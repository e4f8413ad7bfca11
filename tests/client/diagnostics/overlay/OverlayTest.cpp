/*
 * Checks the debug overlay from its grid of character cells up to the pixels on the screen. Draw
 * calls only collect quads and lines; a frame hands them over for drawing and leaves the lists
 * empty, so tests read them before the next Run. Above that, DebugDraw projects shapes of the
 * world through the camera into overlay lines and repeats those with a duration on each tick. The
 * text log keeps its entries by key or for a time.
 */
#include "client/diagnostics/overlay/DebugDraw.h"
#include "client/diagnostics/overlay/DebugLog.h"
#include "client/diagnostics/overlay/DebugOverlay.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Target.h"
#include "tests/support/OffscreenWindow.h"
#include "tests/support/StageTest.h"

namespace overlay_test {

class Overlay : public StageTest {
protected:
    Overlay()
    {
        OpenOffscreenWindow(1280, 720);
        Object::Make("Overlay").Add<DebugOverlay>().Init(1280, 720);
    }
    static DebugOverlay& Get() { return *DebugOverlay::Instance(); }
    // Columns and rows count in a sheet of letters 26 wide that begins with the space: 'A' is 33
    // places after it, so column 7 of row 1. Rectangles are quads too, so this makes sense only
    // while nothing but text has been drawn.
    static std::string Letters()
    {
        std::string letters;
        for (const auto& quad : Get().Quads()) letters += char(' ' + quad.place[2] + quad.place[3] * 26);
        return letters;
    }
};

constexpr Color RED{1, 0, 0};

TEST_F(Overlay, TheGridFollowsTheFirstSizeOfTheScreen)
{
    // A cell stays about 9.6 pixels wide on both screens: 1280 / 134 is 9.55 and 1080 / 112 is
    // 9.64. Even a screen of five pixels gets two columns, so the grid does not shrink to nothing.
    EXPECT_EQ(DebugOverlay::Width(), 134);
    EXPECT_EQ(DebugOverlay::Height(), 44);
    DebugOverlay::Resize(1080, 2340);
    EXPECT_EQ(DebugOverlay::Width(), 112);
    EXPECT_EQ(DebugOverlay::Height(), 146);
    DebugOverlay::Resize(5, 5);
    EXPECT_EQ(DebugOverlay::Width(), 2);
}

TEST_F(Overlay, TextsHaveColoursAndWhatNoLetterIs)
{
    DebugOverlay::SetOrigin(3, 4);
    DebugOverlay::DrawText(1, 2, "^F00Error {0}");
    EXPECT_EQ(Letters(), "Error {0}");
    const DebugOverlay::QuadInstanceData& second = Get().Quads()[1];
    // Places are kept in half cells. The second letter stands in column 3 + 1 + 1 = 5 and row 4 +
    // 2 = 6, which gives 10 and 12. The colour code takes up no column.
    EXPECT_EQ(std::tuple(second.place[0], second.place[1], second.color[0], second.color[1]), std::tuple(10, 12, 1, 0));
    DebugOverlay::Clear();
    // A colour code needs three digits, so "^12" stays as text. A letter that the sheet lacks
    // becomes one question mark, even if it takes two bytes as here, and so does a tab. Both calls
    // appear in the answer because texts add up until the list is cleared.
    DebugOverlay::DrawText(0, 0, "a^12");
    DebugOverlay::DrawText(0, 0, "ж{0}\t", "b");
    EXPECT_EQ(Letters(), "a^12?b?");
    DebugOverlay::DrawText(0, 0, "^f00x");
    EXPECT_FLOAT_EQ(Get().Quads().back().color[0], -17 / 255.0f);
}

TEST_F(Overlay, ItsListsGrowAndAreEmptyInEveryFrame)
{
    for (int i = 0; i < 128; ++i) DebugOverlay::DrawRect(0, 0, 1, 1, RED);
    EXPECT_EQ(Get().QuadRoom(), 128u);
    DebugOverlay::DrawRect(0, 0, 1, 1, RED);
    // The room doubles when the 129th quad does not fit.
    EXPECT_EQ(Get().QuadRoom(), 256u);
    Run();
    EXPECT_TRUE(Get().Quads().empty());
}

TEST_F(Overlay, GraphsBeginAtTheirStartAndFitTheirHeight)
{
    const float samples[] = {1, 2, 4};
    DebugOverlay::SetOrigin(10, 10);
    // The start wraps around the samples: 301 % 3 = 1, so the order is 2, 4, 1. With -1 the
    // largest sample, 4, sets the scale. The graph spans rows 11 to 19, so 2 lies at 19 - 2 / 4 *
    // 8 = 15 and 4 at 11, and the points are 6 / 3 = 2 columns apart.
    DebugOverlay::DrawGraph(1, 1, 6, 8, samples, 1 + 300, RED, -1);
    ASSERT_EQ(Get().Lines().size(), 4u); // two, and the axes
    const float* const first = Get().Lines()[0].ends;
    EXPECT_EQ(std::vector(first, first + 4), (std::vector<float>{11, 15, 13, 11}));
    DebugOverlay::Clear();
    // With nothing but zeros the largest sample is 0, and the line must lie on the bottom instead
    // of coming from a division by zero.
    const float zeros[] = {0, 0};
    DebugOverlay::DrawGraph(0, 0, 2, 5, zeros, 0, RED, -1);
    EXPECT_EQ(Get().Lines()[0].ends[1], 5);

    const DebugOverlay::Samples both[] = {samples, samples};
    const Color colors[] = {RED, WHITE};
    DebugOverlay::DrawHistogram(0, 0, 3, 16, both, 0, colors, 0);
    const auto bar = [](size_t i) { return std::pair(Get().Quads()[i].place[1] / 2, Get().Quads()[i].size[1] / 2); };
    // Quads come sample by sample with one for each group, so 4 and 5 belong to the third sample.
    // The tallest stack is 4 + 4 = 8 in 16 rows, so each part takes 8 rows, the first below the
    // second.
    EXPECT_EQ(bar(4), std::pair(8.0f, 8.0f)); // of the last sample: half the height, and the other half on it
    EXPECT_EQ(bar(5), std::pair(0.0f, 8.0f));

    DebugOverlay::Clear();
    // An empty group has no length to wrap the start by and no largest sample, yet it is accepted.
    // No groups at all, or fewer colours than groups, is an error of the caller.
    DebugOverlay::DrawHistogram(0, 0, 1, 1, DebugOverlay::Samples(), 0, RED, 0);
    DebugOverlay::DrawGraph(0, 0, 1, 1, DebugOverlay::Samples(), 0, RED, 0);
    EXPECT_EQ(Get().Lines().size() + Get().Quads().size(), 2u); // only the axes
    EXPECT_THROW(DebugOverlay::DrawGraph(0, 0, 1, 1, std::span<const DebugOverlay::Samples>(), 0, {}, 0), std::invalid_argument);
    EXPECT_THROW(DebugOverlay::DrawHistogram(0, 0, 1, 1, both, 0, std::span(colors, 1), 0), std::invalid_argument);
}

TEST_F(Overlay, ThePictureShowsCellsFromTheUpperLeft)
{
    // Half of 134 x 44 cells covers exactly 640 x 360 pixels, so (630, 350) is still red and (650,
    // 10) is not. The text begins at the pixel where the rectangle ends.
    DebugOverlay::DrawRect(0, 0, 67, 22, RED);
    DebugOverlay::DrawText(67, 22, WHITE, "|");
    DebugOverlay::DrawLine(100, 40, 134, 40, WHITE);
    Run();
    const std::unique_ptr<Target> target = Target::Make(1280, 720, false);
    target->Begin(BLACK);
    // Reset right before drawing, so that the count holds only what the overlay does: two draw
    // calls for the rectangle, the letter and the line together.
    Graphics::work = {};
    Stage::OnDrawn.Raise();
    EXPECT_EQ(Graphics::work.draws, 2u);
    const Pixels seen = target->End()->Read();
    EXPECT_EQ(seen.At(10, 10), 0xFFFF0000);
    EXPECT_EQ(seen.At(630, 350), 0xFFFF0000);
    EXPECT_EQ(seen.At(650, 10), 0xFF000000);
    // Looks at the blue byte, which is 0 in the red rectangle, so only white pixels count.
    const auto countBright = [&](int left, int top, int width, int height) {
        int count = 0;
        for (int i = 0; i < width * height; ++i) count += (seen.At(left + i % width, top + i / width) & 0xFF) > 128;
        return count;
    };
    EXPECT_NEAR(countBright(640, 360, 10, 17), 16, 8); // one stroke from top to bottom
    // Row 40 of 44 lies at 40 / 44 * 720, about 655, inside the strip of 650 to 660. At least one
    // bright pixel in each of the 200 columns means a line without gaps.
    EXPECT_GE(countBright(1000, 650, 200, 10), 200);

    // A frame without draw calls must replace the old picture and cost neither a draw nor an
    // upload.
    Run(); // nobody draws
    Graphics::work = {};
    Stage::OnDrawn.Raise();
    EXPECT_EQ(Graphics::work.draws + Graphics::work.bytes, 0u);
}

/// In the world, 72 pixels a unit.
class Shapes : public Overlay {
protected:
    Shapes() { Object::Make("Camera").Add<Camera>(); }
    /// What the lines of this frame cover, in units.
    static Rect Covered()
    {
        Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
        for (const auto& line : Get().Lines())
            for (int i = 0; i < 4; i += 2) {
                // Turns cells into pixels and those into units, and flips the height because rows
                // count downwards. Cell (67, 22) is pixel (640, 360), or 8.89 and 5 units, which
                // is the middle that is subtracted below, so it becomes the origin of the world.
                const Vec2 at{line.ends[i] / 134 * 1280 / 72, (1 - line.ends[i + 1] / 44) * 720 / 72};
                low = {std::min(low.x, at.x), std::min(low.y, at.y)};
                high = {std::max(high.x, at.x), std::max(high.y, at.y)};
            }
        const Vec2 middle = Vec2{1280, 720} / 144;
        return Rect::Between(low - middle, high - middle);
    }
    template<class F> static void ExpectCovered(F draw, Rect expected, size_t lines)
    {
        DebugOverlay::Clear();
        draw();
        const Rect covered = Covered();
        EXPECT_NEAR(covered.x, expected.x, 1e-2);
        EXPECT_NEAR(covered.y, expected.y, 1e-2);
        EXPECT_NEAR(covered.width, expected.width, 1e-2);
        EXPECT_NEAR(covered.height, expected.height, 1e-2);
        EXPECT_EQ(Get().Lines().size(), lines);
    }
};

TEST_F(Shapes, AreSeenAlongTheDepth)
{
    // The camera looks along z, so what extends in depth adds lines but no area: of the three
    // strokes of the point one shrinks to a dot. The bounds are given by centre and half size, so
    // 1 and 2 cover a width of 2 and a height of 4. A circle without a direction falls onto its
    // centre but keeps its 91 lines.
    ExpectCovered([] { DebugDraw::PointGizmo({1, 1, 5}, 2); }, {0, 0, 2, 2}, 3);
    ExpectCovered([] { DebugDraw::BoundsGizmo({{1, 0, 0}, {1, 2, 3}}); }, {0, -2, 2, 4}, 12);
    ExpectCovered([] { DebugDraw::CircleGizmo({0, 0, 0}, {0, 0, 1}, 2); }, {-2, -2, 4, 4}, 91);
    ExpectCovered([] { DebugDraw::CircleGizmo({0, 1, 0}, {0, 0, 0}, 2); }, {0, 1, 0, 0}, 91);
    ExpectCovered([] { DebugDraw::CylinderGizmo({-2, 0, 0}, {2, 0, 0}, 1); }, {-2, -1, 4, 2}, 3 * 91 + 4);
    ExpectCovered([] { DebugDraw::CapsuleGizmo({-2, 0, 0}, {2, 0, 0}, 1); }, {-2, -1, 4, 2}, 3 * 91 + 4 + 8 * 25);
    // A head of a quarter of its length, at 15 degrees
    const float half = std::tan(15 * 3.14159265f / 180);
    ExpectCovered([] { DebugDraw::ArrowGizmo({0, 0, 0}, {4, 0, 0}); }, {0, -half, 4, 2 * half}, 1 + 4 + 2 * 91);
    ExpectCovered([] { DebugDraw::ConeGizmo({0, 0, 0}, {0, 2, 0}, 1); }, {-1, 0, 2, 1}, 4 + 2 * 91);
}

TEST_F(Shapes, StayForTheirTime)
{
    const auto countDrawn = [this](double seconds) {
        Run(seconds, 10);
        // Run has emptied the lists, so the shapes still alive are put in once more before they
        // are counted. The time adds up over the calls: 0.1, 0.6 and 1.6 seconds. The cube lives
        // for one second; the bounds have no duration and are gone at the first count.
        DebugDraw::Tick();
        return Get().Lines().size();
    };
    DebugDraw::Cube({}, {1, 1, 1}, RED, 1);
    DebugDraw::Bounds({{}, {1, 1, 1}}, RED);
    EXPECT_EQ(countDrawn(0.1), 12u);
    EXPECT_EQ(countDrawn(0.5), 12u);
    EXPECT_EQ(countDrawn(1), 0u);
}

TEST_F(Overlay, TheTextLogKeepsPlacesAndForgets)
{
    DebugDraw::Log("one", "key");
    DebugDraw::Log("two", 10.0f);
    DebugDraw::Log("three");
    // A known key replaces the text where it stands, so the entry remains first and the number of
    // entries stays 3.
    DebugDraw::Log("new one", "key");
    const DebugLog& log = DebugDraw::TextLog();
    EXPECT_EQ(log.Items().Entry(0).second.text, "new one");
    EXPECT_EQ(log.Items().Size(), 3u);
    Run(11, 10);
    // Only the entry with a key outlives the eleven seconds. It goes when its text is set to an
    // empty one.
    EXPECT_EQ(log.Items().Size(), 1u);
    DebugDraw::Log("", "key");
    Run();
    EXPECT_TRUE(log.Items().IsEmpty());

    const auto label = [&] { return log.Items().Entry(0).second.text; };
    DebugDraw::FPS(true, true, true);
    EXPECT_EQ(label(), "<color=#00FF00>▲</color><color=#FF0000>0.0</color> / LOW: Infinity / AVG: 0.0");
    Run(0.5, 20);
    // The lowest rate starts at infinity, so the first measured one replaces it. The average of
    // 10.0 is halfway between the 0.0 at the start and the measured 20.0.
    EXPECT_THAT(label(), testing::HasSubstr("20.0</color> / LOW: <color=#FF0000>20.0</color> / AVG: 10.0"));
    DebugDraw::FPS(false);
    const std::string last = label();
    Run(1, 10);
    EXPECT_EQ(label(), last);
}

} // namespace overlay_test
