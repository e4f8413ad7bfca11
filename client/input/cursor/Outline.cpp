/*
 * Finds where a ray first meets a four-cornered outline. Each edge is tested for a true crossing,
 * and only when none crosses does a second pass take the points of closest approach; in both
 * passes the one nearest to the origin wins.
 */
#include "client/input/cursor/Outline.h"

#include <optional>

namespace {

constexpr float RAY_LENGTH = 5000; // across any screen

float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }

struct Segment {
    Vec2 from, to;

    Vec2 NearestTo(Vec2 point) const
    {
        const Vec2 way = to - from;
        // An edge without length would divide by zero; its one point is the answer.
        return way == Vec2() ? from : from + way * std::clamp(Dot(point - from, way) / Dot(way, way), 0.0f, 1.0f);
    }
};

std::optional<Vec2> Crossing(const Segment& edge, const Segment& ray)
{
    const auto side = [](const Segment& of, Vec2 point) { return Cross(of.to - of.from, point - of.from); };
    const float first = side(ray, edge.from), second = side(ray, edge.to);
    // The ends of each segment must lie strictly on opposite sides of the other, so mere touching
    // is left to Approach. With first 2 and second -6 the point lies 2 / 8, a quarter, along the
    // edge.
    if (first * second >= 0 || side(edge, ray.from) * side(edge, ray.to) >= 0) return std::nullopt;
    return Mix(edge.from, edge.to, first / (first - second));
}

/// Two segments that do not cross come closest at an end of one of them. Of an edge that runs beside the ray, the point next to
/// the ray's origin counts.
Vec2 Approach(const Segment& edge, const Segment& ray)
{
    constexpr float SAME = 0.01f;
    const auto gap = [&](Vec2 point) { return (ray.NearestTo(point) - point).Length(); };
    Vec2 best = edge.NearestTo(ray.from);
    // Another point has to be closer by more than SAME, or rounding on a parallel edge could move
    // the answer to its far end.
    for (const Vec2 point : {edge.from, edge.to, edge.NearestTo(ray.to)})
        if (gap(point) < gap(best) - SAME) best = point;
    return best;
}

} // namespace

Vec2 ClosestOutlinePoint(const std::array<Vec2, 4>& corners, Vec2 origin, Vec2 direction)
{
    const Segment ray{origin, origin + direction * RAY_LENGTH};
    const auto edge = [&](size_t i) { return Segment{corners[i], corners[(i + 1) % 4]}; };
    std::optional<Vec2> nearest;
    const auto offer = [&](Vec2 point) {
        if (!nearest || (point - origin).Length() < (*nearest - origin).Length()) nearest = point;
    };
    for (size_t i = 0; i < 4; ++i)
        if (const std::optional<Vec2> point = Crossing(edge(i), ray)) offer(*point);
    if (nearest) return *nearest;
    for (size_t i = 0; i < 4; ++i) offer(Approach(edge(i), ray));
    return *nearest;
}
