#pragma once

#include "logic/model/map/CityReward.h"

#include <string>

struct GameState;

/// What the rewards of a growing city are worth, and how the client names them.
namespace CityRewardData {

inline constexpr int32_t PARK_SCORE = 250;
inline constexpr int32_t RESOURCE_REWARD = 5;   // stars
inline constexpr int32_t POPULATION_REWARD = 3; // people

/// The stars that the city earns more each turn.
int32_t GetRewardProductionModifier(CityReward reward, const GameState& gameState);
int32_t GetRewardProductionModifier(CityReward reward, int32_t version);

// Keys of texts.
std::string GetRewardName(CityReward reward);
std::string GetPopupTitle(CityReward reward);
std::string GetPopupDescription(CityReward reward);

} // namespace CityRewardData
