#pragma once

#include "stage/core/Geometry.h"

/// A place in a world with a depth, or a way through it. The stage is flat, so it is seen along z.
struct Vec3 {
    float x = 0, y = 0, z = 0;

    Vec3() = default;
    constexpr Vec3(float x, float y, float z) : x(x), y(y), z(z) {}
    constexpr Vec3(Vec2 flat) : x(flat.x), y(flat.y) {}

    float Length() const { return std::hypot(x, y, z); }
    /// The same direction with length 1; nothing for what is as good as nothing.
    Vec3 Unit() const
    {
        const float length = Length();
        return length > 1e-5f ? *this * (1 / length) : Vec3();
    }
    static constexpr float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
    static constexpr Vec3 Cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
    /// Upright to it and as long.
    Vec3 Upright() const;
    /// Along the arc from one to the other; by way of Upright where they are opposite.
    static Vec3 Turn(Vec3 from, Vec3 to, float share);

    friend constexpr bool operator==(Vec3, Vec3) = default;
    friend constexpr Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend constexpr Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend constexpr Vec3 operator-(Vec3 a) { return {-a.x, -a.y, -a.z}; }
    friend constexpr Vec3 operator*(Vec3 a, float f) { return {a.x * f, a.y * f, a.z * f}; }
};
