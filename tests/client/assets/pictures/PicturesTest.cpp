/*
 * Draws map objects and their copies for the user interface off screen and compares them, by
 * pixels where looks matter and by counts, names and tints elsewhere. The fixture doubles as the
 * match view: a test fills match first, then ShowMap builds the level, and only then can View hand
 * out tiles. LookAt switches pictures off without restoring them, so after a comparison the stage
 * has to be cleared before another map is shown.
 */
#include "client/assets/SpriteAtlasManager.h"
#include "client/assets/pictures/MapImage.h"
#include "client/assets/pictures/RendererToTexture.h"
#include "client/assets/pictures/UIBuildingRenderer.h"
#include "client/assets/pictures/UICityRenderer.h"
#include "client/assets/pictures/UISpriteDuplicator.h"
#include "client/assets/pictures/UIUnitRenderer.h"
#include "client/core/app/Classes.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/cities/City.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "stage/canvas/Canvas.h"
#include "stage/draw/Screen.h"
#include "tests/support/SmallAtlases.h"
#include "tests/support/StageTest.h"
#include "tests/support/TestMatch.h"

namespace pictures_test {

using Tribe = TribeData::Type;

/// The real pictures, drawn by software; a unit of the map has 200 pixels.
class Pictures : public StageTest, protected IMatchView {
protected:
    static void SetUpTestSuite()
    {
        Screen::Open(Options::Parse({"--offscreen", "--size", "400x400"}), "test");
        KnowClient();
    }
    static void TearDownTestSuite() { Screen::Close(); }
    Pictures() { EXPECT_TRUE(Await(SpriteAtlasManager::Get().PreloadAllSpriteAtlases())); }

    void ShowMap()
    {
        Template::Get("scenes/Level").Make();
        MapRenderer::Current()->RenderMap();
        Run(1); // the tiles are joined by now
        // The controller has to go before LookAt sets the camera's position and size by hand, or
        // the two could contend for it.
        CameraController::Instance()->Destroy();
    }
    Tile& View(int x) { return *MapRenderer::Current()->GetTileInstance({x, 0}); }

    /// With nothing but these pictures of the map switched on.
    static Pixels LookAt(const Object& source, const std::vector<Visible*>& shown)
    {
        for (Visible* const visible : Stage::Root().Below<Visible>()) visible->SetEnabled(std::ranges::count(shown, visible));
        Camera::Main()->object.SetPosition(source.WorldPosition());
        Camera::Main()->size = 1;
        return Screen::Read();
    }

    /// How much of what the map shows of the source looks different in its copy, as a share. The map is gone afterwards.
    double CompareWithCopy(Object& source)
    {
        Canvas& canvas = Object::Make("Canvas").Add<Canvas>();
        canvas.SetScale(2);
        UIDuplicatedSprites& copy = UIDuplicatedSprites::On(MapImage::MakePlace("Copy", canvas.object).object);
        UISpriteDuplicator::RenderSprites({.container = copy, .source = source, .excludeSortingLayer = "UnitStatusDisplays"});
        // Moving the copy back by its origin puts the source's position at the middle of the
        // canvas, where LookAt puts the original too.
        copy.rectTransform().SetPosition(-copy.origin);
        canvas.object.SetActive(false);
        // Gathered before LookAt changes what is enabled. What was already off must not count as
        // original, nor what lies in a layer of status displays, which the copy leaves out.
        std::vector<Visible*> own = source.Below<Visible>();
        std::erase_if(own, [](const Visible* v) { return !v->IsEnabled() || v->layer.ToString().ends_with("StatusDisplays"); });
        // The order matters: the empty picture is taken last and leaves the map switched off, so
        // the next reading shows the canvas alone over the same background.
        const Pixels original = LookAt(source, own), empty = LookAt(source, {});
        canvas.object.SetActive(true);
        const Pixels copied = Screen::Read();
        // Only pixels that the source changes against the background are covered, but differences
        // count over the whole screen, so stray parts of the copy tell too. With 3000 covered, 29
        // different pixels give 0.0097 and pass a limit of 0.01, while 30 fail.
        int covered = 0, different = 0;
        for (size_t i = 0; i < original.colors.size(); ++i) {
            covered += !AreAlike(original.colors[i], empty.colors[i]);
            different += !AreAlike(original.colors[i], copied.colors[i]);
        }
        // Without this an original that draws nothing would match a copy that draws nothing.
        EXPECT_GT(covered, 2000);
        return double(different) / covered;
    }
    static bool AreAlike(uint32_t a, uint32_t b)
    {
        // Compares the three lower bytes one by one and leaves out the top one; 0x64 against 0x68
        // is alike, against 0x69 it is not.
        return std::ranges::all_of(std::array{0, 8, 16},
                                   [&](int s) { return std::abs(int(a >> s & 255) - int(b >> s & 255)) <= 4; });
    }

