#pragma once

#include "base/Enumeration.h"

#include <array>

struct WorldCoordinates;

/// The eight ways from one tile to its neighbours, clockwise with north up, and none. North is the way of growing y.
ENUMERATION(GridDirection, int32_t, SW = 0, W = 1, NW = 2, N = 3, NE = 4, E = 5, SE = 6, S = 7, NONE = 8);

/// A set of directions; the flag of a direction is 1 shifted left by it.
enum class GridDirectionFlag : int32_t { None = 0, SW = 1, W = 2, NW = 4, N = 8, NE = 16, E = 32, SE = 64, S = 128 };

constexpr GridDirectionFlag operator|(GridDirectionFlag a, GridDirectionFlag b)
{
    return static_cast<GridDirectionFlag>(static_cast<int32_t>(a) | static_cast<int32_t>(b));
}
constexpr GridDirectionFlag operator&(GridDirectionFlag a, GridDirectionFlag b)
{
    return static_cast<GridDirectionFlag>(static_cast<int32_t>(a) & static_cast<int32_t>(b));
}
constexpr GridDirectionFlag& operator|=(GridDirectionFlag& a, GridDirectionFlag b) { return a = a | b; }

namespace GridDirections {

inline constexpr int32_t COUNT = 8; // without NONE

constexpr GridDirection FromNumber(int32_t number) { return static_cast<GridDirection>(number & (COUNT - 1)); }
constexpr GridDirection Opposite(GridDirection d) { return FromNumber(static_cast<int32_t>(d) + COUNT / 2); }
constexpr GridDirection Next(GridDirection d)
{
    return d == GridDirection::S ? GridDirection::SW : static_cast<GridDirection>(static_cast<int32_t>(d) + 1);
}
constexpr GridDirection Previous(GridDirection d)
{
    return d == GridDirection::SW ? GridDirection::S : static_cast<GridDirection>(static_cast<int32_t>(d) - 1);
}
/// All eight, the nearest to this one first: itself, to its left, to its right, further to its left, and so on.
std::array<GridDirection, COUNT> FanFrom(GridDirection first);
/// Any, or none, by chance: nothing for rules, which have to come out the same everywhere.
GridDirection Random();
/// The direction between the two. Between opposite ones that is a quarter turn clockwise from the first.
GridDirection Average(GridDirection a, GridDirection b);

constexpr GridDirectionFlag ToFlag(GridDirection d) { return static_cast<GridDirectionFlag>(1 << static_cast<int32_t>(d)); }
/// Every direction of the other set lies in this one.
constexpr bool ContainsDirection(GridDirectionFlag flag, GridDirectionFlag otherFlag) { return (flag & otherFlag) == otherFlag; }

/// The step to the neighbour; (0,0) for everything that is no direction.
WorldCoordinates ToCoordinates(GridDirection direction);
/// The step of a whole set: north wins over south, east over west.
WorldCoordinates ToCoordinates(GridDirectionFlag directions);

} // namespace GridDirections
