/*
 * Converts between page pixels, whose y grows downwards, and units from the pivot, whose y grows
 * upwards, and tests points against the outline.
 */
#include "stage/draw/Sprite.h"

#include <algorithm>

Vec2 Sprite::OnPage(Vec2 point) const
{
    // For a frame at (10, 20) of 40 x 60 pixels, a central pivot and 100 pixels per unit, (0, 0.1)
    // lands at (30, 40): 20 + 30 - 10.
    return {pixels.x + pivot.x * pixels.width + point.x * perUnit, pixels.y + (1 - pivot.y) * pixels.height - point.y * perUnit};
}

void Sprite::SetOutline(const std::vector<Vec2>& onPage)
{
    const Vec2 origin = OnPage({0, 0});
    corners.clear();
    triangles.clear();
    for (const Vec2 p : onPage) corners.push_back(Vec2{p.x - origin.x, origin.y - p.y} / perUnit);
    // A fan around corner 0: four corners give 0 1 2 and 0 2 3.
    for (size_t i = 2; i < corners.size(); ++i)
        triangles.insert(triangles.end(), {0, static_cast<uint16_t>(i - 1), static_cast<uint16_t>(i)});
}

bool Sprite::Covers(Vec2 point) const
{
    const auto side = [&](Vec2 from, Vec2 to) {
        const Vec2 edge = to - from, way = point - from;
        return edge.x * way.y - edge.y * way.x;
    };
    for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
        const Vec2 a = corners[triangles[i]], b = corners[triangles[i + 1]], c = corners[triangles[i + 2]];
        const auto [least, most] = std::minmax({side(a, b), side(b, c), side(c, a)});
        // Equal signs on all three sides mean inside, whichever way round the corners run; zero is
        // on the edge.
        if (least >= 0 || most <= 0) return true;
    }
    return false;
}

Rect Sprite::Bounds() const
{
    if (corners.empty()) return {};
    Vec2 low = corners[0], high = low;
    for (const Vec2 p : corners) {
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    return Rect::Between(low, high);
}
