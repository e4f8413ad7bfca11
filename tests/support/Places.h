#pragma once

#include "tests/support/TestMatch.h"

using Places = std::vector<WorldCoordinates>;

inline Places PlacesOf(const auto& tiles)
{
    Places places;
    for (const TileData* tile : tiles) places.push_back(tile->coordinates);
    return places;
}

/// The rows of a square map without anything on it.
inline std::vector<std::string> Fields(int32_t size)
{
    std::string row;
    for (int32_t x = 0; x < size; ++x) row += "f ";
    return std::vector<std::string>(size, row);
}
