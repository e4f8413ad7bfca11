#pragma once

#include "backend/records/Enumerations.h"
#include "logic/data/TechData.h"

struct GameState;
struct UnitState;

/// What everything is worth.
namespace ScoreSheet {

inline constexpr int32_t tileValue = 20;
inline constexpr int32_t cityLevelScore = 50;
inline constexpr int32_t cityXPScore = 5;
inline constexpr int32_t exploreValue = 5;
// A result earns a star for each limit that it reaches: the average rating, or the score where the score is the aim.
inline constexpr uint32_t ratingLimits[] = {20, 70, 95};
inline constexpr uint32_t scoreLimits[] = {3000, 10000, 50000};

int32_t GetUnitScore(const UnitState& unit, const GameState& gameState);
float GetTechScore(const GameState& gameState, TechData::Type type);
float GetTechScore(const TechData* tech);
/// What strong and many opponents add to the score, as a part of it.
float GetDifficultyBonusMultiplier(BotDifficulty difficulty, int32_t opponentCount, int32_t version);

} // namespace ScoreSheet
