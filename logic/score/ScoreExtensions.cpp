/*
 * Works out what improvements and cities add to a score, and how difficulty is rated in percent.
 * Each function computes from the state it is given and changes nothing.
 */
#include "logic/score/ScoreExtensions.h"

#include "logic/data/DataExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/support/MathUtils.h"
#include "logic/score/ScoreSheet.h"

namespace ScoreExtensions {

int32_t CalculateImprovementScore(const GameState& gameState, const TileData& tile)
{
    // Land of nobody or of nature is worth nothing, whatever stands on it.
    if (!tile.improvement || tile.owner == PlayerState::NO_PLAYER_ID || tile.owner == PlayerState::NATURE_PLAYER_ID) return 0;
    const ImprovementState& improvement = *tile.improvement;
    int32_t score = improvement.baseScore;
    // A city of level 3 with 2 xp adds (3 + 1) * 50 + 2 * 5 = 210 to its base score.
    if (improvement.type == ImprovementData::Type::City)
        score += (improvement.level + 1) * ScoreSheet::cityLevelScore + improvement.xp * ScoreSheet::cityXPScore;
    const ImprovementData* data = gameState.GetGameLogicData().TryGetData(improvement.type);
    if (ImprovementDataExtensions::HasAbility(data, ImprovementAbility::Type::Patina))
        score += GetPatinaScore(*data, improvement);
    return score;
}

int32_t GetPatinaScore(const ImprovementData& improvementData, const ImprovementState& improvement)
{
    return improvement.level * DataExtensions::GetScore(improvementData.growthRewards);
}

// Equals the change in the city formula above when the level rises by one and the xp falls by the
// new level. From level 2 with 3 xp (165) to level 3 with none (200) makes 35, as does 50 - 5 * 3.
// The tile must hold an improvement, since nothing checks it here.
int32_t CalculateLevelUpScore(const TileData& tile)
{
    return ScoreSheet::cityLevelScore - ScoreSheet::cityXPScore * tile.improvement->level;
}

// A handicap of 3 gives (3 + 1) / 5 * 100 = 80.
float GetDifficultyScore(const GameState& gameState)
{
    const auto handicap = static_cast<float>(GameSettings::HandicapFromDifficulty(gameState.Settings.difficulty));
    return static_cast<float>(MathUtils::RoundHalfEven((handicap + 1) / 5 * 100));
}

} // namespace ScoreExtensions
