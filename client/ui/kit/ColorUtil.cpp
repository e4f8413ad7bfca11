/*
 * Converts between colour shares and packed numbers, with red in the highest of three bytes:
 * 0xFF3300 is 1, 0.2, 0.
 */
#include "client/ui/kit/ColorUtil.h"

#include "base/Format.h"
#include "logic/model/players/PlayerState.h"

Color ColorUtil::ColorFromInt(int32_t packed)
{
    const auto part = [&](int bits) { return static_cast<float>(packed >> bits & 0xFF) / 255; };
    return {part(16), part(8), part(0)};
}

int32_t ColorUtil::ColorToInt(const Color& color)
{
    // Cuts off fractions: 0.5 becomes 127. Shares must lie within 0 and 1, or they spill into the
    // neighbouring byte.
    const auto part = [](float share) { return static_cast<int32_t>(share * 255); };
    return (part(color.r) << 16) + (part(color.g) << 8) + part(color.b);
}

std::string ColorUtil::ColorToHex(const Color& color) { return Format("{0:X6}", ColorToInt(color)); }

Color ClientPlayerExtensions::GetPlayerColor(const PlayerState& player) { return ColorUtil::ColorFromInt(player.color); }
