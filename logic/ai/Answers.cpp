/*
 * Answers two questions for the computer player: which reward a city takes, by a hash of its place
 * and the current command, and whether peace is accepted, by opinion.
 */
#include "logic/ai/AI.h"
#include "logic/ai/OpinionManager.h"
#include "logic/model/GameState.h"
#include "logic/model/support/ArrayExtensions.h"

namespace AI {

CityReward ChooseCityReward(const GameState& gameState, const TileData& cityTile, std::span<const CityReward> rewards)
{
    constexpr uint32_t A_THIRD = 0x55555555;
    const uint32_t hash =
        gameState.RandomHash().GetHash(cityTile.coordinates.x, cityTile.coordinates.y, gameState.CurrentCommand);
    Log::Verbose("{0} AI pick city reward {1}", gameState.CurrentCommand, hash);
    if (ArrayExtensions::Contains(rewards, CityReward::BorderGrowth)) return CityReward::BorderGrowth;
    if (ArrayExtensions::Contains(rewards, CityReward::SuperUnit)) {
        const CityReward other = rewards[rewards[0] == CityReward::SuperUnit ? 1 : 0];
        // About two hashes in three lie above the limit, so the super unit usually wins.
        return hash > A_THIRD ? CityReward::SuperUnit : other;
    }
    // The top bit gives index 0 or 1, so two rewards must be offered.
    return rewards[hash >> 31];
}

bool ShouldAcceptPeace(const GameState& gameState, uint8_t playerId, uint8_t opponentId)
{
    const PlayerState* player = gameState.TryGetPlayer(playerId);
    return player && player->opinions->GetOpinion(opponentId) > OpinionManager::LoveLimit;
}

} // namespace AI
