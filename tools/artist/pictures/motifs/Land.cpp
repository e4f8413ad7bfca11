#include "tools/artist/pictures/motifs/Land.h"

#include <cmath>

namespace {

/// The cut front of the board, sheet under sheet.
void DrawFront(Spot d, double top, double depth, const std::vector<Colour>& sheets, bool left = true, bool right = true)
{
    double h = depth / double(sheets.size()), y = top;
    for (size_t i = 0; i < sheets.size(); i++, y += h) {
        double in = i % 2 ? 0.005 : 0;
        Point west{-HALF_WIDTH + in, y}, south{0, HALF_HEIGHT + y}, east{HALF_WIDTH - in, y}, down{0, h};
        if (left) d.Fill({west, south, south + down, west + down}, Dim(sheets[i], 0.08 + 0.03 * double(i)));
        if (right) d.Fill({east, south, south + down, east + down}, Dim(sheets[i], 0.32 + 0.03 * double(i)));
        if (left) d.Line({west + down, south + down}, 0.003, {0.1, 0.06, 0.25, 0.35});
        if (right) d.Line({south + down, east + down}, 0.003, {0.1, 0.06, 0.25, 0.35});
    }
}

/// A thin light line along the two far edges. The tiles in front cover the others, so all the land has one even, quiet grid.
void DrawFarEdges(Spot d)
{
    d.Within(Diamond(1.002), [&] { d.Line({{-HALF_WIDTH, 0}, {0, -HALF_HEIGHT}, {HALF_WIDTH, 0}}, 0.009, {1, 1, 0.94, 0.22}); });
}

void DrawMark(Spot q, const Look& look, int i, Colour k)
{
    switch (look.land.print) {
    case GroundPrint::Tufts:
    case GroundPrint::Moss:
        for (int j = -1; j <= 1; j++) q.Line({{j * 0.006, 0}, {j * 0.014, -0.024 + std::abs(j) * 0.006}}, 0.006, k);
        break;
    case GroundPrint::Petals:
    case GroundPrint::Leaves:
        q.Fill(Turned(Smooth({{-0.014, 0}, {0, -0.008}, {0.014, 0}, {0, 0.008}}, 6), i * 47),
               i % 3 == 1 ? Lit(Hex(look.tree.second), 0.2) : k);
        break;
    case GroundPrint::Rows:
        q.Line({{-0.05, 0.030}, {0.05, -0.030}}, 0.006, k);
        break;
    case GroundPrint::Cracks:
        q.Line({{-0.035, 0.004}, {-0.010, -0.006}, {0.008, 0.006}, {0.035, -0.004}}, 0.005, k);
        break;
    case GroundPrint::Salt:
        q.Line({{-0.034, 0.008}, {0, 0}, {0.030, 0.010}}, 0.005, k);
        q.Line({{0, 0}, {0.002, -0.022}}, 0.005, k);
        break;
    case GroundPrint::Shells:
        q.Line(Arc({0, 0}, 0.016, 0.010, 180, 360, 8), 0.005, k);
        q.Line(Arc({0, 0}, 0.008, 0.005, 180, 360, 8), 0.004, k);
        break;
    case GroundPrint::Flowers:
        for (int j = 0; j < 5; j++)
            q.Fill(Ellipse(0.009 * std::cos(j * 1.2566), 0.006 * std::sin(j * 1.2566), 0.005, 0.0035),
                   i % 2 ? WHITE : Hex(look.player.fruit));
        break;
    case GroundPrint::Ripples:
        q.Line(Arc({0, 0.02}, 0.045, 0.028, 215, 325, 10), 0.0055, k);
        break;
    case GroundPrint::Spores:
        q.Fill(Ellipse(0, 0, 0.011, 0.007), k);
        q.Fill(Ellipse(0.026, 0.006, 0.006, 0.004), k);
        break;
    case GroundPrint::Flakes:
    case GroundPrint::Stars:
        for (int j = 0; j < 3; j++) {
            Point end{0.013 * std::cos(j * M_PI / 3), 0.009 * std::sin(j * M_PI / 3)};
            q.Line({end * -1, end}, 0.0045, k);
        }
        break;
    case GroundPrint::Strokes: // of a broad brush, in every colour of the box
        q.Fill(Turned(Strip({{-0.040, 0.004}, {0, -0.004}, {0.040, 0.002}}, 0.012, 0.006), -32 + i * 5),
               i % 3 == 0   ? Hex(look.player.colour, 0.7)
               : i % 3 == 1 ? Hex(look.head.hat, 0.7)
                            : k);
        break;
    case GroundPrint::Feathers:
        q.Fill(Turned(Smooth({{-0.022, 0}, {0, -0.006}, {0.022, 0}, {0, 0.006}}, 6), i * 31), k);
        break;
    case GroundPrint::Tracks: // of wheels
        for (double up : {-0.007, 0.007}) q.Line({{-0.04, 0.024 + up}, {0.04, -0.024 + up}}, 0.005, k);
        break;
    }
}

/// What is printed on the ground runs on from tile to tile: each mark is drawn again one tile further on all sides.
void DrawMarks(Spot d, const Look& look)
{
    Colour mark = Hex(look.land.mark), light = Lit(Hex(look.land.ground), 0.28);
    Chance chance(uint32_t(look.land.print) + 3);
    auto everywhere = [&](double x, double y, auto draw) {
        for (int i = -1; i <= 1; i++)
            for (int j = -1; j <= 1; j++) draw(d.To(OnGround(x + i, y + j)));
    };
    for (Point c : {Point{-0.28, 0.22}, {0.24, -0.12}}) { // a second sheet shows through cut-outs
        double a = chance.In(0, 6), w = chance.In(0.13, 0.17);
        Shape hole;
        for (int k = 0; k < 60; k++) {
            double u = k * M_PI / 30, e = w * (1 + 0.22 * std::sin(2 * u + a) + 0.12 * std::sin(3 * u - a));
            hole.push_back(OnGround(e * std::cos(u), e * std::sin(u)));
        }
        everywhere(c.x, c.y, [&](Spot q) {
            q.Lay(hole, Alpha(Mix(Hex(look.land.ground), mark, 0.55), 0.45), {.lift = 0, .rim = -0.0025, .glow = 0, .grain = 0});
        });
    }
    for (int i = 0; i < 13; i++) {
        double x = std::fmod(i * 0.381966 + 0.1, 1) - 0.5, y = (i + 0.5) / 13 - 0.5, size = chance.In(0.85, 1.25);
        everywhere(x, y, [&](Spot q) { DrawMark(q.To({}, size), look, i, i % 3 ? mark : light); });
    }
    d.Fill(Diamond(1.1), Hex(look.land.ground, 0.4)); // a print is nothing that one can pick
}

/// Ice is a sheet of broken floes; the sea shines through the cracks.
void DrawIce(Spot d)
{
    d.Lay(Diamond(1.004, -SEA), Hex(0x8CC8E4), {.lift = 0, .rim = 0, .glow = 0});
    auto grid = [](int i, int j) { // corners of the floes, the same on opposite edges
        auto wave = [](int n) { return std::sin((n % 3 + 3) % 3 * 2.1 + 0.7); };
        return OnGround(i / 3.0 - 0.5 + 0.05 * wave(i + 2 * j), j / 3.0 - 0.5 + 0.05 * wave(2 * i + j + 1), -SEA);
    };
    d.Within(Diamond(1.004, -SEA), [&] {
        for (int i = 3; i >= -1; i--)
            for (int j = 3; j >= -1; j--) {
                Shape floe{grid(i, j), grid(i + 1, j), grid(i + 1, j + 1), grid(i, j + 1)};
                Point middle = (floe[0] + floe[2]) * 0.5;
                for (Point& p : floe) p = middle + (p - middle) * 0.95;
                bool bright = ((i % 3 + 3) % 3 + (j % 3 + 3) % 3 * 2) % 3 == 0;
                d.Lay(Rounded(floe, 0.02), Hex(bright ? 0xF0FAFF : 0xDCF0FA),
                      {.lift = 0.005, .rim = 0.004, .glow = 0.03, .shade = 0.25});
            }
    });
}

/// Flooded land: the ground shows under shallow water, with tufts and leaves that float.
void DrawWetland(Spot d, const Look& look, bool swamp)
{
    Colour water = swamp ? Hex(0x7A9A5E) : Hex(0x6CC0B4), deep = swamp ? Hex(0x5E7E4E) : Hex(0x4FA89F);
    DrawFront(d, 0, BOARD, {water, Hex(0xE8D5B0), Hex(0xC9A97C), Hex(0xE2CCA4), Hex(0xB8956A)});
    d.Lay(Diamond(1.004), water, {.lift = 0, .rim = 0, .glow = 0.02, .print = [&] {
                                      for (int i = 0; i < 9; i++) {
                                          double x = std::fmod(i * 0.381966 + 0.2, 1) - 0.5, y = (i + 0.5) / 9 - 0.5;
                                          for (int u = -1; u <= 1; u++)
                                              for (int v = -1; v <= 1; v++) {
                                                  Spot q = d.To(OnGround(x + u, y + v));
                                                  if (i % 3 == 0) {
                                                      q.Fill(Ellipse(0, 0, 0.11, 0.055), Alpha(deep, 0.6));
                                                      q.Line(Arc({0, 0}, 0.085, 0.042, 200, 300, 10), 0.005, {1, 1, 1, 0.5});
                                                  } else if (i % 3 == 1) {
                                                      q.Lay(Ellipse(0, 0, 0.030, 0.017), swamp ? Hex(0x8FB04A) : Hex(0x5FA86A),
                                                            {.lift = 0.003, .rim = 0.003});
                                                      q.Fill(Ellipse(0.006, -0.004, 0.008, 0.006),
                                                             swamp ? Hex(0xF3E27A) : Hex(0xFFD3E0));
                                                  } else
                                                      for (int j = -1; j <= 1; j++)
                                                          q.Line({{j * 0.008, 0}, {j * 0.018, -0.046 + std::abs(j) * 0.010}},
                                                                 0.007, swamp ? Hex(0x3F5A34) : Hex(look.land.mark));
                                              }
                                      }
                                  }});
    DrawFarEdges(d);
}

/// Not yet explored: a bank of cloud, sheet over sheet. It reaches down to the water's level, and lies in the dusk: the
/// land is brighter.
void DrawCloud(const Order& o)
{
    Spot d = o.d;
    d.Fill({{-HALF_WIDTH, 0}, {0, -HALF_HEIGHT}, {HALF_WIDTH, 0}, {HALF_WIDTH, SEA}, {0, HALF_HEIGHT + SEA}, {-HALF_WIDTH, SEA}},
           Hex(0x7D82BE));
    constexpr struct {
        double x, y, r;
        uint32_t colour;
    } PUFFS[] = {{-.30, .00, .175, 0x8388C4}, {.30, .00, .175, 0x8388C4}, {0, -.16, .20, 0x8388C4},
                 {-.17, .12, .19, 0x878CC7},  {.17, .12, .19, 0x878CC7},  {-.12, -.03, .17, 0x8A8FCA},
                 {.13, -.02, .18, 0x8A8FCA},  {0, .22, .20, 0x8A8FCA},    {.01, .09, .16, 0x8E93CD}};
    for (auto& q : PUFFS)
        d.Lay(Scallops(q.x, q.y - 0.03, q.r, q.r * 0.66, 9, 0.12, q.x * 9), Hex(q.colour),
              {.lift = 0.014, .rim = 0.004, .glow = 0.03, .shade = 0.13});
}

/// A border is a ribbon along the inside of one edge; its pivot is its middle. It is as long as the edge, so that it runs on into the
/// next one and lies over it at a corner.
constexpr double BORDER_WIDTH = 0.17; // of a tile

/// Along the tile's x, or along its y.
Point OnBorder(bool alongX, double along, double across) { return alongX ? OnGround(along, across) : OnGround(across, along); }

/// Plain white: the game colours it.
void DrawBorder(Spot d, bool alongX, double length = 1)
{
    const double end = length / 2 + 0.006, side = BORDER_WIDTH / 2;
    d.Lay(
        {OnBorder(alongX, -end, side), OnBorder(alongX, end, side), OnBorder(alongX, end, -side), OnBorder(alongX, -end, -side)},
        WHITE, {.lift = 0, .rim = 0, .glow = 0, .grain = 0.5});
}

/// What keeps its colour on a border: the dark edges hold a pale ribbon on pale land, the stitches a dark one on dark land.
void DrawStitches(Spot d, bool alongX)
{
    constexpr int STITCHES = 7;
    constexpr double EDGE = BORDER_WIDTH / 2 - 0.012; // so that it does not reach into the next tile
    for (double side : {-EDGE, EDGE})
        d.Line({OnBorder(alongX, -0.5, side), OnBorder(alongX, 0.5, side)}, 0.015, Hex(0x1A1247, 0.8));
    for (int i = 0; i < STITCHES; i++) // slanted: along the middle of a black ribbon they would make a highway of it
        d.Line({OnBorder(alongX, (i + 0.35) / STITCHES - 0.5, -BORDER_WIDTH / 4),
                OnBorder(alongX, (i + 0.65) / STITCHES - 0.5, BORDER_WIDTH / 4)},
               0.008, Hex(0xFFFAE6, 0.85));
}

/// From the middle of the tile to the neighbour: 0 is the south-west, then clockwise as seen on the map.
constexpr Point DIRECTIONS[8] = {
    {0, HALF_HEIGHT},  {-HALF_WIDTH / 2, HALF_HEIGHT / 2}, {-HALF_WIDTH, 0}, {-HALF_WIDTH / 2, -HALF_HEIGHT / 2},
    {0, -HALF_HEIGHT}, {HALF_WIDTH / 2, -HALF_HEIGHT / 2}, {HALF_WIDTH, 0},  {HALF_WIDTH / 2, HALF_HEIGHT / 2}};

void DrawRoad(const Order& o)
{
    Spot d = o.d;
    Point end = DIRECTIONS[o.level], bend = end * 0.5 + Point{-end.y * 0.12, end.x * 0.12};
    d.Lay(Strip({{0, 0}, bend * 0.6, bend, (bend + end) * 0.5, end}, 0.062, 0.062), Hex(0xF7E6C4),
          {.lift = 0.005, .rim = 0.004, .glow = 0.02});
    for (double u : {0.12, 0.37, 0.62, 0.87}) {
        Point q = u < 0.5 ? bend * (u * 2) : bend + (end - bend) * (u * 2 - 1);
        d.Line({q * 0.97, q + end * 0.09}, 0.007, Hex(0xCFA877));
    }
}

/// A way over water: a row of cork floats on a rope.
void DrawRoute(const Order& o)
{
    Spot d = o.d.To({0, SEA});
    Point end = DIRECTIONS[o.level];
    double length = std::hypot(end.x, end.y);
    d.Line({{0, 0}, end}, 0.006, {1, 1, 1, 0.55});
    for (double t = 0.05; t < length - 0.02; t += 0.085) {
        Point q = end * (t / length);
        d.Lay(Ellipse(q.x, q.y - 0.004, 0.014, 0.010), Hex(0xFFF3DC), {.lift = 0.005, .rim = 0.003});
    }
}

} // namespace

