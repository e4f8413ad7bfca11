/*
 * Draws the pieces that the interface is put together from. The table at the end ties each name to
 * a function that draws it, the room around it and, for stretched pictures, the width of a corner;
 * most entries only fix the sizes and pass them on to a shared helper. Sizes are counted in BOX:
 * Spots made with To take them as they are, while code that speaks to cairo itself multiplies by
 * BOX. Outlines are full shapes with a smaller one cut out, so the cut has to follow the lay.
 */
#include "tools/artist/pictures/motifs/Land.h"

#include <cmath>
#include <numbers>

/// What the interface is built on: discs, rings, plates and soft fields of light. They are white or pale, and the game colours them.
/// Pictures that are stretched say how wide their corners are.
namespace {

// Above a diameter of 40 the lift jumps from 1.5 to 4: discs of 14, 22 and 30 lie low, those of 50
// and more stand higher.
void DrawDisc(const Order& o, double diameter)
{
    o.d.To({}, BOX).Lay(Disc({}, diameter / 2), WHITE,
                        {.lift = diameter > 40 ? 4.0 : 1.5, .rim = 0.004, .glow = 0.08, .grain = 0.6, .shade = 0.4});
}

// The diameter is that of the outer edge, and the width is taken inwards, so it must stay below
// half the diameter. 62 and 5 give a ring from radius 31 down to 26, which leaves a gap of 1
// around the disc of 50. The selection outlines for 64, 96 and 120 keep the same gap.
void DrawRing(const Order& o, double diameter, double width)
{
    Spot d = o.d.To({}, BOX);
    d.Lay(Disc({}, diameter / 2), WHITE, {.lift = 0, .rim = 0.004, .glow = 0.06, .grain = 0.6});
    d.CutOut(Disc({}, diameter / 2 - width));
}

// Both measures are halves, counted from the middle: 32 and 23 make a plate of 64 by 46. The
// plates are stretched, and grain would be stretched with them, so it stays at 0.
void DrawPlate(const Order& o, double half, double high, double corner, double lift = 3)
{
    o.d.To({}, BOX).Lay(Box(-half, -high, 2 * half, 2 * high, corner), WHITE,
                        {.lift = lift, .rim = 0.0045, .glow = 0.05, .grain = 0, .shade = 0.4});
}

// The hole's corner shrinks by only 0.6 of the width: an outline with corner 20 and width 4 gets
// an inner corner of 17.6, not 16. Keep the corner above that share, and the width below both
// halves.
void DrawHollowPlate(const Order& o, double half, double high, double corner, double width)
{
    Spot d = o.d.To({}, BOX);
    d.Lay(Box(-half, -high, 2 * half, 2 * high, corner), WHITE, {.lift = 0, .rim = 0.0035, .glow = 0, .grain = 0});
    d.CutOut(Box(-half + width, -high + width, 2 * (half - width), 2 * (high - width), corner - width * 0.6));
}

/// A field that fades away: its shares are of the height, from the top.
void DrawFade(const Order& o, double half, double high, std::initializer_list<std::pair<double, double>> strengths,
              Colour colour = WHITE)
{
    // No To here: the gradient and the rectangle go straight to cairo, so every length carries its
    // own BOX. Share 0 lies at -high and share 1 at +high. With stops of 1, 0.7 and 0 at shares 0,
    // 0.5 and 1 and a high of 128, the strength at y = 64 (share 0.75) is 0.35.
    cairo_t* canvas = o.d.paper.canvas;
    cairo_pattern_t* slope = cairo_pattern_create_linear(0, -high * BOX, 0, high * BOX);
    for (auto [share, strength] : strengths)
        cairo_pattern_add_color_stop_rgba(slope, share, colour.r, colour.g, colour.b, strength);
    cairo_rectangle(canvas, -half * BOX, -high * BOX, 2 * half * BOX, 2 * high * BOX);
    cairo_set_source(canvas, slope);
    cairo_fill(canvas);
    // The canvas holds its own reference to its source, so this gives up only ours.
    cairo_pattern_destroy(slope);
}

/// Rays that turn behind whatever is celebrated.
void DrawRays(const Order& o, double r, int count, bool sharp)
{
    Spot d = o.d.To({}, BOX);
    d.Glow({}, r, {1, 1, 1, 0.55});
    for (int i = 0; i < count; i++) {
        // w is half the width of a ray in degrees. Sixteen soft rays stand 22.5 apart and are
        // 13.95 wide; twelve sharp ones stand 30 apart and are 24 wide, with gaps of 6.
        double a = i * 360.0 / count, w = 180.0 / count * (sharp ? 0.8 : 0.62);
        Point left = Turned({{0, -r}}, a - w)[0], right = Turned({{0, -r}}, a + w)[0];
        cairo_t* canvas = d.paper.canvas;
        // Each ray is a triangle with a straight outer edge, and its light is gone at 0.95 of the
        // radius. The middle of that edge lies at r times the cosine of w, about 0.978 for a w of
        // 12, so the flat end stays unseen. A much wider ray would show it.
        cairo_pattern_t* light = cairo_pattern_create_radial(0, 0, 0, 0, 0, r * BOX);
        cairo_pattern_add_color_stop_rgba(light, 0, 1, 1, 1, 0.7);
        cairo_pattern_add_color_stop_rgba(light, 0.95, 1, 1, 1, 0);
        cairo_move_to(canvas, 0, 0);
        cairo_line_to(canvas, left.x * BOX, left.y * BOX);
        cairo_line_to(canvas, right.x * BOX, right.y * BOX);
        cairo_set_source(canvas, light);
        cairo_fill(canvas);
        cairo_pattern_destroy(light);
    }
}

void LayBanner(Spot& d, Colour colour, Colour tails)
{
    // The tails come first because the ribbon covers their inner ends: they begin at 130, and the
    // ribbon reaches out to about 157. Their notch at 178 is cut 18 deep from the tips at 196.
    // Multiplying x by the side mirrors them.
    for (int side : {-1, 1})
        d.Lay({{side * 130.0, -6}, {side * 196.0, -6}, {side * 178.0, 20}, {side * 196.0, 46}, {side * 130.0, 46}}, tails,
              {.lift = 4});
    // Two equal arcs, one 50 below the other, make the curved band. The second runs backwards,
    // from 292 to 248 degrees, so that the joined outline goes around the band and doesn't cross
    // itself. In the middle it spans from y = -30 to 20.
    d.Lay(Joined(Arc({0, 240}, 420, 270, 248, 292, 24), Arc({0, 290}, 420, 270, 292, 248, 24)), colour,
          {.lift = 6, .glow = 0.14});
}

/// Banners and laurels for the end of a match.
void DrawVictory(const Order& o, bool front)
{
    Spot d = o.d.To({}, BOX);
    // One call draws only one of the two layers, and the table lists them as separate pictures.
    if (!front) {
        d.Lay(Star({}, 24, 190, 160), Hex(0x545AA6), {.lift = 5, .glow = 0.1});
        d.Lay(Disc({}, 140), Hex(0x7A80CC), {.lift = 4, .glow = 0.1});
        for (int side : {-1, 1})
            for (int i = 0; i < 8; i++) {
                // Places go from 80 degrees, near the bottom as y grows downwards, up to -60 in
                // steps of 20. The leaf's own turn stays 32 degrees ahead of its place, and the
                // side flips both the turn and x, so the two branches mirror each other.
                double a = (80 - i * 20) * M_PI / 180;
                d.Lay(Moved(Turned(Leaf(46, 26), side * (112 - i * 20)), side * 150 * std::cos(a), 150 * std::sin(a)),
                      i % 2 ? Hex(0xFFCF5A) : Hex(0xFFE08A), {.lift = 3, .glow = 0.2});
            }
        return;
    }
    LayBanner(d, Hex(0xEE2E64), Hex(0xB8204C));
    for (Point p : {Point{-110, -18}, {110, -18}}) d.Lay(Star(p, 5, 13, 6), Hex(0xFFD36B), {.lift = 2});
}

/// The same for a match that was lost: the bare rosette at dusk, and a ribbon of night paper.
void DrawDefeat(const Order& o, bool front)
{
    Spot d = o.d.To({}, BOX);
    if (front) return LayBanner(d, Hex(0x454A8F), Hex(0x2B2D5E));
    d.Lay(Star({}, 24, 180, 160), Hex(0x343668), {.lift = 5, .glow = 0.1});
    d.Lay(Disc({}, 140), Hex(0x545AA6), {.lift = 4, .glow = 0.1});
}

void DrawCursor(const Order& o, bool hover)
{
    // The order makes the rings: every disc covers the middle of the one before, then the cut
    // opens the centre, and the dot follows, or it would be cut away too. Under hover, ink reaches
    // to 27, white to 24, ink again to 18, and the hole to 16; the dot has ink to 11 and blue to
    // 9.
    Spot d = o.d.To({}, BOX);
    const double outer = hover ? 27 : 24, dot = hover ? 9 : 5;
    d.Lay(Disc({}, outer), INK, {.lift = 3, .rim = 0.004}); // or it would be lost on snow
    d.Lay(Disc({}, outer - 3), WHITE, {.lift = 0, .rim = 0.004});
    d.Lay(Disc({}, outer - 9), INK, {.lift = 0, .rim = 0.004});
    d.CutOut(Disc({}, outer - 11));
    d.Lay(Disc({}, dot + 2), INK, {.lift = 2, .rim = 0.004});
    d.Lay(Disc({}, dot), hover ? Hex(0x0099FF) : WHITE, {.lift = 0, .rim = 0.004});
}

} // namespace

