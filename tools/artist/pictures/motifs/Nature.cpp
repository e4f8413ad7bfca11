/*
 * Draws the natural things of the map as layers of cut paper, from single trees and whole
 * mountains to harvests, sea creatures and a ruin. NatureMotifs ties picture names to the drawers,
 * which work on the Order's Spot and, where colours depend on the tribe, its Look. Coordinates are
 * relative to the Spot, with y growing downwards, so heights are negative. Later layers cover
 * earlier ones, which makes the order of calls part of the picture: shadow first, then back to
 * front.
 */
#include "tools/artist/pictures/motifs/Nature.h"

#include "tools/artist/pictures/motifs/Animals.h"

#include <cmath>

namespace {

// Packs a colour back into the 0xRRGGBB form that Look stores. Parts must lie between 0 and 1;
// fractions are cut off, so 0.5 becomes 127, and opacity is lost.
uint32_t Packed(Colour c) { return uint32_t(c.r * 255) << 16 | uint32_t(c.g * 255) << 8 | uint32_t(c.b * 255); }

/// What can be harvested is mounted on a sheet, a dark one if it is pale itself: so it stands out on every land, and in grey.
void DrawHarvest(Spot d, Colour own, const std::function<void()>& draw)
{
    // The callback draws with the Spots it has captured; d lends only the paper and the border's
    // scale. Callers pass the outer Spot, so the border doesn't grow with the things on it.
    d.paper.Mount(Brightness(own) > 0.62 ? Hex(0x3A2C55) : Hex(0xFFF6E4), 0.010 * d.scale, draw);
}

} // namespace