void DrawGround(Spot d, const Look& look)
{
    Colour ground = Hex(look.land.ground);
    DrawFront(d, 0, BOARD, {ground, Hex(0xE8D5B0), Hex(0xC9A97C), Hex(0xE2CCA4), Hex(0xB8956A)});
    d.Lay(Diamond(1.004), ground, {.lift = 0, .rim = 0, .glow = 0.02, .print = [&] { DrawMarks(d, look); }});
    DrawFarEdges(d);
}

/// The sea is a pile of strips with wavy edges, as on a paper stage. Strips and waves repeat with the tile.
void DrawWater(Spot d, bool deep, bool leftWall, bool rightWall)
{
    Colour base = Hex(deep ? 0x2379B2 : 0x3FB0CF), light = Hex(deep ? 0x3489C0 : 0x62C6DA);
    if (leftWall || rightWall) DrawFront(d, SEA, BOARD - SEA, {base, Dim(base, 0.1), base}, leftWall, rightWall);
    // It goes on below the tiles in front, or from far the night would shine through between them.
    const Shape sea = Diamond(1.004, -SEA);
    const Point left{0, leftWall ? 0 : 0.04}, right{0, rightWall ? 0 : 0.04};
    d.Lay({sea[0], sea[1], sea[2], sea[2] + right, sea[3] + right, sea[3] + left, sea[0] + left}, base,
          {.lift = 0, .rim = 0, .glow = 0, .grain = 0.8, .print = [&] {
               double step = HALF_HEIGHT / 2;
               for (int i = -1; i <= 5; i++) {
                   double y = -HALF_HEIGHT + SEA + i * step, wave = deep ? 0.020 : 0.014;
                   Shape strip;
                   for (int k = 0; k <= 120; k++) {
                       double x = -HALF_WIDTH - 0.06 + k * (2 * HALF_WIDTH + 0.12) / 120;
                       strip.push_back(
                           {x, y - wave * std::pow(std::abs(std::sin(x * M_PI / HALF_WIDTH + (i & 1) * M_PI / 2)), 0.8)});
                   }
                   Shape edge = Moved(strip, 0, 0.003);
                   strip.push_back({HALF_WIDTH + 0.1, y + step * 1.4});
                   strip.push_back({-HALF_WIDTH - 0.1, y + step * 1.4});
                   d.Shadow(Moved(strip, -0.004, -0.016), 0.008, 0.20);
                   d.Fill(strip, Mix(base, light, i & 1 ? 0.8 : 0.25));
                   d.Line(edge, 0.005, {1, 1, 1, deep ? 0.22 : 0.40});
               }
           }});
}

