#include "client/mapview/tiles/BorderContainer.h"

#include "client/mapview/MapRenderer.h"

namespace {

constexpr float SHADE = 0.88f;  // any darker, and yellow is olive, orange brown
constexpr float INSET = 0.415f; // from the middle of the tile to that of a ribbon, in tiles

Vec2 PlaceInBorder(GridDirection direction)
{
    const WorldCoordinates step = GridDirections::ToCoordinates(direction);
    return Vec2{float(step.x - step.y) * MapRenderer::TILE_WIDTH_HALF, float(step.x + step.y) * MapRenderer::TILE_HEIGHT_HALF} *
           INSET;
}

} // namespace

void BorderContainer::Render(GridDirectionFlag directions, Color color)
{
    using namespace GridDirections;
    const auto isForeign = [&](GridDirection direction) { return ContainsDirection(directions, ToFlag(direction)); };
    const auto show = [&](QuennoriaSpriteRenderer& border, GridDirection side, const Ribbon& ribbon, Color dye) {
        // Where the border turns outwards, it touches this tile with a corner only. A side without a ribbon fills it.
        const GridDirection corner = Next(side);
        const bool fillsCorner = !isForeign(side) && isForeign(corner) && !isForeign(Next(corner));
        border.object.SetActive(isForeign(side) || fillsCorner);
        if (!border.object.IsActive()) return;
        border.object.SetPosition(PlaceInBorder(fillsCorner ? corner : side));
        if (fillsCorner)
            border.SetSprites({{cornerPatch, color}});
        else
            border.SetSprites({{ribbon.paper, dye}, {ribbon.stitches}});
    };
    const Color shaded = (color * SHADE).WithAlpha(color.a);
    show(*northBorder, GridDirection::N, alongX, color);
    show(*eastBorder, GridDirection::E, alongY, shaded);
    show(*southBorder, GridDirection::S, alongX, color);
    show(*westBorder, GridDirection::W, alongY, shaded);
}

void BorderContainer::SetDepth(int to)
{
    depth = to;
    for (QuennoriaSpriteRenderer* const border : GetBackSpriteRenderers())
        border->SetOrder(to + MapRenderer::BORDERS_BACK_SORT_OFFSET);
    for (QuennoriaSpriteRenderer* const border : GetFrontSpriteRenderers())
        border->SetOrder(to + MapRenderer::BORDERS_FRONT_SORT_OFFSET);
}
