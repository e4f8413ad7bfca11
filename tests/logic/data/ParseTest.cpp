/*
 * Feeds JSON texts to the rules and checks the tables that result, or the reason for a refusal.
 * Names in a text become pointers to the definitions of those names, wherever in the text these
 * stand. A text can also introduce new types by giving them a number, and that link between name
 * and number outlasts the object that parsed it.
 */
#include "logic/data/GameLogicData.h"

#include <gmock/gmock.h>

namespace parse_test {

using testing::ElementsAre;
using testing::HasSubstr;

// Parses into a new object for each text, so no table of an earlier case remains. A text that is
// accepted gives "none".
std::string ErrorOf(std::string_view text)
{
    try {
        GameLogicData().Parse(text);
        return "none";
    } catch (const std::exception& error) {
        return error.what();
    }
}

TEST(Parse, AnEmptyTextGivesEmptyTables)
{
    GameLogicData data;
    data.Parse("{}");
    EXPECT_TRUE(HaveEqualFields(data, GameLogicData()));
    EXPECT_TRUE(data.spreadingClimates.empty());
}

TEST(Parse, NamesAreTheSameDefinitionsWhereverTheyStand)
{
    GameLogicData data;
    data.Parse(R"({
        "tribeData": {
            "ovaro": {"idx": 2, "climate": 4, "tribeAbilities": ["spread"], "startingUnit": "rider", "skins": ["Swamp", 9],
                      "techOverrides": {"riding": "roads"}, "terrainModifier": {"forest": 0.25}},
            "dravik": {"idx": 4, "climate": 4, "tribeAbilities": ["spread"], "category": "Special"}
        },
        "unitData": {"rider": {"idx": 3, "cost": 3, "promotesTo": null, "unitAbilities": null, "upgradesFrom": "warrior"}},
        "techData": {"roads": {"idx": 4, "unitUnlocks": ["warrior", "rider"]}, "basic": {"idx": 0}},
        "terrainData": {"forest": {"idx": 5}},
        "skinData": {"pirate": {"language": "yo"}}
    })");
    const UnitData& rider = data.GetUnitData(UnitData::Type::Rider);
    const TribeData& ovaro = data.GetTribeData(TribeData::Type::Ovaro);
    const TechData& roads = data.GetTechData(TechData::Type::Roads);
    // The tribes come before the units and technologies in the text, so these references point
    // ahead and must still reach the final entries.
    EXPECT_EQ(ovaro.startingUnit, &rider);
    EXPECT_EQ(ovaro.techOverrides.At(TechData::Type::Riding), &roads);
    // A skin may be given by name or by number: the 9 is the Skeleton.
    EXPECT_THAT(ovaro.skins, ElementsAre(SkinType::Swamp, SkinType::Skeleton));
    // A quarter is exact in binary, so comparing for equality works.
    EXPECT_EQ(ovaro.terrainModifier.At(TerrainData::Type::Forest), 0.25f);
    EXPECT_EQ(data.GetTribeData(TribeData::Type::Dravik).category, TribeData::CategoryEnum::Special);
    EXPECT_THAT(roads.unitUnlocks, ElementsAre(nullptr, &rider)) << "a name without a definition keeps its place";
    // The warrior has no definition in this text. A single reference to it becomes null, just as
    // its place in the list above does.
    EXPECT_EQ(rider.upgradesFrom, nullptr);
    EXPECT_EQ(data.tech.Entry(0).first, TechData::Type::Roads) << "tables keep the order of the text";
    // Both tribes spread climate 4, which is listed once.
    EXPECT_THAT(data.spreadingClimates, ElementsAre(4));
    EXPECT_EQ(data.skinData.Find(SkinType::Pirate)->color, 0) << "black";
}

TEST(Parse, ATextMayAddTypes)
{
    GameLogicData first, second;
    first.Parse(
        R"({"unitData": {"lantern": {"idx": 156, "cost": 4}}, "techData": {"basic": {"idx": 0, "unitUnlocks": ["lantern"]}}})");
    // The name is not in the enum, so the type is reached by the number that the text gave it.
    const UnitData& lantern = first.GetUnitData(static_cast<UnitData::Type>(156));
    EXPECT_EQ(lantern.displayName(), "unit.names.lantern");
    EXPECT_THAT(first.GetTechData(TechData::Type::Basic).unitUnlocks, ElementsAre(&lantern));

    second.Parse(R"({"unitData": {"lantern": {"idx": 160}}})");
    // A different object, and its text says 160, yet the unit is found under 156: the names are
    // shared by all rules in the process.
    EXPECT_NE(second.TryGetData(static_cast<UnitData::Type>(156)), nullptr) << "a name keeps the number it had first";
}

TEST(Parse, AnUnsoundTextIsRefusedWithItsReason)
{
    // Pairs a text with a part of the expected message. An unknown name must bring its own number,
    // must not take one that belongs to another name, and must not begin with a capital.
    // 4294967297 is 2^32 + 1 and would turn into 1 if it were cut to 32 bits.
    const std::pair<const char*, const char*> cases[] = {
        {"[]", "not an object"},
        {R"({"unitData": {"warrior": )", "parse error"},
        {R"({"unitData": {"stranger": {"cost": 1}}})", "whole number"},
        {R"({"unitData": {"stranger": 3}})", "whole number"},
        {R"({"unitData": {"stranger": {"idx": 2}}})", "Mismatching names stranger and warrior for value Warrior"},
        {R"({"unitData": {"Warrior": {"idx": 2}}})", "Mismatching names warrior and warrior for value Warrior"},
        {R"({"unitData": {"Newcomer": {"idx": 170}}})", "Missing enum value for string Newcomer"},
        {R"({"unitData": {"warrior": {"upgradesFrom": "worrior"}}})",
         "Missing enum value for string worrior (unitData, warrior)"},
        {R"({"techData": {"basic": {"movementUnlocks": {"swamp": 1}}}})", "Missing enum value for string swamp"},
        {R"({"unitData": {"warrior": {"cost": "2"}}})", "cost: a whole number is expected (unitData, warrior)"},
        {R"({"unitData": {"warrior": {"cost": 4294967297}}})", "does not fit"},
        {R"({"unitData": {"warrior": {"weapon": "club"}}})", "Missing enum value for string club"},
        {R"({"improvementData": {"farm": {"creates": {"unit": "warrior"}}}})", "creates: a list is expected"},
    };
    // Just a part is compared, because the message may also say where in the text the trouble
    // lies, such as "(unitData, warrior)".
    for (const auto& [text, error] : cases) EXPECT_THAT(ErrorOf(text), HasSubstr(error)) << text;
}

} // namespace parse_test
