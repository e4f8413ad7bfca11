/*
 * Converts between degrees and the radians of the standard functions, and builds and inverts
 * matrices.
 */
#include "stage/core/Geometry.h"

#include <numbers>

static constexpr float DEGREE = std::numbers::pi_v<float> / 180;

float Vec2::Angle() const { return std::atan2(y, x) / DEGREE; }

Vec2 Vec2::FromAngle(float degrees) { return {std::cos(degrees * DEGREE), std::sin(degrees * DEGREE)}; }

Matrix Matrix::Of(Vec2 position, float angle, Vec2 scale)
{
    if (angle == 0) return {{scale.x, 0}, {0, scale.y}, position};
    const Vec2 right = Vec2::FromAngle(angle);
    // The second axis is right turned by 90 degrees: (0, 1) gives (-1, 0).
    return {right * scale.x, Vec2{-right.y, right.x} * scale.y, position};
}

Matrix Matrix::Inverse() const
{
    const float area = x.x * y.y - x.y * y.x;
    // A tiny area counts as none, since 1 / area would be infinite.
    if (area == 0 || !std::isfinite(1 / area)) return {{0, 0}, {0, 0}, {0, 0}};
    const Matrix back{Vec2{y.y, -x.y} / area, Vec2{-y.x, x.x} / area, {}};
    return {back.x, back.y, -back.Turn(origin)};
}
