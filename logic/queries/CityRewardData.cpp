/*
 * Gives the stars a city reward adds per turn and builds the client's text keys from the
 * lower-cased enum text, so renaming a reward also changes its keys.
 */
#include "logic/queries/CityRewardData.h"

#include "base/Text.h"
#include "logic/model/GameState.h"

namespace CityRewardData {

static std::string NameOf(CityReward reward) { return ToLowerAscii(EnumText(reward)); }

int32_t GetRewardProductionModifier(CityReward reward, const GameState& gameState)
{
    return GetRewardProductionModifier(reward, gameState.Version);
}

int32_t GetRewardProductionModifier(CityReward reward, int32_t version)
{
    // Matches from before NAVAL_1 get nothing per turn from a park, so the version must be that of
    // the match.
    const bool isPark = reward == CityReward::Park && version >= VersionManager::NAVAL_1;
    return reward == CityReward::Workshop || isPark ? 1 : 0;
}

std::string GetRewardName(CityReward reward)
{
    return "wcontroller.reward." + NameOf(reward == CityReward::TutorialExplorer ? CityReward::Explorer : reward);
}

std::string GetPopupTitle(CityReward reward) { return "world." + NameOf(reward) + ".title"; }

std::string GetPopupDescription(CityReward reward) { return "world." + NameOf(reward) + ".description"; }

} // namespace CityRewardData
