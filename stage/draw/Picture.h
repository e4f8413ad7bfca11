#pragma once

#include "stage/draw/SpriteRef.h"
#include "stage/draw/Visible.h"

/// Shows a sprite where its object is.
class Picture : public Kind<Picture, Visible> {
public:
    SpriteRef sprite;
    bool flipX = false, flipY = false; // around the pivot
    Vec2 size; // in units; only for sprites with a border, whose middle is stretched to it. 0: as it is drawn
    FIELDS_OF_DERIVED(Picture, Visible, sprite, flipX, flipY, size)

    void SetSprite(SpriteRef sprite);
    void SetFlip(bool x, bool y);
    void SetSize(Vec2 size);
    /// Whether a place of the world lies within its outline, be it shown or not.
    virtual bool Covers(Vec2 place) const;

    void Build(Triangles& triangles, const Matrix& matrix) const override;
    Rect Extent() const override;

private:
    bool IsStretched() const;
};
