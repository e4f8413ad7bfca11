/*
 * Draws by software into small targets and compares the pixels read back with what the rules of
 * drawing demand. The fixture opens the window first, then names the layers and makes the camera;
 * Add puts a plain square into the world, and Look and ColorAt read what the camera sees there.
 * Some tests go around the scene and draw Triangles into a Target between Begin and End. Where
 * exact pixels are hard to foretell, two ways of drawing the same thing are compared, or gaps are
 * made to show in a colour of their own.
 */
#include "base/Journal.h"
#include "stage/core/Stage.h"
#include "stage/draw/Atlas.h"
#include "stage/draw/Camera.h"
#include "stage/draw/DrawGroup.h"
#include "stage/draw/Graphics.h"
#include "stage/draw/Line.h"
#include "stage/draw/Picture.h"
#include "stage/draw/Scenery.h"
#include "stage/draw/Shader.h"
#include "stage/draw/Shape.h"
#include "stage/draw/Target.h"
#include "stage/draw/Window.h"
#include "tests/support/OffscreenWindow.h"

#include <random>

namespace {

// Alpha stands in the top byte, then red, green and blue, with the colours multiplied by alpha.
constexpr uint32_t RED = 0xFFFF0000, GREEN = 0xFF00FF00, BLUE = 0xFF0000FF;

/// Draws by software, into pictures.
class DrawingTest : public testing::Test {
protected:
    // Needs a window that can draw, since without one Snapshot gives null. A clear background
    // leaves 0 wherever nothing is drawn. The camera belongs to the stage, so the pointer is good
    // until the stage is cleared.
    DrawingTest()
    {
        OpenOffscreenWindow(64, 64);
        Layer::SetAll({"Back", "Front"});
        camera = &Object::Make("Camera").Add<Camera>();
        camera->background = CLEAR;
    }
    ~DrawingTest() override { Stage::Clear(); }

    // The returned pointer is the only owner: unless a sprite or the caller holds on to it, the
    // texture is gone with the statement.
    static std::shared_ptr<Texture> Plain(uint32_t color, int size = 100)
    {
        Pixels pixels(size, size);
        std::fill(pixels.colors.begin(), pixels.colors.end(), color);
        return Texture::Make(std::move(pixels));
    }
    /// A unit wide and high, around its position.
    static Picture& Add(uint32_t color, Vec2 position = {}, Object* parent = nullptr)
    {
        Object& object = Object::Make("Picture", parent);
        object.SetPosition(position);
        Picture& picture = object.Add<Picture>();
        picture.SetSprite(Plain(color)->Whole());
        return picture;
    }
    /// What one sees of a part of the world, a pixel for each hundredth of a unit.
    Pixels Look(const Rect& world) const
    {
        return camera->Snapshot(world, std::lround(world.width * 100), std::lround(world.height * 100))->Read();
    }
    // Looks at 4 by 4 pixels around the place and takes the one just right of and below it, so
    // what it reads lies half a pixel, 0.005 units, off in both directions.
    uint32_t ColorAt(Vec2 place) const { return Look({place.x - 0.02f, place.y - 0.02f, 0.04f, 0.04f}).At(2, 2); }

    Camera* camera;
};

std::array<int, 4> Channels(uint32_t color)
{
    return {int(color >> 16 & 255), int(color >> 8 & 255), int(color & 255), int(color >> 24)};
}

} // namespace

