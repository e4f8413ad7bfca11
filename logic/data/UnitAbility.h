/*
 * Names the abilities of units by fixed numbers and picks out those that count as ways of moving.
 */
#pragma once

#include "base/EnumCache.h"

/// What a kind of unit can do, or does without being asked.
struct UnitAbility {
    // The numbers have gaps at 28, 33 and 34, so a loop over the range meets values without a
    // name.
    NESTED_ENUMERATION(Type, int32_t, None = 0, Dash = 1, Escape = 2, Scout = 3, Sneak = 4, Hide = 5, Build = 6, Persist = 7,
                       Convert = 8, Heal = 9, Swim = 10, Carry = 11, Grow = 12, Fly = 13, Splash = 14, Decay = 15, Navigate = 16,
                       Crush = 17, Freeze = 18, FreezeArea = 19, AutoFreeze = 20, Skate = 21, Fortify = 22, Creep = 23,
                       Boost = 24, Independent = 25, Poison = 26, Eat = 27, Unique = 29, Explode = 30, Surprise = 31, Agent = 32,
                       Infiltrate = 35, Detect = 36, Intercept = 37, Stiff = 38, Protect = 39, Stomp = 40, AutoHeal = 41,
                       Static = 42, Dive = 43, Tentacles = 44, AutoFlood = 45, Drench = 46, Amphibious = 47, Water = 48,
                       Land = 49);
};

namespace UnitAbiliyExtensions {
// Only these four count. Swim, Navigate and Skate give false, and so does a new ability until it
// is added here.
constexpr bool IsMovementAbility(UnitAbility::Type ability)
{
    return ability == UnitAbility::Type::Fly || ability == UnitAbility::Type::Amphibious || ability == UnitAbility::Type::Water ||
           ability == UnitAbility::Type::Land;
}
} // namespace UnitAbiliyExtensions
