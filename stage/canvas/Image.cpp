/*
 * Draws a sprite, or a plain rectangle without one, into the box of its object. Covered finds the
 * rectangle that the whole frame takes up, and FromSprite maps the sprite's places into it. Build
 * hands whole and sliced sprites straight to the triangles. Partly filled ones, those with a hole
 * and plain rectangles go through BuildPieces, which cuts polygons and turns them into triangles.
 * Both ways take their colours from PaintAt, by height in that rectangle.
 */
#include "stage/canvas/Image.h"

#include "stage/canvas/Pieces.h"
#include "stage/draw/Graphics.h"
#include "stage/draw/Texture.h"

#include <numeric>

static constexpr float UNITS = 100; // of a canvas in one of the world

void Image::SetSprite(SpriteRef to)
{
    if (to == sprite) return;
    sprite = std::move(to);
    Changed();
    // Measure depends on the sprite, so the layout has to ask again.
    Layout::Mark(object);
}

void Image::SetFill(ImageFill to)
{
    fill = to;
    Changed();
}

void Image::SetAmount(float to)
{
    if (to == amount) return;
    amount = to;
    Changed();
}

void Image::SetColors(Color toLower, Color toUpper)
{
    lower = toLower;
    upper = toUpper;
    Changed();
}

void Image::SetNativeSize()
{
    Box* const box = object.Get<Box>();
    if (!box || !sprite) return;
    box->SetLength(0, sprite->Size().x * UNITS);
    box->SetLength(1, sprite->Size().y * UNITS);
}

DesiredSize Image::Measure(int axis) const
{
    if (!sprite) return {};
    // A sliced sprite can stretch its middle and asks only for room for its border; others ask for
    // their native size.
    return {0, Along(fill == ImageFill::Sliced ? BorderOfSheet() : sprite->Size() * UNITS, axis), 0};
}

/// How much of the box the two sides of the border take together.
Vec2 Image::BorderOfSheet() const
{
    const auto both = [](const Edges& edges) { return Vec2{edges.left + edges.right, edges.bottom + edges.top}; };
    // The overhang lies outside the box and takes no room in it. Borders of 12 and 12 with
    // overhangs of 4 and 4 leave 16 pixels, which are 8 units at 200 pixels per unit.
    const Vec2 pixels = both(sprite->border) - both(sprite->overhang);
    return Vec2{std::max(pixels.x, 0.0f), std::max(pixels.y, 0.0f)} * (UNITS / sprite->perUnit);
}

/// Where the sprite's whole frame comes to lie.
Rect Image::Covered() const
{
    const Rect box = Local();
    if (!sprite) return box;
    const auto scaleToFit = [&](Vec2 size) {
        // A side without length sets no limit, and INFINITY avoids a division by zero.
        return std::min(size.x > 0 ? box.width / size.x : INFINITY, size.y > 0 ? box.height / size.y : INFINITY);
    };
    if (fill == ImageFill::Sliced) {
        const Edges& over = sprite->overhang;
        // A border of 40 units in a box of 20 is halved; where there is room the factor stays 1,
        // so borders shrink but do not grow.
        const float unit =
            std::clamp(scaleToFit(BorderOfSheet()), 0.0f, 1.0f) * UNITS / sprite->perUnit; // it shrinks with the border
        return Rect::Between(box.LowerLeft() - Vec2{over.left, over.bottom} * unit,
                             box.UpperRight() + Vec2{over.right, over.top} * unit);
    }
    if (!keepsProportions || sprite->pixels.IsEmpty()) return box;
    // A frame of 1 by 1 in a box of 200 by 100 gets the scale 100, so half is 50 by 50 and the
    // picture is 100 by 100 in the middle.
    const Vec2 half = sprite->Size() * (scaleToFit(sprite->Size()) / 2);
    return Rect::Between(box.Center() - half, box.Center() + half);
}

/// From the sprite's own places, which count from its pivot, into the box, which shows its whole frame.
Matrix Image::FromSprite(const Rect& box) const
{
    const Vec2 frame = sprite->Size();
    if (frame.x <= 0 || frame.y <= 0) return {};
    // The sprite's origin is its pivot, so it lands at that share of the box. With a frame 2 wide,
    // a box from 0 to 100 and a pivot of 0.5, place -1 comes to 0 and place 1 to 100.
    return {{box.width / frame.x, 0}, {0, box.height / frame.y}, box.LowerLeft() + box.Size() * sprite->pivot};
}

Rect Image::Extent() const
{
    const Rect box = Covered();
    if (!sprite || fill == ImageFill::Sliced) return box;
    const Matrix matrix = FromSprite(box);
    const Rect drawn = sprite->Bounds();
    return Rect::Between(matrix * drawn.LowerLeft(), matrix * drawn.UpperRight());
}

/// In one of the heights between the lower (0) and the upper (1) edge.
Paint Image::PaintAt(float height, float cover) const
{
    // Corners beyond the lower or upper edge take the colour of that edge.
    const Color color = tint * Mix(lower, upper, std::clamp(height, 0.0f, 1.0f));
    return GetPaint(color.WithAlpha(color.a * cover));
}

