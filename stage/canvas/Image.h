#pragma once

#include "stage/canvas/Graphic.h"
#include "stage/canvas/layout/Layout.h"
#include "stage/draw/SpriteRef.h"

/// How a sprite fills its box: as it is cut, with a border that keeps its width, as a pie that grows clockwise from straight
/// below, or from the left to the right.
ENUMERATION(ImageFill, uint8_t, Plain, Sliced, Radial, Across);

/// Shows a sprite in its box; without one, a plain rectangle. A sliced sheet fills the box, and its shadow lies around that.
class Image : public Kind<Image, Graphic>, public Measurable {
public:
    SpriteRef sprite;
    ImageFill fill = ImageFill::Plain;
    float amount = 1;                   // the part that is filled, from 0 to 1
    Ref<Box> hole;                      // the circle inside of this box is left out; not of a sliced sprite
    Color lower = WHITE, upper = WHITE; // the colours run from one to the other
    bool keepsProportions = false;      // it becomes as large as fits, in the middle of its box
    FIELDS_OF_DERIVED(Image, Graphic, sprite, fill, amount, hole | Optional(), lower, upper, keepsProportions)

    void SetSprite(SpriteRef sprite);
    void SetFill(ImageFill fill);
    void SetAmount(float amount);
    void SetColors(Color lower, Color upper);
    /// As large as the sprite was drawn: a hundred units of the canvas for each of its own.
    void SetNativeSize();

    /// Its native size; a sliced one is as small as its border.
    DesiredSize Measure(int axis) const override;
    void Build(Triangles& triangles) const override;
    Rect Extent() const override;
    bool DependsOnOtherBoxes() const override { return static_cast<bool>(hole); }

private:
    Rect Covered() const;
    Vec2 BorderOfSheet() const;
    Matrix FromSprite(const Rect& box) const;
    void BuildPieces(Triangles& triangles, const Rect& box) const;
    Paint PaintAt(float height, float cover = 1) const;
};
