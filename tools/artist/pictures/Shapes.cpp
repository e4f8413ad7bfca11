/*
 * Builds and changes outlines as plain lists of points, which the drawing code joins with straight
 * lines. Curves are therefore broken into short steps here. Closed shapes do not repeat their
 * first point, while open lines such as those of Curve and Arc include both ends. As y points
 * down, growing angles turn clockwise on the picture.
 */
#include "tools/artist/pictures/Shapes.h"

#include <algorithm>
#include <cmath>

// An empty shape gives back the starting values of Extent.
Extent Around(const Shape& shape)
{
    Extent f;
    for (Point p : shape) f = {std::min(f.left, p.x), std::min(f.top, p.y), std::max(f.right, p.x), std::max(f.bottom, p.y)};
    return f;
}

Shape Moved(Shape shape, double dx, double dy)
{
    for (Point& p : shape) p = {p.x + dx, p.y + dy};
    return shape;
}

Shape Scaled(Shape shape, double kx, double ky)
{
    for (Point& p : shape) p = {p.x * kx, p.y * ky};
    return shape;
}

Shape Turned(Shape shape, double degrees, Point about)
{
    double a = degrees * M_PI / 180, c = std::cos(a), s = std::sin(a);
    for (Point& p : shape) {
        Point q = p - about;
        p = {about.x + q.x * c - q.y * s, about.y + q.x * s + q.y * c};
    }
    return shape;
}

// The result is one single outline: the last point of the first shape is connected straight to the
// first point of the second.
Shape Joined(Shape first, const Shape& second)
{
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

Shape Ellipse(double x, double y, double rx, double ry)
{
    Shape s;
    // 72 points, 5 degrees apart, starting at the right.
    for (int i = 0; i < 72; i++) s.push_back({x + rx * std::cos(i * M_PI / 36), y + ry * std::sin(i * M_PI / 36)});
    return s;
}

Shape Box(double x, double y, double width, double height, double corner)
{
    Shape s{{x, y}, {x + width, y}, {x + width, y + height}, {x, y + height}};
    return corner > 0 ? Rounded(s, corner) : s;
}

Shape Star(Point at, int points, double outer, double inner, double turn)
{
    Shape s;
    for (int i = 0; i < 2 * points; i++) {
        // Outer and inner points take turns, beginning with an outer one at the top. Five points
        // give ten corners 36 degrees apart; `turn` is in radians.
        double a = i * M_PI / points + turn, r = i % 2 ? inner : outer;
        s.push_back({at.x + r * std::sin(a), at.y - r * std::cos(a)});
    }
    return s;
}

/// On the way from b to c, coming from a and going on to d.
static Point Bend(Point a, Point b, Point c, Point d, double t)
{
    // A Catmull-Rom spline: t = 0 gives exactly b and t = 1 exactly c, while a and d only shape
    // the direction. So neighbouring pieces meet without a gap.
    const double t2 = t * t, t3 = t2 * t;
    return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * t2 + (b * 3 - a - c * 3 + d) * t3) * 0.5;
}

Shape Smooth(const Shape& p, int steps)
{
    Shape s;
    int n = int(p.size());
    for (int i = 0; i < n; i++) {
        // The indices wrap around, so the curve closes and passes through each given point.
        Point a = p[(i + n - 1) % n], b = p[i], c = p[(i + 1) % n], d = p[(i + 2) % n];
        for (int k = 0; k < steps; k++) s.push_back(Bend(a, b, c, d, double(k) / steps));
    }
    return s;
}

Shape Rounded(const Shape& p, double radius)
{
    Shape s;
    int n = int(p.size());
    for (int i = 0; i < n; i++) {
        Point a = p[(i + n - 1) % n], b = p[i], c = p[(i + 1) % n];
        double la = std::hypot(a.x - b.x, a.y - b.y), lc = std::hypot(c.x - b.x, c.y - b.y);
        // The rounding takes at most half of each edge, so two corners never overlap: radius 0.03
        // on an edge of 0.04 would be 0.75 and becomes 0.5.
        Point u = b + (a - b) * std::min(0.5, radius / la), v = b + (c - b) * std::min(0.5, radius / lc);
        for (int k = 0; k <= 6; k++) {
            double t = k / 6.0;
            // A quadratic Bézier curve from u to v that is pulled towards the old corner b.
            s.push_back(u * ((1 - t) * (1 - t)) + b * (2 * t * (1 - t)) + v * (t * t));
        }
    }
    return s;
}

Shape Curve(const Shape& p, int steps)
{
    Shape line;
    for (size_t i = 0; i + 1 < p.size(); i++) {
        // At the ends the missing neighbour is replaced by the end point itself.
        Point a = p[i ? i - 1 : 0], b = p[i], c = p[i + 1], d = p[std::min(i + 2, p.size() - 1)];
        for (int k = 0; k < steps; k++) line.push_back(Bend(a, b, c, d, double(k) / steps));
    }
    // The loop stops short of t = 1, so the last point is added here; the line needs at least one.
    line.push_back(p.back());
    return line;
}

Shape Strip(const Shape& points, double from, double to)
{
    // Three to nine points are taken as a rough line and smoothed; two stay straight, and ten or
    // more count as fine enough already.
    const Shape line = points.size() > 2 && points.size() < 10 ? Curve(points) : points;
    Shape left, right;
    int n = int(line.size());
    for (int i = 0; i < n; i++) {
        Point d = line[std::min(i + 1, n - 1)] - line[std::max(i - 1, 0)];
        // The width goes evenly from `from` to `to` by the number of points, not by length. The
        // lower limit avoids dividing by zero where points coincide.
        double length = std::max(1e-9, std::hypot(d.x, d.y)), w = (from + (to - from) * i / std::max(1, n - 1)) / 2;
        Point side{-d.y / length * w, d.x / length * w};
        left.push_back(line[i] + side);
        right.push_back(line[i] - side);
    }
    auto cap = [](Shape& out, Point a, Point b) {
        Point c = (a + b) * 0.5, r = a - c;
        for (int k = 1; k < 8; k++) {
            // The negative angle makes the half circle bulge outwards at both ends, as long as the
            // outline goes along the left side and back along the right.
            double t = -k * M_PI / 8;
            out.push_back({c.x + r.x * std::cos(t) - r.y * std::sin(t), c.y + r.x * std::sin(t) + r.y * std::cos(t)});
        }
    };
    Shape s = left;
    cap(s, left.back(), right.back());
    s.insert(s.end(), right.rbegin(), right.rend());
    cap(s, right.front(), left.front());
    return s;
}

Shape Arc(Point at, double rx, double ry, double from, double to, int steps)
{
    Shape s;
    for (int i = 0; i <= steps; i++) {
        double a = (from + (to - from) * i / steps) * M_PI / 180;
        s.push_back({at.x + rx * std::cos(a), at.y + ry * std::sin(a)});
    }
    return s;
}

Shape Scallops(double x, double y, double rx, double ry, int bumps, double depth, double phase)
{
    Shape s;
    for (int i = 0; i < bumps * 12; i++) {
        // Twelve points for each bump. The radius share runs from 1 - depth in the notches to 1 on
        // the bumps: with 6 bumps and phase 0 there is a notch at 0 degrees and a crest at 30.
        double a = i * 2 * M_PI / (bumps * 12), k = 1 - depth + depth * std::pow(std::abs(std::sin(bumps * a / 2 + phase)), 0.7);
        s.push_back({x + rx * k * std::cos(a), y + ry * k * std::sin(a)});
    }
    return s;
}
