#pragma once

#include "base/Fields.h"
#include "logic/model/map/GridDirection.h"

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <string>
#include <vector>

/// The place of a tile: x grows to the east, y to the north. A map keeps its tiles row by row from the south, so a place has an
/// index as soon as the width is known.
struct WorldCoordinates {
    int32_t x = 0;
    int32_t y = 0;

    /// No place at all: an unset city, no home, no capital.
    static const WorldCoordinates NULL_COORDINATES;

    constexpr WorldCoordinates() = default;
    constexpr WorldCoordinates(int32_t x, int32_t y) : x(x), y(y) {}

    FIELDS_OF(WorldCoordinates, x, y)

    friend constexpr bool operator==(WorldCoordinates, WorldCoordinates) = default;
    friend constexpr WorldCoordinates operator+(WorldCoordinates a, WorldCoordinates b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr WorldCoordinates operator-(WorldCoordinates a, WorldCoordinates b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr WorldCoordinates operator/(WorldCoordinates a, int32_t divisor) { return {a.x / divisor, a.y / divisor}; }

    constexpr int32_t SqrMagnitude() const { return x * x + y * y; }
    float Magnitude() const;
    static float Distance(WorldCoordinates a, WorldCoordinates b) { return (b - a).Magnitude(); }
    /// True for the eight neighbours and for the tile itself.
    static constexpr bool IsAdjacent(WorldCoordinates a, WorldCoordinates b) { return (b - a).SqrMagnitude() < 3; }

    constexpr bool IsValid(int32_t width, int32_t height) const { return x >= 0 && x < width && y >= 0 && y < height; }
    constexpr int32_t ToIndex(int32_t width) const { return x + width * y; }
    static constexpr int32_t ToIndex(int32_t x, int32_t y, int32_t width) { return x + width * y; }
    static constexpr WorldCoordinates FromIndex(int32_t index, int32_t width) { return {index % width, index / width}; }

    /// The direction of a step to a neighbour, else NONE.
    static GridDirection ToDirection(WorldCoordinates offset);
    /// The direction that comes closest to the vector; (0,0) gives SW.
    static GridDirection GetDirectionFromDistanceVector(WorldCoordinates vector);
    /// The direction from one tile to another, near or far; to itself NONE.
    static GridDirection GetDirection(WorldCoordinates from, WorldCoordinates to);

    /// The places around a centre, row by row from the south-west, whether or not a map has them. Without diagonals they form a
    /// cross. MapDataExtensions::GetArea gives the tiles of a map, in another order.
    static std::vector<WorldCoordinates> GetArea(WorldCoordinates center, int32_t radius, bool allowDiagonal, bool includeCenter);
    static void GetAreaPreallocated(std::vector<WorldCoordinates>& list, WorldCoordinates center, int32_t radius,
                                    bool allowDiagonal, bool includeCenter);

    std::string ToString() const; // (3,7)
};

inline constexpr WorldCoordinates WorldCoordinates::NULL_COORDINATES{-1, -1};

template<> struct std::hash<WorldCoordinates> {
    size_t operator()(WorldCoordinates c) const
    {
        return static_cast<size_t>(c.x) * 0x9E3779B97F4A7C15u ^ static_cast<size_t>(c.y);
    }
};

namespace MapDataExtensions {

/// Steps without diagonal ones.
inline int32_t ManhattanDistance(WorldCoordinates from, WorldCoordinates to)
{
    return std::abs(from.x - to.x) + std::abs(from.y - to.y);
}
/// Steps when diagonal ones are allowed: what the rules mean by distance.
inline int32_t ChebyshevDistance(WorldCoordinates from, WorldCoordinates to)
{
    return std::max(std::abs(from.x - to.x), std::abs(from.y - to.y));
}

} // namespace MapDataExtensions
