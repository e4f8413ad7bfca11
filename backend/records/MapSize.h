#pragma once

#include "base/Enumeration.h"

/// The named sizes of the square map. Settings and records hold the width in tiles; the names are for choosing.
ENUMERATION(MapSize, int32_t, None = 0, Tiny = 1, Small = 2, Normal = 3, Large = 4, Huge = 5, Massive = 6);

namespace MapSizeExtensions {
constexpr int32_t NONE = 0;
constexpr int32_t TINY = 11;
constexpr int32_t SMALL = 14;
constexpr int32_t NORMAL = 16;
constexpr int32_t LARGE = 18;
constexpr int32_t HUGE = 20;
constexpr int32_t MASSIVE = 30;
constexpr int32_t MIN_MAP_SIZE = TINY;
constexpr int32_t MAX_MAP_SIZE = MASSIVE;
constexpr int32_t ANY = 0;   // where a match is looked for
constexpr int32_t COUNT = 5; // those offered for choosing; Massive is not

/// 0 for a size without name.
int32_t ToMapWidth(MapSize size);
/// None for a width between the named ones.
MapSize MapSizeFromInt(int32_t width);
int32_t ClampedMapWidth(int32_t width, bool allowAny);
} // namespace MapSizeExtensions