TEST_F(DrawingTest, ColoursAreTintedThenGreyedThenOverlaid)
{
    struct Case {
        const char* name;
        uint32_t page;
        Paint paint;
        std::array<float, 4> seen; // red, green, blue, alpha; multiplied
    };
    // Pure red is worth 0.212 as grey, so half grey gives 0.5 + 0.106 = 0.606 red and 0.106 of the
    // others. An overlay is weighted by the page's alpha: 0.4 white over half clear red adds 0.4 *
    // 0.5 = 0.2 green and blue, and nothing where the page is empty. Grey comes before the
    // overlay, so the last case ends with 0.106 red instead of 0.5.
    const Case cases[] = {
        {"as it is", RED, Paint(), {1, 0, 0, 1}},
        {"tint", 0xFFFFFFFF, Paint({0.2f, 0.4f, 0.6f, 1}), {0.2f, 0.4f, 0.6f, 1}},
        {"half clear", 0xFFFFFFFF, Paint({1, 0.5f, 0, 0.5f}), {0.5f, 0.25f, 0, 0.5f}},
        {"half grey", RED, Paint(WHITE, CLEAR, 0.5f), {0.606f, 0.106f, 0.106f, 1}},
        {"half grey by alpha", RED, Paint::OfMap({1, 1, 1, 0.5f}), {0.606f, 0.106f, 0.106f, 1}},
        {"white over it", RED, Paint(WHITE, {1, 1, 1, 0.4f}), {1, 0.4f, 0.4f, 1}},
        {"white over half of it", 0x80800000, Paint(WHITE, {1, 1, 1, 0.4f}), {0.5f, 0.2f, 0.2f, 0.5f}},
        {"nothing to lay it over", 0, Paint(WHITE, {1, 1, 1, 1}), {0, 0, 0, 0}},
        {"grey, then blue", RED, Paint(WHITE, {0, 0, 1, 0.5f}, 1), {0.106f, 0.106f, 0.606f, 1}},
    };
    for (const Case& c : cases) {
        const std::shared_ptr<Texture> page = Plain(c.page);
        Triangles triangles;
        triangles.Add(*page->Whole(), Matrix(), c.paint);
        const auto target = Target::Make(4, 4, false);
        target->Begin(CLEAR);
        triangles.Draw({{-0.1f, -0.1f, 0.2f, 0.2f}, 4, 4});
        const std::array<int, 4> seen = Channels(target->End()->Read().At(1, 2));
        for (size_t i = 0; i < 4; ++i) EXPECT_NEAR(seen[i], c.seen[i] * 255, 1.5) << c.name << ", channel " << i;
    }
}

TEST_F(DrawingTest, PicturesStandUprightWhereTheyAreAndMayBeMirrored)
{
    Pixels corner(100, 100); // red in its upper left quarter
    for (int y = 0; y < 50; ++y)
        for (int x = 0; x < 50; ++x) corner.At(x, y) = RED;
    const std::shared_ptr<Texture> texture = Texture::Make(corner);
    Object& parent = Object::Make("Parent");
    Object& object = Object::Make("Picture", &parent);
    Picture& picture = object.Add<Picture>();
    picture.SetSprite(texture->Whole());
    // Joins the names of all quarters that are red, so red in two places fails as well as red in
    // the wrong one.
    const auto quarter = [&] { // in which red is seen, around (3, 2)
        std::string seen;
        for (const auto& [name, place] : {std::pair{"upper left", Vec2{-0.25f, 0.25f}},
                                          {"upper right", {0.25f, 0.25f}},
                                          {"lower left", {-0.25f, -0.25f}},
                                          {"lower right", {0.25f, -0.25f}}})
            if (ColorAt(Vec2{3, 2} + place) == RED) seen += name;
        return seen;
    };
    object.SetPosition({3, 2});
    EXPECT_EQ(quarter(), "upper left");
    picture.SetFlip(true, false);
    EXPECT_EQ(quarter(), "upper right");
    picture.SetFlip(false, true);
    EXPECT_EQ(quarter(), "lower left");
    picture.SetFlip(false, false);
    object.SetScale({-1, 1});
    EXPECT_EQ(quarter(), "upper right");
    object.SetAngle(90);
    EXPECT_EQ(quarter(), "upper left") << "mirrored, then turned to the left";
    object.SetScale({1, 1});
    object.SetAngle(0);
    // The parent mirrors the position too: (3, -2) lands on (3, 2), and the picture is upside
    // down.
    parent.SetScale({1, -1});
    object.SetPosition({3, -2});
    EXPECT_EQ(quarter(), "lower left");
}

