/*
 * Draws small maps into an offscreen window and measures where the border of player 1 is seen.
 * Show builds a match, which the map view gets through State, and renders it; ShareOfColor then
 * photographs a tiny square of the result. Show has to come first, as there is no level to
 * photograph before it.
 */
#include "client/assets/SpriteAtlasManager.h"
#include "client/core/app/Classes.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/MapRenderer.h"
#include "stage/draw/Camera.h"
#include "stage/input/Input.h"
#include "tests/support/OffscreenWindow.h"
#include "tests/support/SmallAtlases.h"
#include "tests/support/StageTest.h"
#include "tests/support/TestMatch.h"

namespace {

/// Small lands in their real pictures. Player 1 has a colour that nothing else has.
class BordersTest : public StageTest, IMatchView {
protected:
    BordersTest()
    {
        OpenOffscreenWindow(900, 600);
        Input::Open(Options());
        Stage::drawsFrames = false;
        KnowClient();
        EXPECT_TRUE(Await(SpriteAtlasManager::Get().PreloadAllSpriteAtlases()));
    }
    // drawsFrames is shared by the whole program, so it is set back for the tests that follow.
    ~BordersTest() override
    {
        Input::Close();
        Stage::drawsFrames = true;
    }

    void Show(const std::vector<std::string>& rows, bool isJoined)
    {
        Stage::Clear();
        match = std::make_unique<TestMatch>(rows);
        match->Player(1).color = 0xFF00FF;
        MapDataExtensions::GenerateShoreLines(match->Map);
        Template::Get("scenes/Level").Make();
        // With a budget of 0 the tiles are drawn apart. It has to be set after the level is made,
        // which brings the renderer, and before the map is rendered.
        if (!isJoined) MapRenderer::Current()->batchBudget = 0;
        MapRenderer::Current()->RenderMap();
        Run(0.1);
    }

    /// How much of a small square around a place, which is given in tiles, has the player's colour.
    static float ShareOfColor(float x, float y)
    {
        constexpr float SIDE = 0.04f;
        // Tiles lie in a diamond grid: x leads to the upper right and y to the upper left. Tile
        // (1, 1) is thus at 0 across and two half heights up.
        const Vec2 place{(x - y) * MapRenderer::TILE_WIDTH_HALF, (x + y) * MapRenderer::TILE_HEIGHT_HALF};
        const Pixels seen = Camera::Main()->Snapshot({place.x - SIDE / 2, place.y - SIDE / 2, SIDE, SIDE}, 16, 16)->Read();
        // The limits leave room for blended pixels. Red and blue are tested alike, so their order
        // in the pixel does not matter.
        const auto isOwners = [](uint32_t pixel) {
            return (pixel >> 16 & 255) > 200 && (pixel >> 8 & 255) < 50 && (pixel & 255) > 200;
        };
        return float(std::ranges::count_if(seen.colors, isOwners)) / float(seen.colors.size());
    }

    GameState* State() override { return match.get(); }

private:
    std::unique_ptr<TestMatch> match;
    const Token plug = Seam<IMatchView>::Plug(*this);
};

constexpr float RIBBON = 0.435f; // from the middle of its tile

} // namespace

TEST_F(BordersTest, AllFourSidesAreSeenOnLandAndOnWater)
{
    for (const bool isJoined : {true, false})
        for (const std::string around : {"f", "w"})
            for (const std::string owned : {"f1", "w1"}) {
                const std::string row = around + ' ' + around + ' ' + around;
                Show({row, around + ' ' + owned + ' ' + around, row}, isJoined);
                SCOPED_TRACE(owned + " in " + around + (isJoined ? ", joined" : ", apart"));
                // The edge of a tile is 0.5 from its middle, so 0.435 lies just inside it. Each of
                // the four sides must be coloured there, and the middle must stay free.
                for (const Vec2 side : {Vec2{0, 1}, {1, 0}, {0, -1}, {-1, 0}})
                    EXPECT_GT(ShareOfColor(1 + side.x * RIBBON, 1 + side.y * RIBBON), 0.5f) << side.x << ' ' << side.y;
                EXPECT_EQ(ShareOfColor(1, 1), 0);
            }
}

TEST_F(BordersTest, TheRibbonIsClosedWhereItTurnsOutwards)
{
    // The middle tile of this cross has owned neighbours on all four sides and foreign land only
    // at its corners. It must show colour at the corners, where the ribbons of its neighbours
    // meet, and none along the sides it shares.
    Show({"f f1 f", "f1 f1 f1", "f f1 f"}, true);
    for (const float x : {-RIBBON, RIBBON}) {
        for (const float y : {-RIBBON, RIBBON}) EXPECT_GT(ShareOfColor(1 + x, 1 + y), 0.5f) << x << ' ' << y;
        EXPECT_EQ(ShareOfColor(1 + x, 1), 0) << "between two tiles of the same land";
    }
}
