/*
 * Runs the sprite manager and its handles on small atlases, from the request to the picture.
 * Loading is done by workers and finished in frames, so a test either runs some frames or awaits
 * the result, while lookups answer at once from what is loaded. Each test has a manager of its
 * own, but loaded pages outlive it, which makes the order of the tests part of their meaning: a
 * test that needs an atlas to be still on its way must stand before those that load it.
 */
#include "client/assets/SpriteAtlasManager.h"

#include "base/Clock.h"
#include "base/Exceptions.h"
#include "client/assets/SpriteHandle.h"
#include "tests/support/LogRecorder.h"
#include "tests/support/SmallAtlases.h"

using Tribe = TribeData::Type;
using testing::ElementsAre;

class Sprites : public testing::Test {
protected:
    Sprites()
    {
        Clock::Freeze(DateTime(0)); // each frame waits for the workers
        UseSmallAtlases();
    }
    ~Sprites() override { Clock::Thaw(); }

    // Puts an answer into one string, such as "head_ovaro with head_ovaro_Outline", so that sprite
    // and outline are compared together. A level of -1 means that none is asked for.
    std::string Lookup(std::string_view base, Tribe tribe = Tribe::None, SkinType skin = SkinType::Default, int level = -1)
    {
        const auto& found = atlases.DoSpriteLookup(base, tribe, skin, level);
        return (found.HasSprite() ? found.sprite->name : "nothing") +
               (found.HasOutline() ? " with " + found.outlineSprite->name : "");
    }

    SpriteAtlasManager atlases;
};

// Pages stay for the whole run, so those who wait for one come first.

TEST_F(Sprites, AHandleShowsWhatWasAskedForLast)
{
    std::vector<std::string> told;
    // Writes down the address that was found as well as the sprite, because a request with several
    // addresses may end with any of them.
    const auto tell = [&](SpriteHandle& handle) { told.push_back(handle.address.ToString() + '/' + handle.sprite->name); };
    const auto wait = [] {
        for (int i = 0; i < 5; ++i) Stage::RunFrame();
    };

    SpriteHandle handle;
    handle.SetCompletion(tell);
    handle.Request({{"Heads", "head_default"}, {"Heads", "head_ovaro"}, {"Heads", "head"}});
    // Takes the place of the request above, which must then never be told: after the wait there is
    // one entry and not two.
    handle.Request(SpriteAddress{"UI", "crab_icon"}); // before the first has come
    EXPECT_FALSE(handle.isCompleted);
    wait();
    EXPECT_THAT(told, ElementsAre("UI crab_icon/crab_icon"));

    // The addresses are tried in order and the first that exists wins: head_default is missing, so
    // head_ovaro comes, and "head" behind it is not reached.
    handle.Request({{"Heads", "head_default"}, {"Heads", "head_ovaro"}, {"Heads", "head"}});
    EXPECT_EQ(told.back(), "Heads head_ovaro/head_ovaro") << "the atlas is there, so it comes within the call";
    handle.Request(SpriteAddress{"UI", "no_such_icon"});
    wait();
    EXPECT_FALSE(handle.isCompleted);
    EXPECT_EQ(told.size(), 2u);

    // Here the request is finished before there is a completion, so SetCompletion itself has to
    // call it, with no frame in between.
    SpriteHandle late;
    late.Request(SpriteAddress{"UI", "crab_icon"});
    late.SetCompletion(tell);
    EXPECT_EQ(told.size(), 3u) << "it came before anybody wanted to know";

    {
        // The handle dies while its atlas is still on the way. Its completion must die with it, or
        // the wait below would add a fourth entry.
        SpriteHandle gone;
        gone.SetCompletion(tell);
        gone.Request(SpriteAddress{"Avatar", "0_1"});
    }
    wait();
    EXPECT_EQ(told.size(), 3u);
}

TEST_F(Sprites, AnAtlasWithoutItsPageIsGivenUp)
{
    const std::filesystem::path page = AssetFolder() / "atlases" / "StartScene.page";
    std::filesystem::rename(page, page.string() + "-");
    LogRecorder log(Logger::LoggingLevel::Error);
    EXPECT_FALSE(Await(atlases.PreloadSpriteAtlases({"Heads", "StartScene", "Units"}, 10)));
    // One first try and ten more make eleven lines. Heads and Units add none, but the missing page
    // alone makes the whole preload answer false.
    EXPECT_EQ(log.lines, std::vector<std::string>(11, "Error: Failed to load atlas StartScene using addressables"));
    EXPECT_EQ(Await(atlases.LoadSprite(SpriteAddress{"StartScene", "Start_image_nature_3D"})), nullptr);

    // The page has to be back for the tests that follow, and the preload shows that a failure is
    // not remembered: the same manager can load the atlas afterwards.
    std::filesystem::rename(page.string() + "-", page);
    EXPECT_TRUE(Await(atlases.PreloadSpriteAtlases({"StartScene"})));
}

