#pragma once

#include "base/Fields.h"

#include <algorithm>
#include <cmath>

/// Places and shapes on the flat stage. x grows to the right, y grows upwards, angles are degrees and turn to the left.

struct Vec2 {
    float x = 0;
    float y = 0;

    FIELDS_OF(Vec2, x, y)

    float Length() const { return std::hypot(x, y); }
    /// The same direction with length 1; (0, 0) stays.
    Vec2 Unit() const
    {
        const float length = Length();
        return length > 0 ? Vec2{x / length, y / length} : Vec2();
    }
    /// Where it points, in degrees.
    float Angle() const;
    static Vec2 FromAngle(float degrees);

    friend constexpr bool operator==(Vec2, Vec2) = default;
    friend constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vec2 operator-(Vec2 a) { return {-a.x, -a.y}; }
    friend constexpr Vec2 operator*(Vec2 a, float f) { return {a.x * f, a.y * f}; }
    friend constexpr Vec2 operator*(float f, Vec2 a) { return a * f; }
    friend constexpr Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
    friend constexpr Vec2 operator/(Vec2 a, float f) { return {a.x / f, a.y / f}; }
    Vec2& operator+=(Vec2 b) { return *this = *this + b; }
    Vec2& operator-=(Vec2 b) { return *this = *this - b; }
    Vec2& operator*=(float f) { return *this = *this * f; }
};

/// Its place is the lower left corner.
struct Rect {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    FIELDS_OF(Rect, x, y, width, height)
    static constexpr Rect Between(Vec2 lowerLeft, Vec2 upperRight)
    {
        return {lowerLeft.x, lowerLeft.y, upperRight.x - lowerLeft.x, upperRight.y - lowerLeft.y};
    }

    constexpr Vec2 LowerLeft() const { return {x, y}; }
    constexpr Vec2 UpperRight() const { return {x + width, y + height}; }
    constexpr Vec2 Size() const { return {width, height}; }
    constexpr Vec2 Center() const { return {x + width / 2, y + height / 2}; }
    constexpr bool IsEmpty() const { return width <= 0 || height <= 0; }
    /// The lower and left edges belong to it, the others don't.
    constexpr bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
    constexpr bool Touches(const Rect& r) const
    {
        return x < r.x + r.width && r.x < x + width && y < r.y + r.height && r.y < y + height;
    }
    /// What both cover; without size when they don't touch.
    constexpr Rect Common(const Rect& r) const
    {
        const Vec2 low{std::max(x, r.x), std::max(y, r.y)};
        return {low.x, low.y, std::max(0.0f, std::min(x + width, r.x + r.width) - low.x),
                std::max(0.0f, std::min(y + height, r.y + r.height) - low.y)};
    }
    /// The smallest one around both.
    constexpr Rect Joined(const Rect& r) const
    {
        return Between({std::min(x, r.x), std::min(y, r.y)},
                       {std::max(x + width, r.x + r.width), std::max(y + height, r.y + r.height)});
    }

    friend constexpr bool operator==(const Rect&, const Rect&) = default;
};

/// Widths at the four sides: of a frame, a margin, a notch.
struct Edges {
    float left = 0;
    float bottom = 0;
    float right = 0;
    float top = 0;

    FIELDS_OF(Edges, left, bottom, right, top)
    friend constexpr bool operator==(const Edges&, const Edges&) = default;
};

/// Takes places of one object into the space of another: p becomes x * p.x + y * p.y + origin.
struct Matrix {
    Vec2 x{1, 0};
    Vec2 y{0, 1};
    Vec2 origin;

    static Matrix Of(Vec2 position, float angle, Vec2 scale);

    constexpr Vec2 operator*(Vec2 p) const { return x * p.x + y * p.y + origin; }
    /// Without the origin: for directions and sizes.
    constexpr Vec2 Turn(Vec2 p) const { return x * p.x + y * p.y; }
    /// The right one first.
    constexpr Matrix operator*(const Matrix& m) const { return {Turn(m.x), Turn(m.y), *this * m.origin}; }
    /// The way back. From something without size there is none: it leads to (0, 0).
    Matrix Inverse() const;

    friend constexpr bool operator==(const Matrix&, const Matrix&) = default;
};

template<class T> constexpr T Mix(const T& a, const T& b, float share) { return a + (b - a) * share; }
