/*
 * Draws houses seen from above one corner, and plans how a town is stacked from them. A house
 * stands on a rhombus whose half height is 0.6 of its half width, and only the two front walls are
 * drawn. DrawHouse and the special buildings call DrawWalls first, then DrawWindow, then lay a
 * roof at the top of the walls, since later shapes cover earlier ones. DrawRoof picks the roof by
 * the form in the Look. PlanTown draws nothing: it returns places and types in an order fit for
 * painting. HouseMotifs ties picture names to the drawing functions.
 */
#include "tools/artist/pictures/motifs/Houses.h"

#include <algorithm>
#include <cmath>

// Sets a lit window into one front wall, the left for side -1, the right for 1. from and width are
// shares of the wall counted from its outer corner (0) to the front corner (1), so from + width
// should stay at or below 1; up is the height above the wall's foot. The lower edge follows the
// slope of the wall: with from 0.5 it starts at half of s and has already dropped by half of sy.
void DrawWindow(Spot d, double s, int side, double from, double width, double up, double height)
{
    double sy = s * 0.6;
    Point a{side * s * (1 - from), sy * from - up}, b{side * s * (1 - from - width), sy * (from + width) - up}, m = (a + b) * 0.5;
    d.Fill({a, b, {b.x, b.y - height}, {m.x, m.y - height - 0.010}, {a.x, a.y - height}}, Hex(side > 0 ? 0x54385A : 0x6B4A62));
    // Shrinks a point towards m, the middle of the lower edge, and not towards the window's
    // centre. The pane therefore stands on the same lower edge as the frame, which shows only at
    // the sides and on top. The right wall is the shaded one, hence the darker pair of colours.
    auto in = [&](Point q) { return m + (q - m) * 0.62; };
    d.Fill({in(a), in(b), in({b.x, b.y - height * 0.92}), in({m.x, m.y - height - 0.006}), in({a.x, a.y - height * 0.92})},
           Hex(side > 0 ? 0xFFC45A : 0xFFDF92));
}

// The origin is the middle of the ground plot, not the foot of a wall: the front corner lies at
// (0, sy) and its top at (0, sy - height). A roof must therefore be drawn from (0, -height). The
// left wall is lightened and the right one darkened, and the roofs shade their slopes the same
// way.
void DrawWalls(Spot d, double s, double height, Colour wall)
{
    double sy = s * 0.6;
    d.Shadow({{-s, 0}, {0, -sy}, {s, 0}, {0, sy}}, 0.024, 0.36);
    d.Lay({{-s, 0}, {0, sy}, {0, sy - height}, {-s, -height}}, Lit(wall, 0.10), {.lift = 0, .rim = 0.003, .glow = 0.06});
    d.Lay({{s, 0}, {0, sy}, {0, sy - height}, {s, -height}}, Dim(wall, 0.24), {.lift = 0, .rim = 0.003, .glow = 0.06});
}

