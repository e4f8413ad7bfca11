#pragma once

#include "stage/core/Geometry.h"

#include <cstdint>
#include <string>
#include <vector>

class Texture;

/// One picture on a page. There is one for each name of an atlas, at the same address for the whole run.
struct Sprite {
    std::string name;
    const Texture* page = nullptr; // null until the page is loaded
    Rect pixels;                   // its whole frame on the page, counted from the upper left; neighbours may reach into it
    Vec2 pivot = {0.5f, 0.5f};     // the point that lies on the object, as shares of the frame from its lower left corner
    float perUnit = 100;           // pixels in a unit of the world
    Edges border;                  // in pixels: what keeps its size when the picture is stretched; then the frame is all its own
    Edges overhang;                // in pixels, of a picture with a border: what lies around its sheet, such as a shadow
    std::vector<Vec2> corners;     // around what can be seen, in units from the pivot
    std::vector<uint16_t> triangles;

    Vec2 Size() const { return pixels.Size() / perUnit; }
    /// Around all corners, in units from the pivot.
    Rect Bounds() const;
    /// Whether a point, in units from the pivot, lies within the outline.
    bool Covers(Vec2 point) const;
    /// Where on the page a point lies that is given in units from the pivot.
    Vec2 OnPage(Vec2 point) const;
    /// Takes corners and triangles from an outline without dents, given in pixels of the page.
    void SetOutline(const std::vector<Vec2>& onPage);
};
