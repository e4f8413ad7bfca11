#pragma once

#include "stage/draw/Pixels.h"
#include "stage/draw/Sprite.h"

class PackedPage;

/// Lays many pictures on one page, as the game loads them:
///
///     PackedAtlas atlas = PackAtlas(pictures);        // the same pictures, in any order, give the same page
///     WriteAtlas(atlas, "assets/atlases/UI.atlas");   // and UI.page beside it
///
/// It needs no window. Empty margins cost nothing: only what can be seen lies on the page, and each sprite still knows the frame
/// in which it was drawn, so that all parts of a figure may share one frame and one pivot.

struct PictureToPack {
    std::string name;
    Pixels pixels;
    Vec2 pivot = {0.5f, 0.5f}; // as shares of the frame, from its lower left corner
    float perUnit = 100;       // pixels in a unit of the world
    Edges border = {};         // a picture with a border is stretched within it, and keeps its whole frame
};

struct PackedAtlas {
    Pixels page;
    std::vector<Sprite> sprites; // by name; their page is not set yet
};

/// Throws when a name comes twice or the pictures do not fit on the largest page.
PackedAtlas PackAtlas(std::span<const PictureToPack> pictures);

void WriteAtlas(const PackedAtlas& atlas, const std::filesystem::path& file);

/// The sprites of an .atlas file. Errors name file and line.
std::vector<Sprite> ReadAtlas(const std::filesystem::path& file);

/// A sprite as the picture that it was, for those who need one without a window: a cursor, an icon.
Pixels CutOut(const Pixels& page, const Sprite& sprite);
/// The same, and unpacks no more of the page than it needs.
Pixels CutOut(const PackedPage& page, const Sprite& sprite);