// Draws a roof round the middle of the walls' upper rim; the caller has moved the origin there. a
// is half the width of the eaves and b half their depth. Widths mostly scale with a, while heights
// are fixed numbers, so a caller that wants a taller roof must scale the Spot. Without a default,
// a form that has no case leaves the house open.
void DrawRoof(Spot r, const Look& look, double a)
{
    double b = a * 0.6;
    Colour roof = Hex(look.house.roof), trim = Hex(look.house.trim), wall = Hex(look.house.wall);
    Colour L = Lit(roof, 0.12), R = Dim(roof, 0.24);
    Cut flat{.lift = 0, .rim = 0.0035}, up{.lift = 0.012, .rim = 0.0035};
    // The whole rhombus of the eaves. It goes under the slopes, and with a lift, unlike the flat
    // slopes that are laid on it.
    auto eaves = [&](Colour k) { r.Lay({{-a, 0}, {0, -b}, {a, 0}, {0, b}}, k, up); };
    // Only the two front slopes are laid, sharing the edge from the front corner to the peak at y
    // -high; the back ones would be out of sight.
    auto hip = [&](double high, double x = 0) {
        r.Lay({{-a, 0}, {0, b}, {x, -high}}, L, flat);
        r.Lay({{a, 0}, {0, b}, {x, -high}}, R, flat);
    };
    auto dome = [&](double w, double high, Colour k) {
        r.Lay(Joined(Arc({0, 0}, w, high, 180, 360), Arc({0, 0}, w, w * 0.55, 0, 180)), k,
              {.lift = 0.006, .glow = 0.24, .fold = w * 0.25});
    };
    auto ball = [&](Point q, double w, Colour k) { r.Lay(Disc(q, w), k, {.lift = 0.004, .glow = 0.2}); };
    // Forty points, nine degrees apart, in groups of four: two on the full radius and two at 0.80
    // of it. That makes ten teeth; for w 0.046 the gaps lie at 0.0368.
    auto wheel = [&](Point q, double w, Colour k) {
        Shape teeth;
        for (int i = 0; i < 40; i++) {
            double rim = i % 4 < 2 ? w : w * 0.80;
            teeth.push_back({q.x + rim * std::cos(i * M_PI / 20), q.y + rim * std::sin(i * M_PI / 20)});
        }
        r.Lay(teeth, k, {.lift = 0.008, .glow = 0.2});
    };
    switch (look.house.form) {
    case RoofForm::Lantern: // a round paper lantern with a light in it
        eaves(Dim(roof, 0.10));
        r.Lay(Ellipse(0, -0.044, a * 0.84, 0.062), roof, {.lift = 0.008, .glow = 0.30});
        for (double u : {-0.62, -0.22, 0.22, 0.62})
            r.Line(Arc({0, -0.044}, a * 0.84 * u, 0.062, 90, 270, 14), 0.0035, Dim(roof, 0.35));
        r.Fill(Ellipse(-a * 0.25, -0.058, a * 0.22, 0.020), Hex(0xFFF0B0, 0.45));
        r.Lay(Rounded({{-0.030, -0.118}, {0.030, -0.118}, {0.034, -0.098}, {-0.034, -0.098}}, 0.005), trim, {.lift = 0.004});
        break;
    case RoofForm::Skep:
        eaves(Dim(roof, 0.15));
        // Five rings from the bottom up. The square of i makes them shrink slowly at first and
        // then fast, which rounds the top: the widths are 0.92, 0.875, 0.74, 0.515 and 0.20 of a.
        // A sixth ring would come out below zero, so more rings need a smaller factor.
        for (int i = 0; i < 5; i++)
            r.Lay(Ellipse(0, -0.008 - i * 0.021, a * (0.92 - i * i * 0.045), b * (0.86 - i * i * 0.042)),
                  i % 2 ? Lit(roof, 0.16) : Dim(roof, 0.06), {.lift = 0.005, .fold = a * 0.2});
        break;
    case RoofForm::Tent:
        // Here the wall colour is the cloth and the roof colour the stripes. The stripes start
        // above the peak and end at b * 1.2, below the hem at b, so they reach both ends of the
        // cloth.
        r.Lay(Smooth({{0, -0.150},
                      {a * 0.30, -0.060},
                      {a, 0.004},
                      {a * 0.5, b * 0.66},
                      {0, b},
                      {-a * 0.5, b * 0.66},
                      {-a, 0.004},
                      {-a * 0.30, -0.060}}),
              wall, {.lift = 0.012, .fold = 0, .print = [&] {
                         for (double u : {-0.75, 0.0, 0.75})
                             r.Fill({{0, -0.155}, {a * (u - 0.19), b * 1.2}, {a * (u + 0.19), b * 1.2}}, Alpha(roof, 0.95));
                     }});
        r.Line({{0, -0.145}, {0, -0.185}}, 0.006, Hex(0x6B4A3A));
        r.Lay({{0, -0.188}, {0.045, -0.176}, {0, -0.162}}, trim, flat);
        break;
    case RoofForm::Catcher: // a tower that catches the wind, with a copper lid
        eaves(Dim(roof, 0.10));
        hip(0.050);
        r.Lay({{-0.042, -0.010}, {0, 0.014}, {0, -0.092}, {-0.042, -0.112}}, Lit(wall, 0.06), flat);
        r.Lay({{0.042, -0.010}, {0, 0.014}, {0, -0.092}, {0.042, -0.112}}, Dim(wall, 0.28), flat);
        for (int i = 0; i < 2; i++) {
            r.Fill({{-0.034 + i * 0.016, -0.048 + i * 0.009},
                    {-0.026 + i * 0.016, -0.043 + i * 0.009},
                    {-0.026 + i * 0.016, -0.086 + i * 0.006},
                    {-0.034 + i * 0.016, -0.090 + i * 0.006}},
                   Hex(0x5A3B4C));
        }
        r.Lay({{-0.056, -0.112}, {0, -0.082}, {0.056, -0.112}, {0.010, -0.160}}, trim, {.lift = 0.006, .fold = 0.004});
        break;
    case RoofForm::Awning:
        eaves(Dim(wall, 0.06));
        r.Lay({{-a, -0.030}, {0, b - 0.030}, {0, b * 0.2 - 0.072}, {-a * 0.6, -b * 0.5 - 0.050}}, roof, {.lift = 0.014});
        r.Lay({{a, -0.030}, {0, b - 0.030}, {0, b * 0.2 - 0.072}, {a * 0.6, -b * 0.5 - 0.050}}, Dim(roof, 0.28), flat);
        for (int k : {-1, 1})
            r.Lay(Scaled(Strip({{0, -0.060}, {0.030, -0.085}, {0.028, -0.125}}, 0.012, 0.004), k, 1), Hex(0xFFF6E6),
                  {.lift = 0.004});
        break;
    case RoofForm::Kiln:
        eaves(Dim(roof, 0.10));
        hip(0.115);
        r.Lay({{0.020, -0.060}, {0.048, -0.046}, {0.048, -0.130}, {0.020, -0.130}}, Dim(wall, 0.1), {.lift = 0.004});
        // The puffs drift to the right as they rise and grow from 0.018 to 0.030 in radius. The
        // workshop and the huts use the same pattern with other numbers.
        for (int i = 0; i < 3; i++)
            r.Lay(Scallops(0.040 + i * 0.012, -0.150 - i * 0.028, 0.018 + i * 0.006, 0.014 + i * 0.004, 5, 0.15), {1, 1, 1, 0.92},
                  {.lift = 0.004, .grain = 0});
        for (int i = 0; i < 3; i++)
            r.Line({{-a * (0.8 - i * 0.25), -i * 0.030}, {0, b * (0.85 - i * 0.25) - i * 0.030}}, 0.005, Alpha(trim, 0.8));
        break;
    case RoofForm::Turf:
        eaves(Dim(roof, 0.2));
        // A gable roof: its ridge joins the middle of the right front edge with the middle of the
        // left back edge, both raised by 0.095. This sheet is the slope towards the viewer, the
        // next one the gable wall below the ridge's near end. The trim line runs through the same
        // corners, so the 0.095 has to be changed in all of them.
        r.Lay({{-a, 0}, {0, b}, {a * 0.5, b * 0.5 - 0.095}, {-a * 0.5, -b * 0.5 - 0.095}}, L, flat);
        r.Lay({{a, 0}, {0, b}, {a * 0.5, b * 0.5 - 0.095}}, Lit(wall, 0.1), flat);
        r.Line({{-a, 0}, {0, b}, {a * 0.5, b * 0.5 - 0.095}, {a, 0}}, 0.011, trim);
        for (int i = 0; i < 7; i++) {
            Point q{-a * 0.7 + i * a * 0.15, -0.03 - (i % 3) * 0.018 + i * 0.004};
            r.Line({q, {q.x + 0.003, q.y - 0.014}}, 0.006, Lit(roof, 0.35));
        }
        break;
    case RoofForm::Steep:
        eaves(Dim(roof, 0.10));
        hip(0.165);
        // u is the share of the way from the eaves to the peak, so the bands lie on the slopes and
        // get shorter as they climb. The 0.165 is the height given to hip above; if the two
        // differ, the bands leave the roof. Bones does the same with 0.110.
        for (double u : {0.3, 0.6})
            r.Line({{-a * (1 - u), -0.165 * u}, {0, b - (0.165 + b) * u}, {a * (1 - u), -0.165 * u}}, 0.009, trim);
        r.Line({{0, -0.160}, {0, -0.205}}, 0.006, Hex(0x6B4A3A));
        r.Lay({{0, -0.208}, {0.050, -0.194}, {0, -0.180}}, trim, flat);
        break;
    case RoofForm::Dome:
        eaves(Dim(wall, 0.1));
        dome(a * 0.80, 0.105, roof);
        r.Fill({{-0.012, -0.100}, {0.012, -0.100}, {0.022, 0.012}, {-0.006, 0.020}}, Hex(0x2A2348));
        ball({0.004, -0.050}, 0.012, trim);
        r.Line({{0.004, -0.050}, {0.034, -0.108}}, 0.010, trim);
        break;
    // The braces are needed because this case declares variables; without them the later labels
    // would jump over their initialisation, which does not compile.
    case RoofForm::Barrel: {
        eaves(Dim(roof, 0.15));
        Shape q{{-a, 0}, {0, b}};
        // The outline climbs the near gable from 180 to 270 degrees, and then comes down the far
        // one from 270 to 180. The second arc has to run backwards, or the outline would cross
        // itself.
        for (auto z : Arc({a * 0.5, b * 0.5}, a * 0.5, 0.085, 180, 270, 8)) q.push_back(z);
        for (auto z : Arc({-a * 0.5, -b * 0.5}, a * 0.5, 0.085, 270, 180, 8)) q.push_back(z);
        r.Lay(q, L, flat);
        Shape e{{0, b}};
        // The arc is built upright and then sheared so that its feet meet the sloping eaves. At
        // 180 degrees the point (-0.03a, 0.5b) drops to 1.03b, close to the front corner; at 360
        // degrees the point (1.03a, 0.5b) rises to -0.03b, close to the right corner.
        for (auto z : Arc({a * 0.5, b * 0.5}, a * 0.53, 0.088, 180, 360, 16))
            e.push_back({z.x, z.y + (a * 0.5 - z.x) * 0.6 * 1.0});
        r.Lay(e, Lit(wall, 0.05), flat);
        r.Lay(Ellipse(a * 0.5, b * 0.5 - 0.030, 0.020, 0.024), trim, {.lift = 0.002});
        break;
    }
    case RoofForm::Hook:
        eaves(Dim(roof, 0.10));
        r.Lay(Smooth({{0.052, -0.150},
                      {0.030, -0.168},
                      {-0.012, -0.130},
                      {-a * 0.42, -0.050},
                      {-a, 0.002},
                      {-a * 0.5, b * 0.62},
                      {0, b},
                      {a * 0.5, b * 0.62},
                      {a, 0.002},
                      {a * 0.46, -0.044},
                      {0.020, -0.110},
                      {0.030, -0.140}}),
              L, {.lift = 0, .glow = 0.16, .fold = 0.010});
        r.Line({{0.054, -0.146}, {0.054, -0.128}}, 0.003, Hex(0x4A4458));
        ball({0.054, -0.118}, 0.013, trim);
        break;
    case RoofForm::Garden:
        eaves(roof);
        // The planting takes its colours from the tree and the player's fruit in the Look, not
        // from the house. The bed is the eaves at 0.80 of their size, raised by 0.012, so a border
        // stays visible.
        r.Lay({{-a * .80, -0.012}, {0, -b * .80 - 0.012}, {a * .80, -0.012}, {0, b * .80 - 0.012}}, Hex(look.tree.leaf), up);
        r.Lay(Scallops(-0.034, -0.034, 0.036, 0.034, 7, 0.14), Hex(look.tree.second), up);
        r.Lay(Scallops(0.038, -0.038, 0.030, 0.028, 6, 0.14), trim, up);
        for (Point q : {Point{-0.044, -0.040}, {-0.022, -0.046}, {0.000, -0.004}, {0.020, 0.004}})
            ball(q, 0.008, Hex(look.player.fruit));
        break;
    case RoofForm::Reed:
        r.Lay(Smooth({{0, -0.180},
                      {0.030, -0.165},
                      {0.016, -0.115},
                      {a * 0.55, -0.040},
                      {a, 0.004},
                      {a * 0.5, b * 0.66},
                      {0, b},
                      {-a * 0.5, b * 0.66},
                      {-a, 0.004},
                      {-a * 0.55, -0.040},
                      {-0.016, -0.115},
                      {-0.030, -0.165}}),
              roof, {.lift = 0.012, .glow = 0.16, .fold = 0.006, .print = [&] {
                         // Nine stalks fan out from the neck, where they are 0.004 apart, to the
                         // hem, where the outer ones reach 0.96 of a. The tie laid afterwards,
                         // from y -0.124 to -0.106, covers their upper ends.
                         for (int i = -4; i <= 4; i++) r.Line({{i * 0.004, -0.118}, {i * a * 0.24, b}}, 0.0035, Dim(roof, 0.3));
                     }});
        r.Lay(Rounded({{-0.020, -0.124}, {0.020, -0.124}, {0.020, -0.106}, {-0.020, -0.106}}, 0.004), trim, {.lift = 0.004});
        break;
    case RoofForm::Cap:
        dome(a * 1.06, 0.100, roof);
        for (Point q : {Point{-0.062, -0.030}, {-0.020, -0.068}, {0.036, -0.052}, {0.004, -0.012}, {0.072, -0.012}})
            r.Lay(Ellipse(q.x, q.y, 0.015, 0.011), trim, {.lift = 0.003});
        break;
    case RoofForm::Ice:
        eaves(Lit(roof, 0.4));
        r.Lay({{-a * 0.9, 0}, {0, b * 0.9}, {-0.006, -0.135}, {-a * 0.45, -0.070}}, Lit(roof, 0.45), flat);
        r.Lay({{a * 0.9, 0}, {0, b * 0.9}, {-0.006, -0.135}, {a * 0.40, -0.085}}, roof, flat);
        r.Lay({{-0.006, -0.135}, {-a * 0.45, -0.070}, {-a * 0.1, -0.020}}, {1, 1, 1, 0.7}, flat);
        break;
    case RoofForm::Bud:
        eaves(Dim(roof, 0.2));
        // The middle petal comes last in the list so that it covers the inner edges of the other
        // two. It is also the tallest: its tip is at y -0.150, theirs at -0.125.
        for (double x : {-0.5, 0.5, 0.0})
            r.Lay(Smooth({{x * a * 0.6, -0.150 + std::abs(x) * 0.05},
                          {x * a + a * 0.42, -0.045},
                          {x * a * 0.9, b * (0.95 - std::abs(x))},
                          {x * a - a * 0.42, -0.045}}),
                  x == 0 ? Lit(roof, 0.16) : Dim(roof, 0.04), {.lift = 0.008, .glow = 0.2});
        ball({0, -0.155}, 0.011, trim);
        break;
    case RoofForm::Gears: // brass plates and a wheel that turns
        eaves(Dim(roof, 0.10));
        hip(0.060);
        wheel({0.004, -0.086}, 0.046, trim);
        ball({0.004, -0.086}, 0.014, Dim(roof, 0.2));
        break;
    case RoofForm::Canvas: // a field tent with an iron spike
        r.Lay(Smooth({{0, -0.125},
                      {a * 0.42, -0.070},
                      {a, 0.004},
                      {a * 0.5, b * 0.62},
                      {0, b},
                      {-a * 0.5, b * 0.62},
                      {-a, 0.004},
                      {-a * 0.42, -0.070}}),
              roof, {.lift = 0.012, .fold = 0, .print = [&] {
                         for (double u : {-0.5, 0.5}) r.Line({{0, -0.120}, {a * u, b * 0.62}}, 0.005, Lit(roof, 0.4));
                         r.Line({{-a, -0.004}, {0, b - 0.018}, {a, -0.004}}, 0.014, trim);
                     }});
        r.Lay({{-0.008, -0.118}, {0, -0.190}, {0.008, -0.118}}, Hex(0xE4EBF4), flat);
        break;
    case RoofForm::Palette: // every slope in another colour, as if somebody had tried the brushes on it
        eaves(Hex(0xFFF6E4));
        r.Lay({{-a, 0}, {0, b}, {0, -0.120}}, roof, flat);
        r.Lay({{a, 0}, {0, b}, {0, -0.120}}, Dim(Hex(0xEE5E7E), 0.06), flat);
        r.Fill({{-a * 0.5, b * 0.5}, {0, b}, {0, -0.02}}, Alpha(trim, 0.95));
        r.Fill({{a * 0.62, b * 0.38}, {a * 0.30, b * 0.70}, {0, -0.112}}, Hex(0x5FBF8A));
        r.Lay(Strip({{0.004, -0.110}, {0.030, -0.176}}, 0.010, 0.008), Hex(0xB07A4C), {.lift = 0.004});
        r.Lay(Moved(Turned(Leaf(0.042, 0.022), 22), 0.028, -0.168), trim, {.lift = 0.003});
        break;
    case RoofForm::Pelt: // a bear skin thrown over the ridge
        r.Lay(Scallops(0, -0.012, a * 1.05, b * 1.05, 15, 0.10), Dim(roof, 0.12), up);
        r.Lay(Smooth({{-a * 0.90, -0.004}, {-a * 0.5, -0.090}, {0, -0.112}, {a * 0.5, -0.090}, {a * 0.90, -0.004}, {0, b * 0.8}}),
              roof, {.lift = 0.008, .glow = 0.18, .fold = 0.010});
        for (double x : {-0.036, 0.036}) r.Lay(Ellipse(x, -0.112, 0.017, 0.017), trim, {.lift = 0.004});
        r.Lay(Ellipse(0, -0.086, 0.040, 0.034), Lit(roof, 0.1), {.lift = 0.005});
        r.Lay(Ellipse(0, -0.072, 0.018, 0.013), trim, {.lift = 0.002});
        r.Fill(Ellipse(0, -0.076, 0.006, 0.005), INK);
        break;
    case RoofForm::Feather: // rows of white feathers with golden tips, like a folded wing
        eaves(trim);
        hip(0.100);
        // Row 0 lies at the eaves with four feathers a side, then come three and two. u is the
        // place along the front edge, k shrinks that edge to 1, 0.70 and 0.40, and each row sits
        // 0.034 higher: row 1 with i 1 gives x 0.35a and y 0.35b - 0.034. Working upwards lets
        // each row overlap the one below. The turn by about 180 degrees makes the feathers hang.
        for (int row = 0; row < 3; row++)
            for (int side : {-1, 1})
                for (int i = 0; i < 4 - row; i++) {
                    const double u = (i + 0.5) / (4 - row), k = 1 - row * 0.30;
                    const Point edge{side * a * k * (1 - u), b * k * u - row * 0.034};
                    r.Lay(Moved(Turned(Leaf(0.052, 0.034), 180 - side * 24), edge.x, edge.y - 0.042),
                          side < 0 ? Lit(roof, 0.3) : Dim(roof, 0.14), {.lift = 0.003, .rim = 0.003});
                }
        r.Lay(Moved(Leaf(0.070, 0.032), 0, -0.088), trim, {.lift = 0.004});
        break;
    case RoofForm::Knot: // a wound cloth, tied at the top
        r.Lay(
            Smooth({{0, -0.090},
                    {a * 0.62, -0.070},
                    {a, 0},
                    {a * 0.5, b * 0.62},
                    {0, b},
                    {-a * 0.5, b * 0.62},
                    {-a, 0},
                    {-a * 0.62, -0.070}}),
            roof,
            {.lift = 0.012, .glow = 0.2, .fold = 0.010, .print = [&] {
                 for (int i = 0; i < 3; i++)
                     r.Line(Arc({0, -0.060 + i * 0.026}, a * (0.72 + i * 0.16), b * 0.8, 15, 165, 16), 0.005, Alpha(trim, 0.55));
             }});
        for (double k : {-1, 1})
            r.Lay(Scaled(Smooth({{0, -0.088}, {0.034, -0.128}, {0.060, -0.108}, {0.040, -0.086}}), k, 1), Lit(roof, 0.16),
                  {.lift = 0.004});
        ball({0, -0.092}, 0.015, trim);
        break;
    case RoofForm::Hull: // a boat turned upside down
        r.Lay(
            Smooth({{-a * 1.04, 0.002}, {-a * 0.76, -0.086}, {0, -0.106}, {a * 0.76, -0.086}, {a * 1.04, 0.002}, {0, b * 1.04}}),
            roof, {.lift = 0.012, .glow = 0.2, .fold = 0.012, .print = [&] {
                       for (int i = 0; i < 3; i++)
                           r.Line(Arc({0, -0.090 + i * 0.030}, a * 0.98, b * 0.95, 10, 170, 16), 0.005, Lit(roof, 0.25));
                   }});
        r.Line({{0.004, -0.100}, {0.004, -0.186}}, 0.007, Hex(0x6B4A3A));
        r.Lay({{0.004, -0.190}, {0.064, -0.180}, {0.054, -0.164}, {0.064, -0.146}, {0.004, -0.140}}, INK, {.lift = 0.004});
        r.Fill(Ellipse(0.028, -0.168, 0.009, 0.009), trim);
        break;
    case RoofForm::Hood: // a green hood with a feather
        r.Lay(Smooth({{-0.050, -0.156},
                      {-0.010, -0.150},
                      {a * 0.50, -0.070},
                      {a, 0.002},
                      {a * 0.5, b * 0.62},
                      {0, b},
                      {-a * 0.5, b * 0.62},
                      {-a, 0.002},
                      {-a * 0.52, -0.070}}),
              roof, {.lift = 0.012, .glow = 0.18, .fold = 0.006});
        r.Line({{-a * 0.92, -0.012}, {0, b * 0.86}, {a * 0.92, -0.012}}, 0.009, trim);
        r.Lay(Moved(Turned(Leaf(0.080, 0.022), 38), 0.014, -0.080), trim, {.lift = 0.004});
        break;
    case RoofForm::Book: // an open book lies over the rain
        eaves(trim);
        // The covers follow the plan of Turf: a back that runs from the right front edge to the
        // left back edge, here raised by 0.088 and 0.096. The second sheet is the side where the
        // pages show.
        r.Lay({{-a * 1.04, -0.010}, {0, b * 1.02 - 0.010}, {a * 0.5, b * 0.5 - 0.088}, {-a * 0.52, -b * 0.5 - 0.096}},
              Lit(roof, 0.08), flat);
        r.Lay({{a * 1.04, -0.010}, {0, b * 1.02 - 0.010}, {a * 0.5, b * 0.5 - 0.088}}, Hex(0xFFF8E6), flat);
        for (double u : {0.3, 0.6})
            r.Line({{a * (1 - u * 0.5), -0.030 * u - 0.008}, {a * (0.5 - u * 0.2), b * 0.5 - 0.010}}, 0.004, Hex(0xC9B28A));
        r.Line({{-a * 0.78, -0.020}, {-a * 0.10, b * 0.66 - 0.020}}, 0.006, trim);
        r.Lay({{-a * 0.36, b * 0.50 - 0.052},
               {-a * 0.20, b * 0.60 - 0.052},
               {-a * 0.20, b * 0.9},
               {-a * 0.28, b * 0.74},
               {-a * 0.36, b * 0.80}},
              Hex(0xE8505B), {.lift = 0.003});
        break;
    case RoofForm::Mask: // a white mask looks over the salt
        eaves(Dim(roof, 0.1));
        hip(0.060);
        r.Lay(Smooth({{0, -0.160}, {0.052, -0.136}, {0.046, -0.072}, {0, -0.024}, {-0.046, -0.072}, {-0.052, -0.136}}), wall,
              {.lift = 0.008, .glow = 0.16, .fold = 0.004});
        for (double k : {-1, 1}) {
            r.Fill(Moved(Turned(Ellipse(0, 0, 0.015, 0.007), 18 * k), 0.020 * k, -0.104), Dim(roof, 0.4));
            r.Lay(Scaled(Strip({{0.036, -0.144}, {0.062, -0.170}, {0.058, -0.202}}, 0.012, 0.004), k, 1), wall, {.lift = 0.004});
        }
        r.Line({{0, -0.080}, {0, -0.050}}, 0.005, roof);
        break;
    case RoofForm::Bones: // ribs over a dark roof
        eaves(Dim(roof, 0.15));
        hip(0.110);
        for (double u : {0.12, 0.42, 0.72})
            r.Line({{-a * (1 - u), -0.110 * u}, {0, b - (0.110 + b) * u}, {a * (1 - u), -0.110 * u}}, 0.010, trim);
        r.Lay(Ellipse(0, -0.128, 0.032, 0.028), trim, {.lift = 0.005});
        r.Lay(Box(-0.016, -0.112, 0.032, 0.018, 0.005), trim, {.lift = 0});
        for (double x : {-0.012, 0.012}) r.Fill(Ellipse(x, -0.126, 0.008, 0.009), Hex(0x6FD0FF));
        break;
    case RoofForm::Cat: // a golden cat lies on the roof garden
        eaves(roof);
        r.Lay({{-a * .80, -0.012}, {0, -b * .80 - 0.012}, {a * .80, -0.012}, {0, b * .80 - 0.012}}, Lit(trim, 0.2), up);
        r.Lay(Smooth({{-0.070, -0.012}, {-0.050, -0.066}, {0.010, -0.062}, {0.060, -0.020}, {0.050, 0.010}, {-0.050, 0.014}}),
              Dim(roof, 0.1), {.lift = 0.008});
        for (double k : {-1, 1}) r.Lay({{k * 0.036, -0.068}, {k * 0.040, -0.126}, {k * 0.006, -0.092}}, roof, {.lift = 0.003});
        r.Lay(Smooth({{0, -0.108}, {0.042, -0.090}, {0.036, -0.046}, {0, -0.030}, {-0.036, -0.046}, {-0.042, -0.090}}),
              Lit(roof, 0.1), {.lift = 0.006, .glow = 0.18});
        for (double k : {-1, 1}) r.Fill(Ellipse(k * 0.017, -0.074, 0.006, 0.009), INK);
        r.Fill({{-0.007, -0.060}, {0.007, -0.060}, {0, -0.051}}, trim);
        break;
    case RoofForm::Toad: // roots and lily pads
        r.Lay(Smooth({{0, -0.110},
                      {a * 0.66, -0.074},
                      {a, 0.002},
                      {a * 0.5, b * 0.62},
                      {0, b},
                      {-a * 0.5, b * 0.62},
                      {-a, 0.002},
                      {-a * 0.66, -0.074}}),
              roof, {.lift = 0.012, .glow = 0.18, .fold = 0.010});
        for (double x : {-0.7, -0.2, 0.35, 0.75})
            r.Lay(Strip({{x * a, -0.020}, {x * a * 1.08, 0.020}, {x * a * 0.98, 0.052}}, 0.012, 0.005), Dim(wall, 0.25),
                  {.lift = 0.003});
        for (double k : {-1, 1}) {
            ball({k * 0.034, -0.112}, 0.021, Lit(roof, 0.14));
            r.Fill(Ellipse(k * 0.034, -0.114, 0.010, 0.012), trim);
            r.Fill(Ellipse(k * 0.034, -0.114, 0.005, 0.008), INK);
        }
        r.Line(Arc({0, -0.078}, 0.050, 0.018, 20, 160, 12), 0.005, Dim(roof, 0.5));
        break;
    }
}

