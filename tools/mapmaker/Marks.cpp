/*
 * Draws the signs of the map with Cairo, as shapes around (0, 0) with y growing downwards. Polygon
 * and Ellipse only add to the current path; Fill, Line and Stroke paint, and leave the path empty
 * for the next shape. The two tables tie types of the game to a name and a drawing function, so
 * that the map and its legend take a sign from the same place. Later shapes cover earlier ones, so
 * the order of the calls within a sign matters.
 */
#include "tools/mapmaker/Marks.h"

#include "tools/mapmaker/Picture.h"

#include <cairo/cairo.h>
#include <cmath>
#include <numbers>

namespace {

// Picture.cpp has the same two values, and the signs match its page only while they agree.
constexpr Colour INK = Colour::FromRgb(0x2A2440), PAPER = Colour::FromRgb(0xFFFDF4);

struct Point {
    double x, y;
};

void Polygon(cairo_t* canvas, std::initializer_list<Point> points)
{
    cairo_new_sub_path(canvas);
    for (const Point point : points) cairo_line_to(canvas, point.x, point.y);
    cairo_close_path(canvas);
}

// width and height are full diameters, and neither may be 0, as Cairo cannot work with a scale of
// 0.
void Ellipse(cairo_t* canvas, Point center, double width, double height)
{
    cairo_save(canvas);
    cairo_translate(canvas, center.x, center.y);
    cairo_scale(canvas, width / 2, height / 2);
    cairo_new_sub_path(canvas);
    cairo_arc(canvas, 0, 0, 1, 0, 2 * std::numbers::pi);
    // The scale goes but the path stays, so that an outline drawn later has the same width all
    // round.
    cairo_restore(canvas);
}

void Line(cairo_t* canvas, std::initializer_list<Point> points, Colour colour, double width)
{
    // Drops whatever path is left, or it would be stroked as well.
    cairo_new_path(canvas);
    for (const Point point : points) cairo_line_to(canvas, point.x, point.y);
    SetColour(canvas, colour);
    cairo_set_line_width(canvas, width);
    cairo_stroke(canvas);
}

/// With an outline, so that it holds on every ground.
void Fill(cairo_t* canvas, Colour colour, double outline = 0.05)
{
    SetColour(canvas, colour);
    // Keeps the path for the outline, which lies half inside and half outside the edge: 0.05 adds
    // 0.025 all round.
    cairo_fill_preserve(canvas);
    SetColour(canvas, INK);
    cairo_set_line_width(canvas, outline);
    cairo_stroke(canvas);
}

/// The same line twice: wide and dark below, narrow above.
void Stroke(cairo_t* canvas, std::initializer_list<Point> points, Colour colour, double width = 0.07)
{
    // A width of 0.07 lies on a dark line of 0.14, which shows 0.035 on either side.
    Line(canvas, points, INK, width + 0.07);
    Line(canvas, points, colour, width);
}

// ---- Resources

void DrawGame(cairo_t* canvas) // antlers
{
    const Colour colour = Colour::FromRgb(0xFFB570);
    for (const double side : {-1.0, 1.0}) {
        Stroke(canvas, {{0, 0.28}, {side * 0.2, 0}, {side * 0.24, -0.28}}, colour);
        Stroke(canvas, {{side * 0.18, 0.02}, {side * 0.04, -0.22}}, colour);
    }
}

void DrawCrop(cairo_t* canvas) // three ears
{
    for (const double x : {-0.2, 0.0, 0.2}) {
        Line(canvas, {{x, 0.3}, {x, 0}}, INK, 0.05);
        Ellipse(canvas, {x, -0.1}, 0.15, 0.36);
        Fill(canvas, Colour::FromRgb(0xF7CB52));
    }
}

void DrawFish(cairo_t* canvas)
{
    Polygon(canvas, {{0.08, 0}, {0.32, -0.17}, {0.32, 0.17}});
    Fill(canvas, Colour::FromRgb(0xFF9A3C));
    Ellipse(canvas, {-0.08, 0}, 0.44, 0.27);
    Fill(canvas, Colour::FromRgb(0xFF9A3C));
}

void DrawWhale(cairo_t* canvas) // a large back and its spout
{
    // From pi to 0 Cairo goes on to 2 pi, and with y downwards that is the upper half, from its
    // top at -0.12 to the flat base at 0.22. The arc needs an empty path, or a line would join it
    // to the last point.
    cairo_arc(canvas, 0, 0.22, 0.34, std::numbers::pi, 0);
    cairo_close_path(canvas);
    Fill(canvas, Colour::FromRgb(0x35406E));
    Stroke(canvas, {{-0.14, -0.36}, {0, -0.18}, {0.14, -0.36}}, PAPER, 0.05);
}

void DrawMetal(cairo_t* canvas) // a cut stone
{
    Polygon(canvas, {{-0.16, -0.24}, {0.16, -0.24}, {0.3, -0.04}, {0, 0.3}, {-0.3, -0.04}});
    Fill(canvas, Colour::FromRgb(0xC9D3EE));
    Line(canvas, {{-0.3, -0.04}, {0.3, -0.04}}, INK, 0.04);
}

void DrawFruit(cairo_t* canvas)
{
    Ellipse(canvas, {0, 0.06}, 0.42, 0.42);
    Fill(canvas, Colour::FromRgb(0xE8354A));
    Stroke(canvas, {{0, -0.14}, {0.12, -0.3}}, Colour::FromRgb(0x8FCB5A), 0.05);
}

void DrawSpores(cairo_t* canvas)
{
    for (const Point dot : {Point{-0.16, 0.14}, Point{0.17, 0.12}, Point{0, -0.16}}) {
        Ellipse(canvas, dot, 0.22, 0.22);
        Fill(canvas, Colour::FromRgb(0xE58BD8));
    }
}

void DrawStarfish(cairo_t* canvas)
{
    cairo_new_sub_path(canvas);
    for (int corner = 0; corner < 10; ++corner) {
        // Ten corners 36 degrees apart, far and near by turns. Corner 0 is at (0, -0.34), so one
        // arm points straight up.
        const double angle = corner * std::numbers::pi / 5, radius = corner % 2 == 0 ? 0.34 : 0.14;
        cairo_line_to(canvas, radius * std::sin(angle), -radius * std::cos(angle));
    }
    cairo_close_path(canvas);
    Fill(canvas, Colour::FromRgb(0xFFD84A));
}

void DrawAquaCrop(cairo_t* canvas) // weeds that sway
{
    for (const double x : {-0.16, 0.12})
        Stroke(canvas, {{x, 0.32}, {x + 0.1, 0.14}, {x - 0.04, -0.06}, {x + 0.08, -0.3}}, Colour::FromRgb(0x9BE06A));
}

// ---- What stands on the map

void DrawVillage(cairo_t* canvas)
{
    Polygon(canvas, {{-0.28, 0.32}, {-0.28, -0.04}, {0, -0.36}, {0.28, -0.04}, {0.28, 0.32}});
    Fill(canvas, PAPER, 0.07);
    cairo_rectangle(canvas, -0.08, 0.08, 0.16, 0.24);
    SetColour(canvas, INK);
    cairo_fill(canvas);
}

void DrawRuin(cairo_t* canvas) // two pillars, one of them broken
{
    // Both pillars are one path and end at 0.3; the slab covers 0.24 to 0.36 and comes after them,
    // so it hides their feet.
    cairo_rectangle(canvas, -0.26, -0.3, 0.17, 0.6);
    cairo_rectangle(canvas, 0.09, -0.02, 0.17, 0.32);
    Fill(canvas, Colour::FromRgb(0xB9A0E0), 0.06);
    cairo_rectangle(canvas, -0.34, 0.24, 0.68, 0.12);
    Fill(canvas, Colour::FromRgb(0xB9A0E0), 0.06);
}

void DrawLightHouse(cairo_t* canvas)
{
    Polygon(canvas, {{-0.18, 0.36}, {-0.1, -0.16}, {0.1, -0.16}, {0.18, 0.36}});
    Fill(canvas, PAPER, 0.06);
    Ellipse(canvas, {0, -0.24}, 0.24, 0.24);
    Fill(canvas, Colour::FromRgb(0xFFD84A), 0.06);
}

void DrawFungi(cairo_t* canvas)
{
    cairo_rectangle(canvas, -0.07, 0, 0.14, 0.3);
    Fill(canvas, PAPER);
    cairo_arc(canvas, 0, 0.04, 0.3, std::numbers::pi, 0);
    cairo_close_path(canvas);
    Fill(canvas, Colour::FromRgb(0xE58BD8));
}

} // namespace

