/*
 * Converts between named sizes and widths in tiles through one table, whose positions are the
 * values of MapSize.
 */
#include "backend/records/MapSize.h"

#include <algorithm>
#include <array>

namespace MapSizeExtensions {

static constexpr std::array WIDTHS = {NONE, TINY, SMALL, NORMAL, LARGE, HUGE, MASSIVE}; // by MapSize

int32_t ToMapWidth(MapSize size)
{
    const auto place = static_cast<uint32_t>(size);
    return place < WIDTHS.size() ? WIDTHS[place] : NONE;
}

MapSize MapSizeFromInt(int32_t width)
{
    // 16 is found at position 3, Normal; 15 is not found; 0 finds position 0, None.
    const auto found = std::find(WIDTHS.begin(), WIDTHS.end(), width);
    return found == WIDTHS.end() ? MapSize::None : MapSize(found - WIDTHS.begin());
}

int32_t ClampedMapWidth(int32_t width, bool allowAny)
{
    return allowAny && width == ANY ? ANY : std::clamp(width, MIN_MAP_SIZE, MAX_MAP_SIZE);
}

} // namespace MapSizeExtensions
