#pragma once

#include <cstdint>

struct GameState;
struct ImprovementData;
struct ImprovementState;

/// What improvements cost and give, and what a player earns with all of them.
namespace ResourceDataUtils {

int32_t CalculateIncomeFor(const GameState& gameState, uint8_t playerId);

uint32_t GetCurrencyReward(const ImprovementState& improvement, const GameState& gameState);
uint32_t GetCurrencyReward(const ImprovementData& improvement);
uint32_t GetPopulationReward(const ImprovementState& improvement, const GameState& gameState);
uint32_t GetPopulationReward(const ImprovementData& improvement);
uint32_t GetScoreReward(const ImprovementData& improvement);
int32_t GetCurrencyCost(const ImprovementState& improvement, const GameState& gameState);
int32_t GetCurrencyCost(const ImprovementData& improvement);

} // namespace ResourceDataUtils
