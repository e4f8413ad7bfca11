/*
 * Tests the pictures of the game from their catalogue to their pixels: how its text expands into
 * names, how a request or a pattern finds its name, and whether what is drawn is repeatable and
 * without holes. Most tests share one Atelier, loaded from the real art, so a change to the art
 * can fail them as well as a change to the code. The drawing tests judge by single pixels, with
 * the alpha in the top byte.
 */
#include "tools/artist/pictures/Lookups.h"

#include <gmock/gmock.h>

#include <cstring>

using namespace testing;

namespace {

const Atelier& TheAtelier()
{
    // Made at the first call and kept for the whole run. The path is relative, so the tests have
    // to start in the folder that holds assets.
    static const Atelier ATELIER("assets/art");
    return ATELIER;
}

// Rows lie a stride apart, which is in bytes and may exceed the width times 4. Nothing checks the
// range, so x and y must lie within the cutout.
uint32_t PixelAt(const Cutout& cutout, int x, int y)
{
    uint32_t pixel;
    std::memcpy(
        &pixel,
        cairo_image_surface_get_data(cutout.surface.get()) + y * cairo_image_surface_get_stride(cutout.surface.get()) + x * 4, 4);
    return pixel;
}

bool AreEqual(const Cutout& a, const Cutout& b)
{
    // Equal sizes come first, for the loop below reads both cutouts within the bounds of a.
    if (a.Width() != b.Width() || a.Height() != b.Height() || a.origin.x != b.origin.x || a.origin.y != b.origin.y) return false;
    for (int y = 0; y < a.Height(); y++)
        for (int x = 0; x < a.Width(); x++)
            if (PixelAt(a, x, y) != PixelAt(b, x, y)) return false;
    return true;
}

} // namespace

TEST(Catalogue, ExpandsWhatIsWrittenForPeople)
{
    // The number in parentheses is how many pictures the atlas must come to: here 3 roads, 1 hut,
    // 2 hats, 1 hat outline and 2 beasts make 9.
    auto atlases = ReadCatalogue(
        "# pictures\nLand (9)\n  road_08 to road_10; hut\n  hat_‹style›: skins arty, ninja; with _Outline: skin test\n"
        "  beast_‹tribe›_‹skin› (also _Outline): zovodazu and swamp\n");
    ASSERT_EQ(1u, atlases.size());
    EXPECT_THAT(atlases[0].pictures, ElementsAre("road_08", "road_09", "road_10", "hut", "hat_arty", "hat_ninja",
                                                 "hat_test_Outline", "beast_zovodazu_swamp", "beast_zovodazu_swamp_Outline"));
    // The count of 2 is right here, so it has to be the repeated name that throws; in the next
    // line it is the count.
    EXPECT_THROW(ReadCatalogue("Land (2)\n  hut; hut\n"), std::runtime_error);
    EXPECT_THROW(ReadCatalogue("Land (3)\n  hut\n"), std::runtime_error);
}

// The map keeps the first atlas of a name, as emplace leaves an existing entry alone; a second
// atlas then compares unequal to it.
TEST(Catalogue, HasEveryPictureInOneAtlas)
{
    std::map<std::string, std::string> places; // a second one would never be found, and drawn as large as the first
    for (auto& atlas : TheAtelier().Atlases())
        for (auto& name : atlas.pictures)
            if (atlas.name != "Overlays") // in which nobody looks for a name alone
                EXPECT_EQ(atlas.name, places.emplace(name, atlas.name).first->second) << name;
}

TEST(Atelier, FindsAPictureForWhateverTheGameAsks)
{
    EXPECT_THAT(MissingPictures(TheAtelier()), IsEmpty());
    EXPECT_EQ("animal_zovodazu_swamp", FindPicture(TheAtelier(), "animal", "zovodazu", "swamp"));
    // A skin was asked for, yet the picture of the tribe alone is what must be found.
    EXPECT_EQ("House_5_ovaro", FindPicture(TheAtelier(), "House_5", "ovaro", "scholar"));
    EXPECT_EQ("", FindPicture(TheAtelier(), "Forest", "", ""));
}

TEST(Motif, FitsItsFamilyAndNothingElse)
{
    const Looks& looks = TheAtelier().GetLooks();
    // Braces hold a value or a choice of endings, and brackets a part that may be missing.
    auto match = MatchName("House_{level}_{style}", "House_7_ninja", looks);
    ASSERT_TRUE(match);
    EXPECT_EQ(7, match->level);
    EXPECT_EQ("ninja", match->skin);
    EXPECT_TRUE(MatchName("body{tint}_default[_{style}]", "bodytint_default", looks)->tint);
    // One style can take tribe and skin together, and the skin is still told apart.
    EXPECT_EQ("swamp", MatchName("crab[_{style}]", "crab_zovodazu_swamp", looks)->skin);
    EXPECT_TRUE(MatchName("ship{_front|_tint}", "ship_tint", looks)->tint);
    EXPECT_FALSE(MatchName("House_{level}_{style}", "House_Park", looks));
    EXPECT_FALSE(MatchName("ship{tint}", "ship_sail", looks));
}

