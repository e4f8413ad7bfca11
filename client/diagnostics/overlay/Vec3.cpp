/*
 * Finds a vector at right angles to another, and turns one into another with angle and length in
 * step.
 */
#include "client/diagnostics/overlay/Vec3.h"

Vec3 Vec3::Upright() const
{
    // Crosses with an axis that isn't the longest part, since a parallel one would give nothing.
    const Vec3 side = Cross(*this, std::abs(z) < std::max(std::abs(x), std::abs(y)) ? Vec3(0, 0, 1) : Vec3(0, 1, 0));
    return side.Unit() * Length();
}

Vec3 Vec3::Turn(Vec3 from, Vec3 to, float share)
{
    const Vec3 a = from.Unit(), b = to.Unit();
    // Rounding may lead past 1, where acos gives no number.
    const float length = std::lerp(from.Length(), to.Length(), share), turned = std::clamp(Dot(a, b), -1.0f, 1.0f);
    // Opposite directions leave almost nothing across to take a direction from.
    const Vec3 across = turned < -0.9999f ? a.Upright() : (b - a * turned).Unit();
    const float angle = std::acos(turned) * share;
    return (a * std::cos(angle) + across * std::sin(angle)) * length;
}
