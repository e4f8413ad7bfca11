#pragma once

#include "tools/artist/pictures/Motif.h"

/// A tile is a diamond on a board. All that stands on it is drawn around the middle of the diamond.
constexpr double HALF_WIDTH = 0.4811, HALF_HEIGHT = 0.288;
constexpr double SEA = 0.067;                 // the water lies this much lower
constexpr double BOARD = 0.15;                // thickness of the board under the land
constexpr Colour INK{0.169, 0.114, 0.227, 1}; // eyes and the smallest dark marks

/// A place in tile coordinates: x grows to the upper right, y to the upper left.
inline Point OnGround(double x, double y, double up = 0) { return {(x - y) * HALF_WIDTH, -(x + y) * HALF_HEIGHT - up}; }
inline Shape Diamond(double k = 1, double up = 0)
{
    return {{-HALF_WIDTH * k, -up}, {0, -HALF_HEIGHT * k - up}, {HALF_WIDTH * k, -up}, {0, HALF_HEIGHT * k - up}};
}

void DrawGround(Spot d, const Look& look);
void DrawWater(Spot d, bool deep, bool leftWall, bool rightWall);
/// A strip of foam. Land lies behind the water, at its upper left, or in front of it at the lower right; mirrored, on the other side.
void DrawShore(Spot d, bool inFront, bool swamp, bool mirrored = false);
