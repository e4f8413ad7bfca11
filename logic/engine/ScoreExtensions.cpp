/*
 * Each score function throws NotBuilt with its own name and reads none of its arguments, so the
 * result does not depend on the tile, improvement or game passed in.
 */
#include "logic/engine/ScoreExtensions.h"

#include "logic/NotBuilt.h"

namespace ScoreExtensions {

int32_t CalculateImprovementScore(const GameState&, const TileData&)
{
    throw NotBuilt("ScoreExtensions::CalculateImprovementScore");
}

int32_t GetPatinaScore(const ImprovementData&, const ImprovementState&) { throw NotBuilt("ScoreExtensions::GetPatinaScore"); }

int32_t CalculateLevelUpScore(const TileData&) { throw NotBuilt("ScoreExtensions::CalculateLevelUpScore"); }

float GetDifficultyScore(const GameState&) { throw NotBuilt("ScoreExtensions::GetDifficultyScore"); }

} // namespace ScoreExtensions
