/*
 * Each function throws NotBuilt instead of returning a score.
 */
#include "logic/engine/ScoreSheet.h"

#include "logic/NotBuilt.h"

namespace ScoreSheet {

int32_t GetUnitScore(const UnitState&, const GameState&) { throw NotBuilt("ScoreSheet::GetUnitScore"); }

float GetTechScore(const GameState&, TechData::Type) { throw NotBuilt("ScoreSheet::GetTechScore"); }

// The pointer is not read, so null gives the same exception as real data.
float GetTechScore(const TechData*) { throw NotBuilt("ScoreSheet::GetTechScore"); }

float GetDifficultyBonusMultiplier(BotDifficulty, int32_t, int32_t)
{
    throw NotBuilt("ScoreSheet::GetDifficultyBonusMultiplier");
}

} // namespace ScoreSheet
