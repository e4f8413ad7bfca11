#pragma once

#include "base/Enumeration.h"

/// By how much something changes a number of the rules.
struct StatData {
    NESTED_ENUMERATION(Type, int32_t, Enables = 0, Movement = 1, Occurance = 2);
    Type type = Type::Enables;
    float multiplier = 0;
};
