/*
 * Answers each question about income, rewards and costs by throwing NotBuilt with the function's
 * name.
 */
#include "logic/engine/ResourceDataUtils.h"

#include "logic/NotBuilt.h"

namespace ResourceDataUtils {

int32_t CalculateIncomeFor(const GameState&, uint8_t) { throw NotBuilt("ResourceDataUtils::CalculateIncomeFor"); }

// The first argument picks the overload: an ImprovementState comes with the game state, an
// ImprovementData stands alone. GetPopulationReward and GetCurrencyCost are paired the same way,
// and each pair shares one exception text.
uint32_t GetCurrencyReward(const ImprovementState&, const GameState&) { throw NotBuilt("ResourceDataUtils::GetCurrencyReward"); }

uint32_t GetCurrencyReward(const ImprovementData&) { throw NotBuilt("ResourceDataUtils::GetCurrencyReward"); }

uint32_t GetPopulationReward(const ImprovementState&, const GameState&)
{
    throw NotBuilt("ResourceDataUtils::GetPopulationReward");
}

uint32_t GetPopulationReward(const ImprovementData&) { throw NotBuilt("ResourceDataUtils::GetPopulationReward"); }

uint32_t GetScoreReward(const ImprovementData&) { throw NotBuilt("ResourceDataUtils::GetScoreReward"); }

int32_t GetCurrencyCost(const ImprovementState&, const GameState&) { throw NotBuilt("ResourceDataUtils::GetCurrencyCost"); }

int32_t GetCurrencyCost(const ImprovementData&) { throw NotBuilt("ResourceDataUtils::GetCurrencyCost"); }

} // namespace ResourceDataUtils
