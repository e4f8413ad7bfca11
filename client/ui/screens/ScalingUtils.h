#pragma once

/// How dense the screen is taken to be.
namespace ScalingUtils {

/// At this density the ratio is 1.
inline constexpr float BASE_DPI = 221;
/// Pixels for a unit of the world, by which the map's camera sizes its view.
inline constexpr float PIXELS_TO_UNIT = 1056;

float GetDPI();
/// Wider than high, and than a small phone.
bool IsWideScreen();
inline float GetDPIRatio() { return GetDPI() / BASE_DPI; }

/// In pixels: how far a finger goes before it drags, and how far it may slip in a tap.
inline float ScaledDragThreshold() { return GetDPI() * 0.015f; }
inline float ScaledMinTapThreshold() { return GetDPI() * 0.1f; }
inline float ScaledMaxTapThreshold() { return GetDPI() * 0.25f; }

} // namespace ScalingUtils
