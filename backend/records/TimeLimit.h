#pragma once

#include "base/DateTime.h"
#include "base/Enumeration.h"

/// How long a player may take for a turn. In a live game clocks of its own decide, so Live has no length.
ENUMERATION(TimeLimit, int32_t, None = 0, VeryShort = 1, Short = 2, Medium = 3, Long = 4, VeryLong = 5, Live = 6);

namespace TimeLimitExtensions {
constexpr int32_t COUNT = 5;

int32_t ToSeconds(TimeLimit limit);
TimeSpan ToTimeSpan(TimeLimit limit);
/// Live for a length without name.
TimeLimit TimeLimitFromSeconds(int32_t seconds);
/// The seconds of one of the five lengths, chosen by any number.
int32_t GetRandomInSeconds(int32_t number);
} // namespace TimeLimitExtensions
