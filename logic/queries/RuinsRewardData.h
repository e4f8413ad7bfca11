#pragma once

#include "base/Enumeration.h"

/// What can be found in a ruin.
ENUMERATION(RuinsReward, int32_t, None = 0, Resources = 1, PopulationGrowth = 2, Explorer = 3, FreeTech = 4, SuperUnit = 5,
            Battleship = 6, Seamonster = 7, Swordsman = 8, City = 9);

/// What the finds are worth, and how the client names them.
namespace RuinsRewardData {

inline constexpr int32_t RESOURCE_REWARD = 10;  // stars
inline constexpr int32_t POPULATION_REWARD = 3; // people

// Keys of texts, or "None".
std::string_view GetRewardTitle(RuinsReward reward);
std::string_view GetRewardDescription(RuinsReward reward);

} // namespace RuinsRewardData
