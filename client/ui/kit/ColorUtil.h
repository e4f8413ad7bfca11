#pragma once

#include "stage/core/Color.h"

struct PlayerState;

/// Colours as the rules and saved matches keep them: 0xRRGGBB, always covering.
namespace ColorUtil {

inline constexpr int32_t WhiteInt = 0xFFFFFF;

Color ColorFromInt(int32_t packed);
int32_t ColorToInt(const Color& color);
/// Like FF3300.
std::string ColorToHex(const Color& color);
constexpr Color SetAlphaOnColor(const Color& color, float alpha) { return color.WithAlpha(alpha); }

} // namespace ColorUtil

namespace ClientPlayerExtensions {
/// Of the player's borders, cities and units.
Color GetPlayerColor(const PlayerState& player);
} // namespace ClientPlayerExtensions