/// Whatever comes, goes, moves, hides and changes its order or parents: the picture in front is the one that the rules name.
TEST_F(DrawingTest, TheOrderHoldsWhateverHappens)
{
    std::mt19937 random(22);
    const auto below = [&](int limit) { return static_cast<int>(random() % limit); };
    // Slot 0 is the root. The first three parents stand directly below it, the others below any
    // earlier one, and the first four have a group, so groups can lie within groups.
    std::vector<Object*> parents = {&Stage::Root()};
    for (int i = 0; i < 6; ++i) {
        Object& parent = Object::Make("Parent", parents[below(i < 3 ? 1 : static_cast<int>(parents.size()))]);
        if (i < 4) parent.Add<DrawGroup>().SetLayer(Layer(i % 2 ? "Back" : "Front"));
        parents.push_back(&parent);
    }
    std::vector<Picture*> pictures;
    uint32_t lastColor = 0;
    // States the order a second time, as the measure for the drawing. The loop goes up to the root
    // and overwrites what it found, so the outermost enabled group of the picture's layer counts.
    // Compared are the layer, the order of the group or lone picture, grouped over lone, the lower
    // group, the greater age, and last the picture's own order and age, which decide within a
    // group.
    const auto isInFront = [](const Picture* a, const Picture* b) {
        const auto key = [](const Picture* picture) {
            const DrawGroup* group = nullptr;
            for (const Object* at = &picture->object; at; at = at->Parent())
                if (const DrawGroup* found = at->Get<DrawGroup>(); found && found->IsOn() && found->layer == picture->layer)
                    group = found;
            return std::tuple(picture->layer.Place(), group ? group->order : picture->order, group != nullptr,
                              group ? -group->object.WorldPosition().y : 0, group ? group->Age() : picture->Age(), picture->order,
                              picture->Age());
        };
        return key(a) > key(b);
    };
    for (int step = 0; step < 600; ++step) {
        for (int change = below(4); change >= 0; --change) {
            if (pictures.size() < 5 || below(8) == 0) {
                // Each new colour is used once, so the colour seen names the picture. At most 2400
                // steps of 0x503 come to about 3 million, well under 0xFFFFFF, so alpha is never
                // touched.
                Picture& picture = Add(0xFF000000 | (lastColor += 0x000503), {}, parents[below(7)]);
                // Eight units wide, each picture covers the origin however the small moves push
                // it, so only the order decides what is seen there.
                picture.object.SetScale(8);
                pictures.push_back(&picture);
                continue;
            }
            Picture& picture = *pictures[below(static_cast<int>(pictures.size()))];
            Object& parent = *parents[1 + below(6)];
            const std::function<void()> changes[] = {
                [&] { picture.SetOrder(below(3)); },
                [&] { picture.SetLayer(Layer(below(2) ? "Back" : "Front")); },
                [&] { picture.object.SetActive(!picture.object.IsActive()); },
                [&] { picture.SetEnabled(!picture.IsEnabled()); },
                [&] { picture.object.SetParent(parents[below(7)]); },
                [&] {
                    picture.object.SetPosition({below(10) * 0.01f, 0});
                },
                [&] { picture.SetSprite(Plain(0xFF000000 | (lastColor += 0x000503))->Whole()); },
                [&] {
                    parent.SetPosition({0, below(5) * 0.01f});
                },
                [&] {
                    if (auto* group = parent.Get<DrawGroup>()) group->SetOrder(below(3));
                },
                [&] {
                    if (auto* group = parent.Get<DrawGroup>()) group->SetLayer(Layer(below(2) ? "Back" : "Front"));
                },
                [&] {
                    if (auto* group = parent.Get<DrawGroup>()) group->SetEnabled(!group->IsEnabled());
                },
                [&] {
                    picture.object.Destroy();
                    std::erase(pictures, &picture);
                },
            };
            changes[below(std::size(changes))]();
        }
        // About every third step runs a frame, so the order has to hold with and without one
        // between the changes.
        if (below(3) == 0) Stage::RunFrame();
        const Picture* front = nullptr;
        for (const Picture* picture : pictures)
            if (picture->IsOn() && (!front || isInFront(picture, front))) front = picture;
        const uint32_t expected = front ? (*front->sprite).page->Read().At(0, 0) : 0;
        ASSERT_EQ(ColorAt({}), expected) << "after step " << step;
    }
}

