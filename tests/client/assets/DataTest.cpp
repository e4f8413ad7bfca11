/*
 * Checks that the game's own data holds every icon named in code and the rules of the current
 * version, and what UIIconData returns for a name it doesn't know. Only the test of missing icons
 * uses a small table of its own.
 */
#include "client/assets/QuennoriaDataHolder.h"
#include "client/assets/UIIconData.h"
#include "logic/model/bytes/VersionManager.h"
#include "stage/canvas/Image.h"
#include "tests/support/LogRecorder.h"
#include "tests/support/StageTest.h"

TEST(Data, EveryIconThatCodeNamesIsThere)
{
    const UIIconData& icons = UIIconData::Get();
    EXPECT_TRUE(icons.iconData.Contains(icons.defaultIcon));
    for (const EnumNames::Entry& icon : NamesOf<UIIcon>().Entries()) EXPECT_TRUE(icons.iconData.Contains(icon.name)) << icon.name;
}

TEST_F(StageTest, AnIconStandsInForThoseThatAreMissing)
{
    LogRecorder log;
    Sprite crown{.name = "crown", .pixels = {0, 0, 40, 20}};
    UIIconData icons{.defaultIcon = "Capital", .iconData = {{"Capital", SpriteRef(&crown)}}};
    EXPECT_EQ(icons.GetSprite("Riddle"), &crown);
    EXPECT_THAT(log.lines, testing::IsEmpty());
    Image* const image = icons.GetImage("Riddle");
    ASSERT_TRUE(image);
    EXPECT_EQ(image->object.name, "Riddle_Icon");
    EXPECT_EQ(image->object.Get<Box>()->size, (Vec2{40, 20}));
    EXPECT_EQ(log.lines.size(), 1u);

    // No sprite has this name, so both calls give null and warn: with the earlier line that makes
    // three.
    icons.defaultIcon = "None";
    EXPECT_EQ(icons.GetImage("Riddle"), nullptr);
    EXPECT_EQ(icons.GetSprite("Riddle"), nullptr);
    EXPECT_EQ(log.lines, std::vector<std::string>(3, "Warning: Couldn't find sprite with id : Riddle"));
}

TEST(Data, TheRulesComeWithTheGame)
{
    QuennoriaDataHolder holder;
    EXPECT_TRUE(holder.LoadGameLogicData(VersionManager::GAME_LOGIC_DATA_VERSION));
    EXPECT_FALSE(holder.LoadGameLogicData(VersionManager::GAME_LOGIC_DATA_VERSION + 1));
    EXPECT_TRUE(holder.LoadAvatarData(1));
}