void Image::Build(Triangles& triangles) const
{
    const Rect box = Covered();
    // Without its page there is nothing to draw from, and BuildPieces relies on the page being
    // there.
    if (sprite && !sprite->page) return;
    if ((fill != ImageFill::Sliced && (amount < 1 || hole)) || !sprite) return BuildPieces(triangles, box);
    const Matrix& world = object.World();
    const std::span<Vertex> corners = fill == ImageFill::Sliced
                                          ? triangles.AddStretched(*sprite, box, sprite->perUnit / UNITS, world, PaintAt(0))
                                          : triangles.Add(*sprite, world * FromSprite(box), PaintAt(0));
    // One colour is already in the corners, and without height there is no share to work out.
    if (lower == upper || box.height <= 0) return;
    const Matrix back = world.Inverse();
    // The corners are already on the screen, so they are taken back into the box to find their
    // height.
    for (Vertex& corner : corners) corner.paint = PaintAt(((back * corner.position).y - box.y) / box.height);
}

/// All of a sprite, or without one a plain rectangle.
static Pieces WholePicture(const Sprite* sprite, const Matrix& fromSprite, const Rect& box)
{
    Pieces pieces;
    if (!sprite) {
        constexpr Vec2 MIDDLE{0.5f, 0.5f};
        pieces.all.push_back({{box.LowerLeft(), MIDDLE},
                              {{box.x + box.width, box.y}, MIDDLE},
                              {box.UpperRight(), MIDDLE},
                              {{box.x, box.y + box.height}, MIDDLE}});
        return pieces;
    }
    const Vec2 scale{1.0f / sprite->page->Width(), 1.0f / sprite->page->Height()};
    const auto corner = [&](size_t i) {
        const Vec2 place = sprite->corners[sprite->triangles[i]];
        return Pieces::Corner{fromSprite * place, sprite->OnPage(place) * scale};
    };
    for (size_t i = 0; i + 2 < sprite->triangles.size(); i += 3) pieces.all.push_back({corner(i), corner(i + 1), corner(i + 2)});
    return pieces;
}

static Pieces FilledPart(Pieces whole, ImageFill fill, float part, const Rect& box)
{
    if (part >= 1) return whole;
    // Keeps what is left of an upright line: at a part of 0.25, a box 200 wide is cut 50 from its
    // left edge.
    if (fill == ImageFill::Across) return whole.LeftOf({box.x + box.width * part, 0}, {0, 1});
    if (fill != ImageFill::Radial) return whole;
    constexpr float BELOW = 270;
    const float half = part * 180;
    // The pie is made of two wedges, each under 180 degrees since part is below 1. A part of 0.25
    // gives 225 to 270 and 180 to 225, together a quarter.
    Pieces pie = whole.Between(box.Center(), BELOW - half, BELOW);
    pie.Add(whole.Between(box.Center(), BELOW - 2 * half, BELOW - half));
    return pie;
}

static Pieces WithoutHole(const Pieces& pieces, const Box& hole, const Matrix& world)
{
    const Rect inner = hole.Local();
    const Matrix fromHole = world.Inverse() * hole.object.World();
    // The hole is a circle across the shorter side of its box, measured in the image's own units.
    const float radius = fromHole.Turn({std::min(inner.width, inner.height) / 2, 0}).Length();
    // The length of one screen pixel in the image's units; the lower bound keeps a scale of zero
    // from dividing by zero.
    const float pixel = 1 / std::max(world.x.Length(), 1e-6f);
    return pieces.Outside(fromHole * inner.Center(), radius, pixel);
}

void Image::BuildPieces(Triangles& triangles, const Rect& box) const
{
    const Matrix& world = object.World();
    const Texture& page = sprite ? *sprite->page : Graphics::White();
    Pieces pieces = FilledPart(WholePicture(sprite.Get(), sprite ? FromSprite(box) : Matrix(), box), fill,
                               std::clamp(amount, 0.0f, 1.0f), box);
    if (hole) {
        // From now on Box::OnMoved tells the canvas when the hole moves.
        hole->isShown = true;
        pieces = WithoutHole(pieces, *hole, world);
    }
    for (const Pieces::Piece& piece : pieces.all) {
        std::vector<uint16_t> fan;
        // Triangles spread from corner 0: four corners give 0 1 2 and 0 2 3.
        for (uint16_t i = 2; i < piece.size(); ++i) fan.insert(fan.end(), {0, static_cast<uint16_t>(i - 1), i});
        const std::span<Vertex> corners = triangles.Add(page, piece.size(), fan);
        for (size_t i = 0; i < piece.size(); ++i) {
            const float height = box.height > 0 ? (piece[i].at.y - box.y) / box.height : 0;
            corners[i] = {world * piece[i].at, {}, PaintAt(height, piece[i].cover)};
            corners[i].SetPlace(piece[i].page);
        }
    }
}
