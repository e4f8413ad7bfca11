#include "logic/mapgen/RandomGeneratorUtils.h"

#include "logic/NotBuilt.h"

namespace RandomGeneratorUtils {

float Value(SubtractiveRandom&) { throw NotBuilt("RandomGeneratorUtils::Value"); }

int32_t Range(SubtractiveRandom&, int32_t, int32_t) { throw NotBuilt("RandomGeneratorUtils::Range"); }

int32_t Range(SubtractiveRandom&, int32_t) { throw NotBuilt("RandomGeneratorUtils::Range"); }

float Range(SubtractiveRandom&, float, float) { throw NotBuilt("RandomGeneratorUtils::Range"); }

} // namespace RandomGeneratorUtils
