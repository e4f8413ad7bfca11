#pragma once

#include "stage/core/Geometry.h"

#include <vector>

/// Pieces of a picture without dents, which are cut with straight lines as with scissors. Every corner knows its place on the
/// page.
class Pieces {
public:
    struct Corner {
        Vec2 at, page;
        float cover = 1; // how much is seen there
    };
    using Piece = std::vector<Corner>;

    std::vector<Piece> all;

    /// What lies to the left of a line that comes from a point in a direction.
    Pieces LeftOf(Vec2 point, Vec2 direction) const;
    /// A pie from one angle to another, turning left; no more than half a circle.
    Pieces Between(Vec2 middle, float from, float to) const;
    /// Without a circle, whose edge fades over a width.
    Pieces Outside(Vec2 middle, float radius, float fade) const;
    void Add(Pieces more);
};
