#pragma once

#include "client/assets/ObjectPool.h"
#include "stage/draw/Picture.h"

/// One of several sprites that a renderer shows on each other.
struct MeshDescription {
    const ::Sprite* sprite = nullptr;
    ::Color color = WHITE;
    ::Color overlayColor = BLACK;
    float overlayStrength = 0;

    /// So little apart that nobody sees it.
    bool Equals(const MeshDescription& other) const;
};

/// Shows nearly everything that lies on the ground of the map. It is a picture whose tint is one of the map's: its alpha tells how
/// much colour is left, not how much one sees through. While its tile shows it as a part of one joined shape, it hides itself.
class QuennoriaSpriteRenderer : public Kind<QuennoriaSpriteRenderer, Picture>, public IPooledObject {
public:
    const ::Sprite* GetSprite() const { return sprite; }
    void SetSprite(const ::Sprite* sprite);
    /// Several on each other, the last in front, all from one page.
    const std::vector<MeshDescription>& Sprites() const { return sprites; }
    void SetSprites(std::vector<MeshDescription> sprites);
    bool HasSprite() const { return sprite || !sprites.empty(); }
    /// Of the lowest one; empty without a sprite.
    std::string_view GetSpriteName() const;

    void SetColor(::Color color);
    /// From then on its colour stays.
    void SetUnchangeableColor(::Color color);
    void SetOverlayColor(::Color overlay, float strength);
    void ClearOverlayColor() { SetOverlayColor(BLACK, 0); }

    void SetBatched(bool batched) { SetEnabled(!batched); }
    void ReturnToPool() override;

    bool Covers(Vec2 place) const override;
    void Build(Triangles& triangles, const Matrix& matrix) const override;
    Rect Extent() const override;

protected:
    Paint GetPaint() const override;

private:
    std::vector<MeshDescription> sprites;
    bool isColorLocked = false;
};
