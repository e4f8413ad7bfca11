#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace MathUtils {

constexpr bool IsApproximately(float a, float b, float threshold) { return a <= b + threshold && a >= b - threshold; }

/// From a to b as t goes from 0 to 1; outside of that the nearer end.
constexpr float Lerp(float a, float b, float t)
{
    const float part = std::clamp(t, 0.0f, 1.0f);
    return part * b + (1 - part) * a;
}

/// To the nearest whole number, halves to the even one.
inline int32_t RoundHalfEven(double value) { return static_cast<int32_t>(std::nearbyint(value)); }

} // namespace MathUtils