// The order is that of the legend, and a type that is not listed gets no sign on the map. The
// extern in Marks.h lets other files use the table, since a const one would otherwise stay private
// to this file.
const std::vector<std::pair<ResourceData::Type, Mark>> RESOURCE_MARKS{{ResourceData::Type::Fruit, {"fruit", &DrawFruit}},
                                                                      {ResourceData::Type::Crop, {"crop", &DrawCrop}},
                                                                      {ResourceData::Type::Game, {"game", &DrawGame}},
                                                                      {ResourceData::Type::Metal, {"metal", &DrawMetal}},
                                                                      {ResourceData::Type::Spores, {"spores", &DrawSpores}},
                                                                      {ResourceData::Type::Fish, {"fish", &DrawFish}},
                                                                      {ResourceData::Type::AquaCrop, {"aquacrop", &DrawAquaCrop}},
                                                                      {ResourceData::Type::Starfish, {"starfish", &DrawStarfish}},
                                                                      {ResourceData::Type::Whale, {"whale", &DrawWhale}}};

// A City gets the village sign only where the tile is no capital; capitals are drawn by
// DrawCapital.
const std::vector<std::pair<ImprovementData::Type, Mark>> IMPROVEMENT_MARKS{
    {ImprovementData::Type::City, {"village", &DrawVillage}},
    {ImprovementData::Type::Ruin, {"ruin", &DrawRuin}},
    {ImprovementData::Type::LightHouse, {"lighthouse", &DrawLightHouse}},
    {ImprovementData::Type::Fungi, {"fungi", &DrawFungi}}};

