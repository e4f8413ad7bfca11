/*
 * Turns worlds into a PNG. DrawPicture gives one world a page of its own with a legend, and
 * several a sheet of small maps with titles. In both cases a Page holds the Cairo surface, and
 * MapPainter draws the map layer upon layer in units of one tile, while At moves and scales the
 * canvas to fit. Tiles count y from the south and the canvas from the top, so rows are turned over
 * on the way. The signs and their names come from the tables in Marks.cpp.
 */
#include "tools/mapmaker/Picture.h"

#include "logic/data/GameLogicData.h"
#include "logic/model/map/MapDataExtensions.h"
#include "tools/mapmaker/World.h"

#include <cmath>
#include <pango/pangocairo.h>

constexpr Colour INK = Colour::FromRgb(0x2A2440), PAPER = Colour::FromRgb(0xFFFDF4);

void SetColour(cairo_t* canvas, Colour colour, double opacity)
{
    cairo_set_source_rgba(canvas, colour.red, colour.green, colour.blue, opacity);
}

void DrawText(cairo_t* canvas, const Label& label)
{
    constexpr double LETTERS = 40; // the layout counts in whole units, so it gets more of them than the canvas has
    cairo_save(canvas);
    // Text is set 40 high and shrunk: for a size of 0.66 the scale is 0.0165.
    cairo_scale(canvas, label.size / LETTERS, label.size / LETTERS);
    const std::shared_ptr<PangoLayout> layout(pango_cairo_create_layout(canvas), g_object_unref);
    const std::shared_ptr<PangoFontDescription> font(pango_font_description_new(), pango_font_description_free);
    pango_font_description_set_family(font.get(), "sans-serif");
    pango_font_description_set_weight(font.get(), label.isBold ? PANGO_WEIGHT_BOLD : PANGO_WEIGHT_NORMAL);
    // An absolute size is in canvas units times PANGO_SCALE and does not depend on the resolution,
    // as points would.
    pango_font_description_set_absolute_size(font.get(), LETTERS * PANGO_SCALE);
    pango_layout_set_font_description(layout.get(), font.get());
    pango_layout_set_text(layout.get(), label.text.c_str(), -1);
    int width = 0, height = 0;
    pango_layout_get_pixel_size(layout.get(), &width, &height);
    if (label.isCentered) cairo_translate(canvas, -width / 2.0, -height / 2.0);
    SetColour(canvas, label.colour);
    cairo_move_to(canvas, 0, 0);
    pango_cairo_show_layout(canvas, layout.get());
    cairo_restore(canvas);
}

namespace {

struct Ground {
    std::string_view name;
    Colour colour;
    void (*mark)(cairo_t*) = nullptr;
};

// No terrain of its own: a tile's IsWetland decides for it, so it is not in the table below.
constexpr Ground FLOODED{"flooded", Colour::FromRgb(0xA9D8C0), &DrawWaves};

const Ground& GroundOf(TerrainData::Type terrain)
{
    using enum TerrainData::Type;
    static const SmallMap<TerrainData::Type, Ground> GROUNDS{{Field, {"field", Colour::FromRgb(0xE4E4B4)}},
                                                             {Forest, {"forest", Colour::FromRgb(0xB9D19A), &DrawTrees}},
                                                             {Mountain, {"mountain", Colour::FromRgb(0xD6CABB), &DrawPeak}},
                                                             {Water, {"shallow water", Colour::FromRgb(0x9ADBE8)}},
                                                             {Ocean, {"ocean", Colour::FromRgb(0x5C9DCB)}},
                                                             {Ice, {"ice", Colour::FromRgb(0xF4FAFF)}}};
    return GROUNDS.At(terrain);
}

/// Draws something around the middle of a tile, or of any other place.
template<class F> void At(cairo_t* canvas, double x, double y, double size, const F& draw)
{
    // Colour, line width and cap go back with the scale, but a path does not, so draw has to use
    // up its own. Widths inside draw are scaled too: 0.05 becomes 3 at a size of 60.
    cairo_save(canvas);
    cairo_translate(canvas, x, y);
    cairo_scale(canvas, size, size);
    draw(canvas);
    cairo_restore(canvas);
}

template<class K> const Mark* FindMark(const std::vector<std::pair<K, Mark>>& marks, K type)
{
    const auto found = std::ranges::find(marks, type, &std::pair<K, Mark>::first);
    return found == marks.end() ? nullptr : &found->second;
}

/// The map itself, a tile being 1 wide, with the north above.
class MapPainter {
public:
    MapPainter(cairo_t* canvas, const World& world) : canvas(canvas), world(world), map(world.match.Map) {}