void DrawShore(Spot d, bool inFront, bool swamp, bool mirrored)
{
    const double side = mirrored ? -1 : 1;
    Point a{-HALF_WIDTH * side, SEA}, b{0, -HALF_HEIGHT + SEA};
    if (inFront) a = {HALF_WIDTH * side, 0}, b = {0, HALF_HEIGHT};
    auto foam = [&](double width, double wave, double waves) {
        Shape s{a, b};
        for (int k = 60; k >= 0; k--) {
            double t = k / 60.0, end = std::pow(std::sin(t * M_PI), waves > 3 ? 0.35 : 0.65);
            Point q = a + (b - a) * t;
            s.push_back({q.x, q.y + (inFront ? -1 : 1) * end * (width + wave * std::abs(std::sin(t * M_PI * waves)))});
        }
        return s;
    };
    d.Within(Diamond(1.004, -SEA), [&] {
        d.Fill(foam(inFront ? 0.042 : 0.066, 0.016, 3), swamp ? Hex(0x8FA05A, 0.6) : Hex(0x9FE3E2, 0.55));
        d.Lay(foam(inFront ? 0.010 : 0.020, inFront ? 0.012 : 0.018, 5), swamp ? Hex(0xC9D08A) : Hex(0xFFFAEC),
              {.lift = 0.007, .rim = 0.003, .glow = 0, .shade = 0.22});
        if (swamp)
            for (double t : {0.3, 0.52, 0.74}) {
                Point q = a + (b - a) * t + Point{0, inFront ? -0.03 : 0.045};
                d.Lay(Ellipse(q.x, q.y, 0.020, 0.011), Hex(0x6E9A3C), {.lift = 0.003});
            }
    });
}

