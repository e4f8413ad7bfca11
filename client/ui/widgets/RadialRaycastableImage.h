#pragma once

#include "stage/canvas/Image.h"

/// A pie that is hit only where it is filled, and only within a ring.
class RadialRaycastableImage final : public Kind<RadialRaycastableImage, Image> {
public:
    float outerRadius = 0.6f, innerRadius = 0.1f; // shares of its width
    FIELDS_OF_DERIVED(RadialRaycastableImage, Image, outerRadius, innerRadius)

    bool Hits(Vec2 screen) const override
    {
        const Rect box = Local();
        const Vec2 way = object.ToLocal(screen) - box.Center();
        const float clockwiseFromBelow = std::fmod(720 + 270 - way.Angle(), 360.0f);
        return Image::Hits(screen) && clockwiseFromBelow <= amount * 360 && way.Length() >= box.width * innerRadius &&
               way.Length() <= box.width * outerRadius;
    }
};
