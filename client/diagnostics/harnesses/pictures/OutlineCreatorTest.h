#pragma once

#include "stage/draw/Picture.h"

class Pixels;

/// Bakes the white silhouette of some pictures into one, once, when it starts.
class OutlineCreatorTest final : public Kind<OutlineCreatorTest> {
public:
    Ref<Picture> outlineTarget;
    std::vector<Ref<Picture>> renderers; // of which the first three count
    float borderSize = 10;               // pixels that stay empty on each side
    FIELDS_OF(OutlineCreatorTest, outlineTarget, renderers, borderSize)

    /// Around all of them, and the middle of the world.
    Rect GetBounds() const;
    /// Adds the cover of one to the picture.
    void DrawSprite(const Picture& renderer, const Rect& bounds, Pixels& outline) const;

    void OnStarted() override;
};
