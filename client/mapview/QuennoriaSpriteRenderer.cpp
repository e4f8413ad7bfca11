/*
 * Draws either one sprite or a pile of them with tint and overlay, and asks for a rebuild only
 * when what is seen would change. The single sprite lives in the Picture base and the pile in this
 * class; setting one empties the other, so Build, Covers and Extent can simply add both up. The
 * colour setters compare with the present value first and drop changes too small to see.
 */
#include "client/mapview/QuennoriaSpriteRenderer.h"

#include "base/Exceptions.h"
#include "client/assets/SpriteAtlasManager.h"

namespace {

// The squared distance is held against about 1e-10, so two colours may lie roughly 0.00001 apart;
// one step of an 8-bit channel (1/255) already counts as a change.
bool AreAlike(Color a, Color b)
{
    const Color d = a - b;
    return d.r * d.r + d.g * d.g + d.b * d.b + d.a * d.a < 9.9999994e-11f;
}

Paint PaintOf(Color color, Color overlay, float strength) { return Paint::OfMap(color, overlay.WithAlpha(strength)); }

} // namespace

bool MeshDescription::Equals(const MeshDescription& other) const
{
    if (sprite != other.sprite || !AreAlike(color, other.color)) return false;
    if (overlayStrength == 0) return true;
    return AreAlike(overlayColor, other.overlayColor) && int(overlayStrength * 100) == int(other.overlayStrength * 100);
}

void QuennoriaSpriteRenderer::SetSprite(const ::Sprite* to)
{
    const bool hadSeveral = !sprites.empty();
    sprites.clear();
    Picture::SetSprite(to);
    if (hadSeveral) Remade();
}

void QuennoriaSpriteRenderer::SetSprites(std::vector<MeshDescription> to)
{
    // Judged before the members are overwritten below, and false while a single sprite is shown,
    // since giving that up changes the picture too.
    const bool isSame = !sprite && std::equal(to.begin(), to.end(), sprites.begin(), sprites.end(),
                                              [](const MeshDescription& a, const MeshDescription& b) { return a.Equals(b); });
    // Throws before any member is touched, so a refused list leaves the old picture standing.
    for (const MeshDescription& one : to)
        if (one.sprite && to[0].sprite &&
            SpriteAtlasManager::Get().GetAtlasNameForSprite(*one.sprite) !=
                SpriteAtlasManager::Get().GetAtlasNameForSprite(*to[0].sprite))
            throw DerevuvoException("Trying to combine sprites from different spriteatlases");
    sprite = {};
    sprites = std::move(to);
    if (!isSame) Remade();
}

std::string_view QuennoriaSpriteRenderer::GetSpriteName() const
{
    const ::Sprite* const lowest = sprites.empty() ? sprite.Get() : sprites.front().sprite;
    return lowest ? std::string_view(lowest->name) : std::string_view();
}

void QuennoriaSpriteRenderer::SetColor(::Color color)
{
    if (!isColorLocked && !AreAlike(color, tint)) SetTint(color);
}

void QuennoriaSpriteRenderer::SetUnchangeableColor(::Color color)
{
    // Unlocks first, since SetColor ignores a locked renderer and a second call would otherwise
    // keep the first colour.
    isColorLocked = false;
    SetColor(color);
    isColorLocked = true;
}

void QuennoriaSpriteRenderer::SetOverlayColor(::Color color, float strength)
{
    if (AreAlike(color, overlay) && std::abs(strength - overlayStrength) < 0.001f) return;
    SetOverlay(color, strength);
}

void QuennoriaSpriteRenderer::ReturnToPool()
{
    SetBatched(false);
    isColorLocked = false;
    SetTint(WHITE);
    ClearOverlayColor();
    ObjectPool::ReturnObject(*this);
}

bool QuennoriaSpriteRenderer::Covers(Vec2 place) const
{
    return Picture::Covers(place) || std::ranges::any_of(sprites, [local = object.ToLocal(place)](const MeshDescription& one) {
               return one.sprite && one.sprite->Covers(local);
           });
}

void QuennoriaSpriteRenderer::Build(Triangles& triangles, const Matrix& matrix) const
{
    Picture::Build(triangles, matrix);
    // The renderer's tint multiplies each colour (0.5 on 0.8 gives 0.4), but its overlay is not
    // used here: each entry brings its own.
    for (const MeshDescription& one : sprites)
        if (one.sprite) triangles.Add(*one.sprite, matrix, PaintOf(one.color * tint, one.overlayColor, one.overlayStrength));
}

Rect QuennoriaSpriteRenderer::Extent() const
{
    Rect extent = Picture::Extent();
    for (const MeshDescription& one : sprites)
        if (one.sprite) extent = extent.IsEmpty() ? one.sprite->Bounds() : extent.Joined(one.sprite->Bounds());
    return extent;
}

Paint QuennoriaSpriteRenderer::GetPaint() const { return PaintOf(tint, overlay, overlayStrength); }
