#pragma once

#include "stage/core/Color.h"
#include "stage/core/Geometry.h"

/// What a hand does to the colour of a button's sheet.
namespace ButtonLight {

/// Under the pointer it is lifted into the light.
inline Color Lit(Color color) { return Mix(color, WHITE.WithAlpha(color.a), 0.16f); }
/// While it is pressed it lies in the shade of the finger.
inline Color Shaded(Color color) { return color * Color{0.72f, 0.72f, 0.78f}; }

} // namespace ButtonLight
