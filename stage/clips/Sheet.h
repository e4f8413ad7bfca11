#pragma once

#include "stage/canvas/Graphic.h"

/// A form cut from coloured paper, with the shadow that it throws. Its corners are shares of its box, and all of them can be seen
/// from the middle that is named.
class Sheet : public Kind<Sheet, Graphic> {
public:
    std::vector<Vec2> corners;
    Vec2 middle{0.5f, 0.5f};
    float height = 6; // above what lies below; the shadow falls so far to the right and down
    FIELDS_OF_DERIVED(Sheet, Graphic, corners, middle, height)

    void Build(Triangles& triangles) const override;
    Rect Extent() const override;
};
