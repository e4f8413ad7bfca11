/*
 * Turns a row of points into a band of triangles that shows the disc texture. The setters tell the
 * base class whether the corners merely changed or their number did; Build then computes them, and
 * Extent gives the box around them in the object's own space.
 */
#include "stage/draw/Line.h"

#include "stage/draw/Graphics.h"

void Line::SetPoints(std::vector<Vec2> to)
{
    if (to == points) return;
    // Has to be compared before the move. As many points as before need the same corners and
    // triangles, with other values.
    const bool isAlike = to.size() == points.size();
    points = std::move(to);
    isAlike ? Changed() : Remade();
}

void Line::SetWidth(float start, float end)
{
    startWidth = start;
    endWidth = end;
    Changed();
}

void Line::SetColors(Color start, Color end)
{
    startColor = start;
    endColor = end;
    Changed();
}

/// The line is cut out of a disc: its ends are the two halves, all between is the disc's middle, drawn out long.
void Line::Build(Triangles& triangles, const Matrix& matrix) const
{
    if (points.size() < 2) return;
    // Places in the world are first brought into the object's space, from which matrix leads on.
    const Matrix way = inWorld ? matrix * object.World().Inverse() : matrix;

    // Across each point runs a pair of corners; one more pair closes each end.
    const size_t last = points.size() - 1, pairs = points.size() + 2;
    // Pair i owns the corners 2i and 2i + 1, and two triangles join it to the next pair. Three
    // points make 5 pairs, 10 corners and 24 fields.
    std::vector<uint16_t> fields;
    for (size_t i = 0; i + 1 < pairs; ++i)
        for (const int step : {0, 1, 3, 0, 3, 2}) fields.push_back(static_cast<uint16_t>(i * 2 + step));
    const std::span<Vertex> corners = triangles.Add(Graphics::Disc(), pairs * 2, fields);

    float length = 0, passed = 0;
    // The whole length is needed first, as width and colour depend on the share of it that has
    // been passed.
    for (size_t i = 1; i <= last; ++i) length += (points[i] - points[i - 1]).Length();
    const Paint paint = GetPaint();
    // place runs across the disc: 0 and 1 are its outer edges, for the ends, and 0.5 is its
    // middle, for all points between.
    const auto put = [&](size_t pair, Vec2 middle, Vec2 across, float place, float share) {
        const Paint here = paint.Over(Paint(Mix(startColor, endColor, share)));
        for (const int side : {0, 1}) {
            Vertex& corner = corners[pair * 2 + side];
            corner = {way * (side ? middle - across : middle + across), {}, here};
            corner.SetPlace({place, static_cast<float>(side)});
        }
    };
    for (size_t i = 0; i <= last; ++i) {
        if (i > 0) passed += (points[i] - points[i - 1]).Length();
        // When all points coincide there is no length to divide by, and the start values count.
        const float share = length > 0 ? passed / length : 0;
        const float half = Mix(startWidth, endWidth, share) / 2;
        const Vec2 before = (points[i] - points[i > 0 ? i - 1 : i]).Unit(),
                   after = (points[i < last ? i + 1 : i] - points[i]).Unit();
        // Where the line turns straight back, the two directions cancel out, so the one before is
        // taken.
        const Vec2 along = before + after == Vec2() ? before : (before + after).Unit();
        // At a bend the edges meet further out, but never so far that a sharp one grows a spike.
        const Vec2 forward = i < last ? after : before;
        // Dividing by the cosine of half the bend keeps the width even: a right angle gives 1 /
        // 0.707, about 1.41. The lower bound of 0.5 limits the reach to 2.
        const float reach = 1 / std::max(along.x * forward.x + along.y * forward.y, 0.5f);
        const Vec2 across = Vec2{-along.y, along.x} * (half * reach);
        put(i + 1, points[i], across, 0.5f, share);
        // The closing pairs lie half a width beyond the first and last point, which makes the ends
        // round.
        if (i == 0) put(0, points[i] - along * half, across, 0, share);
        if (i == last) put(i + 2, points[i] + along * half, across, 1, share);
    }
}

Rect Line::Extent() const
{
    if (points.empty()) return {};
    const Matrix way = inWorld ? object.World().Inverse() : Matrix();
    const float half = std::max(startWidth, endWidth) / 2;
    Rect extent;
    for (const Vec2 point : points) {
        const Vec2 p = way * point;
        const Rect around{p.x - half, p.y - half, half * 2, half * 2};
        // The empty rectangle at the start is replaced, not joined, so it does not stretch the
        // box.
        extent = extent.IsEmpty() ? around : extent.Joined(around);
    }
    return extent;
}
