#pragma once

#include "base/EnumCache.h"

/// What makes all of a tribe different.
struct TribeAbility {
    NESTED_ENUMERATION(Type, int32_t, None = 0, RainbowVision = 1, AlienClimate = 2, Spread = 3, Freeze = 4, PoisonResist = 5,
                       Flooded = 6);
};
