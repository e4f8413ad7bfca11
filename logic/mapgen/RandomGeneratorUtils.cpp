/*
 * Draws floats and whole numbers from a generator that the caller owns and that moves on with the
 * draws.
 */
#include "logic/mapgen/RandomGeneratorUtils.h"

namespace RandomGeneratorUtils {

float Value(SubtractiveRandom& random) { return static_cast<float>(random.NextDouble()); }

int32_t Range(SubtractiveRandom& random, int32_t min, int32_t max) { return random.Next(min, max); }

int32_t Range(SubtractiveRandom& random, int32_t max) { return random.Next(max); }

float Range(SubtractiveRandom& random, float min, float max)
{
    // Worked out in double: 2 to 4 with a draw of 0.25 gives 2.5.
    return static_cast<float>(random.NextDouble() * (static_cast<double>(max) - min) + min);
}

} // namespace RandomGeneratorUtils
