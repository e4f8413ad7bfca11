/*
 * Hands the stored difficulty and opponent count to ScoreSheet's bonus lookup for a version.
 */
#include "logic/model/GameSettings.h"
#include "logic/score/ScoreSheet.h"

float GameSettings::DifficultyBonusMultiplier(int32_t version) const
{
    return ScoreSheet::GetDifficultyBonusMultiplier(difficulty, opponentCount, version);
}