TEST_F(DrawingTest, OnlyWhatChangesIsWritten)
{
    std::vector<Picture*> pictures;
    // One page for all thousand, so the back layer fits into one draw; the blue picture in front
    // makes the second.
    const std::shared_ptr<Texture> page = Plain(RED);
    for (int i = 0; i < 1000; ++i) {
        pictures.push_back(&Object::Make("Picture").Add<Picture>());
        pictures.back()->SetSprite(page->Whole());
        pictures.back()->object.SetPosition({i * 0.01f, 0});
    }
    Add(BLUE).SetLayer(Layer("Front"));
    const auto work = [&] {
        Graphics::work = {};
        Scenery::Draw({{0, -5, 10, 10}, 64, 64});
        return std::tuple(Graphics::work.draws, Graphics::work.vertices);
    };
    work();
    EXPECT_EQ(work(), std::tuple(2u, 0u));
    pictures[500]->object.SetPosition({5, 1});
    pictures[501]->SetTint(BLACK);
    pictures[501]->SetTint(WHITE);
    // Two touched pictures with 4 corners each make 8, though the tint of one is back where it
    // was. A new order instead rewrites the layer, 1000 * 4 = 4000.
    EXPECT_EQ(work(), std::tuple(2u, 8u));
    pictures[502]->SetOrder(1);
    EXPECT_EQ(work(), std::tuple(2u, 4000u)) << "the other layer stays as it is";
    camera->object.SetPosition({3, 3});
    EXPECT_EQ(work(), std::tuple(2u, 0u));
}

TEST_F(DrawingTest, GroundHasNoGapsAtAnyZoom)
{
    constexpr float W = 0.9622f / 2, H = 0.576f / 2;
    PictureToPack ground{.name = "Ground", .pixels = Pixels(260, 160), .pivot = {0.5f, 0.5f}, .perUnit = 256};
    for (int y = 0; y < 160; ++y) // a diamond that reaches a little over its edges
        for (int x = 0; x < 260; ++x) {
            // Is 0 on the edge of the diamond; times H * 256 it is the distance in pixels,
            // measured straight up or down. Cover is full up to 2.5 pixels beyond the edge and
            // falls to 0 at 3.5.
            const float outside = std::abs(x + 0.5f - 130) / (W * 256) + std::abs(y + 0.5f - 80) / (H * 256) - 1;
            const float cover = std::clamp(0.5f + 3 - outside * H * 256, 0.0f, 1.0f);
            // Puts the same byte into alpha and green: a full cover of 255 gives 0xFF00FF00.
            ground.pixels.At(x, y) = static_cast<uint32_t>(cover * 255 + 0.5f) * 0x01000100;
        }
    Atlas& atlas = Atlas::Add("Gaps", PackAtlas(std::vector{ground}));
    for (int x = 0; x < 12; ++x)
        for (int y = 0; y < 12; ++y) {
            Picture& picture = Object::Make("Tile").Add<Picture>();
            // Steps in x go right and up, steps in y left and up, which lays the diamonds edge to
            // edge around the origin; the order set below lets the lower ones cover the upper.
            picture.object.SetPosition({(x - y) * W, (x + y - 11) * H});
            picture.SetSprite(atlas.Find("Ground"));
            picture.SetOrder(-x - y);
        }
    // The ground has no red, so red in the result is background shining through a gap.
    camera->background = {1, 0, 1, 1};
    for (int i = 0; i < 20; ++i) {
        // Goes from 24 to about 349 pixels a unit in uneven steps, and the view shifts too, so the
        // edges fall on many different fractions of a pixel.
        const float perUnit = 24 * std::pow(1.15f, static_cast<float>(i)) + 0.37f * i;
        const float side = 3.2f; // well inside the island
        const int pixels = std::lround(side * perUnit);
        const Pixels seen =
            camera->Snapshot({-side / 2 + 0.013f * i, -side / 2 * 0.6f, side, side * 0.6f}, pixels, std::lround(pixels * 0.6f))
                ->Read();
        int most = 0;
        for (const uint32_t color : seen.colors) most = std::max(most, int(color >> 16 & 255));
        EXPECT_LT(most, 12) << "at " << perUnit << " pixels a unit";
    }
}

