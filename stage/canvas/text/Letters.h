#pragma once

#include "stage/canvas/text/Paragraph.h"
#include "stage/draw/Triangles.h"

#include <functional>

/// Letters on the graphics card: each is cut once, and texts are made of its copies. When a page is full, a new one is begun; the
/// old one goes with the last text that shows it.
class Letters {
public:
    struct Ink {
        Color color;                         // where the text names none
        Color edge;                          // of a thin line around the letters; clear is none
        std::function<Paint(Color)> paintOf; // what becomes of a colour on the way to the screen
    };
    /// Adds what a paragraph shows. The matrix leads from its places to those of the triangles. The letters are cut for so many
    /// pixels in a unit; if the matrix has the same scale, they lie on whole pixels in height and on quarters in width.
    static void Write(Triangles& triangles, const Paragraph& paragraph, const Markup& markup, const Matrix& matrix, float scale,
                      const Ink& ink);
};
