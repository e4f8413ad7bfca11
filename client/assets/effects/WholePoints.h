#pragma once

#include <cstdint>

/// The match counts health in tenths; people see whole points. Halves go to the even neighbour: 15 and 25 are both 2.
constexpr int32_t WholePoints(int32_t tenths)
{
    if (tenths < 0) return -WholePoints(-tenths);
    const int32_t whole = tenths / 10, rest = tenths % 10;
    return whole + (rest > 5 || (rest == 5 && whole % 2 == 1));
}