// type picks the build as well as the size: 7 is the palace with two floors, 9 the tower with
// three, the others have one. 4 is narrower, 3 is higher and has a darker roof, 2 mixes some trim
// into the wall, 1 has a large opening on the right. For an ordinary type s comes to 0.1207 *
// 0.90, about 0.1086.
void DrawHouse(Spot d, const Look& look, int type)
{
    bool palace = type == 7, tower = type == 9;
    double s = 0.1207 * (palace ? 1.10 : tower ? 1.0 : type == 4 ? 0.74 : 0.90), sy = s * 0.6;
    double h = palace ? 0.185 : tower ? 0.26 : FLOOR + (type == 3 ? 0.035 : 0.012);
    // A copy, because look is const and type 3 has to hand DrawRoof a changed roof colour.
    Look painted = look;
    Colour wall = Hex(look.house.wall), trim = Hex(look.house.trim);
    if (type == 2) wall = Mix(wall, trim, 0.22);
    if (type == 3) {
        Colour dim = Dim(Hex(look.house.roof), 0.18);
        // The Look holds colours as packed numbers, so the darkened one is packed again, red from
        // bit 16, green from bit 8, blue from bit 0. The cast drops the fraction, so 0.5 becomes
        // 127. The channels must lie within 0 and 1: a blue of 1.1 would become 280 and spill into
        // green.
        painted.house.roof = uint32_t(dim.r * 255) << 16 | uint32_t(dim.g * 255) << 8 | uint32_t(dim.b * 255);
    }
    DrawWalls(d, s, h, wall);
    int floors = palace ? 2 : tower ? 3 : 1;
    // Two windows per wall and floor, with floors 0.085 apart. Type 1 leaves out the right wall's
    // window at 0.20, because the opening drawn next takes the wall from 0.18 to 0.45; the window
    // at 0.58 still fits beside it.
    for (int floor = 0; floor < floors; floor++)
        for (int side : {-1, 1})
            for (double u : {0.20, 0.58})
                if (type != 1 || side == -1 || u > 0.5) DrawWindow(d, s, side, u, 0.22, 0.028 + floor * 0.085, 0.036);
    if (type == 1) DrawWindow(d, s, 1, 0.18, 0.27, 0.002, 0.056);
    for (int floor = 1; floor < floors; floor++)
        for (int side : {-1, 1}) d.Line({{side * s, -0.088 * floor}, {0, sy - 0.088 * floor}}, 0.010, trim);

    // The palace roof is scaled by 1.22, and a is divided by the same number. The width thus stays
    // at 1.16 of s, while the fixed heights in DrawRoof grow: a peak of 0.165 ends up at about
    // 0.201. Dropping one of the two factors makes the roof too wide or too narrow for its walls.
    DrawRoof(d.To({0, -h}, palace ? 1.22 : 1), painted, s * 1.16 / (palace ? 1.22 : 1));
    // The pole starts just below the top of the wall and is drawn after the roof, so it stands in
    // front of it.
    if (palace || type == 5) {
        double y = palace ? -0.245 : -0.215;
        d.Line({{-s * 0.82, -h + 0.01}, {-s * 0.82, y}}, 0.007, Hex(0x6B4A3A));
        d.Lay({{-s * 0.82, y}, {-s * 0.82 + 0.062, y + 0.016}, {-s * 0.82, y + 0.034}}, Hex(look.player.colour), {.lift = 0.004});
    }
}

