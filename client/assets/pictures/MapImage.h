#pragma once

#include "stage/canvas/Image.h"

/// Pictures of the map in the interface. They keep their pivots, so that they stand on their place as they do on their tile.
namespace MapImage {

/// Of a canvas, for one of the map.
inline constexpr float UNITS = 100;

/// A new object with a box of no size, in the middle of its parent.
Box& MakePlace(std::string name, Object& parent);
/// A new one there, which lets the pointer through. Without a sprite it is switched off.
Image& Make(std::string name, const Sprite* sprite, Object& parent);
/// In its native size, and switched on; nothing happens without a sprite.
void Show(Image& image, const Sprite* sprite);

} // namespace MapImage