    void Paint() const
    {
        // Each layer goes over the whole map before the next one starts, since lines lie half in
        // the neighbouring tile and a capital is wider than its own. Ground painted later would
        // cover them.
        for (const TileData& tile : map.tiles) PaintGround(tile);
        for (const TileData& tile : map.tiles) PaintClimateLines(tile);
        for (const PlayerState* player : world.Players()) PaintBorder(*player);
        for (const TileData& tile : map.tiles) PaintFinds(tile);
        for (const PlayerState* player : world.Players()) {
            const auto [x, y] = player->startTile;
            At(canvas, x + 0.5, map.height - y - 0.5, 1,
               [&](cairo_t*) { DrawCapital(canvas, Colour::FromRgb(player->color), player->Id); });
        }
    }

private:
    // On a map 16 high, y 15 in the north gives 0 and y 0 gives 15.
    double Top(const TileData& tile) const { return map.height - 1 - tile.coordinates.y; }

    void PaintGround(const TileData& tile) const
    {
        const Ground& ground = tile.IsWetland() ? FLOODED : GroundOf(tile.terrain);
        const GameLogicData& data = world.match.GetGameLogicData();
        const TribeData* tribe = data.TryGetData(data.GetTribeTypeFromStyle(tile.climate));
        Colour colour = ground.colour;
        // Mixes in some of the colour of the climate's tribe, less on water. With 0.24 a green
        // part of 228 and a tribe's 0 give about 173. A climate without a tribe keeps the plain
        // colour.
        if (tribe) colour = colour.MixedWith(Colour::FromRgb(tribe->color), tile.IsWater() ? 0.06 : 0.24);
        const double x = tile.coordinates.x, y = Top(tile);
        cairo_rectangle(canvas, x, y, 1, 1);
        SetColour(canvas, colour);
        cairo_fill_preserve(canvas);
        SetColour(canvas, INK, 0.1); // the grid
        cairo_set_line_width(canvas, 0.03);
        cairo_stroke(canvas);
        if (ground.mark) At(canvas, x + 0.5, y + 0.5, 1, ground.mark);
    }

    /// Strokes the sides on which a neighbour is not the same.
    template<class F> void StrokeSides(const TileData& tile, const F& isOther) const
    {
        const double x = tile.coordinates.x, y = Top(tile);
        // Only adds to the path; the caller strokes it. neighbor is null beyond the edge of the
        // map, so isOther has to answer for that.
        const auto side = [&](WorldCoordinates offset, double x1, double y1, double x2, double y2) {
            const TileData* neighbor = MapDataExtensions::GetTile(map, tile.coordinates + offset);
            if (!isOther(neighbor)) return;
            cairo_move_to(canvas, x1, y1);
            cairo_line_to(canvas, x2, y2);
        };
        side({0, 1}, x, y, x + 1, y);
        side({0, -1}, x, y + 1, x + 1, y + 1);
        side({-1, 0}, x, y, x, y + 1);
        side({1, 0}, x + 1, y, x + 1, y + 1);
    }

    void PaintClimateLines(const TileData& tile) const
    {
        // Of two tiles with climates 3 and 5 only the 5 draws their common side. The line drawn
        // twice would be darker, about 0.8 instead of 0.55.
        StrokeSides(tile, [&](const TileData* neighbor) { return neighbor && neighbor->climate < tile.climate; });
        SetColour(canvas, INK, 0.55);
        cairo_set_line_width(canvas, 0.06);
        cairo_stroke(canvas);
    }