    GameState* State() override { return match.get(); }
    PlayerState* LocalPlayer() override { return match ? match->TryGetPlayer(1) : nullptr; }
    bool IsViewing(uint8_t player) override { return player == 1; }

    std::unique_ptr<TestMatch> match;

private:
    // Declared last, so it is destroyed before match is, which State and LocalPlayer read.
    const Token plug = Seam<IMatchView>::Plug(*this);
};

TEST_F(Pictures, ACopyLooksLikeItsOriginal)
{
    struct Case {
        const char *name, *tile;
        bool isUnit = false, isFlipped = false;
    };
    for (const Case& one : {Case{"deep template", "w1+battleship", true}, Case{"mirrored, poisoned", "f1+rider", true, true},
                            Case{"own town", "f1/city"}, Case{"foreign town", "f2/city"}, Case{"foreign wood", "t2/game"}}) {
        // Replaced before ShowMap, since State hands this match to whatever draws the level.
        match.reset(new TestMatch({std::string(one.tile) + " f1 f2"}));
        TileData& tile = match->Tile(0, 0);
        tile.climate = 2;
        if (tile.improvement) tile.improvement->level = 4;
        if (one.isFlipped) {
            tile.unit->flipped = true;
            tile.unit->AddEffect(UnitEffect::Poisoned);
        }
        ShowMap();
        EXPECT_TRUE(View(0).combined->IsOn());
        EXPECT_LT(CompareWithCopy(one.isUnit ? View(0).GetUnit()->object : View(0).object), 0.01) << one.name;
        Stage::Clear();
    }
}

TEST_F(Pictures, AUnitNeedsNoLevelAndLeavesOnlyImages)
{
    UIUnitRenderer& portrait = Object::Make("Portrait").Add<UIUnitRenderer>();
    portrait.Setup(UnitData::Type::Giant, Tribe::Zaraz, Tribe::Zaraz, SkinType::Default, 0xFF0000);
    // The second Setup has to replace the first altogether: the Giant's name, parts and colour
    // must be gone.
    portrait.Setup(UnitData::Type::Warrior, Tribe::Khadav, Tribe::Khadav, SkinType::Ninja, 0x0000FF);
    ASSERT_EQ(Stage::Root().Children().size(), 1u);
    EXPECT_EQ(portrait.object.name, "Warrior");
    std::vector<std::string> parts;
    for (const Object* const part : portrait.object.Children()) parts.push_back(part->name);
    EXPECT_THAT(parts, testing::ElementsAre("Shadow", "Tint", "Body", "Face", "Held"));
    EXPECT_EQ(portrait.object.Find("Face")->Get<Image>()->sprite->name, "head_ninja");
    EXPECT_EQ(portrait.object.Find("Tint")->Get<Image>()->tint, (Color{0, 0, 1, 1}));
}

TEST_F(Pictures, WhatStandsOnTheMapComesWithoutOutlineBadgeOrPlate)
{
    match.reset(new TestMatch({"f1/city+warrior f/city"}));
    ShowMap();
    Unit& unit = *View(0).GetUnit();
    SkinVisualsReference& parts = *unit.object.Get<SkinVisualsReference>();
    // An outline that is showing and a faded unit are two states that the portrait must not take
    // over: five parts remain, each with full alpha.
    parts.visualParts[1].outline->object.SetActive(true);
    unit.SetAlpha(0.5f);
    UIUnitRenderer& portrait = Object::Make("Portrait").Add<UIUnitRenderer>();
    portrait.Setup(unit, match->Player(1));
    EXPECT_EQ(portrait.object.Children().size(), 5u);
    for (const Image* const image : portrait.object.Below<Image>()) EXPECT_EQ(image->tint.a, 1) << image->object.name;

    UIBuildingRenderer& building = UIBuildingRenderer::GetInstance();
    building.SetBuilding(*View(0).GetImprovement());
    EXPECT_EQ(building.object.Below<Image>().size(), 5u); // four houses and the palace
    building.SetBuilding(*View(1).GetImprovement());
    EXPECT_EQ(building.object.Below<Image>().size(), 1u);
    EXPECT_EQ(building.sprite(), View(1).GetImprovement()->GetSprite());
}

TEST_F(Pictures, TheTownIsTheSameForEverybody)
{
    std::string plan;
    // Spells each house as type@plot, so a changed type, place or order shows in the text; the
    // plots rise to 9 and then begin again at 1.
    for (const auto [type, plot] : UICityRenderer::PlanHouses(Tribe::Zizerazo, 2)) plan += Format("{0}@{1} ", type, plot);
    EXPECT_EQ(plan, "1@2 1@3 1@5 2@6 1@7 2@8 2@9 1@1 1@2 1@4 1@5 1@7 2@8 ");

    UICityRenderer& town = MapImage::MakePlace("Town", Stage::Root()).object.Add<UICityRenderer>();
    // Levels 5, 3 and 1 give 16, 9 and 4 plots, the squares of 4, 3 and 2, and -2 is treated like
    // 1. The first and the last plot lie opposite each other, so their positions add up to about
    // zero.
    for (const auto& [level, plots, houses] : {std::tuple(5, 16u, 59u), {3, 9, 25}, {1, 4, 4}, {-2, 4, 4}}) {
        town.CreateCity(Tribe::Zizerazo, level, false, SkinType::Default);
        EXPECT_EQ(town.Plots().size(), plots);
        EXPECT_EQ(town.object.Below<Image>().size(), houses);
        EXPECT_NEAR((town.Plots().front()->object.position + town.Plots().back()->object.position).Length(), 0, 1) << level;
    }
    // Set before the town is built anew, as the wall has to outlast CreateCity.
    town.SetWallActive(true);
    town.CreateCity(Tribe::Zizerazo, 1, true, SkinType::Default);
    const UICityPlot& front = *town.Plots().front();
    EXPECT_EQ(front.getHouse(front.floors() - 1)->name, "House_Zizerazo_7");
    EXPECT_TRUE(town.WallActive());
}

TEST_F(Pictures, ACaptureIsTheSpriteStretchedToASquare)
{
    constexpr uint32_t RED = 0xFFFF0000, BLUE = 0xFF0000FF;
    Pixels flag(80, 20);
    for (int y = 0; y < flag.height; ++y)
        for (int x = 0; x < flag.width; ++x) flag.At(x, y) = x < 40 && y < 10 ? RED : BLUE;
    Object& pole = Object::Make("Flag");
    pole.SetPosition({7, 3});
    pole.Add<Picture>().SetSprite(Texture::Make(flag)->Whole());
    RendererToTexture& capture = pole.Add<RendererToTexture>();
    capture.AdditionalSpriteRenderer = Object::Make("Copy").Add<Picture>();
    capture.RenderToTexture();
    Run();
    capture.SetRenderTexture();
    const Pixels taken = capture.AdditionalSpriteRenderer->sprite->page->Read();
    // The 80 by 20 pixels become 32 by 32, so the red corner ends at 40 * 32 / 80 = 16 across and
    // 10 * 32 / 20 = 16 down. The samples at 14 and 18 keep clear of that edge, where colours may
    // blend.
    ASSERT_EQ(std::pair(taken.width, taken.height), std::pair(32, 32));
    EXPECT_THAT((std::array{taken.At(1, 1), taken.At(14, 14), taken.At(18, 1), taken.At(1, 18), taken.At(30, 30)}),
                testing::ElementsAre(RED, RED, BLUE, BLUE, BLUE));
    EXPECT_NEAR(capture.AdditionalSpriteRenderer->Bounds().width, 0.8, 0.001);
}

} // namespace pictures_test
