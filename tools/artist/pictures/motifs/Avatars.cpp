/*
 * Draws the layers of a face that a player puts together and lists them in a table that pairs name
 * patterns with drawing functions. Each drawing function first moves to the face through OnFace,
 * so pictures made apart still fit when stacked; the skin has a single form, the other layers pick
 * their shapes by o.level. Heights grow downwards, so a smaller y is higher up. The order of calls
 * within a picture matters, because later shapes cover earlier ones. DrawTop fetches a hat from
 * o.looks or hands the same number on to DrawHair.
 */
#include "tools/artist/pictures/motifs/People.h"

#include <cmath>

/// Faces that players put together for themselves: skin, eyes, mouth, something worn on the face, hair or hat. All layers share one
/// square around the middle of the face. Skin and hair take the colour that the player chose.
namespace {

constexpr Extent SQUARE{-0.25, -0.25, 0.25, 0.25};

/// The face is half as wide as the square and a little below its middle, so that a hat has room.
Spot OnFace(const Order& o) { return o.d.To({0, 0.072}, 1.26); }

const Colour LIPS = Hex(0x7A3B3B);

void DrawSkin(const Order& o)
{
    Spot h = OnFace(o);
    // The ears go down first, so that the face laid next covers whatever reaches under it.
    // Multiplying x by side, which is -1 and then 1, mirrors a shape.
    for (int side : {-1, 1}) h.Lay(Ellipse(side * 0.090, 0.006, 0.015, 0.021), Hex(0xF0F0F0), {.lift = 0.004});
    h.Lay(FaceOutline(), WHITE, {.lift = 0.006, .glow = 0.12});
}

void DrawEyes(const Order& o)
{
    Spot h = OnFace(o);
    // k widens the pupil and its highlight together: at 1.35 the half width grows from 0.0115 to
    // about 0.0155. The highlight is shifted to the left in both eyes instead of being mirrored,
    // so the light seems to come from one side.
    auto open = [&](double x, double k = 1) {
        h.Fill(Ellipse(x, 0.004, 0.0115 * k, 0.0155 * k), INK);
        h.Fill(Ellipse(x - 0.003, -0.002 * k, 0.004 * k, 0.005 * k), {1, 1, 1, 0.9});
    };
    // Angles start at the right and pass through the bottom at 90. So 200 to 340 runs over the top
    // and gives a happy arch, while 20 to 160 hangs down like a sleeping lid.
    auto closed = [&](double x, bool smile) {
        h.Line(smile ? Arc({x, 0.010}, 0.014, 0.013, 200, 340, 10) : Arc({x, 0.000}, 0.014, 0.010, 20, 160, 10), 0.0055, INK);
    };
    // Level 3 winks by closing only the eye on the right. Any level without a case of its own gets
    // the sleeping eyes.
    switch (o.level) {
    case 1:
        open(-0.032), open(0.032);
        break;
    case 2:
        closed(-0.032, true), closed(0.032, true);
        break;
    case 3:
        open(-0.032), closed(0.032, true);
        break;
    case 4:
        open(-0.032, 1.35), open(0.032, 1.35);
        break;
    default:
        closed(-0.032, false), closed(0.032, false);
    }
    for (int side : {-1, 1}) h.Fill(Ellipse(side * 0.055, 0.031, 0.015, 0.0095), Hex(0xE8504C, 0.30));
}

void DrawMouth(const Order& o)
{
    Spot h = OnFace(o);
    auto line = [&](const Shape& s, double width = 0.005) { h.Line(s, width, LIPS); };
    auto open = [&](double rx, double ry, bool tongue) {
        // The arc runs from the right corner along the bottom to the left corner; the extra point
        // just above that corner closes the upper lip nearly straight.
        Shape mouth = Joined(Arc({0, 0.030}, rx, ry, 0, 180, 14), {{-rx, 0.029}});
        h.Lay(mouth, Hex(0x6B2438), {.lift = 0, .rim = -0.002, .grain = 0});
        if (tongue) h.Fill(Ellipse(0.001, 0.030 + ry * 0.76, rx * 0.52, ry * 0.30), Hex(0xF0808A));
    };
    switch (o.level) {
    case 1:
        line(Arc({0, 0.026}, 0.014, 0.010, 25, 155, 8));
        break;
    case 2:
        open(0.018, 0.018, true);
        break;
    case 3:
        line({{-0.013, 0.037}, {0.013, 0.037}});
        break;
    case 4:
        // The upper half of an arc with a lower centre turns the smile of level 1 into a frown.
        line(Arc({0, 0.046}, 0.013, 0.010, 205, 335, 8));
        break;
    case 5:
        h.Fill(Ellipse(0, 0.038, 0.007, 0.009), Hex(0x6B2438));
        break;
    case 6:
        open(0.020, 0.014, false);
        h.Fill(Box(-0.016, 0.030, 0.032, 0.006, 0.002), WHITE);
        break;
    case 7:
        line(Arc({0.007, 0.026}, 0.016, 0.010, 25, 130, 8));
        break;
    case 8:
        line(Arc({0, 0.026}, 0.016, 0.010, 15, 165, 8));
        h.Lay(Joined(Arc({0.005, 0.037}, 0.007, 0.012, 0, 180, 8), {{-0.002, 0.036}}), Hex(0xF0808A), {.lift = 0.002});
        break;
    case 9:
        // The two small arcs meet near x = 0: each has its centre 0.007 to one side and a radius
        // of 0.007.
        line(Arc({-0.007, 0.028}, 0.007, 0.007, 10, 170, 8)), line(Arc({0.007, 0.028}, 0.007, 0.007, 10, 170, 8));
        break;
    case 10:
        line(Curve({{-0.016, 0.036}, {-0.006, 0.032}, {0.005, 0.039}, {0.016, 0.034}}));
        break;
    case 11:
        line(Arc({0, 0.024}, 0.016, 0.012, 20, 160, 8));
        for (int side : {-1, 1}) h.Fill({{side * 0.010, 0.033}, {side * 0.005, 0.035}, {side * 0.007, 0.043}}, WHITE);
        break;
    default: // a straw
        h.Lay(Strip({{0.004, 0.038}, {0.046, 0.026}}, 0.005, 0.004), Hex(0xF7CB52), {.lift = 0.002});
        h.Lay(Moved(Turned(Leaf(0.018, 0.010), 76), 0.044, 0.027), Hex(0xEDB93E), {.lift = 0.002});
        line({{-0.010, 0.038}, {0.008, 0.037}});
    }
}

void DrawWorn(const Order& o)
{
    Spot h = OnFace(o);
    Colour frame = Hex(0x4A3142);
    switch (o.level) {
    case 1:
        // One dot at an opacity of 0.02 still puts a mark on this layer, though nobody will see
        // it.
        h.Fill(Disc({}, 0.001), {1, 1, 1, 0.02});
        break; // nothing
    case 2:
        for (int side : {-1, 1}) h.Loop(Disc({side * 0.034, 0.006}, 0.024), 0.006, frame);
        h.Line({{-0.010, 0.004}, {0.010, 0.004}}, 0.005, frame);
        break;
    case 3:
        for (int side : {-1, 1})
            h.Lay(Rounded({{side * 0.010, -0.012}, {side * 0.064, -0.014}, {side * 0.058, 0.022}, {side * 0.018, 0.024}}, 0.010),
                  Hex(0x2B2D5E), {.lift = 0.004, .glow = 0.35});
        h.Line({{-0.012, -0.006}, {0.012, -0.006}}, 0.006, Hex(0x2B2D5E));
        break;
    case 4:
        // Scaling x by side mirrors the half that is spelled out here for the right.
        for (int side : {-1, 1})
            h.Lay(Scaled(Smooth({{0.000, 0.020}, {0.022, 0.018}, {0.044, 0.032}, {0.020, 0.034}, {0.000, 0.030}}), side, 1),
                  Hex(0x6B4636), {.lift = 0.003});
        break;
    case 5:
        h.Lay(Smooth({{-0.080, 0.012},
                      {-0.050, 0.024},
                      {0, 0.018},
                      {0.050, 0.024},
                      {0.080, 0.012},
                      {0.066, 0.076},
                      {0, 0.112},
                      {-0.066, 0.076}}),
              Hex(0x8A5A3C), {.lift = 0.005, .glow = 0.16});
        h.Lay(Ellipse(0, 0.038, 0.016, 0.007), Hex(0x6B2438), {.lift = 0, .rim = -0.002});
        break;
    case 6:
        for (Point p : {Point{-0.060, 0.022}, {-0.048, 0.030}, {-0.064, 0.036}, {0.060, 0.022}, {0.048, 0.030}, {0.064, 0.036}})
            h.Fill(Disc(p, 0.0038), Hex(0xA8603C, 0.8));
        break;
    default:
        h.Line({{-0.084, -0.030}, {0.082, -0.018}}, 0.006, INK);
        h.Lay(Ellipse(0.032, 0.004, 0.024, 0.023), INK, {.lift = 0.004, .glow = 0.3});
    }
}

/// Hair is white: the game dyes it.
void DrawHair(Spot h, int kind)
{
    const Colour hair = Hex(0xF2F2F2);
    const Cut cut{.lift = 0.005, .rim = 0.0035, .glow = 0.16};
    const Shape fringe = Smooth({{-0.094, 0.004},
                                 {-0.090, -0.062},
                                 {-0.040, -0.104},
                                 {0.040, -0.104},
                                 {0.090, -0.062},
                                 {0.094, 0.004},
                                 {0.070, -0.030},
                                 {0.020, -0.052},
                                 {-0.040, -0.034},
                                 {-0.074, -0.024}});
    switch (kind) {
    case 8:
        h.Lay(fringe, hair, cut);
        break;
    case 9:
        // The curls follow a cosine in radians: the middle one sits at -0.096, the outer ones at
        // about -0.073. For negative odd i the remainder is -1, which still counts as true, so the
        // two shades alternate across the whole row.
        for (int i = -4; i <= 4; i++)
            h.Lay(Disc({i * 0.0215, -0.070 - 0.026 * std::cos(i * 0.36)}, 0.027), i % 2 ? hair : Dim(hair, 0.05), cut);
        break;
    case 14:
        for (int side : {-1, 1})
            h.Lay(Scaled(Smooth({{0.060, -0.060}, {0.100, -0.020}, {0.104, 0.060}, {0.080, 0.092}, {0.070, 0.030}}), side, 1),
                  hair, cut);
        h.Lay(fringe, hair, cut);
        break;
    case 15:
        // The knot comes before the fringe so that its lower edge is hidden, and the band goes
        // over both.
        h.Lay(Disc({0, -0.124}, 0.034), hair, cut);
        h.Lay(fringe, hair, cut);
        h.Line({{-0.020, -0.100}, {0.020, -0.100}}, 0.006, Dim(hair, 0.25));
        break;
    case 16:
        // The tufts fan out from -66 to 66 degrees. The middle one stands 0.024 higher than the
        // outer ones, which follows the round of the head.
        for (int i = -3; i <= 3; i++)
            h.Lay(Moved(Turned(Leaf(0.078, 0.046), i * 22), i * 0.022, -0.044 - (3 - std::abs(i)) * 0.008), hair, cut);
        break;
    default:
        for (int side : {-1, 1})
            for (int i = 0; i < 3; i++)
                h.Lay(Ellipse(side * (0.092 + i * 0.006), 0.016 + i * 0.028, 0.018 - i * 0.002, 0.018), hair, cut);
        h.Lay(fringe, hair, cut);
        h.Line({{0.006, -0.100}, {0.010, -0.058}}, 0.005, Dim(hair, 0.2));
    }
}

void DrawTop(const Order& o)
{
    // The index is the level. An entry without characters means that the level has no hat and
    // belongs to DrawHair.
    static constexpr const char* HATS[] = {"",       "", "zizerazo", "dravik",   "zumedi", "khadav", "zevaru",
                                           "revivu", "", "",         "rezurude", "pirate", "arty",   "mekanu"};
    Spot h = OnFace(o);
    if (o.level == 1)
        h.Fill(Disc({}, 0.001), {1, 1, 1, 0.02}); // a bald head
    else if (o.level < 14 && *HATS[o.level])
        DrawHat(h, o.looks->Get(HATS[o.level]));
    else
        DrawHair(h, o.level);
}

} // namespace

// The table is built on the first call and lives until the program ends, so the returned span
// stays valid. All entries share SQUARE; a layer with another extent would no longer line up with
// the rest.
std::span<const Motif> AvatarMotifs()
{
    static const Motif MOTIFS[] = {
        {"0_1", DrawSkin, SQUARE, true},
        {"1_{level}", DrawEyes, SQUARE, true},
        {"2_{level}", DrawMouth, SQUARE, true},
        {"3_{level}", DrawWorn, SQUARE, true},
        {"4_{level}[_tint]", DrawTop, SQUARE, true},
    };
    return MOTIFS;
}