// Spreads a number of houses over a square of plots, stacking them where a plot is hit more than
// once. Each entry of floors is a house type, the lowest first. The result is ordered back to
// front and, within a plot, bottom to top; painted in this order, near houses cover far ones and
// upper ones cover the roofs below.
std::vector<TownHouse> PlanTown(int level, uint32_t seed, bool capital)
{
    const int side = level < 2 ? 2 : level < 5 ? 3 : 4;
    struct Plot {
        Point at;
        std::vector<int> floors;
    };
    std::vector<Plot> plots;
    // Walks the grid by diagonals: row is x + y, and the test drops a y outside the grid. A high
    // row lies higher in the picture, so the list runs from the back to the front; for side 2 it
    // is (1,1), (0,1), (1,0), (0,0). The term with side - 2 lowers bigger towns by 0.075 a step,
    // which keeps their middle row near y 0.
    for (int row = 2 * side - 2; row >= 0; row--)
        for (int x = 0; x < side; x++)
            if (int y = row - x; y >= 0 && y < side)
                plots.push_back({{(x - y) * 0.12067, 0.24 - row * 0.0724 - (side - 2) * -0.075 - 0.17}, {}});
    // What is random here comes from this one generator, so the order of the calls below is part
    // of the result: one more draw or a swap changes the towns that a seed gives.
    Chance chance(seed);
    size_t at = 0;
    // Integer arithmetic, dividing after the multiplication: level 1 gives 1 + 4 - 1 = 4 houses,
    // level 2 gives 13, level 3 gives 25. Level 0 gives -1, and the loop does not run.
    for (int n = 16 * level * level / 10 + 4 * level - 1; n > 0; n--) {
        // at counts plots from 1, and 0 means not yet started. It goes on by one or, less often,
        // by two, which leaves gaps and uneven stacks. Past the end it restarts at the first plot,
        // even after an overshoot by two, so at - 1 is a valid index in the next line.
        at += chance.Next() < 2 / 3.0 ? 1 : 2;
        if (at > plots.size()) at = 1;
        // The range of types grows with the level but stops at 5, as the palace is not left to
        // chance.
        plots[at - 1].floors.push_back(1 + chance.Pick(std::min(level, 5)));
    }
    // The last plot is the one at the very front, so nothing is painted over the palace. It goes
    // on top of whatever the plot has collected.
    if (capital) plots.back().floors.push_back(7);
    std::vector<TownHouse> houses;
    for (const Plot& plot : plots)
        for (size_t floor = 0; floor < plot.floors.size(); floor++)
            houses.push_back({{plot.at.x, plot.at.y - FLOOR * double(floor)}, plot.floors[floor]});
    return houses;
}

