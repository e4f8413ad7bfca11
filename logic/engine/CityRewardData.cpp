/*
 * Covers the production and the texts that belong to a city reward; each function throws NotBuilt
 * with its own name.
 */
#include "logic/engine/CityRewardData.h"

#include "logic/NotBuilt.h"

namespace CityRewardData {

int32_t GetRewardProductionModifier(CityReward, const GameState&)
{
    throw NotBuilt("CityRewardData::GetRewardProductionModifier");
}

// Throws with the same text as the overload above, so the message does not tell them apart.
int32_t GetRewardProductionModifier(CityReward, int32_t) { throw NotBuilt("CityRewardData::GetRewardProductionModifier"); }

std::string GetRewardName(CityReward) { throw NotBuilt("CityRewardData::GetRewardName"); }

std::string GetPopupTitle(CityReward) { throw NotBuilt("CityRewardData::GetPopupTitle"); }

std::string GetPopupDescription(CityReward) { throw NotBuilt("CityRewardData::GetPopupDescription"); }

} // namespace CityRewardData
