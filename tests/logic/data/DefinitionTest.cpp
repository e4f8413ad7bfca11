/*
 * Checks what definitions say about themselves: the keys of their texts, the list of skins, and
 * how they are printed and compared. A definition that refers to another one does so by pointer,
 * and the last test shows that the name behind the pointer counts, not the address.
 */
#include "logic/data/GameLogicData.h"

#include <gtest/gtest.h>

namespace definition_test {

TEST(Definitions, KnowTheKeysOfTheirTexts)
{
    UnitData warrior;
    warrior.idx = 2;
    EXPECT_EQ(warrior.displayName(), "unit.names.warrior");
    TribeData ovaro;
    // The same number as the warrior's: the type of the definition decides which name it stands
    // for.
    ovaro.idx = 2;
    EXPECT_EQ(ovaro.description2(), "tribes.ovaro.info2");
    EXPECT_EQ(SkinTypeExtensions::GetLocalizationDescriptionKey(SkinType::DarkElf), "TribeSkins/tribeskins.darkelf.description");
    EXPECT_EQ(PlayerAbilityExtensions::GetDescription(PlayerAbility::Type::PeaceTreaty), "tooltip.ability.peacetreaty");
}

TEST(Definitions, TheSkinWithoutNumberIsTheLast)
{
    const std::vector<SkinType> skins = SkinTypeExtensions::GetAllSkinsTypes();
    EXPECT_EQ(skins.size(), 17u);
    EXPECT_EQ(skins.front(), SkinType::Default);
    EXPECT_EQ(skins.back(), SkinType::None);
}

TEST(Definitions, ArePrintedAndComparedByTheNamesOfWhatTheyNameThemselves)
{
    GameLogicData one, other;
    for (GameLogicData* data : {&one, &other}) {
        data->units[UnitData::Type::Giant].idx = 12;
        UnitData& egg = data->units[UnitData::Type::DragonEgg];
        // Points into the table of its own data, so the two eggs hold different addresses and must
        // still count as equal. Both entries exist before the address is taken.
        egg.upgradesFrom = &data->units[UnitData::Type::Giant];
        egg.unitAbilities = {UnitAbility::Type::Grow};
    }
    EXPECT_TRUE(HaveEqualFields(one, other));
    EXPECT_NE(PrintFields(one.units[UnitData::Type::DragonEgg]).find("upgradesFrom=giant"), std::string::npos);
    other.units[UnitData::Type::DragonEgg].upgradesFrom = nullptr;
    const std::vector<Difference> differences = FindDifferences(one, other);
    ASSERT_EQ(differences.size(), 1u);
    // The path leads from table to entry to field, then come both values. A null pointer is
    // printed as none.
    EXPECT_EQ(differences[0].ToString(), "unitData[DragonEgg].upgradesFrom: giant / none");
}

} // namespace definition_test