TEST_F(DrawingTest, TheEdgeOfAnOutlineIsNeverSeen)
{
    PictureToPack disc{.name = "Disc", .pixels = Pixels(200, 200), .perUnit = 100};
    for (int y = 0; y < 200; ++y)
        for (int x = 0; x < 200; ++x)
            if (std::hypot(x - 99.5f, y - 99.5f) < 80) disc.pixels.At(x, y) = 0xFFFFFFFF;
    Atlas& atlas = Atlas::Add("Edges", PackAtlas(std::vector{disc}));
    // A copy, so the new outline leaves the one in the atlas as it is. The square reaches 0.88,
    // past the disc's radius of 0.8, and so cuts nothing off.
    Sprite wide = *atlas.Find("Disc"); // with much room around the disc
    const Vec2 low = wide.OnPage({-0.88f, 0.88f}), high = wide.OnPage({0.88f, -0.88f});
    wide.SetOutline({low, {high.x, low.y}, high, {low.x, high.y}});
    for (const int size : {200, 100, 50, 25}) {
        const auto draw = [&](const Sprite& sprite) {
            Triangles triangles;
            triangles.Add(sprite, Matrix(), Paint());
            const auto target = Target::Make(size, size, true);
            target->Begin(CLEAR);
            triangles.Draw({{-1, -1, 2, 2}, size, size});
            return target->End()->Read();
        };
        const Pixels cut = draw(*atlas.Find("Disc")), full = draw(wide);
        int most = 0;
        for (size_t i = 0; i < cut.colors.size(); ++i)
            most = std::max(most, std::abs(int(cut.colors[i] >> 24) - int(full.colors[i] >> 24)));
        EXPECT_LE(most, 3) << size << " pixels wide";
    }
}

TEST_F(DrawingTest, BordersKeepTheirWidthAndClipsCut)
{
    PictureToPack panel{.name = "Panel", .pixels = Pixels(40, 40), .perUnit = 100, .border = {10, 10, 10, 10}};
    std::fill(panel.pixels.colors.begin(), panel.pixels.colors.end(), RED);
    for (int y = 10; y < 30; ++y)
        for (int x = 10; x < 30; ++x) panel.pixels.At(x, y) = GREEN;
    Picture& picture = Add(BLUE);
    picture.SetSprite(Atlas::Add("Panels", PackAtlas(std::vector{panel})).Find("Panel"));
    // Borders of 10 pixels at 100 a unit stay 0.1 wide: red from -1 to -0.9, green after it.
    // Stretched with the rest they would take 0.5.
    picture.SetSize({2, 1});
    EXPECT_EQ(picture.Bounds(), (Rect{-1, -0.5f, 2, 1}));
    for (const auto& [place, color] : {std::pair{Vec2{-0.95f, 0}, RED},
                                       {{-0.85f, 0}, GREEN},
                                       {{0.85f, -0.35f}, GREEN},
                                       {{0.95f, 0}, RED},
                                       {{0, 0.45f}, RED},
                                       {{0, -0.35f}, GREEN},
                                       {{0, 0.55f}, 0u}})
        EXPECT_EQ(ColorAt(place), color) << place.x << ", " << place.y;

    Triangles triangles;
    const std::shared_ptr<Texture> page = Plain(RED);
    triangles.Clip(Rect{2, 1, 4, 2});
    // Twenty units wide, the square covers the whole target, so the clip alone decides: x from 2
    // to 6 and y from 1 to 3.
    triangles.Add(*page->Whole(), {{20, 0}, {0, 20}, {}}, Paint());
    const auto target = Target::Make(10, 10, false);
    target->Begin(CLEAR);
    triangles.Draw({{0, 0, 10, 10}, 10, 10});
    const Pixels seen = target->End()->Read();
    for (int y = 0; y < 10; ++y)
        for (int x = 0; x < 10; ++x)
            EXPECT_EQ(seen.At(x, 9 - y), x >= 2 && x < 6 && y >= 1 && y < 3 ? RED : 0u) << x << ", " << y;
}

TEST_F(DrawingTest, JoinedShapesLookLikeTheirParts)
{
    Object& tile = Object::Make("Tile");
    tile.SetPosition({1, 2});
    Picture& back = Add(RED, {}, &tile);
    Picture& front = Add(0x80008000, {0.3f, 0.2f}, &tile);
    back.SetOverlay({0, 0, 1, 1}, 0.3f);
    front.object.SetScale({-0.5f, 0.7f});
    front.object.SetAngle(30);
    const Rect around{0, 1, 2, 2};
    const Pixels apart = Look(around);

    Shape& joined = tile.Add<Shape>();
    // Parts are given in the tile's own coordinates, so the tile's place is taken out of each
    // part's world matrix.
    const Matrix toTile = tile.World().Inverse();
    const std::vector<Shape::Part> parts = {{&back, toTile * back.object.World()}, {&front, toTile * front.object.World()}};
    joined.Join(parts);
    // Left on, the half clear front would be drawn twice and come out too dense.
    back.SetEnabled(false);
    front.SetEnabled(false);
    const Pixels together = Look(around);
    int most = 0;
    for (size_t i = 0; i < apart.colors.size(); ++i)
        for (int shift = 0; shift < 32; shift += 8)
            most = std::max(most, std::abs(int(apart.colors[i] >> shift & 255) - int(together.colors[i] >> shift & 255)));
    EXPECT_LE(most, 1);
    EXPECT_NE(ColorAt({1, 2}), 0u);
    joined.SetTint({1, 1, 1, 0});
    EXPECT_EQ(ColorAt({1, 2}), 0u);
}

