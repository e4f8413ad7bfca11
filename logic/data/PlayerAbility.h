#pragma once

#include "base/EnumCache.h"

/// What a technology lets a player do beyond units and buildings.
struct PlayerAbility {
    NESTED_ENUMERATION(Type, int32_t, Disband = 0, Destroy = 1, Literacy = 2, Glide = 3, Decompose = 5, PeaceTreaty = 6,
                       Embassy = 7, CapitalVision = 8, Dividend = 9, Discipline = 10, Pontoon = 11, Treehouse = 12, Bubble = 13);
};

namespace PlayerAbilityExtensions {
std::string GetDisplayName(PlayerAbility::Type ability);
std::string GetDescription(PlayerAbility::Type ability);
} // namespace PlayerAbilityExtensions
