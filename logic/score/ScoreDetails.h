#pragma once

#include <cstdint>
#include <vector>

/// What a player's score is made of. The lists hold the numbers that the result screen shows beside each part.
struct ScoreDetails {
    int32_t territoryScore = 0;
    std::vector<int32_t> territoryInfoParams; // units, tiles
    int32_t cultureScore = 0;
    std::vector<int32_t> cultureInfoParams; // monuments, temples
    int32_t cityScore = 0;
    std::vector<int32_t> cityInfoParams; // cities
    int32_t techScore = 0;
    std::vector<int32_t> techInfoParams; // learnt, and all that the tribe could learn
    int32_t totalScore = 0;
    std::vector<int32_t> totalInfoParams; // none
    float difficultyBonusMultiplier = 0;
    int32_t difficultyBonus = 0;

    int32_t TotalScoreIncludingBonus() const { return totalScore + difficultyBonus; }
};

/// How well a player did, in percent.
struct PlayerRating {
    int32_t battleScore = 0;
    int32_t wipeScore = 0;
    int32_t timeGoal = 0; // the turn until which a victory is worth all
    int32_t timeScore = 0;
    int32_t difficultyScore = 0;
    int32_t averageRating = 0;
};