// Draws one tree standing on the Spot's origin. The form picks the outlines and the seed settles
// the random parts. All of them come from one Chance in sequence, so an added draw changes what
// follows it.
void DrawTree(Spot d, const Look& look, uint32_t seed)
{
    Chance chance(seed);
    Colour leaf = Hex(look.tree.leaf), second = Hex(look.tree.second), trunk = Hex(look.tree.trunk);
    Cut c{.lift = 0.009, .rim = 0.0035, .glow = 0.14};
    auto stem = [&](double h, double w) { d.Lay(Strip({{0, 0}, {0.003, -h / 2}, {0, -h}}, w, w * 0.7), trunk, c); };
    // A crown is three scalloped discs, each smaller, lighter and further up and left, as if lit
    // from there. Only the radii follow size; the offsets between the discs are fixed.
    auto ball = [&](Colour k, double y, double size) {
        d.Lay(Scallops(0.004, y, 0.074 * size, 0.074 * size, 9, 0.13, chance.Next() * 3), Dim(k, 0.16), c);
        d.Lay(Scallops(-0.008, y - 0.016, 0.054 * size, 0.052 * size, 7, 0.15, chance.Next() * 3), Lit(k, 0.04), c);
        d.Lay(Scallops(-0.022, y - 0.034, 0.030 * size, 0.027 * size, 5, 0.16, chance.Next() * 3), Lit(k, 0.26), c);
    };
    d.Foot(0.060);
    switch (look.tree.form) {
    case TreeForm::Orchard:
        stem(0.08, 0.024);
        {
            // Every third seed blooms, with a crown in the second colour and no fruit. In a wood,
            // with seeds 1 to 8, those are trees 3 and 6.
            bool bloom = seed % 3 == 0;
            ball(bloom ? second : leaf, -0.130, 1.05);
            if (!bloom)
                for (int i = 0; i < 5; i++)
                    d.Lay(Ellipse(chance.In(-0.05, 0.05), chance.In(-0.17, -0.09), 0.011, 0.011), Hex(look.player.fruit),
                          {.lift = 0.003});
        }
        break;
    case TreeForm::Copper:
        stem(0.08, 0.024);
        ball(Mix(leaf, second, chance.Next()), -0.130, 1.08);
        break;
    case TreeForm::Topiary:
        stem(0.12, 0.018);
        ball(leaf, -0.080, 0.85);
        ball(second, -0.180, 0.62);
        break;
    case TreeForm::Heath:
        ball(chance.Next() < 0.55 ? leaf : second, -0.040, 0.85);
        break;
    case TreeForm::Birch:
        stem(0.15, 0.022);
        for (int i = 0; i < 4; i++) d.Line({{-0.006, -0.02 - i * 0.026}, {0.003, -0.022 - i * 0.026}}, 0.005, Hex(0x4A4458));
        ball(Mix(leaf, second, chance.Next()), -0.165, 0.80);
        d.Lay(Ellipse(0.05, -0.075, 0.009, 0.009), Hex(look.house.trim), {.lift = 0.004});
        break;
    case TreeForm::Poplar:
        stem(0.06, 0.022);
        c.fold = 0.006;
        d.Lay(Smooth({{0, -0.270}, {0.034, -0.180}, {0.042, -0.090}, {0, -0.038}, {-0.042, -0.090}, {-0.034, -0.180}}),
              Mix(leaf, second, chance.Next()), c);
        break;
    case TreeForm::Juniper:
        stem(0.09, 0.024);
        for (int i = 0; i < 3; i++) {
            double y = -0.075 - i * 0.045, w = 0.088 - i * 0.020, x = (i - 1) * 0.012;
            d.Lay(
                Smooth(
                    {{x - w, y}, {x - w * 0.6, y - 0.036}, {x, y - 0.046}, {x + w * 0.6, y - 0.036}, {x + w, y}, {x, y + 0.012}}),
                Mix(leaf, second, i / 2.0), c);
        }
        break;
    case TreeForm::Bent:
        d.Lay(Strip({{0, 0}, {0.01, -0.06}, {0.04, -0.11}}, 0.024, 0.014), trunk, c);
        for (int i = 0; i < 3; i++) {
            double y = -0.095 - i * 0.028, x = 0.040 + i * 0.010;
            d.Lay(Smooth({{x - 0.07 + i * .02, y + 0.008},
                          {x - 0.03, y - 0.030},
                          {x + 0.05, y - 0.034},
                          {x + 0.085 - i * .02, y},
                          {x, y + 0.014}}),
                  Mix(leaf, second, i / 2.0), c);
        }
        break;
    case TreeForm::Thorn:
        // Outer twigs come first, the nearly upright one last. The more a twig leans, the shorter
        // it is: 0.123 at 52 degrees, 0.163 at 2. The tuft repeats length and angle to stay on the
        // tip.
        for (double a : {-52.0, 48.0, -24.0, 22.0, -2.0}) {
            d.Lay(Turned(Strip({{0, -0.01}, {0.010, -0.08}, {-0.004, -0.165 + std::abs(a) * 0.0008}}, 0.020, 0.005), a), trunk,
                  c);
            d.Lay(Turned(Scallops(-0.004, -0.165 + std::abs(a) * 0.0008, 0.026, 0.020, 5, 0.3, a), a),
                  Mix(leaf, second, chance.Next()), c);
        }
        break;
    case TreeForm::Pine:
        stem(0.05, 0.022);
        // Each tier is 0.090 high but starts only 0.048 above the one before, so it covers that
        // one's tip.
        for (int i = 0; i < 4; i++) {
            double y = -0.035 - i * 0.048, w = 0.074 - i * 0.015, h = 0.090;
            Shape s{{0, y - h}};
            // Walks the lower edge from right to left, u going from 1 to -1. The absolute sine
            // hangs four scallops of six steps each, and the square term lifts both ends.
            for (int k = 0; k <= 24; k++) {
                double u = 1 - k / 12.0;
                s.push_back({w * u, y + 0.012 * std::abs(std::sin(u * M_PI * 2)) - 0.014 * u * u});
            }
            c.fold = 0.004;
            d.Lay(s, Mix(leaf, second, i / 3.0), c);
        }
        break;
    case TreeForm::Plume:
        for (double a : {-34.0, 30.0, -14.0, 12.0}) {
            d.Lay(Turned(Strip({{0, 0}, {0, -0.10}}, 0.010, 0.007), a), trunk, c);
            d.Lay(Turned(Smooth({{0, -0.21}, {0.022, -0.15}, {0.010, -0.085}, {-0.010, -0.085}, {-0.022, -0.15}}), a),
                  Mix(leaf, second, chance.Next()), c);
        }
        break;
    case TreeForm::Reed:
        for (double a : {-22.0, 18.0, -8.0, 6.0}) {
            d.Lay(Turned(Smooth({{0, -0.19}, {0.010, -0.08}, {0.006, 0}, {-0.006, 0}, {-0.010, -0.08}}), a),
                  Mix(leaf, second, chance.Next()), c);
        }
        d.Lay(Strip({{0.02, -0.205}, {0.02, -0.145}}, 0.022, 0.022), trunk, c);
        d.Lay(Strip({{-0.03, -0.165}, {-0.03, -0.115}}, 0.020, 0.020), trunk, c);
        break;
    // The braces keep k and cap local, as later case labels may not jump over their
    // initialisation.
    case TreeForm::Fungus: {
        Colour k = seed % 2 ? Hex(0xD8508A) : second;
        d.Lay(Strip({{0, 0}, {0.004, -0.06}, {0, -0.12}}, 0.040, 0.026), leaf, c);
        Shape cap;
        // Two half ellipses around one centre, 0.072 high above and 0.018 below. The second starts
        // where the first ends, so the outline runs round once.
        for (auto q : Arc({0, -0.115}, 0.080, 0.072, 180, 360)) cap.push_back(q);
        for (auto q : Arc({0, -0.115}, 0.080, 0.018, 0, 180)) cap.push_back(q);
        d.Lay(cap, k, {.lift = 0.010, .glow = 0.2});
        for (Point q : {Point{-0.038, -0.140}, {0.004, -0.160}, {0.042, -0.135}})
            d.Lay(Ellipse(q.x, q.y, 0.013, 0.010), Hex(0xFFF6E4), {.lift = 0.002});
        break;
    }
    case TreeForm::Ice:
        for (double a : {-26.0, 24.0, -2.0}) {
            double h = a == -2 ? 0.21 : 0.14;
            // The fold is an x position, so it must follow the lean: at 24 degrees half the height
            // of 0.14 gives 0.0285, plus 0.003.
            d.Lay(Turned({{0, -h}, {0.026, -h * 0.62}, {0.016, 0}, {-0.016, 0}, {-0.026, -h * 0.62}}, a), a < 0 ? leaf : second,
                  {.lift = 0.008, .glow = 0.2, .fold = std::sin(a * M_PI / 180) * h * 0.5 + 0.003});
        }
        break;
    case TreeForm::Brass: // a wound-up tree of cog wheels
        stem(0.12, 0.020);
        for (Point q : {Point{0.036, -0.100}, {-0.030, -0.128}, {0.012, -0.180}}) {
            double size = 0.046 - 0.006 * std::abs(q.x) * 20;
            Shape wheel;
            // Makes ten teeth: of every four points, 9 degrees apart, two lie on the full radius
            // and two on 0.80 of it.
            for (int i = 0; i < 40; i++) {
                double rim = i % 4 < 2 ? size : size * 0.80;
                wheel.push_back({q.x + rim * std::cos(i * M_PI / 20), q.y + rim * std::sin(i * M_PI / 20)});
            }
            d.Lay(wheel, Mix(leaf, second, chance.Next()), c);
            d.Lay(Ellipse(q.x, q.y, size * 0.34, size * 0.34), trunk, {.lift = 0.003});
        }
        break;
    case TreeForm::Willow:
        d.Lay(Strip({{0, 0}, {-0.006, -0.08}, {0.012, -0.150}}, 0.036, 0.018), trunk, c);
        d.Lay(Scallops(0.004, -0.168, 0.082, 0.048, 9, 0.13, chance.Next() * 3), Dim(leaf, 0.1), c);
        // The outer strands hang lower, ending 0.034 above the ground against 0.070 in the middle.
        // For negative odd i the remainder is -1, which still counts as true, so the colours
        // alternate on both sides.
        for (int i = -3; i <= 3; i++)
            d.Lay(
                Strip({{i * 0.022, -0.160 + std::abs(i) * 0.006}, {i * 0.030, -0.110}, {i * 0.029, -0.070 + std::abs(i) * 0.012}},
                      0.022, 0.008),
                i % 2 ? second : leaf, {.lift = 0.005, .rim = 0.003});
        break;
    case TreeForm::Glow:
        stem(0.13, 0.026);
        d.Line({{0.002, -0.01}, {0.004, -0.11}}, 0.006, Hex(0xD8FFF4));
        c.glow = 0.22;
        d.Lay(Smooth({{0, -0.265},
                      {0.030, -0.200},
                      {0.068, -0.150},
                      {0.032, -0.092},
                      {-0.032, -0.092},
                      {-0.068, -0.150},
                      {-0.030, -0.200}}),
              Mix(leaf, second, chance.Next()), c);
        d.Lay(Smooth({{0, -0.225}, {0.014, -0.165}, {0, -0.105}, {-0.014, -0.165}}), trunk, {.lift = 0.004});
        break;
    }
}

