/*
 * Sums up a player's income from the map and reads what improvements cost and bring. The variants
 * that take an ImprovementState look up its data by type and pass it on to those that take
 * ImprovementData.
 */
#include "logic/queries/ResourceDataUtils.h"

#include "logic/data/DataExtensions.h"
#include "logic/model/GameState.h"
#include "logic/queries/TileDataExtensions.h"

namespace ResourceDataUtils {

int32_t CalculateIncomeFor(const GameState& gameState, uint8_t playerId)
{
    const PlayerState* player = gameState.TryGetPlayer(playerId);
    int32_t income = 0;
    // The owner of a tile is not tested here; what it brings this player is left to CalculateWork.
    // An unknown player gets 0.
    for (const TileData& tile : gameState.Map.tiles)
        if (player && tile.improvement)
            income += TileDataExtensions::CalculateWork(tile, gameState, *player, tile.improvement->level);
    return income;
}

// Null when the game data has no entry for the type; the callers turn that into 0.
static const ImprovementData* Find(const ImprovementState& improvement, const GameState& gameState)
{
    return gameState.GetGameLogicData().TryGetData(improvement.type);
}

uint32_t GetCurrencyReward(const ImprovementState& improvement, const GameState& gameState)
{
    const ImprovementData* data = Find(improvement, gameState);
    return data ? GetCurrencyReward(*data) : 0;
}

uint32_t GetCurrencyReward(const ImprovementData& improvement) { return DataExtensions::GetCurrency(improvement.rewards); }

uint32_t GetPopulationReward(const ImprovementState& improvement, const GameState& gameState)
{
    const ImprovementData* data = Find(improvement, gameState);
    return data ? GetPopulationReward(*data) : 0;
}

uint32_t GetPopulationReward(const ImprovementData& improvement) { return DataExtensions::GetPopulation(improvement.rewards); }

uint32_t GetScoreReward(const ImprovementData& improvement)
{
    uint32_t score = 0;
    // Negative scores count as 0, which keeps the unsigned sum from wrapping: rewards of 50 and
    // -20 give 50, not 30.
    for (const Rewards& reward : improvement.rewards) score += std::max(reward.score, 0);
    return score;
}

int32_t GetCurrencyCost(const ImprovementState& improvement, const GameState& gameState)
{
    const ImprovementData* data = Find(improvement, gameState);
    return data ? data->cost : 0;
}

int32_t GetCurrencyCost(const ImprovementData& improvement) { return improvement.cost; }

} // namespace ResourceDataUtils
