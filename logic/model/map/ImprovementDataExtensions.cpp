/*
 * Answers what buildings and cities give, and carries out the growth of a city.
 * ImprovementState::AddPopulation raises xp, ShouldLevelUp tells whether it is enough, LevelUp
 * spends it, and AddReward records what was chosen from the pair of GetCityRewardsForLevel. These
 * steps don't call each other, so the caller keeps their order.
 */
#include "logic/model/map/ImprovementDataExtensions.h"

#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/support/ArrayExtensions.h"
#include "logic/queries/ResourceDataUtils.h"

#include <algorithm>

bool ImprovementDataExtensions::IsRouteOpener(const ImprovementData* improvement)
{
    return improvement && !improvement->routes.empty();
}

std::array<CityReward, 2> ImprovementDataExtensions::GetCityRewardsForLevel(int32_t level)
{
    constexpr std::array<CityReward, 2> REWARDS[]{
        {CityReward::Workshop, CityReward::Explorer},
        {CityReward::CityWall, CityReward::Resources},
        {CityReward::PopulationGrowth, CityReward::BorderGrowth},
        {CityReward::Park, CityReward::SuperUnit}, // and for every level after this
    };
    // This must come before the min below: level 0 would give an index below the table, and a
    // negative level would turn into a huge unsigned number and give the last pair.
    if (level < 1) throw std::out_of_range("A city of level 1 has earned no reward yet");
    // Level 3 gives index 2, PopulationGrowth or BorderGrowth; level 9 is cut to 4 and gives index
    // 3.
    return REWARDS[std::min<size_t>(level, std::size(REWARDS)) - 1];
}

bool ImprovementDataExtensions::HasReward(const ImprovementState* improvement, CityReward reward)
{
    return RewardCount(improvement, reward) > 0;
}

int32_t ImprovementDataExtensions::RewardCount(const ImprovementState* improvement, CityReward reward)
{
    if (!improvement) return 0;
    return static_cast<int32_t>(std::count(improvement->rewards.begin(), improvement->rewards.end(), reward));
}

void ImprovementDataExtensions::AddReward(ImprovementState* improvement, CityReward reward)
{
    if (improvement) improvement->rewards.push_back(reward);
}

bool ImprovementDataExtensions::ShouldLevelUp(const ImprovementState& improvement) { return improvement.xp > improvement.level; }

void ImprovementExtensions::LevelUp(ImprovementState& improvement)
{
    // The new level is the price, so it goes up before xp is reduced: level 2 with xp 4 becomes
    // level 3 with xp 1. Without ShouldLevelUp being true first, xp would fall below zero.
    ++improvement.level;
    improvement.xp = static_cast<int16_t>(improvement.xp - improvement.level);
    --improvement.upgrade;
}

bool ImprovementExtensions::IsTemple(ImprovementData::Type type)
{
    using enum ImprovementData::Type;
    // The range holds only while the enumeration keeps these types in one run; IceTemple is asked
    // for by name.
    return (type >= Temple && type <= MountainTemple) || type == IceTemple;
}

bool ImprovementExtensions::IsMonument(ImprovementData::Type type)
{
    using enum ImprovementData::Type;
    return type >= Monument1 && type <= Monument7;
}

int32_t ImprovementExtensions::CalculateImprovementPopulationAtLevel(const ImprovementData& improvement, int32_t level)
{
    auto population = static_cast<int32_t>(ResourceDataUtils::GetPopulationReward(improvement));
    // Growth counts only for buildings that can gain levels. A base of 1 and one growth reward of
    // 2 give 1 + 3 * 2 = 7 at level 3.
    if (improvement.maxLevel >= 1)
        for (const GrowthRewards& reward : improvement.growthRewards) population += level * reward.population;
    return population;
}

int32_t ImprovementExtensions::CalculateImprovementPopulationAtLevel(const ImprovementState& improvement, const GameState& state,
                                                                     int32_t level)
{
    const ImprovementData* data = state.GetGameLogicData().TryGetData(improvement.type);
    return data ? CalculateImprovementPopulationAtLevel(*data, level) : 0;
}

UnitData::Type ImprovementExtensions::CreatesUnit(const ImprovementData& improvement)
{
    // Entries without a unit are passed over, and the first that has one decides.
    for (const Creates& created : improvement.creates)
        if (created.unit) return created.unit->type();
    return UnitData::Type::None;
}
