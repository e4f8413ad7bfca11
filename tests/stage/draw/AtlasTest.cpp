/*
 * Shows a sprite whose atlas page has not been read yet, then loads the page over several frames
 * and checks that the same sprite now has it. Atlas files are written to a temporary folder first;
 * making a Picture from a template announces its atlas as wanted, and Load gives tasks that finish
 * while frames run. The clock is frozen, so frames can be counted.
 */
#include "stage/draw/Atlas.h"
#include "base/Clock.h"
#include "stage/core/Stage.h"
#include "stage/core/Template.h"
#include "stage/draw/Classes.h"
#include "stage/draw/Picture.h"
#include "stage/draw/Texture.h"
#include "stage/system/Files.h"

#include <fstream>

/// Without a window: pages are read all the same.
TEST(AtlasTest, SpritesCanBeShownBeforeTheirPageIsLoaded)
{
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "AtlasTest";
    std::filesystem::create_directories(folder / "atlases");
    for (const char* const name : {"Overlays", "Heads", "Units"}) {
        PictureToPack sword{.name = "Sword", .pixels = Pixels(20, 10), .perUnit = 10};
        std::fill(sword.pixels.colors.begin(), sword.pixels.colors.end(), 0xFF112233);
        WriteAtlas(PackAtlas(std::vector{sword}), folder / "atlases" / (std::string(name) + ".atlas"));
    }
    // A text without a page: loading it gives null, as does an atlas that has no file.
    std::ofstream(folder / "atlases" / "Broken.atlas") << "Sprite name=\"Shield\" frame=(0 0 5 5) pivot=(0 0) outline=[]\n";
    SetAssetFolder(folder);
    Clock::Freeze(DateTime(0)); // each frame waits for the workers

    std::vector<std::string> wanted;
    const Subscription subscription =
        Atlas::OnWanted.Add(Stage::Root(), [&](const std::string& name) { wanted.push_back(name); });

    KnowDrawing();
    Picture* const picture = Template::Define("Test", "Test:\n  Picture sprite=Units/Sword flipX=yes\n").Make().Get<Picture>();
    ASSERT_TRUE(picture->sprite.Get());
    EXPECT_EQ(picture->sprite->page, nullptr);
    // 20 by 10 pixels at 10 a unit are 2 by 1, and 0.4 more on each side gives 2.8 by 1.8.
    EXPECT_EQ(picture->Bounds(), (Rect{-1.4f, -0.9f, 2.8f, 1.8f})) << "its size is known";
    EXPECT_THAT(wanted, testing::ElementsAre("Units"));
    EXPECT_EQ(Atlas::FindAnywhere("Sword")->name, "Sword");
    EXPECT_EQ(Atlas::FindAnywhere("Spear"), nullptr);
    EXPECT_EQ(Atlas::FindAnywhere("Units/Shield"), nullptr);

    Task<Atlas*> first = Atlas::Load("Units"), second = Atlas::Load("Units"), broken = Atlas::Load("Broken"),
                 missing = Atlas::Load("Ships");
    Atlas* loaded[4] = {};
    // The array of pointers is copied into the coroutine, but the four tasks and loaded stay
    // outside and have to outlive it.
    [](auto tasks, Atlas** results) -> Task<> {
        for (auto* const task : tasks) *results++ = co_await *task;
    }(std::array{&first, &second, &broken, &missing}, loaded);
    for (int i = 0; i < 3; ++i) Stage::RunFrame();
    ASSERT_TRUE(loaded[0]);
    EXPECT_EQ(loaded[1], loaded[0]);
    EXPECT_EQ(loaded[2], nullptr) << "it has no page";
    EXPECT_EQ(loaded[3], nullptr);
    EXPECT_EQ(loaded[0]->Find("Sword"), picture->sprite) << "the same for the whole run";
    ASSERT_TRUE(picture->sprite->page);
    const Vec2 middle = picture->sprite->OnPage({});
    EXPECT_EQ(picture->sprite->page->Read().At(middle.x, middle.y), 0xFF112233);

    // The token puts the old value back when it goes out of scope, also after a failed ASSERT.
    const Token atOnce([before = std::exchange(Atlas::longestHold, 0)] { Atlas::longestHold = before; });
    const Task<Atlas*> slow = Atlas::Load("Overlays"), next = Atlas::Load("Heads");
    int frames = 0, nextFrames = 0;
    // The limit of 20 ends the loop if a load does not finish; frames stops counting once the
    // first is done.
    for (; !next.IsDone() && nextFrames < 20; ++nextFrames) {
        if (!slow.IsDone()) ++frames;
        Stage::RunFrame();
    }
    EXPECT_EQ(frames, 5) << "it and each of its halvings take one";
    EXPECT_EQ(nextFrames, 6) << "no frame makes room for two";
    EXPECT_TRUE(Atlas::FindAnywhere("Overlays/Sword")->page);
    Stage::Clear();
}