void DrawTrees(cairo_t* canvas)
{
    for (const Point foot : {Point{-0.28, -0.08}, Point{0.26, -0.12}, Point{-0.04, 0.36}}) {
        Polygon(canvas, {{foot.x - 0.15, foot.y}, {foot.x, foot.y - 0.34}, {foot.x + 0.15, foot.y}});
        SetColour(canvas, Colour::FromRgb(0x3F7A4A));
        cairo_fill(canvas);
    }
}

void DrawPeak(cairo_t* canvas)
{
    Polygon(canvas, {{-0.44, 0.38}, {0, -0.42}, {0.44, 0.38}});
    SetColour(canvas, Colour::FromRgb(0x8A7F8C));
    cairo_fill(canvas);
    Polygon(canvas, {{-0.14, -0.16}, {0, -0.42}, {0.14, -0.16}, {0, -0.08}});
    SetColour(canvas, PAPER);
    cairo_fill(canvas);
}

void DrawWaves(cairo_t* canvas)
{
    for (const double y : {-0.3, 0.0, 0.3})
        Line(canvas, {{-0.4, y}, {-0.2, y - 0.08}, {0, y}, {0.2, y - 0.08}, {0.4, y}}, Colour::FromRgb(0x3F9FB8), 0.06);
}

void DrawCapital(cairo_t* canvas, Colour colour, int32_t number)
{
    // Wider than the tile, so it has to be painted after the neighbours. The inner disc leaves a
    // light ring of 0.1.
    Ellipse(canvas, {0, 0}, 1.16, 1.16);
    Fill(canvas, PAPER, 0.06);
    Ellipse(canvas, {0, 0}, 0.96, 0.96);
    Fill(canvas, colour, 0.04);
    // White has a brightness of 1 and gets a dark number, pure blue has 0.114 and gets a light
    // one.
    DrawText(canvas, {.text = std::to_string(number),
                      .size = 0.66,
                      .colour = colour.Brightness() > 0.55 ? INK : PAPER,
                      .isBold = true,
                      .isCentered = true});
}