std::span<const Motif> SurfaceMotifs()
{
    // Built at the first call and kept, so the returned span stays valid. Pictures that lie on
    // each other share one room and must change together: the hollow cityProgressBg_2 has a hole
    // of 14 by 5, just the size of cityProgressBg_1, and the button's outline leaves a gap of 2
    // around its plate.
    static const Motif MOTIFS[] = {
        {"circle_14", [](const Order& o) { DrawDisc(o, 14); }, Room(10, 10), true},
        {"circle_22", [](const Order& o) { DrawDisc(o, 22); }, Room(14, 14), true},
        {"circle_30", [](const Order& o) { DrawDisc(o, 30); }, Room(18, 18), true},
        {"circle_50", [](const Order& o) { DrawDisc(o, 50); }, Room(32, 32), true},
        {"circle_64", [](const Order& o) { DrawDisc(o, 64); }, Room(40, 40), true},
        {"circle_96", [](const Order& o) { DrawDisc(o, 96); }, Room(56, 56), true},
        {"circle_120", [](const Order& o) { DrawDisc(o, 120); }, Room(68, 68), true},
        {"circle_50SelectionOutline", [](const Order& o) { DrawRing(o, 62, 5); }, Room(32, 32), true},
        {"circle_64SelectionOutline", [](const Order& o) { DrawRing(o, 78, 6); }, Room(40, 40), true},
        {"circle_96SelectionOutline", [](const Order& o) { DrawRing(o, 110, 6); }, Room(56, 56), true},
        {"circle_120SelectionOutline", [](const Order& o) { DrawRing(o, 134, 6); }, Room(68, 68), true},
        {"RoundButtonSelectionOutline", [](const Order& o) { DrawRing(o, 134, 6); }, Room(68, 68), true},
        {"outline_30", [](const Order& o) { DrawRing(o, 30, 3); }, Room(18, 18), true},
        {"outline_50", [](const Order& o) { DrawRing(o, 50, 4); }, Room(32, 32), true},
        {"outline_64", [](const Order& o) { DrawRing(o, 64, 4.5); }, Room(40, 40), true},
        {"outline_96", [](const Order& o) { DrawRing(o, 96, 5); }, Room(56, 56), true},
        {"outline_120", [](const Order& o) { DrawRing(o, 120, 5); }, Room(68, 68), true},
        {"Square", [](const Order& o) { o.d.To({}, BOX).Fill(Box(-8, -8, 16, 16), WHITE); }, Room(8, 8), true},
        {"squareWithMargin", [](const Order& o) { o.d.To({}, BOX).Fill(Box(-8, -8, 16, 16), WHITE); }, Room(10, 10), true},
        {"TextButtonBg", [](const Order& o) { DrawPlate(o, 32, 23, 15); }, Room(38, 30), true, 0.21},
        {"TextButtonSelectionOutline", [](const Order& o) { DrawHollowPlate(o, 38, 29, 20, 4); }, Room(38, 30), true, 0.22},
        {"QuickActionsBg", [](const Order& o) { DrawPlate(o, 32, 32, 22); }, Room(38, 38), true, 0.28},
        {"QuickActionsBackground",
         [](const Order& o) {
             // A dark ring from radius 66 to 150, with a stitched seam at 142.
             Spot d = o.d.To({}, BOX);
             d.Lay(Disc({}, 150), {0.04, 0.04, 0.14, 1}, {.lift = 0, .glow = 0.06});
             d.CutOut(Disc({}, 66));
             constexpr int STITCHES = 54;
             // Takes fractions of a stitch, so that a stitch can start and end between whole
             // steps.
             const auto onSeam = [](double stitch) {
                 const double angle = 2 * std::numbers::pi * stitch / STITCHES;
                 return Point{142 * std::cos(angle), 142 * std::sin(angle)};
             };
             // Each stitch fills the middle 0.52 of its step, about 8.6 of 16.5 along the seam.
             // The gap is also kept where the last stitch meets the first.
             for (int i = 0; i < STITCHES; i++) d.Line({onSeam(i + 0.24), onSeam(i + 0.76)}, 3, WHITE);
         },
         Room(152, 152), true},
        {"hintBg", [](const Order& o) { DrawPlate(o, 30, 30, 18); }, Room(36, 36), true, 0.24},
        {"hintOutline", [](const Order& o) { DrawHollowPlate(o, 32, 32, 20, 3.5); }, Room(36, 36), true, 0.24},
        {"ScrollbarHandle", [](const Order& o) { DrawPlate(o, 5, 12, 5, 1); }, Room(7, 14), true, 0.065},
        {"divider",
         [](const Order& o) {
             // Dashes of 8 with gaps of 8: the first goes from -45 to -37, the next starts at -29.
             for (int i = 0; i < 6; i++) o.d.To({}, BOX).Line({{-45.0 + i * 16, 0}, {-37.0 + i * 16, 0}}, 2.4, WHITE);
         },
         Room(48, 3), true},
        {"cityProgressBg_0", [](const Order& o) { DrawPlate(o, 16, 7, 4, 1); }, Room(18, 9), true, 0.06},
        {"cityProgressBg_1", [](const Order& o) { DrawPlate(o, 14, 5, 3, 0); }, Room(18, 9), true, 0.07},
        {"cityProgressBg_2", [](const Order& o) { DrawHollowPlate(o, 16, 7, 4, 2); }, Room(18, 9), true, 0.06},
        {"cityProgressDots", [](const Order& o) { o.d.To({}, BOX).Fill(Disc({}, 3), WHITE); }, Room(5, 5), true},
        {"BgFade",
         [](const Order& o) {
             DrawFade(o, 4, 64, {{0, 0}, {1, 1}});
         },
         Room(4, 64), true},
        {"EndScreenGFX_gradient",
         [](const Order& o) {
             DrawFade(o, 4, 128, {{0, 1}, {0.5, 0.7}, {1, 0}}, Hex(0x2B2D5E));
         },
         Room(4, 128), true},
        {"EndScreenGFX_victory_1", [](const Order& o) { DrawVictory(o, false); }, Room(215, 215), true},
        {"EndScreenGFX_victory_2", [](const Order& o) { DrawVictory(o, true); }, Room(215, 70), true},
        {"result_defeat", [](const Order& o) { DrawDefeat(o, false); }, Room(215, 215), true},
        {"result_defeat_ribbon", [](const Order& o) { DrawDefeat(o, true); }, Room(215, 70), true},
        {"result_rays", [](const Order& o) { DrawRays(o, 200, 16, false); }, Room(200, 200), true},
        {"techTreeBg_emphase", [](const Order& o) { o.d.To({}, BOX).Glow({}, 96, WHITE); }, Room(96, 96), true},
        {"techTreeBg_shine", [](const Order& o) { DrawRays(o, 128, 12, true); }, Room(128, 128), true},
        {"ControllerCursor", [](const Order& o) { DrawCursor(o, false); }, {}, true},
        {"ControllerCursorHover", [](const Order& o) { DrawCursor(o, true); }, {}, true},
    };
    return MOTIFS;
}
