#pragma once

#include <cstdint>
#include <vector>

/// Forms that are cut from paper: closed outlines as lists of points, y down. They are moved, turned and mirrored as points and never
/// by turning the canvas; so the light stays where it is.
struct Point {
    double x = 0, y = 0;
};
inline Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
inline Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
inline Point operator*(Point a, double k) { return {a.x * k, a.y * k}; }

using Shape = std::vector<Point>;

struct Extent {
    double left = 1e9, top = 1e9, right = -1e9, bottom = -1e9;
};
Extent Around(const Shape& shape);

Shape Moved(Shape shape, double dx, double dy);
Shape Scaled(Shape shape, double kx, double ky);
inline Shape Mirrored(Shape shape) { return Scaled(std::move(shape), -1, 1); }
Shape Turned(Shape shape, double degrees, Point about = {});
/// Several shapes that are one sheet, such as a ring and its hole, cannot be joined; these can: the second follows the first.
Shape Joined(Shape first, const Shape& second);

Shape Ellipse(double x, double y, double rx, double ry);
inline Shape Disc(Point at, double r) { return Ellipse(at.x, at.y, r, r); }
Shape Box(double x, double y, double width, double height, double corner = 0);
Shape Star(Point at, int points, double outer, double inner, double turn = 0);
/// A closed curve through the points.
Shape Smooth(const Shape& points, int steps = 10);
/// A polygon with rounded corners.
Shape Rounded(const Shape& points, double radius);
/// An open line that bends softly through the points.
Shape Curve(const Shape& points, int steps = 8);
/// A strip of paper along such a line, with round ends; its width runs from one to the other.
Shape Strip(const Shape& line, double from, double to);
/// An open line along an ellipse, in degrees.
Shape Arc(Point at, double rx, double ry, double from, double to, int steps = 24);
/// Foliage, clouds, foam: an ellipse whose edge is cut into bumps.
Shape Scallops(double x, double y, double rx, double ry, int bumps, double depth, double phase = 0);
/// A leaf, petal or flame from its foot upwards.
inline Shape Leaf(double length, double width)
{
    return Smooth({{0, 0}, {width / 2, -length * 0.45}, {0, -length}, {-width / 2, -length * 0.45}}, 8);
}

/// Numbers that look like chance and are the same on every machine.
struct Chance {
    uint32_t state;

    explicit Chance(uint32_t seed) : state(seed * 2654435761u + 12345) {}
    double Next()
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return (state >> 8) / 16777216.0;
    }
    double In(double low, double high) { return low + (high - low) * Next(); }
    int Pick(int count) { return int(Next() * count) % count; }
};