void DrawForest(Spot d, const Look& look)
{
    uint32_t seed = 1;
    // Listed from back to front, x + y falling from 0.60 to -0.54. Keep that order, or far trees
    // would be painted over near ones.
    struct {
        double x, y, s;
    } places[] = {{.30, .30, 0.96},  {-.04, .30, 1.04}, {.32, -.06, 1.02},  {.04, .04, 1.12},
                  {-.34, .22, 0.96}, {.16, -.34, 0.98}, {-.22, -.08, 0.92}, {-.20, -.34, 0.80}};
    // Woods take on the colour of their ground, and leave the eye to who stands in them.
    Look calm = look;
    // Changes a copy, because DrawTree reads its colours from a Look. Tree colours go a quarter of
    // the way to the dimmed ground, the fruit 0.6, told apart by address. Colours written into
    // DrawTree itself stay unmuted.
    for (uint32_t* colour : {&calm.tree.leaf, &calm.tree.second, &calm.tree.trunk, &calm.player.fruit})
        *colour = Packed(Mix(Hex(*colour), Dim(Hex(look.land.ground), 0.15), colour == &calm.player.fruit ? 0.6 : 0.25));
    for (auto& q : places) DrawTree(d.To(OnGround(q.x * 0.88, q.y * 0.88), q.s), calm, seed++);
}

