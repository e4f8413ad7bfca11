#include "logic/NotBuilt.h"
#include "logic/model/GameSettings.h"

float GameSettings::DifficultyBonusMultiplier(int32_t) const { throw NotBuilt("GameSettings::DifficultyBonusMultiplier"); }