TEST(Atelier, DrawsTheSameWithAnyNumberOfJobs)
{
    const std::vector<std::string> names{"House_1_zaraz",    "Forest_khadav", "mountain_dravik",   "body_default",
                                         "bodytint_default", "head_ovaro",    "head_ovaro_Outline"};
    // Results are paired by index, so eight jobs must also return them in the order of the names,
    // equal to the last bit.
    auto one = TheAtelier().Draw(names, 1), eight = TheAtelier().Draw(names, 8);
    for (size_t i = 0; i < names.size(); i++) EXPECT_TRUE(AreEqual(one[i], eight[i])) << names[i];
}

TEST(Atelier, GrowsEveryOutlineAroundItsForm)
{
    constexpr std::string_view END = "_Outline";
    std::vector<std::string> outlines, forms;
    for (auto& atlas : TheAtelier().Atlases())
        for (size_t i = 0; i < atlas.pictures.size(); i++) {
            const std::string& name = atlas.pictures[i];
            // Cuts 8 characters off the end: "head_ovaro_Outline" gives "head_ovaro". The min
            // keeps a shorter name from wrapping below zero. Only every third place in an atlas is
            // tried, which saves drawing.
            if (const std::string form = name.substr(0, name.size() - std::min(name.size(), END.size()));
                name.ends_with(END) && TheAtelier().Has(form) && i % 3 == 0)
                outlines.push_back(name), forms.push_back(form);
        }
    // Without enough pairs the loops below would pass while checking next to nothing.
    ASSERT_GT(forms.size(), 100u);
    const auto drawnForms = TheAtelier().Draw(forms, 4), drawnOutlines = TheAtelier().Draw(outlines, 4);
    for (size_t i = 0; i < forms.size(); i++) {
        const Cutout &form = drawnForms[i], &outline = drawnOutlines[i];
        // The two may be drawn at different sizes. With units of 100 for the form and 50 for the
        // outline, a pixel 20 right of the form's origin is sought 10 right of the outline's.
        const double scale = outline.unit / form.unit;
        int bare = 0;
        for (int y = 0; y < form.Height(); y++)
            for (int x = 0; x < form.Width(); x++) {
                if (PixelAt(form, x, y) >> 24 < 250) continue; // a shadow does not belong to the form
                const int ox = int((x - form.origin.x) * scale + outline.origin.x),
                          oy = int((y - form.origin.y) * scale + outline.origin.y);
                // The bounds are tested first, because PixelAt would read outside the surface.
                // Less than about half opaque counts as bare.
                bare +=
                    ox < 0 || oy < 0 || ox >= outline.Width() || oy >= outline.Height() || PixelAt(outline, ox, oy) >> 24 < 128;
            }
        EXPECT_EQ(0, bare) << forms[i];
    }
}

TEST(Atelier, LeavesNoGapInAnIslandOfEqualGround)
{
    constexpr int SIZE = 700;
    constexpr double UNIT = 352 * 0.43; // where no edge falls on a pixel
    Cutout ground = TheAtelier().Draw("ground_zumedi");
    Paper island(SIZE, SIZE, 1);
    // From the farthest row to the nearest, so that nearer tiles are painted over those behind
    // them.
    for (int row = 8; row >= 0; row--)
        for (int x = 0; x < 5; x++)
            if (int y = row - x; y >= 0 && y < 5) {
                // Moves and scalings add up in cairo, so each tile starts from a clean matrix.
                cairo_identity_matrix(island.canvas);
                // Tile (0, 0) lands at (350, 500), and tile (2, 1) at about (422.8, 369.2).
                cairo_translate(island.canvas, SIZE / 2.0 + (x - y) * 0.4811 * UNIT, SIZE - 200 - (x + y) * 0.288 * UNIT);
                cairo_scale(island.canvas, UNIT / ground.unit, UNIT / ground.unit);
                // Shifted by its origin, so that this point of the picture falls on the spot just
                // chosen.
                cairo_set_source_surface(island.canvas, ground.surface.get(), -ground.origin.x, -ground.origin.y);
                cairo_paint(island.canvas);
            }
    // Cairo may hold drawing back; it must be flushed before the pixels are read directly.
    cairo_surface_flush(island.surface);
    const uint32_t* pixels = reinterpret_cast<const uint32_t*>(cairo_image_surface_get_data(island.surface));
    int gaps = 0;
    // A window of 301 by 81 pixels around tile (2, 2), the middle of the island, so its outer
    // edges stay out of the count.
    for (int y = -40; y <= 40; y++)
        for (int x = -150; x <= 150; x++)
            gaps += pixels[(SIZE - 200 - int(4 * 0.288 * UNIT) + y) * SIZE + SIZE / 2 + x] >> 24 < 252;
    EXPECT_EQ(0, gaps);
}
