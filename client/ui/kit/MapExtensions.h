#pragma once

#include "logic/model/map/WorldCoordinates.h"
#include "stage/core/Geometry.h"

/// Where the tiles of a map lie in the world, seen from the south-west: x grows to the right and away, y to the left and away.
namespace MapExtensions {

inline constexpr Vec2 TILE_STEP{0.4811f, 0.288f};
/// Buildings, borders and fish at sea lie lower.
inline constexpr float WATER_LEVEL = -0.067f;

/// The middle of a tile.
constexpr Vec2 ToPosition(WorldCoordinates tile) { return Vec2{float(tile.x - tile.y), float(tile.x + tile.y)} * TILE_STEP; }

/// The tile that people mean when they point there, whether or not the map has it. What stands on a tile rises above its middle,
/// so the place that belongs to it lies a little higher.
WorldCoordinates ToWorldCoordinates(Vec2 position);
/// The tile whose ground is there.
WorldCoordinates ScreenToWorldCoordinates(Vec2 position);

} // namespace MapExtensions
