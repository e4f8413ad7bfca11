/*
 * Numbers what a building can do, so that a definition's improvementAbilities can list it by name,
 * and gives for each number the key of its description.
 */
#pragma once

#include "base/EnumCache.h"

/// What a kind of building does, and what its building asks for.
struct ImprovementAbility {
    // Explicit numbers keep a value's meaning when names are added between.
    NESTED_ENUMERATION(Type, int32_t, None = 0, Unique = 1, Limited = 2, Expand = 3, Consumed = 4, Patina = 5, Defend = 6,
                       Heal = 7, Block = 8, Scientific = 9, Attract = 10, Spread = 11, Harvest = 12, Bridge = 13, Poison = 14,
                       Network = 15, Embark = 16, Freelance = 17, Manual = 18, Slow = 19, Exponential = 20, Picky = 21,
                       Doubled = 22, Flood = 23, Discrete = 24, Fill = 25, Bubble = 26);
};

namespace ImprovementAbilityExtensions {
std::string GetDescriptionKey(ImprovementAbility::Type ability);
}