    void PaintBorder(const PlayerState& player) const
    {
        // The dark line comes first for the player's whole border, then the colour, which leaves
        // 0.045 dark on either side. Where two players meet, both draw the same side and the later
        // one lies on top.
        for (const auto& [colour, width] : {std::pair{INK, 0.22}, std::pair{Colour::FromRgb(player.color), 0.13}}) {
            for (const TileData& tile : map.tiles)
                if (tile.owner == player.Id)
                    StrokeSides(tile, [&](const TileData* neighbor) { return !neighbor || neighbor->owner != player.Id; });
            SetColour(canvas, colour);
            cairo_set_line_width(canvas, width);
            // The sides are separate pieces, and round ends close the notch where two meet at a
            // corner.
            cairo_set_line_cap(canvas, CAIRO_LINE_CAP_ROUND);
            cairo_stroke(canvas);
        }
    }

    void PaintFinds(const TileData& tile) const
    {
        const Mark* mark = tile.resource ? FindMark(RESOURCE_MARKS, tile.resource->type) : nullptr;
        // An improvement takes the place of the resource even if it has no sign, and then nothing
        // is drawn. On the tile of a capital it is passed over, as DrawCapital stands there.
        if (tile.improvement && tile.capitalOf == 0) mark = FindMark(IMPROVEMENT_MARKS, tile.improvement->type);
        if (mark) At(canvas, tile.coordinates.x + 0.5, Top(tile) + 0.5, tile.improvement ? 1.1 : 0.9, mark->draw);
    }

    cairo_t* canvas;
    const World& world;
    const MapData& map;
};

/// What the marks mean, from the top to the bottom of its column.
class Legend {
public:
    static constexpr double WIDTH = 230;
    // The rows of PaintLegend end at about 654 without the players, counted from the start at 16,
    // so 690 leaves some room. Each further sign or ground takes 25 more: one still fits, a second
    // does not.
    static constexpr double HeightFor(int32_t players) { return 690 + players * ROW; }

    Legend(cairo_t* canvas, double x) : canvas(canvas), x(x) {}

    void Write(const Label& label)
    {
        cairo_save(canvas);
        cairo_translate(canvas, x, y);
        DrawText(canvas, label);
        cairo_restore(canvas);
        // A size of 24 moves on by 37.2. An empty text moves on as well, so a tutorial's legend
        // keeps its length.
        y += label.size * 1.55;
    }
    template<class F> void Explain(std::string_view name, Colour ground, const F& draw)
    {
        constexpr double SIDE = ROW - 3;
        cairo_rectangle(canvas, x, y, SIDE, SIDE);
        SetColour(canvas, ground);
        cairo_fill(canvas);
        At(canvas, x + SIDE / 2, y + SIDE / 2, SIDE, draw);
        At(canvas, x + SIDE + 10, y + 1, 1, [&](cairo_t*) { DrawText(canvas, {.text = std::string(name), .size = 14}); });
        y += ROW;
    }
    void Pause() { y += 9; }

    double y = 16;

private:
    static constexpr double ROW = 25;

    cairo_t* canvas;
    double x;
};

void PaintLegend(cairo_t* canvas, const World& world, double left)
{
    using enum TerrainData::Type;
    const WorldOptions& options = world.options;
    Legend legend(canvas, left);
    legend.Write({.text = options.isTutorial ? "Tutorial" : EnumText(options.preset), .size = 24, .isBold = true});
    legend.Write({.text = Format("{0} x {0}, version {1}", world.match.Map.width, world.match.Version), .size = 14});
    legend.Write({.text = options.isTutorial ? "" : Format("seed {0}", options.seed), .size = 14});
    legend.Write({.text = Format("inequality {0:F2}", world.search.inequality), .size = 14});
    legend.Pause();
    for (const PlayerState* player : world.Players())
        legend.Explain(EnumText(player->tribe), PAPER, [&](cairo_t*) {
            cairo_scale(canvas, 0.85, 0.85);
            DrawCapital(canvas, Colour::FromRgb(player->color), player->Id);
        });
    legend.Pause();
    for (const auto& [_, mark] : IMPROVEMENT_MARKS) legend.Explain(mark.name, GroundOf(Field).colour, mark.draw);
    legend.Pause();
    for (const auto& [type, mark] : RESOURCE_MARKS) legend.Explain(mark.name, PAPER, mark.draw);
    legend.Pause();
    const auto explainGround = [&](const Ground& ground) {
        // At calls draw in any case, so a ground without a sign gets a function that does nothing.
        legend.Explain(
            ground.name, ground.colour, ground.mark ? ground.mark : [](cairo_t*) {});
    };
    for (const TerrainData::Type terrain : {Field, Forest, Mountain, Water, Ocean, Ice}) explainGround(GroundOf(terrain));
    explainGround(FLOODED);
}

class Page {
public:
    Page(double width, double height)
        : surface(cairo_image_surface_create(CAIRO_FORMAT_RGB24, static_cast<int>(width), static_cast<int>(height)),
                  cairo_surface_destroy),
          canvas(cairo_create(surface.get()), cairo_destroy)
    {
        SetColour(canvas.get(), PAPER);
        cairo_paint(canvas.get());
    }
    void Save(const std::string& path) const
    {
        const cairo_status_t status = cairo_surface_write_to_png(surface.get(), path.c_str());
        if (status != CAIRO_STATUS_SUCCESS)
            throw std::runtime_error(Format("Cannot write {0}: {1}", path, cairo_status_to_string(status)));
    }

