/*
 * Draws a sheet of paper from back to front: second sheet, tinted form, fibres, cut edge and seam.
 * Radius and Density turn the wanted corner radius into a scale for the sprite, and WithShadow
 * uses that scale to make room for what the sprite draws outside its form. Build and Extent share
 * these helpers, so what is drawn and what is reported stay in step.
 */
#include "client/ui/paper/PaperSheet.h"

#include "client/ui/paper/Stitches.h"
#include "stage/draw/Texture.h"

namespace {

constexpr Color GREY_PAPER{0.66f, 0.66f, 0.66f};
constexpr Vec2 SECOND_SHEET{4, -5};

Rect Inset(const Rect& rect, float by) { return {rect.x + by, rect.y + by, rect.width - 2 * by, rect.height - 2 * by}; }
Rect Shifted(const Rect& rect, Vec2 by) { return {rect.x + by.x, rect.y + by.y, rect.width, rect.height}; }

} // namespace

void PaperSheet::SetGreyPaper(bool to)
{
    greyPaper = to;
    Changed();
}

float PaperSheet::Radius() const
{
    const Rect box = Local();
    // Corners never exceed half a side, and the lower limit keeps Density from dividing by zero.
    return std::max(std::min({radius, box.width / 2, box.height / 2}), 0.01f);
}

// Needs a sprite, which the callers check first. With a left border of 50, an overhang of 14 and a
// radius of 18 this is 36 / 18 = 2 pixels to a unit, and the overhang takes 7 units.
float PaperSheet::Density() const { return std::max(sprite->border.left - sprite->overhang.left, 1.0f) / Radius(); }

Rect PaperSheet::WithShadow(const Rect& form) const { return sprite ? Inset(form, -sprite->overhang.left / Density()) : form; }

Rect PaperSheet::Extent() const { return WithShadow(Local().Joined(Shifted(Local(), SECOND_SHEET))); }

void PaperSheet::Build(Triangles& triangles) const
{
    const Rect box = Local();
    if (box.IsEmpty()) return;
    const auto lay = [&](const Sprite& picture, const Rect& form, Color color) {
        triangles.AddStretched(picture, WithShadow(form), Density(), object.World(), GetPaint(color));
    };
    // Fibres and edge take only the alpha of the tint, so they fade with the sheet but are not
    // coloured by it.
    const Color light = WHITE.WithAlpha(tint.a);
    if (sprite) {
        if (below.a > 0) lay(*sprite.Get(), Shifted(box, SECOND_SHEET), below);
        lay(*sprite.Get(), box, greyPaper ? tint * GREY_PAPER : tint);
        if (fibres) LayFibres(triangles, *fibres.Get(), Inset(box, Radius() * 0.3f), object.World(), GetPaint(light));
        if (edge) lay(*edge.Get(), box, light);
    }
    // The seam's corners shrink by less than the inset: radius 18 and inset 9 give 11.25.
    if (stitch && thread.a > 0)
        Stitches::Around(triangles, *stitch.Get(), Inset(box, seamInset), std::max(Radius() - seamInset * 0.75f, 1.0f),
                         object.World(), GetPaint(thread));
}

void PaperSheet::LayFibres(Triangles& triangles, const Sprite& fibres, const Rect& within, const Matrix& world,
                           const Paint& paint)
{
    if (!fibres.page) return;
    static constexpr uint16_t QUAD[] = {0, 1, 2, 0, 2, 3};
    const Rect pixels = Inset(fibres.pixels, 2); // neighbours on the page stay out
    const float density = fibres.perUnit / 100, side = pixels.width / density;
    // Only the width sets the side of a tile, which is used for its height too.
    if (side <= 0) return; // a dot, as in tests
    const Vec2 page{1.0f / fibres.page->Width(), 1.0f / fibres.page->Height()};
    for (float y = 0; y < within.height; y += side)
        for (float x = 0; x < within.width; x += side) {
            // Tiles at the right and upper ends are cut, not squeezed: with a side of 128, a width
            // of 300 is covered by 128, 128 and 44. The texture places below use the same cut
            // size.
            const Vec2 size{std::min(side, within.width - x), std::min(side, within.height - y)};
            const Vec2 ways[] = {{}, {size.x, 0}, size, {0, size.y}};
            const std::span<Vertex> corners = triangles.Add(*fibres.page, 4, QUAD);
            for (size_t i = 0; i < corners.size(); ++i) {
                corners[i] = {world * (within.LowerLeft() + Vec2{x, y} + ways[i]), {}, paint};
                corners[i].SetPlace((pixels.LowerLeft() + ways[i] * density) * page);
            }
        }
}
