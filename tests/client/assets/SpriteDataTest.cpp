/*
 * Holds the names that game types are given against the pictures in the small atlases. One test
 * asks for each name with the tribes and skins, one pins the answers for values without a name,
 * and one follows a player's head through the loading until the sprite arrives. The first and the
 * last freeze the clock for loading, and so have to thaw it again.
 */
#include "client/assets/SpriteData.h"

#include "base/Clock.h"
#include "logic/model/players/PlayerState.h"
#include "tests/support/LogRecorder.h"
#include "tests/support/SmallAtlases.h"

using Tribe = TribeData::Type;
using Improvement = ImprovementData::Type;

// Goes by the enum's table of names, so a new enumerator is tested as soon as it is listed there.
template<class T> static std::vector<T> AllOf()
{
    std::vector<T> all;
    for (const EnumNames::Entry& entry : NamesOf<T>().Entries()) all.push_back(static_cast<T>(entry.value));
    return all;
}

TEST(SpriteNames, EverythingHasAPictureForEveryPeople)
{
    Clock::Freeze(DateTime(0));
    UseSmallAtlases();
    SpriteAtlasManager atlases;
    ASSERT_TRUE(Await(atlases.PreloadAllSpriteAtlases()));
    // Everything is loaded by now and the lookups need no frames, so the clock can go on early.
    Clock::Thaw();

    std::set<std::string> names;
    for (const auto type : AllOf<TerrainData::Type>()) names.insert(SpriteData::TerrainToString(type));
    for (const auto type : AllOf<ResourceData::Type>()) names.insert(SpriteData::ResourceToString(type));
    for (const auto type : AllOf<Improvement>()) names.insert(SpriteData::ImprovementToString(type));
    for (const auto face : AllOf<SpriteData::SpecialFaceIcon>()) names.insert(SpriteData::SpecialFaceToString(face));
    // Must remove exactly one name, so the test also fails if the jetty's name changes to one that
    // is drawn and already gone from the set.
    ASSERT_EQ(names.erase(SpriteData::ImprovementToString(Improvement::Jetty)), 1u) << "the one that nobody has drawn";
    for (const std::string& name : names)
        for (const Tribe tribe : AllOf<Tribe>())
            for (const SkinType skin : AllOf<SkinType>())
                if (tribe != Tribe::None && tribe != Tribe::Nature)
                    EXPECT_TRUE(atlases.DoSpriteLookup(name, tribe, skin).HasSprite())
                        << name << EnumText(tribe) << EnumText(skin);
}

TEST(SpriteNames, WhatTheRulesDoNotNameIsUnknown)
{
    EXPECT_STREQ(SpriteData::TerrainToString(TerrainData::Type::Mangrove), "hidden");
    // Numbers outside the enum, like -1 here and 56 and 2000 below, must end in the fallback too.
    EXPECT_STREQ(SpriteData::TerrainToString(TerrainData::Type(-1)), "hidden");
    EXPECT_STREQ(SpriteData::ImprovementToString(Improvement::City), "placeholder");
    EXPECT_STREQ(SpriteData::ImprovementToString(Improvement(56)), "placeholder");
    EXPECT_EQ(SpriteData::GetUnitIconAddress(UnitData::Type::Warrior).ToString(), "UI warrior_icon");
    EXPECT_EQ(SpriteData::GetUnitIconAddress(UnitData::Type::Bunny).ToString(), "UI unknown_icon");
    EXPECT_EQ(SpriteData::GetUnitIconAddress(UnitData::Type(2000)).ToString(), "UI unknown_icon");
    EXPECT_EQ(SpriteData::GetWeaponGFXAddress("arrowGFX", SkinType::Ninja).ToString(), "Units arrowGFX_ninja");
    EXPECT_EQ(SpriteData::GetHeadSpriteAddress(SpriteData::SpecialFaceIcon::dead).ToString(), "Heads head_dead");
}

TEST(SpriteNames, APlayerWearsTheSkinOrElseTheTribe)
{
    Clock::Freeze(DateTime(0));
    UseSmallAtlases();
    struct {
        SkinType skin;
        const char* head;
    } const cases[]{{SkinType::Default, "head_ovaro"}, {SkinType::Scholar, "head_scholar"}};
    for (const auto& c : cases) {
        PlayerState player;
        player.tribe = Tribe::Ovaro;
        player.skinType = c.skin;
        std::string shown;
        // The sprite comes later, through the callback, which writes into this pass's string. The
        // frames below must therefore run before the pass ends.
        SpriteData::GetHeadSprite(Stage::Root(), player, [&](const Sprite& sprite) { shown = sprite.name; });
        for (int i = 0; i < 5; ++i) Stage::RunFrame();
        EXPECT_EQ(shown, c.head);
    }
    Clock::Thaw();
}
