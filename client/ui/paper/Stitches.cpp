/*
 * Lays copies of one stitch sprite, either in a straight line or around a rounded rectangle. Build
 * centres as many as fit at a fixed step, while Around adjusts the step so that the seam closes
 * without a gap. Both place each copy through LayStitch.
 */
#include "client/ui/paper/Stitches.h"

#include <numbers>

namespace {

constexpr float SEAM_STEP = 13;

void LayStitch(Triangles& triangles, const Sprite& stitch, Vec2 at, float angle, const Matrix& world, const Paint& paint)
{
    triangles.Add(stitch, world * Matrix::Of(at, angle, {100, 100}), paint);
}

} // namespace

void Stitches::Build(Triangles& triangles) const
{
    if (!sprite || step <= 0) return;
    const Rect box = Local();
    const bool isUpright = box.height > box.width;
    const int count = static_cast<int>(std::max(box.width, box.height) / step);
    for (int i = 0; i < count; ++i) {
        // Centres the row on the box: a side of 100 with step 14 holds 7 stitches, from -42 to 42.
        const float along = (static_cast<float>(i) - static_cast<float>(count - 1) / 2) * step;
        LayStitch(triangles, *sprite.Get(), box.Center() + (isUpright ? Vec2{0, along} : Vec2{along, 0}), isUpright ? 90 : 0,
                  object.World(), GetPaint());
    }
}

void Stitches::Around(Triangles& triangles, const Sprite& stitch, const Rect& form, float radius, const Matrix& world,
                      const Paint& paint)
{
    if (form.IsEmpty()) return;
    radius = std::min({radius, form.width / 2, form.height / 2});
    // Half the straight parts, which is also the distance from the middle to the centres of the
    // corner arcs.
    const Vec2 half = form.Size() / 2 - Vec2{radius, radius};
    const float bend = radius * std::numbers::pi_v<float> / 2, whole = 4 * (half.x + half.y + bend);
    // Rounds to a whole number of stitches: a length of 400 takes 31 at about 12.9 each.
    const float step = whole / std::max(std::round(whole / SEAM_STEP), 1.0f);
    // Each side is a straight line and the corner behind it; the first runs along the lower edge.
    float along = step / 2;
    for (int side = 0; side < 4; ++side) {
        const float heading = 90 * static_cast<float>(side), straight = 2 * Along(half, side % 2);
        const Vec2 ahead = Vec2::FromAngle(heading), outwards = Vec2::FromAngle(heading - 90);
        const Vec2 start = form.Center() + (outwards - ahead) * half;
        for (; along < straight + bend; along += step) {
            // Stays at the heading along the straight part, then turns by up to 90 degrees around
            // the corner's centre.
            const float angle = heading + 90 * std::max(along - straight, 0.0f) / bend;
            LayStitch(triangles, stitch, start + ahead * std::min(along, straight) + Vec2::FromAngle(angle - 90) * radius, angle,
                      world, paint);
        }
        // What is left over carries on into the next side, so the spacing stays even across the
        // joint.
        along -= straight + bend;
    }
}