TEST_F(DrawingTest, TexturesLiveAsLongAsTheyAreShown)
{
    std::weak_ptr<Texture> texture = Plain(RED);
    EXPECT_TRUE(texture.expired());
    Picture& picture = Add(RED);
    const auto isShown = [&] { return ColorAt({}) == RED; };
    {
        const std::shared_ptr<Texture> held = Plain(RED);
        texture = held;
        picture.SetSprite(held->Whole());
    }
    EXPECT_TRUE(isShown());
    EXPECT_FALSE(texture.expired());
    picture.object.Destroy();
    EXPECT_FALSE(isShown());
    // Destroying hides the picture at once, but its page is expected to be let go only after a
    // frame.
    Stage::RunFrame();
    EXPECT_TRUE(texture.expired());
}

TEST_F(DrawingTest, LinesReachAsFarAsTheyAreWide)
{
    Line& line = Object::Make("Line").Add<Line>();
    line.SetWidth(0.2f, 0.4f);
    line.SetColors({1, 0, 0, 1}, {0, 0, 1, 1});
    line.SetPoints({{0, 0}, {1, 0}, {1, 1}});
    // Half the width grows from 0.1 to 0.2 over a length of 2: at x = 0.1 it is 0.105, so 0.07 is
    // covered and 0.13 is not. The ends are round: (-0.08, 0.08) is 0.113 from the start and stays
    // clear.
    for (const auto& [place, cover] : {std::pair{Vec2{0.1f, 0.07f}, 255},
                                       {{0.1f, 0.13f}, 0},
                                       {{-0.07f, 0}, 255},
                                       {{-0.13f, 0}, 0},
                                       {{-0.08f, 0.08f}, 0},
                                       {{1.16f, 0.9f}, 255},
                                       {{1.22f, 0.9f}, 0},
                                       {{1, 1.17f}, 255},
                                       {{1, 1.23f}, 0}})
        EXPECT_NEAR(ColorAt(place) >> 24, cover, 2) << place.x << ", " << place.y;
    const auto middle = Channels(ColorAt({1, 0.02f}));
    EXPECT_NEAR(middle[0], 127, 6);
    EXPECT_NEAR(middle[2], 127, 6);

    line.object.SetPosition({0, 5});
    EXPECT_EQ(ColorAt({0.5f, 0}), 0u);
    // From here the points count as world places, so the object's shift by 5 no longer matters.
    line.inWorld = true;
    line.SetTint(WHITE.WithAlpha(0.5f));
    EXPECT_NEAR(ColorAt({0.5f, 0}) >> 24, 127, 2);
}

TEST_F(DrawingTest, MistakesInShadersAndImpossibleTargetsAreTold)
{
    // The corners come from the index alone, (-1, -1), (3, -1) and (-1, 3): one triangle that
    // covers the whole target.
    constexpr const char* CORNERS = "void main() { gl_Position = vec4(gl_VertexID % 2 * 4 - 1, gl_VertexID / 2 * 4 - 1, 0, 1); }";
    const auto target = Target::Make(4, 4, false);
    target->Begin(CLEAR);
    const Shader shader(CORNERS, "uniform vec3 light; out vec4 color; void main() { color = vec4(light, 1); }");
    shader.Use();
    shader.Set("light", {0, 0, 1});
    EXPECT_EQ(target->End()->Read().At(0, 0), 0u);
    EXPECT_THROW(Shader(CORNERS, "out vec4 color; void main() { color = nothing; }"), std::runtime_error);

    std::string warning;
    const Subscription heard = Journal::OnEntry.Add(*camera, [&](const Journal::Entry& entry) {
        if (entry.kind == Journal::Kind::Warning) warning = entry.text;
    });
    // Too wide to be made: the caller gets null and the journal a warning, not an exception.
    EXPECT_EQ(Target::Make(1'000'000, 10, false), nullptr);
    EXPECT_THAT(warning, testing::HasSubstr("Failed to create RenderTexture"));
}
