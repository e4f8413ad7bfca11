/*
 * Paints one monument per call, back to front, so that each later sheet covers the earlier ones. A
 * Motif table turns an order's level into one of seven painters, and each painter first takes its
 * colours from the Look, then lays a stone base and builds upward. Parts are placed by moving the
 * Spot to their foot; y grows downward, so heights are negative. Reordering calls changes what
 * hides what.
 */
#include "tools/artist/pictures/motifs/Animals.h"
#include "tools/artist/pictures/motifs/Houses.h"
#include "tools/artist/pictures/motifs/Nature.h"
#include "tools/artist/pictures/motifs/People.h"

#include <cmath>

/// Seven monuments that every tribe builds in its own way: under its own roof, from its own walls, with its trees, beasts and faces.
namespace {

// The tribe's house colours, decoded once per monument. Stone is the wall colour mixed with a
// fixed grey, so bases differ between tribes yet suit their walls.
struct Palette {
    explicit Palette(const Look& look)
        : wall(Hex(look.house.wall)), roof(Hex(look.house.roof)), trim(Hex(look.house.trim)),
          stone(Mix(Hex(look.house.wall), Hex(0xCFC6BA), 0.55))
    {}
    Colour wall, roof, trim, stone;
};

/// A step of stone; the spot is the middle of its top.
void DrawStep(Spot d, double half, double high, Colour stone, Colour trim)
{
    // Nearly the tile's own slope, HALF_HEIGHT / HALF_WIDTH = 0.599, so the edges of a step run
    // parallel to those of the tile.
    double b = half * 0.6;
    d.Shadow({{-half, high}, {0, -b}, {half, high}, {0, b + high}}, 0.018, 0.34);
    // The left side is lighter than the right, as on the front of the board, and the top is
    // lightest.
    d.Lay({{-half, 0}, {0, b}, {0, b + high}, {-half, high}}, Lit(stone, 0.08), {.lift = 0, .rim = 0.003});
    d.Lay({{half, 0}, {0, b}, {0, b + high}, {half, high}}, Dim(stone, 0.24), {.lift = 0, .rim = 0.003});
    d.Lay({{-half, 0}, {0, -b}, {half, 0}, {0, b}}, Lit(stone, 0.22), {.lift = 0, .rim = 0.003});
    d.Line({{-half * 0.98, high * 0.5}, {0, b * 0.98 + high * 0.5}, {half * 0.98, high * 0.5}}, 0.006, trim);
}

// The spot is the foot of the column; the shaft tapers to 0.86 of its width, and a band of trim
// covers each end.
void DrawColumn(Spot d, double high, Colour stone, Colour trim, double wide = 0.026)
{
    d.Lay(Strip({{0, 0}, {0, -high}}, wide, wide * 0.86), Lit(stone, 0.3), {.lift = 0.005, .fold = wide * 0.15});
    for (double y : {0.0, -high}) d.Lay(Box(-wide * 0.75, y - 0.008, wide * 1.5, 0.014, 0.003), trim, {.lift = 0.003});
}

/// Peace: an open pavilion in a garden.
void DrawPavilion(Spot d, const Look& look)
{
    Palette p(look);
    DrawStep(d.To({0, 0.030}), 0.270, 0.030, p.stone, p.trim);
    DrawTree(d.To({-0.185, 0.010}, 0.66), look, 2);
    DrawTree(d.To({0.185, 0.010}, 0.66), look, 4);
    DrawStep(d.To({0, 0.016}), 0.140, 0.026, p.wall, p.trim);
    d.Lay(Disc({0, -0.040}, 0.028), Hex(look.player.fruit), {.lift = 0.006, .glow = 0.3});
    // Back, sides, front: the front column must come last, as it passes before the fruit.
    for (Point c : {Point{0, -0.056}, {-0.112, 0.012}, {0.112, 0.012}, {0, 0.080}}) DrawColumn(d.To(c), 0.150, p.wall, p.trim);
    DrawRoof(d.To({0, -0.142}, 1.25), look, 0.118);
}

/// Wisdom: a slender tower, wound about with a stair, and an eye to the stars.
void DrawTower(Spot d, const Look& look)
{
    Palette p(look);
    DrawStep(d.To({0, 0.040}), 0.190, 0.034, p.stone, p.trim);
    Spot t = d.To({0, 0.034});
    DrawWalls(t, 0.086, 0.330, p.wall);
    // The band climbs 0.030 on each visible wall, measured against a level course, which drops
    // 0.052 to the corner. For i = 0 it runs from -0.020 to 0.002 at the corner, then to -0.080;
    // the next turn starts at -0.100, as if it had climbed on behind the tower.
    for (int i = 0; i < 4; i++) {
        double y = -0.020 - i * 0.080;
        t.Line({{-0.086, y}, {0, y + 0.052 - 0.030}}, 0.010, p.trim);
        t.Line({{0, y - 0.008 + 0.030}, {0.086, y - 0.060}}, 0.010, Dim(p.trim, 0.2));
        DrawWindow(t, 0.086, i % 2 ? -1 : 1, 0.36, 0.28, 0.030 + i * 0.080, 0.034);
    }
    // Laid before the roof, which can then cover its lower end.
    t.Lay(Strip({{0.060, -0.330}, {0.170, -0.410}}, 0.026, 0.040), GOLD, {.lift = 0.008, .glow = 0.25});
    t.Lay(Ellipse(0.176, -0.414, 0.014, 0.021), Hex(0x8FD9F9), {.lift = 0.003, .glow = 0.4});
    DrawRoof(t.To({0, -0.330}, 1.1), look, 0.096);
}

/// The net of roads: a gate through which all of them run.
void DrawGate(Spot d, const Look& look)
{
    Palette p(look);
    DrawStep(d.To({0, 0.010}), 0.300, 0.030, p.stone, p.trim);
    // Lowered by 0.01 to lie on the step's top. It reaches from edge to edge: half 0.300 is 0.300
    // / 0.4811 / 2 = 0.312 in tile coordinates.
    d.Lay(
        {OnGround(-0.31, 0.07, -0.01), OnGround(0.31, 0.07, -0.01), OnGround(0.31, -0.09, -0.01), OnGround(-0.31, -0.09, -0.01)},
        Dim(p.stone, 0.2), {.lift = 0, .rim = -0.003}); // the way through it
    // The two towers stand on either side of the way. The beam goes between them in painting order
    // too: over the back tower, under the front one.
    Spot back = d.To({-0.120, -0.060}), front = d.To({0.130, 0.080});
    DrawWalls(back, 0.064, 0.240, p.wall);
    DrawRoof(back.To({0, -0.240}, 0.82), look, 0.090);
    Spot beam = d.To({0, -0.210});
    beam.Lay({{-0.120, -0.070}, {0.130, 0.070}, {0.130, 0.120}, {-0.120, -0.020}}, Lit(p.trim, 0.1),
             {.lift = 0.010, .rim = 0.004});
    for (double t : {0.2, 0.5, 0.8}) {
        // A point on the beam's lower edge, from which a lantern hangs; t = 0.5 gives (0.005,
        // 0.050). Change it together with the beam's corners.
        Point q{-0.120 + 0.250 * t, -0.020 + 0.140 * t};
        beam.Line({q, q + Point{0, 0.024}}, 0.004, BOOT);
        beam.Lay(Disc(q + Point{0, 0.036}, 0.017), Hex(0xFFD98A), {.lift = 0.004, .glow = 0.35});
    }
    DrawWalls(front, 0.064, 0.240, p.wall);
    DrawWindow(front, 0.064, -1, 0.30, 0.40, 0.120, 0.040);
    DrawWindow(front, 0.064, 1, 0.30, 0.40, 0.120, 0.040);
    DrawRoof(front.To({0, -0.240}, 0.82), look, 0.090);
}

/// Wealth: a treasury so full that it spills.
void DrawTreasury(Spot d, const Look& look)
{
    Palette p(look);
    // Each step is as high as the rise to the next, 0.030, so it rests on the one below. The
    // halves are 0.250, 0.216 and 0.182.
    for (int i = 0; i < 3; i++)
        DrawStep(d.To({0, 0.060 - i * 0.030}), 0.250 - i * 0.034, 0.030, i % 2 ? p.wall : p.stone, p.trim);
    Spot h = d.To({0, -0.010});
    DrawWalls(h, 0.130, 0.100, p.wall);
    // Pilasters: u runs from the outer corner at 0 to the front corner at 1, and 0.078 is 0.130 *
    // 0.6, the drop of the wall's foot on the way.
    for (int side : {-1, 1})
        for (double u : {0.06, 0.34, 0.62, 0.90})
            h.Line({{side * 0.130 * (1 - u), 0.078 * u - 0.004}, {side * 0.130 * (1 - u), 0.078 * u - 0.096}}, 0.013, p.trim);
    DrawWindow(h, 0.130, 1, 0.40, 0.20, 0.002, 0.066);
    DrawRoof(h.To({0, -0.100}, 1.4), look, 0.112);
    Chance chance(9);
    for (int i = 0; i < 22; i++) {
        // The coins spill along the right front, from (0.040, 0.140) at t = 0 to (0.220, 0.040) at
        // t = 1, with some scatter in y. Each takes two numbers from chance, so another draw in
        // the loop would move the coins after it.
        double t = chance.Next(), x = 0.040 + t * 0.180, y = 0.140 - t * 0.100 + chance.In(-0.012, 0.024);
        d.Lay(Ellipse(x, y, 0.017, 0.011), i % 4 ? GOLD : Lit(GOLD, 0.4), {.lift = 0.003, .glow = 0.25});
    }
    d.Lay(Star({0.120, 0.070}, 5, 0.030, 0.013), GOLD, {.lift = 0.005, .glow = 0.3});
}

/// Victory: a sword as tall as a tower, laid to rest in a block between two of the tribe's banners.
void DrawSwordStone(Spot d, const Look& look)
{
    Palette p(look);
    DrawStep(d.To({0, 0.050}), 0.260, 0.030, p.stone, p.trim);
    for (double side : {-1.0, 1.0}) {
        DrawColumn(d.To({side * 0.185, 0.050}), 0.230, p.stone, p.trim, 0.020);
        d.Lay(Moved({{-0.036, 0}, {0.036, 0}, {0.036, 0.130}, {0, 0.100}, {-0.036, 0.130}}, side * 0.185, -0.165), p.roof,
              {.lift = 0.006});
    }
    DrawStep(d.To({0, -0.020}), 0.120, 0.080, p.wall, p.trim);
    // The blade ends on the block's top, so it must follow the block to look stuck in it.
    d.Lay({{-0.030, -0.020}, {0, -0.006}, {0.030, -0.020}, {0.040, -0.310}, {-0.040, -0.310}}, STEEL,
          {.lift = 0.010, .glow = 0.2, .fold = 0});
    d.Lay(Box(-0.017, -0.420, 0.034, 0.100, 0.008), p.roof, {.lift = 0.005});
    // Laid after blade and grip to hide where they meet: it spans -0.335 to -0.299, the blade
    // stops at -0.310 and the grip at -0.320.
    d.Lay(Box(-0.105, -0.335, 0.210, 0.036, 0.016), GOLD, {.lift = 0.007, .glow = 0.25});
    d.Lay(Star({0, -0.440}, 5, 0.046, 0.024), GOLD, {.lift = 0.005, .glow = 0.3});
}

/// The great city: three towers that outgrew each other.
void DrawTowers(Spot d, const Look& look)
{
    Palette p(look);
    DrawStep(d.To({0, 0.040}), 0.270, 0.034, p.stone, p.trim);
    // Sorted from back to front by y; a new tower must keep to that order.
    struct {
        double x, y, half, high;
    } towers[] = {{0.010, -0.050, 0.086, 0.330}, {-0.130, 0.020, 0.074, 0.190}, {0.120, 0.050, 0.080, 0.120}};
    for (auto& t : towers) {
        Spot s = d.To({t.x, t.y});
        DrawWalls(s, t.half, t.high, p.wall);
        // A row needs 0.05 of wall above its start, which gives 5, 2 and 1 rows for the three
        // heights.
        for (double up = 0.024; up + 0.05 < t.high; up += 0.062)
            for (int side : {-1, 1})
                for (double u : {0.16, 0.56}) DrawWindow(s, t.half, side, u, 0.24, up, 0.030);
        // Dividing by 0.95 cancels the scale of the spot, so the roof stays at 1.16 times the
        // tower's half width.
        DrawRoof(s.To({0, -t.high}, 0.95), look, t.half * 1.16 / 0.95);
    }
}

/// The far lights: the tribe's animal on a column, a lamp above it.
void DrawBeacon(Spot d, const Look& look)
{
    Palette p(look);
    DrawStep(d.To({0, 0.070}), 0.210, 0.030, p.stone, p.trim);
    DrawStep(d.To({0, 0.040}), 0.140, 0.030, p.wall, p.trim);
    d.Lay(Joined(Arc({0, 0.030}, 0.062, 0.030, 0, 180), {{-0.048, -0.190}, {0.048, -0.190}}), Lit(p.wall, 0.1),
          {.lift = 0.010, .fold = 0.018, .print = [&] {
               for (int i = 0; i < 4; i++)
                   d.Line(Arc({0, -0.010 - i * 0.052}, 0.066, 0.026, 0, 180, 16), 0.016, i % 2 ? p.roof : p.trim);
           }});
    d.Lay(Ellipse(0, -0.192, 0.078, 0.036), p.trim, {.lift = 0.008});
    // The switch belongs to the paper, not to this spot. It is put back after the animal, or
    // whatever is drawn next would lose its shadows as well.
    bool shadows = d.paper.shadows;
    d.Glow({0, -0.300}, 0.150, Hex(0xFFE9A8, 0.6));
    d.paper.shadows = false;
    DrawAnimal(d.To({-0.016, -0.196}, 0.88), look);
    d.paper.shadows = shadows;
}

} // namespace

std::span<const Motif> MonumentMotifs()
{
    // Static, because the returned span only points to the array.
    static const Motif MOTIFS[] = {
        {"Monument{level}_{style}",
         [](const Order& o) {
             constexpr void (*MONUMENTS[])(Spot, const Look&) = {DrawPavilion,   DrawTower,  DrawGate,  DrawTreasury,
                                                                 DrawSwordStone, DrawTowers, DrawBeacon};
             // Levels count from 1 and must stay within 1 to 7: 1 is the pavilion, 7 the beacon.
             // The order of the table decides which picture each number names, so add new ones at
             // the end.
             MONUMENTS[o.level - 1](o.d, o.look);
         }},
    };
    return MOTIFS;
}
