#pragma once

#include "logic/model/players/PlayerData.h"

/// What makes the world of a week the same for everybody.
struct WeeklyChallengeSettings {
    int32_t seed = 0;
    std::vector<PlayerData> players;
    int32_t mapSize = 0;
};
