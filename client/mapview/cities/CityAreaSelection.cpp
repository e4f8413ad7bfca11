/*
 * Traces the outline of a city's land with separate lines, one for each tile side at which that
 * land ends. Show first takes the old outline away through Hide, then has AddLine place the new
 * pieces. Lines are not destroyed here: they wander between currentLines and cachedLines, so a
 * later outline uses them again.
 */
#include "client/mapview/cities/CityAreaSelection.h"

#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/cities/City.h"
#include "client/mapview/tiles/Tile.h"
#include "client/ui/kit/ColorConstants.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"

void CityAreaSelection::Show(const City& city)
{
    Hide();
    IMatchView& match = Seam<IMatchView>::Get();
    const PlayerState* const owner = city.Owner();
    const ImprovementState* const state = city.State();
    if (!owner || !state) return;
    const PlayerState* const local = match.LocalPlayer();
    const Color color = local && local->Id == owner->Id ? ColorConstants::blue : ColorConstants::red;
    const WorldCoordinates center = city.GetTile()->Coordinates();
    const MapData& map = match.State()->Map;
    // The area around the centre can hold land of other cities, so owner and ruling city must both
    // match. A null tile counts as foreign, so a side towards one gets a line.
    const auto isOfCity = [&](const TileData* tile) {
        return tile && tile->owner == owner->Id && tile->rulingCityCoordinates == center;
    };

    // The corners of the tile's diamond, from its middle: with the default size, left is 0.483
    // away and top 0.2925.
    const Vec2 left{-tileSize.x / 2, 0}, top{0, tileSize.y / 2}, right = -left, bottom = -top;
    const struct {
        GridDirection direction;
        Vec2 from, to;
    } SIDES[] = {{GridDirection::N, left, top},
                 {GridDirection::E, top, right},
                 {GridDirection::S, right, bottom},
                 {GridDirection::W, bottom, left}};
    for (const TileData* const tile : MapDataExtensions::GetAreaSorted(map, center, state->borderSize, true, true)) {
        if (!isOfCity(tile)) continue;
        const Vec2 middle = MapRenderer::Current()->GetTileInstance(tile->coordinates)->VisualCenter();
        // A side between two tiles of the city stays open: a single tile gets 4 lines, two
        // neighbours get 6.
        for (const auto& side : SIDES)
            if (!isOfCity(MapDataExtensions::GetTile(map, tile->coordinates + GridDirections::ToCoordinates(side.direction))))
                AddLine(middle + side.from, middle + side.to, color);
    }
    object.SetActive(true);
}

void CityAreaSelection::AddLine(Vec2 from, Vec2 to, Color color)
{
    // A line is made only when the cache is empty, so their number grows no further than the
    // longest outline shown.
    if (cachedLines.empty()) cachedLines.push_back(linePrefab->Make(object).Get<Line>());
    Line& line = *cachedLines.back();
    cachedLines.pop_back();
    line.object.SetActive(true);
    line.SetPoints({from, to});
    line.SetColors(color, color);
    currentLines.push_back(&line);
}

void CityAreaSelection::Hide()
{
    object.SetActive(false);
    for (Line* const line : currentLines) {
        line->object.SetActive(false);
        cachedLines.push_back(line);
    }
    // Otherwise a second Hide would put the same lines into the cache twice.
    currentLines.clear();
}
