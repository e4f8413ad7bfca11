#pragma once

#include "stage/draw/Visible.h"

#include <array>

/// A line through points, with round ends and soft edges. Width and colour change evenly from its start to its end; the tint
/// comes on top.
class Line : public Kind<Line, Visible> {
public:
    std::vector<Vec2> points;
    float startWidth = 0.1f, endWidth = 0.1f;
    Color startColor = WHITE, endColor = WHITE;
    bool inWorld = false; // the points are places in the world, wherever its object is
    FIELDS_OF_DERIVED(Line, Visible, points, startWidth, endWidth, startColor, endColor, inWorld)

    void SetPoints(std::vector<Vec2> points);
    void SetWidth(float start, float end);
    void SetColors(Color start, Color end);

    void Build(Triangles& triangles, const Matrix& matrix) const override;
    Rect Extent() const override;
};