// A mountain is a contour model: slices of board with bevelled edges, each smaller than the one below.
void DrawMountain(Spot d, const Look& look)
{
    struct Part {
        double x, y, r, h;
        int n;
    };
    std::vector<Part> parts;
    // Peaks are listed by growing y, so nearer ones cover those behind. A form without a case
    // leaves the list empty, and nothing is drawn.
    switch (look.rock.form) {
    case RockForm::Cone:
        parts = {{-0.17, -0.07, 0.23, 0.34, 4}, {0.05, -0.03, 0.335, 0.54, 6}, {-0.17, 0.06, 0.16, 0.18, 3}};
        break;
    case RockForm::Mesa:
        parts = {{0.08, -0.05, 0.30, 0.36, 6}, {-0.20, 0.05, 0.15, 0.22, 4}, {0.17, 0.11, 0.10, 0.10, 2}};
        break;
    case RockForm::Twin:
        parts = {{0.13, -0.07, 0.27, 0.52, 6}, {-0.14, 0.02, 0.25, 0.36, 5}, {0.13, 0.11, 0.14, 0.13, 2}};
        break;
    case RockForm::Needles:
        parts = {{0.16, -0.06, 0.17, 0.38, 5},
                 {-0.05, -0.02, 0.20, 0.56, 7},
                 {-0.22, 0.05, 0.14, 0.26, 4},
                 {0.09, 0.10, 0.12, 0.16, 3}};
        break;
    }
    uint32_t seed = look.player.colour % 89; // each tribe has its own mountain
    for (auto& q : parts) {
        d.To({q.x, q.y}).Foot(q.r * 1.02, 0.36);
        Chance chance(seed++);
        double a2 = chance.In(0, 6), a3 = chance.In(0, 6), a5 = chance.In(0, 6), h = q.h / q.n;
        bool mesa = look.rock.form == RockForm::Mesa;
        for (int i = 0; i < q.n; i++) {
            double f = double(i) / q.n, next = double(i + 1) / q.n;
            // Radii at the slice's foot and at its top. Except on a mesa, a top is wider than the
            // next foot by 0.12 * (1 - f) of the base radius, which leaves a ledge: the main cone
            // starts at 0.335, its first top is 0.322 and the next foot 0.282. The last top is 0,
            // a point.
            double low = q.r * (mesa ? 1 - 0.24 * f : std::pow(1 - f, 1.12) * 0.86 + 0.14),
                   high = mesa           ? low * 0.95
                          : i == q.n - 1 ? 0
                                         : q.r * (std::pow(1 - next, 1.12) * 0.86 + 0.14 + 0.12 * (1 - f));
            // Outline at radius rad, raised by z above the slice's foot. The waves fit 2, 3 and 6
            // times into the circle, so the outline closes, and together they move the radius by
            // at most a fifth. f varies them from slice to slice; 0.6 flattens the circle.
            auto slice = [&](double rad, double z) {
                Shape s;
                for (int k = 0; k < 90; k++) {
                    double a = k * M_PI / 45,
                           e = rad * (1 + 0.09 * std::sin(2 * a + a2 + f * 2) + 0.07 * std::sin(3 * a + a3 - f * 3) +
                                      0.04 * std::sin(6 * a + a5 + f * 5));
                    s.push_back({q.x + 0.04 * f + e * std::cos(a), q.y + 0.6 * e * std::sin(a) - f * q.h - z});
                }
                return s;
            };
            // A cap colour of 0 means no cap. Otherwise the top two slices get it, but only on
            // peaks of more than three, so the small foothills stay bare.
            bool cap = look.rock.cap && i >= q.n - 2 && q.n > 3;
            Colour k = cap    ? Hex(look.rock.cap)
                       : mesa ? (i % 2 ? Hex(look.rock.high) : Hex(look.rock.low))
                              : Mix(Hex(look.rock.low), Hex(look.rock.high), f * 1.25);
            d.Shadow(slice(low, 0), 0.022, 0.34);
            Colour l = Lit(k, 0.08), m = Dim(k, 0.16), e = Dim(k, 0.44);
            // Stacks outlines less than 1.2 apart on the paper, so that the side looks solid at
            // any scale. A slice 40 high takes 34 steps and 35 fills. The added 1 keeps the
            // division by steps from dividing by zero.
            int steps = int(h * d.paper.unit * d.scale / 1.2) + 1;
            for (int j = 0; j <= steps; j++) { // the slice's cut side
                double u = double(j) / steps;
                d.FillRound(slice(low + (high - low) * u, h * u), l, m, e);
            }
            if (high > 0) {
                d.Lay(slice(high, h), Lit(k, 0.26), {.lift = 0, .rim = 0.005, .glow = 0.06});
                d.Loop(slice(high, h), 0.0035, {1, 1, 0.96, 0.45});
            }
        }
    }
}

