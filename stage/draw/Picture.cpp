/*
 * Draws one sprite, mirrored or stretched if asked, and tells whether a place lies on it. The
 * setters compare old and new: Changed() is enough while the shape keeps its page and number of
 * corners, otherwise Remade() is called.
 */
#include "stage/draw/Picture.h"

#include "stage/draw/Texture.h"

void Picture::SetSprite(SpriteRef to)
{
    if (to == sprite) return;
    // IsStretched() still asks the old sprite here, so this has to come before the new one is set.
    const bool isAlike = to && sprite && to->page == sprite->page && to->corners.size() == sprite->corners.size() &&
                         !IsStretched() && to->border == Edges();
    sprite = std::move(to);
    isAlike ? Changed() : Remade();
}

void Picture::SetFlip(bool x, bool y)
{
    if (x == flipX && y == flipY) return;
    flipX = x;
    flipY = y;
    Changed();
}

void Picture::SetSize(Vec2 to)
{
    if (to == size) return;
    const bool wasStretched = IsStretched();
    size = to;
    wasStretched == IsStretched() ? Changed() : Remade();
}

bool Picture::IsStretched() const { return size != Vec2() && sprite && sprite->border != Edges(); }

bool Picture::Covers(Vec2 place) const
{
    const Vec2 local = object.ToLocal(place);
    if (IsStretched()) return Extent().Contains(local);
    // The place is mirrored instead of the outline, which comes to the same.
    return sprite && sprite->Covers({flipX ? -local.x : local.x, flipY ? -local.y : local.y});
}

void Picture::Build(Triangles& triangles, const Matrix& matrix) const
{
    if (!sprite) return;
    Matrix turned = matrix;
    if (flipX) turned.x = -turned.x;
    if (flipY) turned.y = -turned.y;
    if (IsStretched())
        triangles.AddStretched(*sprite, Rect{-sprite->pivot.x * size.x, -sprite->pivot.y * size.y, size.x, size.y},
                               sprite->perUnit, turned, GetPaint());
    else
        triangles.Add(*sprite, turned, GetPaint());
}

Rect Picture::Extent() const
{
    if (!sprite) return {};
    Rect extent = sprite->Bounds();
    if (IsStretched()) extent = {-sprite->pivot.x * size.x, -sprite->pivot.y * size.y, size.x, size.y};
    // Mirrored around the pivot: from −1 to 2, which is x −1 and width 3, becomes x −2, from −2 to
    // 1.
    if (flipX) extent.x = -extent.x - extent.width;
    if (flipY) extent.y = -extent.y - extent.height;
    return extent;
}
