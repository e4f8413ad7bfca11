/*
 * Queries the tables of the rules, mostly those of the small world that the fixture provides as
 * data. The lookups go from a tribe, technology, terrain or resource to the definitions connected
 * with it, and they return pointers into the tables, so the tests compare addresses. Many cases
 * concern a tribe that replaces common definitions with its own. The tests at the end build tiny
 * tables by hand for rings, nulls and unnamed entries.
 */
#include "logic/data/DataExtensions.h"
#include "tests/support/SmallWorld.h"

#include <gmock/gmock.h>

namespace game_logic_data_test {

using testing::ElementsAre;

TEST_F(SmallWorld, TribesKnowTheirStyleColourAndLanguage)
{
    using enum TribeData::Type;
    EXPECT_EQ(data.GetTribeTypeFromStyle(15), Vazorav);
    EXPECT_EQ(data.GetTribeTypeFromStyle(0), None) << "nature has a style, but is no tribe";
    EXPECT_EQ(data.GetTribeColor(Ovaro, SkinType::Scholar), data.GetTribeData(Ovaro).color)
        << "a negative colour keeps the tribe's";
    // No tribe at all gives white instead of an error.
    EXPECT_EQ(data.GetTribeColor(None, SkinType::Default), 0xffffff);
    EXPECT_EQ(data.GetTribeLanguage(Ovaro, SkinType::Scholar), "ink,rob,sko");
    EXPECT_EQ(data.GetTribeLanguage(Ovaro, SkinType::Default), "ova,mae,lio");
    EXPECT_THAT(data.GetAllTribes(), ElementsAre(data.TryGetData(Ovaro), data.TryGetData(Vazorav)));
    EXPECT_THAT(data.GetTribes(TribeData::CategoryEnum::Special), ElementsAre(data.TryGetData(Vazorav)));
    // Nature is among the types, although GetAllTribes above leaves it out.
    EXPECT_THAT(data.GetAllTribeTypes(), ElementsAre(Nature, Ovaro, Vazorav));
    EXPECT_TRUE(data.IsSpreadingClimate(15));
    EXPECT_FALSE(data.IsSpreadingClimate(2));
}

TEST_F(SmallWorld, ATribeWalksItsOwnTree)
{
    using enum TechData::Type;
    const TribeData* vazorav = data.TryGetData(TribeData::Type::Vazorav);
    std::vector<TechData::Type> tree;
    for (const TechData* tech : data.GetAllTechForTribe(vazorav)) tree.push_back(tech->type());
    // The order matters too. Fishing exists in these rules, as the last check shows, but it is
    // missing from the tree of this tribe.
    EXPECT_THAT(tree, ElementsAre(Basic, Riding, Hunting, IceFishing, Roads, Archery, Mathematics));
    // The small world has no such tribe, and asking by type then gives an empty list rather than
    // an exception.
    EXPECT_TRUE(data.GetAllTechForTribe(TribeData::Type::Dravik).empty());

    EXPECT_EQ(data.GetRequiredTech(vazorav, TerrainData::Type::Ice), data.TryGetData(IceFishing));
    // Water is unlocked by Fishing, which this tribe cannot reach. The last line asks without a
    // tribe and finds it.
    EXPECT_EQ(data.GetRequiredTech(vazorav, TerrainData::Type::Water), nullptr);
    EXPECT_EQ(data.GetRequiredTech(vazorav, UnitData::Type::IceArcher), nullptr) << "lists are compared as they are written";
    EXPECT_EQ(data.GetRequiredTech(vazorav, PlayerAbility::Type::Literacy), data.TryGetData(Mathematics));
    EXPECT_EQ(data.GetTechThatUnlocks(TerrainData::Type::Water), data.TryGetData(Fishing));
}

TEST_F(SmallWorld, OverridesWorkBothWays)
{
    const TribeData* vazorav = data.TryGetData(TribeData::Type::Vazorav);
    const ImprovementData* temple = data.TryGetData(ImprovementData::Type::Temple);
    const ImprovementData* iceTemple = data.TryGetData(ImprovementData::Type::IceTemple);
    EXPECT_EQ(data.GetOverride(temple, vazorav), iceTemple);
    // Without a tribe the definition comes back unchanged. The cast in the next line merely
    // selects the overload for units.
    EXPECT_EQ(data.GetOverride(temple, nullptr), temple);
    EXPECT_EQ(data.GetOverride(static_cast<const UnitData*>(nullptr), vazorav), nullptr);
    EXPECT_EQ(data.GetOriginal(iceTemple, vazorav), temple);
    // Ovaro doesn't replace the temple, so for it the ice temple has no other original.
    EXPECT_EQ(data.GetOriginal(iceTemple, data.TryGetData(TribeData::Type::Ovaro)), iceTemple);
    EXPECT_EQ(data.GetTechThatUnlocks(iceTemple, vazorav), data.TryGetData(TechData::Type::Mathematics));
    // Seen from the technology, the tribe's own temple appears in the list and the common one does
    // not.
    EXPECT_THAT(data.GetImprovementsFromTech(data.TryGetData(TechData::Type::Mathematics), vazorav),
                ElementsAre(data.TryGetData(ImprovementData::Type::Sawmill), iceTemple));
}

TEST_F(SmallWorld, WhatIsNotThereIsNullOrThrows)
{
    EXPECT_EQ(data.TryGetData(UnitData::Type::Knight), nullptr);
    // Numbers far outside the enum, below and above, must be answered like a missing entry.
    EXPECT_EQ(data.TryGetData(static_cast<UnitData::Type>(-5)), nullptr);
    EXPECT_EQ(data.TryGetData(static_cast<UnitData::Type>(2000000000)), nullptr);
    // Caught by hand because the message is compared as well. ADD_FAILURE reports the case in
    // which nothing is thrown.
    try {
        data.GetResourceData(ResourceData::Type::Metal);
        ADD_FAILURE();
    } catch (const std::runtime_error& error) {
        EXPECT_STREQ(error.what(), "Failed to get resoureceData for type Metal");
    }
    EXPECT_EQ(data.TryGetDataGeneric<UnitData>(UnitData::Type::Giant), data.TryGetData(UnitData::Type::Giant));
    // The wanted definition and the type of the key must belong together. A mismatch gives null
    // even though the giant exists.
    EXPECT_EQ(data.TryGetDataGeneric<TechData>(UnitData::Type::Giant), nullptr) << "there is no such table";
}

TEST_F(SmallWorld, ResourcesKnowWhoWorksThem)
{
    const ImprovementData* hunting = data.TryGetData(ImprovementData::Type::Hunting);
    EXPECT_THAT(data.GetImprovementForResource(ResourceData::Type::Game), ElementsAre(hunting));
    // None is not treated as a resource that some improvement might lack.
    EXPECT_TRUE(data.GetImprovementForResource(ResourceData::Type::None).empty());
    EXPECT_TRUE(data.IsResourceRequiredByImprovement(ResourceData::Type::Game, hunting));
    EXPECT_FALSE(data.IsResourceRequiredByImprovement(ResourceData::Type::Fish, hunting));
}

TEST(GameLogicData, OceanBringsWater)
{
    GameLogicData data;
    const TerrainData *ocean = &data.terrains[TerrainData::Type::Ocean], *water = &data.terrains[TerrainData::Type::Water];
    data.terrains[TerrainData::Type::Ocean].idx = 2;
    data.terrains[TerrainData::Type::Water].idx = 1;
    TechData sailing;
    // Just the ocean is named, and the water has to follow it in the result. The null in the list
    // of technologies is skipped.
    sailing.movementUnlocks[TerrainData::Type::Ocean] = 1;
    EXPECT_THAT(data.GetMovementsWithUnlockedTeck({nullptr, &sailing}), ElementsAre(ocean, water));
}

TEST(GameLogicData, ARingOfTechnologiesEnds)
{
    GameLogicData data;
    TechData &basic = data.tech[TechData::Type::Basic], &riding = data.tech[TechData::Type::Riding];
    riding.idx = 1;
    // Covers a repeated entry, a null, a way back to the start and a technology that unlocks
    // itself. The walk must remember where it has been, or it would not end.
    basic.techUnlocks = {&riding, &riding, nullptr};
    riding.techUnlocks = {&basic, &riding};
    // A null tribe walks the common tree, whereas an unknown tribe type gave an empty list above.
    EXPECT_THAT(data.GetAllTechForTribe(static_cast<const TribeData*>(nullptr)), ElementsAre(&basic, &riding));
}

TEST(DataExtensions, SkipWhatNamesNothing)
{
    UnitData none, giant;
    giant.idx = 12;
    TerrainData noTerrain, forest;
    forest.idx = 5;
    // GetUnit passes over an entry without a unit and also over a unit without a number, and so it
    // reaches the giant.
    EXPECT_EQ(DataExtensions::GetUnit({{}, {.unit = &none}, {.unit = &giant}}), &giant);
    // GetTerrain passes over the missing pointer alone: a terrain without a number is already its
    // answer.
    EXPECT_EQ(DataExtensions::GetTerrain({{}, {.terrain = &noTerrain}, {.terrain = &forest}}), &noTerrain);
    ResourceData game;
    game.idx = 1;
    EXPECT_TRUE(DataExtensions::Contains(std::vector<TerrainRequirements>{{.resource = &game}, {.terrain = &forest}},
                                         TerrainData::Type::Forest));
    // A null in the list is not the same as a unit of type None.
    EXPECT_FALSE(DataExtensions::Contains(std::vector<const UnitData*>{nullptr}, UnitData::Type::None));
    EXPECT_EQ(DataExtensions::CalculateRewardScore({{.population = 1, .currency = 2, .score = 5}}), 35);
}

} // namespace game_logic_data_test