// Draws three bunches, far ones first. The leaf contrasts with the fruit, dark green for a fruit
// brighter than 0.48 and pale green otherwise, and the leaf's colour in turn picks the sheet.
void DrawFruit(Spot d, const Look& look)
{
    const Colour fruit = Hex(look.player.fruit), leaf = Hex(Brightness(fruit) > 0.48 ? 0x2C6248 : 0xB4D884);
    for (Point q : {Point{0.110, -0.04}, {-0.110, -0.015}, {0.015, 0.060}}) {
        Spot b = d.To(q, 1.15);
        b.Foot(0.066, 0.35);
        DrawHarvest(d, leaf, [&] {
            // q.x takes the place of a random number here: the clumps differ, yet come out the
            // same each time.
            b.Lay(Scallops(0, -0.046, 0.070, 0.054, 8, 0.14, q.x), leaf, {.lift = 0.006});
            for (Point f : {Point{0.002, -0.078}, {-0.032, -0.034}, {0.032, -0.036}})
                b.Lay(Disc(f, 0.026), fruit, {.lift = 0.005, .glow = 0.2});
        });
    }
}

void DrawCrop(Spot d)
{
    d.Lay(Rounded(Diamond(0.68), 0.05), Hex(0x7A5238), {.lift = 0.003, .rim = 0.003}); // grain would be lost on yellow land
    // Counts down so that the far sheaves are laid first. Subtracting 1.5 centres the four rows,
    // with offsets from -0.285 to 0.285.
    for (int i = 3; i >= 0; i--)
        for (int j = 3; j >= 0; j--) {
            Spot e = d.To(OnGround((i - 1.5) * 0.19, (j - 1.5) * 0.19), 1.35);
            e.Foot(0.022, 0.3);
            for (double a : {-20.0, 20.0, 0.0}) {
                e.Lay(Turned(Strip({{0, 0}, {0, -0.060}}, 0.008, 0.006), a), Hex(0xB88A34), {.lift = 0.003});
                e.Lay(Turned(Smooth({{0, -0.118}, {0.017, -0.086}, {0, -0.050}, {-0.017, -0.086}}), a),
                      a == 0 ? Hex(0xFFD75E) : Hex(0xEDB93E), {.lift = 0.005});
            }
        }
}
// Draws three lumps, each a yellow piece on dark rock. DrawHarvest is given the rock's colour,
// which is dark and so gets the pale sheet.
void DrawMetal(Spot d)
{
    for (Point q : {Point{0.10, -0.04}, {-0.105, -0.01}, {0.01, 0.055}}) {
        Spot m = d.To(q, 1.3);
        m.Foot(0.058, 0.36);
        DrawHarvest(d, Hex(0x565070), [&] {
            m.Lay({{-0.058, 0.006}, {-0.042, -0.046}, {0.004, -0.066}, {0.048, -0.040}, {0.058, 0.006}, {0, 0.024}},
                  Hex(0x565070), {.lift = 0.008, .fold = 0.012});
            m.Lay({{-0.026, -0.004}, {-0.016, -0.070}, {0.012, -0.092}, {0.034, -0.062}, {0.028, -0.002}}, Hex(0xFFC83C),
                  {.lift = 0.006, .glow = 0.2, .fold = 0.010});
        });
    }
}

