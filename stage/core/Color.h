#pragma once

#include "base/Description.h"

#include <algorithm>

/// Red, green, blue and cover, each from 0 to 1. As text #FF3300 or, with cover, #FF3300CC; or a name from
/// assets/data/Colors.stage: Panel, and with a cover of 70 % Panel/70.
struct Color {
    float r = 1;
    float g = 1;
    float b = 1;
    float a = 1;

    static std::optional<Color> Parse(std::string_view text);
    std::string ToString() const;
    /// Throws when there is no such name.
    static Color Named(std::string_view name);
    static std::vector<std::string_view> Names();
    static constexpr std::string_view WHAT = "colour";

    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

    friend constexpr bool operator==(const Color&, const Color&) = default;
    friend constexpr Color operator+(const Color& c, const Color& d) { return {c.r + d.r, c.g + d.g, c.b + d.b, c.a + d.a}; }
    friend constexpr Color operator-(const Color& c, const Color& d) { return {c.r - d.r, c.g - d.g, c.b - d.b, c.a - d.a}; }
    friend constexpr Color operator*(const Color& c, float f) { return {c.r * f, c.g * f, c.b * f, c.a * f}; }
    friend constexpr Color operator*(const Color& c, const Color& d) { return {c.r * d.r, c.g * d.g, c.b * d.b, c.a * d.a}; }
};

inline constexpr Color WHITE{1, 1, 1, 1};
inline constexpr Color BLACK{0, 0, 0, 1};
inline constexpr Color CLEAR{0, 0, 0, 0};

template<> struct Describer<Color> : TextDescriber<Color> {};