namespace {

/// A hall with a saw-tooth roof, a chimney and a hammer over the door.
void DrawWorkshop(const Order& o)
{
    Spot d = o.d;
    double s = 0.1086, sy = s * 0.6, h = FLOOR + 0.012, a = s * 1.12, b = a * 0.6;
    DrawWalls(d, s, h, Hex(0xE3C49A));
    DrawWindow(d, s, 1, 0.22, 0.46, 0.002, 0.060);
    for (double u : {0.18, 0.56}) DrawWindow(d, s, -1, u, 0.24, 0.026, 0.036);
    Spot r = d.To({0, -h});
    r.Lay({{-a, 0}, {0, -b}, {a, 0}, {0, b}}, Hex(0x9C6A4E), {.lift = 0.012, .rim = 0.0035});
    // The left front edge is cut into thirds, f to g being one of them: i 2 gives (-a/3, 2b/3) to
    // (0, b), the piece at the front corner. Adding (a, -b) carries a point across the roof to the
    // opposite edge, which turns the gable's lines into long sheets.
    for (int i = 2; i >= 0; i--) { // three gables, glass on their left
        const Point f{-a + a * i / 3, b * i / 3}, g = f + Point{a / 3, b / 3}, top{0, -0.052};
        r.Lay({f, f + top, f + top + Point{a, -b}, f + Point{a, -b}}, Hex(0xBFE3EA), {.lift = 0, .rim = 0.003});
        r.Lay({f + top, g, g + Point{a, -b}, f + top + Point{a, -b}}, Hex(0xB4704C), {.lift = 0, .rim = 0.003});
        r.Lay({f, g, f + top}, Hex(0xF0D3A4), {.lift = 0, .rim = 0.003});
    }
    r.Lay({{0.030, -0.050}, {0.058, -0.040}, {0.058, -0.132}, {0.030, -0.132}}, Hex(0x8A5A4C), {.lift = 0.004});
    for (int i = 0; i < 2; i++)
        r.Lay(Scallops(0.050 + i * 0.014, -0.150 - i * 0.026, 0.019 + i * 0.006, 0.015 + i * 0.004, 5, 0.15), {1, 1, 1, 0.92},
              {.lift = 0.004, .grain = 0});
    d.Lay(Ellipse(0, sy - h * 0.62, 0.030, 0.030), Hex(0xFFF3DC), {.lift = 0.005});
    // Handle and head are separate lines turned by the same 35 degrees about the middle of the
    // disc. Both need the same angle and turning point, or the hammer falls apart.
    d.Line(Turned({{0, sy - h * 0.62 + 0.018}, {0, sy - h * 0.62 - 0.010}}, 35, {0, sy - h * 0.62}), 0.007, Hex(0x8A5A3C));
    d.Line(Turned({{-0.013, sy - h * 0.62 - 0.011}, {0.013, sy - h * 0.62 - 0.011}}, 35, {0, sy - h * 0.62}), 0.011,
           Hex(0x4A4458));
}

/// A garden on a roof: whatever stands below keeps its roof hidden.
void DrawPark(const Order& o)
{
    Spot d = o.d;
    double s = 0.1120, h = FLOOR + 0.012, a = s * 1.08, b = a * 0.6;
    DrawWalls(d, s, h, Hex(0xFFF3DC));
    for (int side : {-1, 1})
        for (double u : {0.14, 0.42, 0.70}) DrawWindow(d, s, side, u, 0.17, 0.024, 0.036);
    Spot r = d.To({0, -h});
    r.Lay({{-a, 0}, {0, -b}, {a, 0}, {0, b}}, Hex(0xE8D8B4), {.lift = 0.010, .rim = 0.0035});
    r.Lay({{-a * 0.84, -0.006}, {0, -b * 0.84 - 0.006}, {a * 0.84, -0.006}, {0, b * 0.84 - 0.006}}, Hex(0x8FC46A),
          {.lift = 0.004});
    r.Lay(Strip({{-a * 0.5, -0.020}, {0, 0.006}, {a * 0.44, -0.012}}, 0.016, 0.016), Hex(0xFFF0CC), {.lift = 0});
    // The trees are listed from the back to the front, y -0.044 first and 0.036 last, so a near
    // crown covers a far trunk. As in the Beret, only the first tuple spells out the type, and the
    // colour is an int until the cast.
    for (auto [x, y, k] :
         {std::tuple{0.010, -0.044, 0xF4A6B4}, {-0.052, -0.018, 0x5FA85E}, {0.056, -0.018, 0x6DB35A}, {0.000, 0.036, 0xF4A6B4}}) {
        r.Lay(Strip({{x, y}, {x, y - 0.036}}, 0.010, 0.008), Hex(0x8A6248), {.lift = 0.003});
        r.Lay(Scallops(x, y - 0.058, 0.032, 0.032, 7, 0.14, x * 60), Hex(uint32_t(k)), {.lift = 0.006, .glow = 0.16});
        r.Lay(Scallops(x - 0.008, y - 0.068, 0.016, 0.015, 5, 0.16), Lit(Hex(uint32_t(k)), 0.25), {.lift = 0.002});
    }
}

/// A white house; its awning and flag are laid over it in the colour of the guest.
void DrawEmbassy(Spot d, bool tint)
{
    double s = 0.1086, sy = s * 0.6, h = FLOOR + 0.012, a = s * 1.14, b = a * 0.6;
    Cut sheet{.lift = tint ? 0 : 0.012, .rim = 0.0035};
    if (!tint) {
        DrawWalls(d, s, h, Hex(0xFFFBF0));
        DrawWindow(d, s, 1, 0.50, 0.26, 0.002, 0.060);
        for (double u : {0.18, 0.56}) DrawWindow(d, s, -1, u, 0.22, 0.028, 0.036);
        for (double u : {0.02, 0.36, 0.80}) d.Line({{s * (1 - u), sy * u}, {s * (1 - u), sy * u - h + 0.01}}, 0.010, WHITE);
        d.To({0, -h}).Lay({{-a, 0}, {0, -b}, {a, 0}, {0, b}}, Hex(0xE9E2D4), sheet);
        d.Line({{0, -h - 0.060}, {0, -h - 0.175}}, 0.007, Hex(0x8A5A3C));
        d.Lay(Disc({0, -h - 0.178}, 0.009), Hex(0xFFD36B), {.lift = 0.002});
        return;
    }
    Spot r = d.To({0, -h});
    // The near-white on the left and the grey on the right hold only the shading, so the slopes
    // still differ when a colour is laid into them.
    r.Lay({{-a * 0.92, 0}, {0, b * 0.92}, {0, -0.070}}, {0.97, 0.97, 0.97, 1}, {.lift = 0, .rim = 0.0035});
    r.Lay({{a * 0.92, 0}, {0, b * 0.92}, {0, -0.070}}, {0.78, 0.76, 0.82, 1}, {.lift = 0, .rim = 0.0035});
    r.Lay(Smooth({{0.004, -0.170}, {0.040, -0.160}, {0.078, -0.172}, {0.078, -0.126}, {0.040, -0.114}, {0.004, -0.122}}), WHITE,
          {.lift = 0, .rim = 0.0035});
}

/// The wall is drawn over all houses, so there are only its two front sides.
void DrawCityWall(const Order& o)
{
    Spot d = o.d;
    Colour stone = Hex(0xE6DCCB);
    Point west{-0.442, 0.006}, south{0, 0.271}, east{0.442, 0.006};
    constexpr double HIGH = 0.066;
    // Builds one stretch from a to b along its foot, HIGH tall, with its joints and battlements.
    // Everything is placed by shares of b - a, so it follows the slant of either side.
    auto side = [&](Point a, Point b, Colour k) {
        d.Lay({a, b, b - Point{0, HIGH}, a - Point{0, HIGH}}, k,
              {.lift = 0.010, .rim = 0.0035, .glow = 0.05, .print = [&] {
                   // Three rows of twelve stones, 0.024 apart in height. row % 2 * 0.5 shifts the
                   // middle row by half a stone, so its upright joints fall between those of the
                   // rows above and below.
                   for (int row = 0; row < 3; row++)
                       for (int i = 0; i < 12; i++) {
                           Point p = a + (b - a) * ((i + row % 2 * 0.5) / 12.0) - Point{0, row * 0.024};
                           d.Line({p, p - Point{0, 0.022}}, 0.003, Dim(k, 0.2));
                           d.Line({p - Point{0, 0.023}, p + (b - a) * (1 / 12.0) - Point{0, 0.023}}, 0.003, Dim(k, 0.2));
                       }
               }});
        // Eleven battlements, each filling the part from 0.30 to 0.78 of its share of the wall.
        // They start 0.002 below the wall's top, so no gap opens between the two.
        for (int i = 0; i < 11; i++) {
            Point p = a + (b - a) * ((i + 0.30) / 11), q = a + (b - a) * ((i + 0.78) / 11);
            d.Lay(
                {p - Point{0, HIGH - 0.002}, q - Point{0, HIGH - 0.002}, q - Point{0, HIGH + 0.022}, p - Point{0, HIGH + 0.022}},
                Lit(k, 0.1), {.lift = 0, .rim = 0.003});
        }
    };
    side(west, south, Lit(stone, 0.1));
    side(south, east, Dim(stone, 0.2));
    // The towers come after both stretches and sit on their ends, slightly inwards, to hide where
    // the walls stop and meet. The list starts with the two outer ones; the front tower is last.
    for (Point t : {west + Point{0.012, 0.004}, east + Point{-0.012, 0.004}, south + Point{0, -0.004}}) {
        d.Lay(Joined(Arc({t.x, t.y}, 0.036, 0.018, 0, 180, 12), {{t.x - 0.036, t.y - 0.100}, {t.x + 0.036, t.y - 0.100}}),
              Lit(stone, 0.06), {.lift = 0.012, .fold = t.x + 0.008});
        for (double x : {-0.036, -0.010, 0.016})
            d.Lay(Box(t.x + x, t.y - 0.126, 0.020, 0.030, 0.003), Lit(stone, 0.14), {.lift = 0.002, .fold = t.x + 0.008});
        d.Fill(Rounded({{t.x - 0.010, t.y - 0.036},
                        {t.x - 0.010, t.y - 0.064},
                        {t.x, t.y - 0.074},
                        {t.x + 0.010, t.y - 0.064},
                        {t.x + 0.010, t.y - 0.036}},
                       0.003),
               Hex(0x6B4A62));
    }
}

/// The village that belongs to nobody yet: huts round a fire.
void DrawVillage(const Order& o)
{
    Spot d = o.d;
    // Works like a small picture of its own: the Spot is moved to at and scaled by k, so the
    // numbers inside are the same for both huts. The roof follows the door because its lower edge,
    // y -0.030 in the middle, has to cover the door's tip at -0.040.
    auto hut = [&](Point at, double k, uint32_t cloth) { // a round house of felt
        Spot h = d.To(at, k);
        h.Foot(0.130, 0.36);
        h.Lay(Joined(Arc({0, 0}, 0.112, 0.050, 0, 180), {{-0.112, -0.072}, {0.112, -0.072}}), Hex(0xF7E9CC),
              {.lift = 0.010, .glow = 0.14, .fold = 0.036, .print = [&] {
                   h.Line(Arc({0, -0.044}, 0.114, 0.050, 0, 180, 20), 0.018, Hex(cloth));
                   for (int i = -3; i <= 3; i++)
                       h.Fill(Star({i * 0.030, 0.020 - std::abs(i) * 0.006}, 4, 0.011, 0.004), Hex(cloth, 0.7));
               }});
        h.Lay(Rounded({{-0.026, 0.046}, {-0.026, -0.020}, {0, -0.040}, {0.026, -0.020}, {0.026, 0.046}}, 0.008), Hex(0x5A3B4C),
              {.lift = 0, .rim = -0.003});
        h.Fill(Rounded({{-0.016, 0.044}, {-0.016, -0.012}, {0, -0.026}, {0.016, -0.012}, {0.016, 0.044}}, 0.006), Hex(0xFFC45A));
        h.Lay(Smooth({{0, -0.190},
                      {0.036, -0.164},
                      {0.126, -0.074},
                      {0.066, -0.040},
                      {0, -0.030},
                      {-0.066, -0.040},
                      {-0.126, -0.074},
                      {-0.036, -0.164}}),
              Hex(cloth), {.lift = 0.010, .glow = 0.20, .fold = 0.020});
        h.Lay(Ellipse(0, -0.182, 0.026, 0.012), Hex(0x6B4A3A), {.lift = 0.003});
        for (int i = 0; i < 2; i++)
            h.Lay(Scallops(0.008 + i * 0.014, -0.206 - i * 0.028, 0.016 + i * 0.006, 0.013 + i * 0.004, 5, 0.15), {1, 1, 1, 0.92},
                  {.lift = 0.003, .grain = 0});
    };
    hut({0.170, -0.050}, 0.88, 0x4FBFA0);
    hut({-0.170, -0.030}, 0.94, 0xE8654A);
    d.To({0.010, 0.115}).Foot(0.050, 0.3);
    for (double a : {-70.0, 64.0})
        d.Lay(Moved(Turned(Strip({{0, 0.045}, {0, -0.045}}, 0.016, 0.016), a), 0.010, 0.110), Hex(0x8A5A3C), {.lift = 0.004});
    // Fire is built from the back: the logs, the haze, the large flame and the small bright one.
    // The huts were drawn before it, as they stand further back.
    d.Glow({0.010, 0.080}, 0.100, Hex(0xFFD36B, 0.6));
    d.Lay(Moved(Leaf(0.092, 0.054), 0.010, 0.112), Hex(0xFF8A3C), {.lift = 0.004, .glow = 0.2});
    d.Lay(Moved(Leaf(0.056, 0.032), 0.012, 0.112), Hex(0xFFDF92), {.lift = 0});
}

} // namespace

// The static table outlives the call, so the span stays valid. For the houses, the level in the
// picture's name serves as the type in DrawHouse. Functions that take an Order stand in the table
// as they are; the others need a lambda to pick out their arguments, and the two embassy entries
// differ only in the flag they pass.
std::span<const Motif> HouseMotifs()
{
    static const Motif MOTIFS[] = {
        {"House_{level}_{style}", [](const Order& o) { DrawHouse(o.d, o.look, o.level); }},
        {"House_Workshop", DrawWorkshop},
        {"House_Park", DrawPark},
        {"embassy", [](const Order& o) { DrawEmbassy(o.d, false); }},
        {"embassy-tint", [](const Order& o) { DrawEmbassy(o.d, true); }},
        {"CityWallGFX", DrawCityWall},
        {"Tribe", DrawVillage},
    };
    return MOTIFS;
}