namespace {

// Lays each fish tail first, so that the body covers the joint. There is no foot shadow and no
// sheet.
void DrawFish(Spot d)
{
    for (Point q : {Point{-0.09, -0.065}, {0.095, 0.000}, {-0.06, 0.085}}) {
        Spot f = d.To(q, 1.25);
        f.Lay({{-0.046, 0}, {-0.092, -0.034}, {-0.080, 0}, {-0.092, 0.034}}, Hex(0xFFC46B));
        f.Lay(Smooth({{-0.062, 0}, {-0.010, -0.036}, {0.050, -0.022}, {0.072, 0}, {0.050, 0.022}, {-0.010, 0.036}}),
              Hex(0xFF9A3C));
        f.Line(Arc({0.004, 0}, 0.014, 0.026, -75, 75, 10), 0.006, Hex(0xFFF3DC));
        f.Fill(Ellipse(0.046, -0.006, 0.007, 0.007), INK);
    }
}

void DrawStarfish(Spot d)
{
    // The first tuple fixes the types for the whole list, with the colour as an int, hence the
    // cast before Hex.
    for (auto [x, y, turn, colour] :
         {std::tuple{-0.11, -0.050, 0.2, 0xF2845C}, {0.10, -0.010, 0.9, 0xF7A8B8}, {-0.04, 0.085, 0.5, 0xFFC46B}}) {
        Shape arms = Smooth(Scaled(Star({}, 5, 0.078, 0.030, turn), 1, 0.72), 6);
        Spot s = d.To({x, y});
        s.Lay(arms, Hex(uint32_t(colour)), {.lift = 0.006, .glow = 0.18});
        // Dots run along the middle of each arm. They repeat the star's turn, its 72 degrees
        // between arms and the 0.72 flattening, so a change to the arms must be made here too.
        for (int i = 0; i < 5; i++)
            for (double r : {0.018, 0.040})
                s.Fill(Ellipse(r * std::sin(i * M_PI * 0.4 + turn), -r * 0.72 * std::cos(i * M_PI * 0.4 + turn), 0.006, 0.0045),
                       Hex(0xFFF3DC, 0.9));
    }
}

// Builds the whale from foam and tail up to face and spout. Without shadows on the paper, the foam
// is fully transparent.
void DrawWhale(Spot d)
{
    d.Fill(Ellipse(0.01, 0.050, 0.240, 0.066), {1, 1, 1, d.paper.shadows ? 0.30 : 0});
    d.Lay(Smooth({{-0.175, -0.016}, {-0.232, -0.086}, {-0.250, -0.150}, {-0.196, -0.126}, {-0.160, -0.150}, {-0.150, -0.060}}),
          Hex(0x4F6FA8), {.lift = 0.006});
    Shape body = Smooth({{-0.190, -0.004},
                         {-0.120, -0.060},
                         {-0.020, -0.140},
                         {0.100, -0.146},
                         {0.190, -0.080},
                         {0.204, 0.010},
                         {0.120, 0.050},
                         {-0.060, 0.046}});
    d.Lay(body, Hex(0x5E84C0),
          {.lift = 0.012, .glow = 0.16, .print = [&] {
               // The belly reaches x 0.240 while the body ends near 0.204, so it relies on print
               // to keep it inside the body.
               d.Fill(Smooth({{0.240, -0.022}, {0.110, 0.004}, {-0.030, 0.010}, {-0.110, 0.060}, {0.240, 0.080}}), Hex(0xE9F0F6));
               for (int i = 0; i < 4; i++)
                   d.Line(Arc({0.10 - i * 0.03, 0.060}, 0.11, 0.050 - i * 0.007, 210, 330, 10), 0.004, Hex(0x9FB6CE));
           }});
    d.Lay(Smooth({{0.020, -0.004}, {0.060, 0.012}, {0.030, 0.070}, {-0.010, 0.060}}), Hex(0x4F6FA8), {.lift = 0.006});
    d.Fill(Ellipse(0.138, -0.044, 0.010, 0.013), INK);
    d.Line(Arc({0.158, -0.030}, 0.030, 0.020, 20, 90, 8), 0.006, Hex(0x3A4E80));
    for (double a : {-34.0, 34.0, 0.0}) // the spout
        d.Lay(Moved(Turned(Leaf(a == 0 ? 0.090 : 0.076, 0.034), a), 0.060, -0.150), a == 0 ? Hex(0xFFFFFF) : Hex(0xBFE9F5),
              {.lift = 0.004});
}

// Lays nine plants, far rows first. On each, the lighter, almost upright frond covers the leaning
// ones.
void DrawAquaCrop(Spot d)
{
    for (int i = 2; i >= 0; i--)
        for (int j = 2; j >= 0; j--) {
            Spot e = d.To(OnGround((i - 1) * 0.24, (j - 1) * 0.24), 1.2);
            e.Fill(Ellipse(0, 0, 0.046, 0.018), {1, 1, 1, d.paper.shadows ? 0.35 : 0});
            for (double a : {-30.0, 28.0, -4.0})
                e.Lay(Turned(Smooth({{0, 0.004},
                                     {0.016, -0.040},
                                     {0.002, -0.084},
                                     {0.012, -0.112},
                                     {-0.014, -0.080},
                                     {-0.004, -0.040},
                                     {-0.014, -0.010}}),
                             a),
                      a == -4 ? Hex(0x7FCB7A) : Hex(0x4FA56C), {.lift = 0.005});
            e.Lay(Ellipse(0.004, -0.030, 0.013, 0.013), Hex(0xFFD36B), {.lift = 0.003});
        }
}

// Draws three clusters, in each of which the tall middle cap comes last and stands in front.
// Stalks start at 0.6 of their cap's x, so they draw together at the foot.
void DrawSpores(Spot d)
{
    for (Point q : {Point{0.105, -0.050}, {-0.110, -0.020}, {0.010, 0.055}}) {
        Spot s = d.To(q, 1.2);
        s.Foot(0.060, 0.34);
        DrawHarvest(d, Hex(0xF39BDD), [&] {
            for (double x : {-0.034, 0.036, 0.0}) {
                double h = x == 0 ? 0.110 : 0.066, r = x == 0 ? 0.034 : 0.024;
                s.Lay(Strip({{x * 0.6, 0}, {x, -h}}, 0.016, 0.010), Hex(0xF0E2C4), {.lift = 0.004});
                s.Lay(Ellipse(x, -h, r, r), x == 0 ? Hex(0xF39BDD) : Hex(0xC86CB0), {.lift = 0.006, .glow = 0.25});
                // These angles are radians, unlike the degrees that Turned takes above.
                for (double a : {0.3, 2.2, 4.1})
                    s.Fill(Ellipse(x + r * 0.5 * std::cos(a), -h + r * 0.5 * std::sin(a), 0.006, 0.006), Hex(0xFFF3DC));
            }
        });
    }
}

/// What a first people left behind: a gate with a lamp that still burns.
void DrawRuin(Spot d)
{
    Colour stone = Hex(0xC9C0B4), moss = Hex(0x8FB06A);
    Spot gate = d.To({0, 0.03});
    gate.Shadow(Ellipse(0, -0.02, 0.200, 0.090), 0.020, 0.36);
    for (auto [x, y, w, h] : {std::tuple{-0.215, -0.030, 0.060, 0.130}, {0.150, -0.040, 0.060, 0.090}}) {
        gate.Lay(Ellipse(x + w / 2, y, w * 0.62, 0.020), Dim(stone, 0.2), {.lift = 0.008});
        gate.Lay(Rounded({{x, y - h}, {x + w * 0.4, y - h - 0.018}, {x + w, y - h + 0.010}, {x + w, y}, {x, y}}, 0.006), stone,
                 {.lift = 0.006, .fold = x + w * 0.6});
    }
    for (double x : {-0.115, 0.055}) {
        gate.Lay(Box(x - 0.008, -0.002, 0.076, 0.030, 0.006), Dim(stone, 0.12), {.lift = 0.008});
        // Blocks 0.052 high at steps of 0.050 overlap slightly, so no gap shows between them. Odd
        // ones are shifted and lighter.
        for (int i = 0; i < 5; i++)
            gate.Lay(Box(x + (i % 2) * 0.004, -0.052 - i * 0.050, 0.060, 0.052, 0.006), Mix(stone, WHITE, i % 2 * 0.2),
                     {.lift = 0.003, .fold = x + 0.040});
    }
    gate.Lay(Rounded({{-0.140, -0.262}, {0.140, -0.262}, {0.126, -0.312}, {0.030, -0.330}, {-0.126, -0.312}}, 0.008),
             Lit(stone, 0.2), {.lift = 0.010});
    // The cord ends at -0.200, below the lamp's tip at -0.206, so the lamp hides its end. The glow
    // goes before the lamp to stay behind it.
    gate.Line({{0, -0.262}, {0, -0.200}}, 0.005, Hex(0x6B4A3A));
    gate.Glow({0, -0.170}, 0.090, Hex(0xFFE07A, 0.6));
    gate.Lay(Smooth({{0, -0.206}, {0.028, -0.170}, {0, -0.134}, {-0.028, -0.170}}), Hex(0xFFD36B), {.lift = 0.004, .glow = 0.3});
    for (Point p : {Point{-0.090, -0.318}, {-0.046, -0.326}, {0.104, -0.306}, {-0.190, -0.166}, {0.100, 0.012}, {-0.060, 0.016}})
        gate.Lay(Scallops(p.x, p.y, 0.030, 0.018, 6, 0.2), moss, {.lift = 0.004});
}

/// One alone, at the edge of the wood and lower than a doll's chin.
void DrawGame(const Order& o)
{
    // Only the animal is enlarged and lowered; its sheet is measured on o.d, and a pale coat gets
    // the dark one.
    const Spot d = o.d.To({0, 0.10}, 1.2);
    DrawHarvest(o.d, Hex(o.look.animal.coat), [&] { DrawAnimal(d, o.look); });
}

} // namespace