std::span<const Motif> LandMotifs()
{
    static const Motif MOTIFS[] = {
        {"ground[_{style}]", [](const Order& o) { DrawGround(o.d, o.look); }},
        {"wetland[_{style}]", [](const Order& o) { DrawWetland(o.d, o.look, o.styled); }},
        {"ice", [](const Order& o) { DrawIce(o.d); }},
        {"water", [](const Order& o) { DrawWater(o.d, false, false, false); }},
        {"water_wall_left", [](const Order& o) { DrawWater(o.d, false, true, false); }},
        {"water_wall_right", [](const Order& o) { DrawWater(o.d, false, false, true); }},
        {"water_wall_left_wall_right", [](const Order& o) { DrawWater(o.d, false, true, true); }},
        {"ocean", [](const Order& o) { DrawWater(o.d, true, false, false); }},
        {"ocean_wall_left", [](const Order& o) { DrawWater(o.d, true, true, false); }},
        {"ocean_wall_right", [](const Order& o) { DrawWater(o.d, true, false, true); }},
        {"ocean_wall_left_wall_right", [](const Order& o) { DrawWater(o.d, true, true, true); }},
        {"shoreline[_{style}]", [](const Order& o) { DrawShore(o.d, false, o.styled); }},
        {"shoreline_deep[_{style}]", [](const Order& o) { DrawShore(o.d, true, o.styled); }},
        {"hidden", DrawCloud},
        {"BorderXGFX", [](const Order& o) { DrawBorder(o.d, true); }},
        {"BorderYGFX", [](const Order& o) { DrawBorder(o.d, false); }},
        {"BorderCorner", [](const Order& o) { DrawBorder(o.d, true, BORDER_WIDTH); }},
        {"BorderXStitches", [](const Order& o) { DrawStitches(o.d, true); }},
        {"BorderYStitches", [](const Order& o) { DrawStitches(o.d, false); }},
        {"roads{level}", DrawRoad},
        {"routes{level}", DrawRoute},
        {"terrain_shadow", [](const Order& o) { o.d.Shadow(Diamond(0.96), 0.016, 0.45); }},
    };
    return MOTIFS;
}