TEST_F(Sprites, OnlyLoadedAtlasesAnswer)
{
    LogRecorder log(Logger::LoggingLevel::Warning);
    EXPECT_EQ(atlases.GetSprite("head", "Heads"), nullptr) << "the hint names an atlas that is not there yet";
    EXPECT_EQ(Lookup("head"), "nothing");
    // Only GetSprite complains. The lookup that found nothing just before has left no line.
    EXPECT_THAT(log.lines, ElementsAre("Error: Failed to GetSprite() for spriteName 'head', with atlasHint 'Heads'"));

    EXPECT_FALSE(atlases.AreSpriteAtlasesLoaded({"Heads", "Units"}));
    ASSERT_TRUE(Await(atlases.PreloadSpriteAtlases({"Heads", "Units"}, 10)));
    EXPECT_TRUE(atlases.AreSpriteAtlasesLoaded({"Heads", "Units"}));
    EXPECT_EQ(atlases.GetSprite("head", "Heads")->name, "head");
    EXPECT_EQ(atlases.GetSprite("arrowGFX")->name, "arrowGFX");
    EXPECT_EQ(Lookup("head"), "nothing") << "an answer stays for the whole run";
    // The counter is static and goes on from test to test, so only its difference means anything.
    // The repeated "head" is answered from memory and "head" for Ovaro is a new question, hence
    // one more.
    const int lookups = SpriteAtlasManager::GetAtlasActualLookupCount();
    Lookup("head");
    Lookup("head", Tribe::Ovaro);
    EXPECT_EQ(SpriteAtlasManager::GetAtlasActualLookupCount(), lookups + 1);

    // A name that belongs to no atlas is an error of the caller and throws, unlike a known atlas
    // that fails to load.
    EXPECT_THROW(atlases.LoadSpriteAtlas("Ships"), DerevuvoException);
    EXPECT_THROW(atlases.AreSpriteAtlasesLoaded({"Ships"}), DerevuvoException);
}

TEST_F(Sprites, EveryPeopleGetsItsOwn)
{
    ASSERT_TRUE(Await(atlases.PreloadAllSpriteAtlases()));
    // With a level, the search goes down to the nearest picture: House 6 ends at 5 for Zizerazo.
    // The variant is settled before that, so Scholar keeps its own House_2 at level 5, although
    // Ovaro has a House_5. When the level is part of the name there is no stepping down, and
    // Ovaro's picture wins. Level 0 is taken where it is drawn, as for Windmill, and otherwise
    // gives level 1.
    struct {
        const char* base;
        int level;
        Tribe tribe;
        SkinType skin;
        const char* found;
    } const cases[]{
        {"House", 6, Tribe::Zizerazo, SkinType::Default, "House_5_zizerazo"},
        {"House", 9, Tribe::Dravik, SkinType::Default, "House_9_dravik"},
        {"House", 5, Tribe::Ovaro, SkinType::Scholar, "House_2_scholar"}, // the variant is chosen by its level 1
        {"House_5", -1, Tribe::Ovaro, SkinType::Scholar, "House_5_ovaro"},
        {"sanctuary", 8, Tribe::Vavezod, SkinType::Default, "sanctuary_7"},
        {"sanctuary", 8, Tribe::Vavezod, SkinType::DarkElf, "sanctuary_8_darkelf"},
        {"sanctuary", 0, Tribe::Vavezod, SkinType::DarkElf, "sanctuary_1_darkelf"},
        {"ice_bank", 30, Tribe::None, SkinType::Default, "ice_bank_10"},
        {"ice_bank", 2'000'000'000, Tribe::None, SkinType::Default, "ice_bank_1"}, // nobody looks that far
        {"Windmill", 0, Tribe::None, SkinType::Default, "Windmill_0"},
        {"animal", -1, Tribe::Zovodazu, SkinType::Swamp, "animal_zovodazu_swamp with animal_zovodazu_swamp_Outline"},
        {"head", -1, Tribe::Ovaro, SkinType::Default, "head_ovaro with head_ovaro_Outline"},
        {"ground", -1, Tribe::Zevaru, SkinType::Ninja, "ground_zevaru"},
        {"ground", -1, Tribe::None, SkinType::Default, "ground"},
        {"Forest", -1, Tribe::None, SkinType::Default, "nothing"},
    };
    for (const auto& c : cases) EXPECT_EQ(Lookup(c.base, c.tribe, c.skin, c.level), c.found) << c.base << ' ' << c.level;
    // Without a level "Forest" is merely not found, as in the last case above; with one, finding
    // no picture at all throws.
    EXPECT_THROW(Lookup("Forest", Tribe::Ovaro, SkinType::Default, 1), std::runtime_error);

    EXPECT_EQ(atlases.GetAtlasNameForSprite("clawGFX"), "Units") << "overlays have it, too, but not by name";
    EXPECT_EQ(atlases.GetAtlasNameForSprite("bubble"), "");
    EXPECT_EQ(atlases.GetAtlasNameForSprite(*atlases.DoSpriteLookup("head", Tribe::Ovaro, SkinType::Default).sprite), "Heads");
    // Compares pointers: the sprite must refer to the very page that the atlas hands out, not to
    // an equal one.
    EXPECT_EQ(atlases.DoSpriteLookup("head", Tribe::Ovaro, SkinType::Default).sprite->page,
              Await(atlases.LoadSpriteAtlasTexture("Heads")));
}