// Lists picture names with their drawers; fruit and ruin each serve two names. The lambdas pick
// from the Order what a drawer needs. The panorama asks for ResourceGFX_whale by name, so that
// name must match in both places.
std::span<const Motif> NatureMotifs()
{
    // The interface lays a mountain on its ground by the middles of both pictures, 0.1552 above each other.
    static constexpr Extent MOUNTAIN{-0.4791, -0.66, 0.4829, 0.50};
    // Static because the returned span only points at the array, which has to outlive the call.
    static const Motif MOTIFS[] = {
        {"Forest_{style}", [](const Order& o) { DrawForest(o.d, o.look); }},
        {"mountain_{style}", [](const Order& o) { DrawMountain(o.d, o.look); }, MOUNTAIN, true},
        {"animal_{style}", DrawGame},
        {"ResourceGFX_fruit_{style}", [](const Order& o) { DrawFruit(o.d, o.look); }},
        {"ResourceGFX_{style}", [](const Order& o) { DrawFruit(o.d, o.look); }},
        {"ResourceGFX_crop", [](const Order& o) { DrawCrop(o.d); }},
        {"ResourceGFX_fish", [](const Order& o) { DrawFish(o.d); }},
        {"ResourceGFX_metal", [](const Order& o) { DrawMetal(o.d); }},
        {"ResourceGFX_whale", [](const Order& o) { DrawWhale(o.d); }},
        {"ResourceGFX_starfish", [](const Order& o) { DrawStarfish(o.d); }},
        {"ResourceGFX_aquacrop", [](const Order& o) { DrawAquaCrop(o.d); }},
        {"ResourceGFX_spores", [](const Order& o) { DrawSpores(o.d); }},
        {"ResourceGFX_ruin", [](const Order& o) { DrawRuin(o.d); }},
        {"ruin", [](const Order& o) { DrawRuin(o.d); }},
    };
    return MOTIFS;
}
