#pragma once

#include "stage/core/Geometry.h"

#include <vector>

/// A way for MoveAlong. It begins wherever the thing stands that takes it.
class Path {
public:
    /// A smooth one through all the points.
    static Path Through(std::vector<Vec2> points);
    /// Of cubic Bézier pieces, three points each: its end, then the handle at its start and the one at its end.
    static Path Bezier(std::vector<Vec2> points);

    void StartAt(Vec2 start);
    float Length() const { return distances.back(); }
    /// At an even pace: a share of the whole length.
    Vec2 At(float share) const;

private:
    Path(std::vector<Vec2> points, bool isBezier) : points(std::move(points)), isBezier(isBezier) {}

    std::vector<Vec2> points;
    bool isBezier;
    std::vector<Vec2> places; // many along the way
    std::vector<float> distances{0};
};
