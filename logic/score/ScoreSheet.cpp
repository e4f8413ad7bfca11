/*
 * Prices units and techs from their costs, and turns the difficulty and the number of opponents
 * into a bonus multiplier. Two of the formulas depend on the game version, so an older game keeps
 * its own results.
 */
#include "logic/score/ScoreSheet.h"

#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/support/MathUtils.h"

namespace ScoreSheet {

int32_t GetUnitScore(const UnitState& unit, const GameState& gameState)
{
    // Since then a ship counts with its passenger.
    return 5 * (gameState.Version >= VersionManager::NAVAL_3 ? unit.GetFullCost(gameState) : unit.GetUnitData().cost);
}

float GetTechScore(const GameState& gameState, TechData::Type type)
{
    return GetTechScore(gameState.GetGameLogicData().TryGetData(type));
}

// A tech of cost 5 is worth 500; an unknown one is worth 0.
float GetTechScore(const TechData* tech) { return tech ? static_cast<float>(tech->cost) * 100 : 0; }

float GetDifficultyBonusMultiplier(BotDifficulty difficulty, int32_t opponentCount, int32_t version)
{
    const float base = static_cast<float>(GameSettings::HandicapFromDifficulty(difficulty)) / 5;
    // The bonus had another formula before.
    if (version < VersionManager::NAVAL_5) {
        constexpr double MOST_OPPONENTS = 2.4336133219381924; // the logarithm of 11.4
        // At least one opponent is assumed, as zero has no logarithm. With handicap 3 and 3
        // opponents it is 0.451 + 0.6, rounded to 1.05.
        return static_cast<float>(MathUtils::RoundHalfEven((std::log(std::max(1, opponentCount)) / MOST_OPPONENTS + base) * 100) /
                                  100.0);
    }
    double bonus = base;
    // The first opponent adds nothing, and each further one adds less than the one before: four
    // give 0.2 + 0.1 + 0.067 on top of the base.
    for (int32_t i = 1; i < opponentCount; ++i) bonus += 0.2f / static_cast<float>(i);
    return static_cast<float>(bonus);
}

} // namespace ScoreSheet
