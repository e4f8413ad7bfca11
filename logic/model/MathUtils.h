#pragma once

#include <algorithm>

namespace MathUtils {

constexpr bool IsApproximately(float a, float b, float threshold) { return a <= b + threshold && a >= b - threshold; }

/// From a to b as t goes from 0 to 1; outside of that the nearer end.
constexpr float Lerp(float a, float b, float t)
{
    const float part = std::clamp(t, 0.0f, 1.0f);
    return part * b + (1 - part) * a;
}

} // namespace MathUtils
