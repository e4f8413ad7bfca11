#pragma once

#include "logic/data/UnitData.h"
#include "logic/model/map/ImprovementState.h"
#include "logic/model/support/ArrayExtensions.h"

#include <array>

/// How cities grow, and what definitions of buildings are asked. Whatever is not there has nothing.
namespace ImprovementDataExtensions {

inline bool HasAbility(const ImprovementData* improvement, ImprovementAbility::Type ability)
{
    return improvement && ArrayExtensions::Contains(improvement->improvementAbilities, ability);
}
/// It opens trade routes.
bool IsRouteOpener(const ImprovementData* improvement);

/// The two rewards that a city may choose from. A city that has just reached level 2 is asked with level 1.
std::array<CityReward, 2> GetCityRewardsForLevel(int32_t level);
bool HasReward(const ImprovementState* improvement, CityReward reward);
int32_t RewardCount(const ImprovementState* improvement, CityReward reward);
void AddReward(ImprovementState* improvement, CityReward reward);
bool ShouldLevelUp(const ImprovementState& improvement);

} // namespace ImprovementDataExtensions

namespace ImprovementExtensions {

/// The city grows by a level and keeps the population that is left over.
void LevelUp(ImprovementState& improvement);
bool IsTemple(ImprovementData::Type type);
bool IsMonument(ImprovementData::Type type);
inline bool IsTemple(const ImprovementState& improvement) { return IsTemple(improvement.type); }
inline bool IsMonument(const ImprovementState& improvement) { return IsMonument(improvement.type); }
/// What the building gives to its city once it has grown to that level.
int32_t CalculateImprovementPopulationAtLevel(const ImprovementData& improvement, int32_t level);
int32_t CalculateImprovementPopulationAtLevel(const ImprovementState& improvement, const GameState& state, int32_t level);
/// The unit that comes with the building, or None.
UnitData::Type CreatesUnit(const ImprovementData& improvement);

} // namespace ImprovementExtensions
