#pragma once

#include "base/SubtractiveRandom.h"

namespace RandomGeneratorUtils {

/// From 0 to below 1.
float Value(SubtractiveRandom& random);
/// From min to below max.
int32_t Range(SubtractiveRandom& random, int32_t min, int32_t max);
/// From 0 to below max.
int32_t Range(SubtractiveRandom& random, int32_t max);
float Range(SubtractiveRandom& random, float min, float max);

} // namespace RandomGeneratorUtils
