/*
 * Packs generated pictures into one atlas and checks the result by going back from the page to the
 * pictures. MakePicture draws each shape from its number and writes that number into the colour,
 * so a pixel found on the page tells whose it is. IsInside then decides which pixels a sprite's
 * outline has to cover and which it must not show. The later tests compare pages for two orders of
 * input and send an atlas through files in the temporary folder.
 */
#include "stage/draw/PackAtlas.h"
#include "stage/draw/PackedPage.h"

#include <fstream>
#include <random>

namespace {

/// A filled shape in the colour of its number: some round, some thin and slanted, in frames that are larger than they are.
PictureToPack MakePicture(int number)
{
    // The number is the seed, so a second call with the same number draws the same picture again.
    std::mt19937 random(number);
    const auto upTo = [&](int limit) { return static_cast<int>(random() % limit); };
    PictureToPack picture{
        .name = "Picture " + std::to_string(number), .pixels = Pixels(40 + upTo(90), 40 + upTo(90)), .perUnit = 50};
    Pixels& pixels = picture.pixels;
    // Frames are at least 40 wide and high, so no limit given to upTo is zero. Width and height
    // run from 10 to one less than the frame's. A slant of 0 makes an ellipse, -1 or 1 a diagonal
    // band.
    const int width = 10 + upTo(pixels.width - 10), height = 10 + upTo(pixels.height - 10), slant = upTo(3) - 1;
    const int left = upTo(pixels.width - width + 1), top = upTo(pixels.height - height + 1);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            // Pixel centres are mapped to -1..1: with a width of 10, x = 0 gives u = -0.9.
            const float u = (x + 0.5f) / width * 2 - 1, v = (y + 0.5f) / height * 2 - 1;
            const bool inside = slant ? std::abs(u - slant * v) < 0.2f : u * u + v * v < 1;
            if (inside) pixels.At(left + x, top + y) = 0xFF000000 | number;
        }
    return picture;
}

bool IsInside(const std::vector<Vec2>& outline, Vec2 p, float margin)
{
    for (size_t i = 0; i < outline.size(); ++i) { // clockwise, with y upwards
        const Vec2 a = outline[i], side = outline[(i + 1) % outline.size()] - a;
        // The cross product divided by the side's length is the distance from that side, positive
        // within. Being far enough in from each side means being inside only if the outline is
        // convex.
        if ((side.y * (p.x - a.x) - side.x * (p.y - a.y)) / std::hypot(side.x, side.y) < margin) return false;
    }
    return true;
}

} // namespace

TEST(PackAtlasTest, EveryPictureLiesWholeAndAloneInItsOutline)
{
    std::vector<PictureToPack> pictures;
    for (int i = 1; i <= 150; ++i) pictures.push_back(MakePicture(i));
    const PackedAtlas atlas = PackAtlas(pictures);
    ASSERT_EQ(atlas.sprites.size(), pictures.size());

    double outlines = 0, boxes = 0;
    for (const Sprite& sprite : atlas.sprites) {
        // Found by name, so this test relies on no order of the sprites.
        const auto picture = std::find_if(pictures.begin(), pictures.end(), [&](auto& p) { return p.name == sprite.name; });
        const Pixels& pixels = picture->pixels;
        EXPECT_EQ(sprite.Size(), (Vec2{pixels.width / 50.0f, pixels.height / 50.0f}));
        EXPECT_LE(sprite.corners.size(), 8u);
        EXPECT_EQ(CutOut(atlas.page, sprite), pixels) << sprite.name;
        for (int y = 0; y < pixels.height; ++y)
            for (int x = 0; x < pixels.width; ++x) {
                // Units start at the middle of the frame with y upwards: in a frame 100 wide, x =
                // 0 lies at (0.5 - 50) / 50 = -0.99.
                const Vec2 center = Vec2{x + 0.5f - pixels.width * 0.5f, pixels.height * 0.5f - y - 0.5f} / 50;
                const Vec2 place = sprite.OnPage(center);
                // A filled pixel must be on the page and a full pixel (1 / 50) within the outline.
                // An empty one matters only inside the outline, where anything on the page would
                // be drawn along with the sprite.
                if (pixels.At(x, y)) {
                    ASSERT_EQ(atlas.page.At(place.x, place.y), pixels.At(x, y)) << sprite.name << " at " << x << ", " << y;
                    ASSERT_TRUE(IsInside(sprite.corners, center, 1 / 50.0f)) << sprite.name << " at " << x << ", " << y;
                } else if (IsInside(sprite.corners, center, 0))
                    ASSERT_EQ(atlas.page.At(place.x, place.y), 0u) << "a neighbour shows in " << sprite.name;
            }
        for (size_t i = 0; i < sprite.triangles.size(); i += 3) {
            const Vec2 a = sprite.corners[sprite.triangles[i]], b = sprite.corners[sprite.triangles[i + 1]] - a,
                       c = sprite.corners[sprite.triangles[i + 2]] - a;
            // Half the cross product, positive for clockwise corners: b = (0, 1) and c = (1, 0)
            // give 0.5. A triangle wound the other way would be subtracted.
            outlines += (b.y * c.x - b.x * c.y) / 2;
        }
        const auto [left, right] =
            std::minmax_element(sprite.corners.begin(), sprite.corners.end(), [](Vec2 a, Vec2 b) { return a.x < b.x; });
        const auto [low, high] =
            std::minmax_element(sprite.corners.begin(), sprite.corners.end(), [](Vec2 a, Vec2 b) { return a.y < b.y; });
        boxes += (right->x - left->x) * (high->y - low->y);
    }
    // Plain rectangles would give a ratio of 1. The sum runs over all sprites, so round shapes
    // that fill much of their box are weighed against thin ones.
    EXPECT_LT(outlines, boxes * 0.75) << "the outlines follow the shapes";

    const PackedPage packed(atlas.page);
    for (const Sprite& sprite : atlas.sprites) EXPECT_EQ(CutOut(packed, sprite), CutOut(atlas.page, sprite)) << sprite.name;
}

