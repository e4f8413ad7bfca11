/*
 * Fixed colours as shares from 0 to 1, known at compile time, so they can serve as default values
 * of members.
 */
#pragma once

#include "stage/core/Color.h"

/// The colours of the interface.
namespace ColorConstants {

inline constexpr Color blue{0, 0.6f, 1};
inline constexpr Color green{0, 0.8f, 0.2f};
inline constexpr Color red{1, 0.2f, 0};
inline constexpr Color yellow{1, 0.8f, 0};
inline constexpr Color orange{1, 0.6f, 0};
inline constexpr Color lightGray{0.898f, 0.898f, 0.898f};
inline constexpr Color gray{0.4f, 0.4f, 0.4f};
inline constexpr Color darkGray{0.2f, 0.2f, 0.2f};
inline constexpr Color deepDarkGray{26 / 255.0f, 26 / 255.0f, 26 / 255.0f};
inline constexpr Color pink{0.9647f, 0.4078f, 0.6667f};
inline constexpr Color glowColor{0.4f, 1, 1};
// A thousandth short of white in blue alone: it looks white, yet a comparison with pure white
// tells them apart.
inline constexpr Color almostWhite{1, 1, 0.999f};

} // namespace ColorConstants
