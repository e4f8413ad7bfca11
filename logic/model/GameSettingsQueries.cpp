#include "logic/engine/ScoreSheet.h"
#include "logic/model/GameSettings.h"

float GameSettings::DifficultyBonusMultiplier(int32_t version) const
{
    return ScoreSheet::GetDifficultyBonusMultiplier(difficulty, opponentCount, version);
}
