#pragma once

#include <cstdint>
#include <string>

namespace GameConstants {

/// What a technology costs a player with the ability Literacy, as a part of its price.
constexpr float LITERACY_COST_MULTIPLIER = 0.66666f;
constexpr int32_t POISON_DIRECT_DAMAGE = 20;

/// The same as the percents that are saved, for texts.
inline std::string GetLiteracyCostReductionAsString() { return "33"; }

} // namespace GameConstants
