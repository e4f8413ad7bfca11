#pragma once

#include "stage/canvas/Image.h"

/// A sheet of paper in the size of its box and in any colour: its form takes the tint, and over that lie fibres, stitches and the
/// light on its cut edge, none of which is ever stretched. Templates start from those below kit/surfaces.
class PaperSheet final : public Kind<PaperSheet, Image> {
public:
    float radius = 18;      // of its corners; never more than makes its ends round
    bool greyPaper = false; // cut from grey paper, so that small white letters hold on every tint
    SpriteRef edge;         // in the same frame as the form
    SpriteRef fibres;       // repeated
    Color below = CLEAR;    // of a second sheet that shows at the right and below
    SpriteRef stitch;
    Color thread = CLEAR;
    float seamInset = 9;
    FIELDS_OF_DERIVED(PaperSheet, Image, radius, greyPaper, edge, fibres, below, stitch, thread, seamInset)

    void SetGreyPaper(bool grey);

    /// Over a rectangle of the given world, whose unit is one of the interface.
    static void LayFibres(Triangles& triangles, const Sprite& fibres, const Rect& within, const Matrix& world,
                          const Paint& paint);

    DesiredSize Measure(int) const override { return {}; }
    void Build(Triangles& triangles) const override;
    Rect Extent() const override;

private:
    float Radius() const;
    /// Pixels of the form in a unit.
    float Density() const;
    Rect WithShadow(const Rect& form) const;
};
