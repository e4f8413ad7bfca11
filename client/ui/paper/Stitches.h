#pragma once

#include "stage/canvas/Graphic.h"
#include "stage/draw/SpriteRef.h"

/// A line of stitches or dots through the middle of its box, along the longer side: as many as find room.
class Stitches final : public Kind<Stitches, Graphic> {
public:
    SpriteRef sprite; // one of them
    float step = 14;
    FIELDS_OF_DERIVED(Stitches, Graphic, sprite, step)

    /// A seam in the form of a sheet, which closes on itself.
    static void Around(Triangles& triangles, const Sprite& stitch, const Rect& form, float radius, const Matrix& world,
                       const Paint& paint);

    void Build(Triangles& triangles) const override;
};
