#pragma once

class Image;
struct Sprite;

/// Two ways to show a sprite in the middle of the box above an image. Without a sprite the image is hidden.
namespace Pictures {

/// As large as fits.
void ShowFitted(Image& image, const Sprite* sprite);

/// By which a head fills a disc of one unit, while its hat stands out.
inline constexpr float FACE_PER_DISC = 2.4f / 64;
/// A head in so many times its size, with its face a little below the middle.
void ShowFace(Image& image, const Sprite* head, float multiplier);
bool IsFace(const Sprite& sprite);

} // namespace Pictures