TEST(PackAtlasTest, TheOrderOfThePicturesDoesNotMatter)
{
    std::vector<PictureToPack> pictures;
    for (int i = 1; i <= 40; ++i) pictures.push_back(MakePicture(i));
    const PackedAtlas atlas = PackAtlas(pictures);
    std::reverse(pictures.begin(), pictures.end());
    EXPECT_EQ(PackAtlas(pictures).page, atlas.page);
    // After the reversal, index 7 holds picture 33. Its copy brings the same name a second time,
    // which has to be refused.
    pictures.push_back(pictures[7]);
    EXPECT_THROW(PackAtlas(pictures), std::invalid_argument);
}

TEST(PackAtlasTest, FilesBringBackWhatWasWritten)
{
    // Nothing is drawn in this one, so its sprite must come back with name and pivot but without
    // triangles.
    PictureToPack empty{.name = "nothing", .pixels = Pixels(20, 10), .pivot = {0, 1}};
    PictureToPack panel = MakePicture(2);
    panel.border = {3, 4, 5, 6};
    panel.pixels.At(0, 0) = 0x80402000; // half covered orange
    const PackedAtlas atlas = PackAtlas(std::vector{MakePicture(1), panel, empty});
    const std::filesystem::path file = std::filesystem::path(testing::TempDir()) / "PackAtlasTest.atlas";
    WriteAtlas(atlas, file);

    const std::filesystem::path page = std::filesystem::path(file).replace_extension(".page");
    EXPECT_EQ(PackedPage::Read(page).Unpack(), atlas.page);
    // Read and Unpack stand in one expression, so either of them may be the one to notice the
    // missing bytes.
    std::filesystem::resize_file(page, 40);
    EXPECT_THROW(PackedPage::Read(page).Unpack(), std::runtime_error);
    const std::vector<Sprite> read = ReadAtlas(file);
    ASSERT_EQ(read.size(), 3u);
    for (size_t i = 0; i < read.size(); ++i) {
        const Sprite &a = atlas.sprites[i], &b = read[i];
        EXPECT_EQ(std::tie(a.name, a.pixels, a.pivot, a.perUnit, a.border),
                  std::tie(b.name, b.pixels, b.pivot, b.perUnit, b.border));
        EXPECT_EQ(a.corners, b.corners);
        EXPECT_EQ(a.triangles, b.triangles);
    }
    EXPECT_EQ(read[2].name, "nothing");
    EXPECT_TRUE(read[2].triangles.empty());
    EXPECT_EQ(read[1].Size(), panel.pixels.width / 50.0f * Vec2(1, 0) + panel.pixels.height / 50.0f * Vec2(0, 1));

    // The temporary stream is closed at the end of this statement, so the text is in the file
    // before ReadAtlas opens it. The misspelt field is in the second line, and the error must name
    // that line and the right spelling.
    std::ofstream(file) << "Sprite name=\"a\" perUnit=1\nSprite name=\"b\" pivet=(0 1)\n";
    try {
        ReadAtlas(file);
        FAIL();
    } catch (const std::runtime_error& error) {
        EXPECT_THAT(error.what(), testing::AllOf(testing::HasSubstr("PackAtlasTest.atlas:2"), testing::HasSubstr("'pivot'")));
    }
}