    // surface comes before canvas, which is made from it; the canvas is then also released first.
    std::shared_ptr<cairo_surface_t> surface;
    std::shared_ptr<cairo_t> canvas;
};

void PaintMap(cairo_t* canvas, const World& world, double x, double y, double tileSize)
{
    At(canvas, x, y, tileSize, [&](cairo_t*) { MapPainter(canvas, world).Paint(); });
}

void DrawSingle(const World& world, const std::string& path)
{
    constexpr double MARGIN = 16, LEAST_TILE = 30;
    // Whole pixels, and no less than 30: a width of 16 gives 60, one of 40 gives 30 and not 24.
    // The map is taken to be square, as its width stands for both sides.
    const double side = world.match.Map.width, tileSize = std::max(LEAST_TILE, std::floor(960 / side));
    const double height = std::max(Legend::HeightFor(world.match.PlayerCount()), side * tileSize + 2 * MARGIN);
    const Page page(side * tileSize + 3 * MARGIN + Legend::WIDTH, height);
    PaintMap(page.canvas.get(), world, MARGIN, MARGIN, tileSize);
    PaintLegend(page.canvas.get(), world, side * tileSize + 2 * MARGIN);
    page.Save(path);
}

void DrawSheet(const std::vector<World>& worlds, const std::string& path)
{
    constexpr double MARGIN = 14, SIDE = 330, TITLE = 22;
    const auto count = static_cast<int32_t>(worlds.size());
    // Up to six worlds stand in rows of three, up to twelve in rows of four, more in rows of six.
    // The number of rows is rounded up: 8 worlds in 4 columns give (8 + 3) / 4 = 2. At least one
    // world is needed, as columns divides.
    const int32_t columns = count <= 6 ? std::min(count, 3) : count <= 12 ? 4 : 6, rows = (count + columns - 1) / columns;
    const Page page(columns * (SIDE + MARGIN) + MARGIN, rows * (SIDE + MARGIN + TITLE) + MARGIN);
    for (int32_t i = 0; i < count; ++i) {
        // In 4 columns world 5 is in column 1 and row 1, at x = 14 + 344 = 358 and y = 14 + 366 =
        // 380.
        const double x = MARGIN + i % columns * (SIDE + MARGIN), y = MARGIN + i / columns * (SIDE + MARGIN + TITLE);
        PaintMap(page.canvas.get(), worlds[i], x, y, SIDE / worlds[i].match.Map.width);
        At(page.canvas.get(), x, y + SIDE + 3, 1, [&](cairo_t* canvas) {
            DrawText(canvas,
                     {.text = Format("{0}, inequality {1:F2}", worlds[i].options, worlds[i].search.inequality), .size = 12});
        });
    }
    page.Save(path);
}

} // namespace

void DrawPicture(const std::vector<World>& worlds, const std::string& path)
{
    worlds.size() == 1 ? DrawSingle(worlds[0], path) : DrawSheet(worlds, path);
}
