/*
 * Checks how a map's scene announces itself to the match through a seam and offers its holders,
 * and that preloaded atlases give the right sprite for a skin. The scene is a small template with
 * two empty holders, and CountingMatch only counts the calls it gets.
 */
#include "client/assets/LevelManager.h"

#include "client/assets/Classes.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "tests/support/SmallAtlases.h"
#include "tests/support/StageTest.h"

struct CountingMatch : IMatchView {
    int levels = 0, checks = 0;
    void LevelLoaded() override { ++levels; }
    void EnsureGameStateSynced() override { ++checks; }
};

TEST_F(StageTest, TheSceneOfAMapTellsThatItIsThere)
{
    KnowAssets();
    const Template& scene =
        Template::Define("test/Level", "Level:\n  LevelManager tileHolder=Tiles unitHolder=Units\n  Tiles:\n  Units:\n");
    CountingMatch match;
    // Has to be held for as long as the match should hear of levels.
    const Token plug = Seam<IMatchView>::Plug(match);
    EXPECT_EQ(LevelManager::TileHolder(), nullptr);
    Object& first = scene.Make();
    Run(1.5);
    EXPECT_EQ(match.levels, 1);
    EXPECT_EQ(match.checks, 3);
    EXPECT_EQ(LevelManager::TileHolder()->name, "Tiles");

    scene.Make();
    Run();
    EXPECT_EQ(match.levels, 1) << "there is one already";
    // The holders still belong to the first scene. Only once that is destroyed does a new one
    // count as loaded.
    EXPECT_TRUE(LevelManager::UnitHolder()->IsBelow(first));
    first.Destroy();
    scene.Make();
    Run();
    EXPECT_EQ(match.levels, 2);
}

TEST_F(StageTest, OlderMatchesFindTheShipsOfTheirPirates)
{
    UseSmallAtlases();
    Task<> loading = LevelManager::PreloadAtlases();
    // Loading is spread over frames, so the task needs some to finish.
    for (int i = 0; i < 20; ++i) Run();
    ASSERT_TRUE(loading.IsDone());
    const auto& sail = SpriteAtlasManager::Get().DoSpriteLookup("unit_ship_sail", TribeData::Type::Ovaro, SkinType::Pirate);
    ASSERT_TRUE(sail.HasSprite());
    EXPECT_EQ(sail.sprite->name, "unit_ship_sail_pirate");
}
