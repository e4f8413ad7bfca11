#pragma once

#include "stage/core/Geometry.h"

#include <array>

/// Where a ray meets the outline through four corners first. When it passes by: of the points in which the edges come closest to
/// the ray, the one nearest to its origin. The direction has the length 1.
Vec2 ClosestOutlinePoint(const std::array<Vec2, 4>& corners, Vec2 origin, Vec2 direction);
