/*
 * Draws the pieces of the game's user interface with cairo and offers them as one named table,
 * KitMotifs. A table entry joins a name to a draw function and the room the picture needs, and the
 * function gets its place and canvas through an Order. Coordinates mostly count in BOX units
 * around the pivot, with y growing downwards and positive turns going clockwise. Blank supplies
 * the outline of sheets, discs and frames, DrawSliver lights their edges, and LaySign gives the
 * white icons one common look. Pictures share no changing state, but within one the order counts:
 * later layers cover earlier ones, and a cut takes away what already lies there.
 */
#include "tools/artist/pictures/Motif.h"

#include <cmath>

/// What screens, popups and buttons are put together from. A sheet comes in two pictures: its white form, which the game colours,
/// and the light on its cut edge, which it does not. The game lays fibres and stitches on it, so that neither is ever stretched.
namespace {

constexpr double AROUND = 12;            // room for the shadow
constexpr double CORNER = 18, DISC = 40; // their radii
// A focus frame is 4 wide, so its inner edge has the radius 23 - 4 = 19 and runs 1 outside a sheet
// with CORNER 18 around the same middle.
constexpr double FRAME_CORNER = 23, BAR_CORNER = 21;

/// Four quarters of a circle, and a little to stretch between them.
Shape Blank(double radius, double inset = 0)
{
    Shape outline;
    // The centre of each arc lies at 1, 1 before the turn, so the sides keep a straight piece 2
    // long whatever the radius. An inset changes the radius and not the centres, which keeps the
    // outlines parallel; a negative one makes the form larger.
    for (int corner = 0; corner < 4; corner++)
        outline = Joined(outline, Turned(Arc({1, 1}, radius - inset, radius - inset, 0, 90), 90.0 * corner));
    return outline;
}
constexpr Motif Stretched(std::string_view name, void (*draw)(const Order&), double radius)
{
    // The last value is 1 less than the room on a side, so that it ends where the arcs do. For
    // CORNER the room is 31 and the value 30, which leaves the straight 2 in the middle.
    return {name, draw, Room(radius + 1 + AROUND, radius + 1 + AROUND), true, (radius + AROUND) * BOX};
}

void DrawForm(const Order& o, double radius, double lift)
{
    Spot d = o.d.To({}, BOX);
    // The shadow has to come first, as the form covers its inner part.
    d.Shadow(Blank(radius), lift, 0.5);
    d.Fill(Blank(radius), WHITE);
}

/// What the form, moved away from the light by a width, leaves open of itself.
void DrawSliver(const Order& o, const Shape& form, double width, Colour colour)
{
    Spot d = o.d.To({}, BOX);
    // The cut must only take from this form. Without a group of its own it would also erase what
    // was painted before, such as the light edge when DrawCutEdge adds the dark one.
    cairo_push_group(d.paper.canvas);
    d.Fill(form, colour);
    d.CutOut(Moved(form, width * 0.6, width));
    cairo_pop_group_to_source(d.paper.canvas);
    cairo_paint(d.paper.canvas);
}

void DrawCutEdge(const Order& o, double radius, double rim)
{
    // A positive width moves the cut down and to the right, which leaves the upper left edge; the
    // negative one below leaves the lower right edge. With a rim of 1.2 the light is 1.2 high and
    // 0.72 wide.
    DrawSliver(o, Blank(radius), rim, {1, 1, 0.94, 0.3});
    DrawSliver(o, Blank(radius), -1.4 * rim, {0.10, 0.06, 0.28, 0.26});
}

/// The sheet around it throws its shadow into it.
void DrawHoleEdge(const Order& o)
{
    // Six slivers of growing width lie on each other, so the shadow is deepest at the edge, where
    // all overlap: 1 - 0.9^6, about 0.47. It thins out to 0.1 at a depth of 4.8. Light and dark
    // change sides compared with DrawCutEdge, since this is a hole.
    for (int step = 1; step <= 6; step++) DrawSliver(o, Blank(CORNER), step * 0.8, {0.04, 0.03, 0.15, 0.1});
    DrawSliver(o, Blank(CORNER), -1.1, {1, 1, 0.94, 0.2});
}

void DrawFocusFrame(const Order& o, double radius)
{
    Spot d = o.d.To({}, BOX);
    // The dark form is 0.8 larger than the white one and shows as a thin line around it. The cut
    // comes last and goes through both, leaving a white ring 4 wide.
    d.Fill(Blank(radius, -0.8), {0.10, 0.07, 0.28, 0.45});
    d.Fill(Blank(radius), WHITE);
    d.CutOut(Blank(radius, 4));
}

/// Left of the title when the side is −1. Its pivot is where the lower corner of the title lies.
void DrawTail(const Order& o, double side)
{
    Spot d = o.d.To({}, BOX);
    d.Lay(Scaled({{-16, -46}, {35, -46}, {20, -18}, {35, 10}, {-16, 10}}, side, 1), Hex(0xE6C99C), {.lift = 3, .rim = 0.005});
    // The fold, seen below the title: it runs from the title's corner at 0, 0 back to the lower
    // end of the tail, which hangs 10 deeper.
    d.Fill(Scaled({{-16, 0}, {0, 0}, {-16, 10}}, side, 1), Hex(0xA98763));
}

void DrawRosette(const Order& o)
{
    Spot d = o.d.To({}, BOX);
    d.Lay(Star({}, 24, 98, 87), Hex(0x4A4F9A), {.lift = 4, .rim = 0.008, .glow = 0.1, .shade = 0.5});
    d.Lay(Disc({}, 75), Hex(0x686DBE), {.lift = 3, .rim = 0.008, .glow = 0.1});
}

/// Petals that grow paler behind the first one.
void DrawSpinner(const Order& o)
{
    // A petal is moved off the middle before it is turned, so that the eight form a ring,
    // counterclockwise from the top. Dividing by 7 gives the first petal exactly the first colour
    // and the last one the second.
    for (int i = 0; i < 8; i++)
        o.d.To({}, BOX).Lay(Turned(Moved(Leaf(19, 13), 0, -10), -45.0 * i), Mix(Hex(0xFFF3DC), Hex(0x545AA6), i / 7.0),
                            {.lift = 1.5});
}

void DrawNight(const Order& o)
{
    // This uses the spot as it comes, without BOX, so the numbers are whole units of the order.
    o.d.Fill(Box(-1, -1, 2, 2), Hex(0x171A42));
    o.d.Glow({}, 0.86, Hex(0x454A8F));
}

void LaySign(const Order& o, const Shape& shape)
{
    o.d.To({}, BOX).Lay(shape, WHITE, {.lift = 2.2, .rim = 0.0035, .glow = 0.05, .grain = 0.5, .shade = 0.35});
}

void DrawGear(const Order& o)
{
    Shape teeth;
    // The four points of a tooth run clockwise, as the turns do, so all teeth join into one
    // outline that needs no wheel beneath it. In the other direction the outline would cross
    // itself.
    for (int i = 0; i < 8; i++) teeth = Joined(teeth, Turned({{-6.5, -20}, {-4.5, -28}, {4.5, -28}, {6.5, -20}}, 45.0 * i));
    LaySign(o, Rounded(teeth, 1.5));
    o.d.To({}, BOX).CutOut(Disc({}, 9));
}

/// The stripes of a rank.
void DrawDiscipline(const Order& o)
{
    // A stripe is 12 thick and the next one starts 18 lower, which leaves a gap of 6.
    for (const double y : {-17.0, 1.0, 19.0})
        LaySign(o, Moved(Rounded({{-25, 0}, {0, -13}, {25, 0}, {25, 12}, {0, -1}, {-25, 12}}, 2), 0, y));
}

void DrawTreehouse(const Order& o)
{
    LaySign(o, Rounded({{-5, 4}, {5, 4}, {6, 23}, {13, 30}, {-13, 30}, {-6, 23}}, 1.5));
    LaySign(o, Scallops(0, -9, 28, 21, 9, 0.1));
    // The house is a hole in the crown, so it is cut after the crown is laid. It ends at 3, just
    // above the trunk, which starts at 4.
    o.d.To({}, BOX).CutOut(Rounded({{0, -22}, {15, -9}, {10, -9}, {10, 3}, {-10, 3}, {-10, -9}, {-15, -9}}, 1));
}

void DrawBubbles(const Order& o)
{
    // The bubbles stay apart: their centres are about 36.8 from each other and the radii add up to
    // 32. The cut for the gleam, at the upper left, scales with the radius and touches only its
    // own bubble.
    for (const auto& [at, radius] : {std::pair{Point{-6, 7}, 22.0}, {{20, -19}, 10.0}}) {
        LaySign(o, Disc(at, radius));
        o.d.To({}, BOX).CutOut(Strip(Arc(at, radius * 0.62, radius * 0.62, 190, 265), radius * 0.22, radius * 0.22));
    }
}

/// A castle of sand.
void DrawSandbox(const Order& o)
{
    // The pole reaches down to -6 and the middle battlement up to -10, so the castle, laid
    // afterwards, hides its foot.
    LaySign(o, Rounded({{-2, -29}, {17, -23}, {2, -17}, {2, -6}, {-2, -6}}, 1));
    LaySign(o, Rounded({{-29, 27},
                        {-24, -12},
                        {-14, -12},
                        {-14, -1},
                        {-6, -1},
                        {-6, -10},
                        {6, -10},
                        {6, -1},
                        {14, -1},
                        {14, -12},
                        {24, -12},
                        {29, 27},
                        {7, 27},
                        {7, 11},
                        {-7, 11},
                        {-7, 27}},
                       2));
}

/// First steps.
void DrawTutorial(const Order& o)
{
    // The right foot is 14 ahead of the left. The sole ends 7 below the given point and the heel
    // begins at 10, so a gap of 3 parts them.
    for (const Point at : {Point{-13, 8}, Point{13, -6}}) {
        LaySign(o, Ellipse(at.x, at.y - 8, 10, 15));
        LaySign(o, Box(at.x - 7, at.y + 10, 14, 12, 5));
    }
}

/// The end of a match.
void DrawFlag(const Order& o)
{
    LaySign(o, Box(-24, -28, 6, 57, 3));
    LaySign(o, Rounded({{-16, -25}, {27, -21}, {16, -7}, {27, 8}, {-16, 5}}, 2));
}

void DrawClose(const Order& o)
{
    Shape arms;
    // Three points are enough for an arm: its fourth corner, 5, -5, is the first point of the next
    // arm after a quarter turn. The extra 45 degrees make the upright cross a diagonal one.
    for (int i = 0; i < 4; i++) arms = Joined(arms, Turned({{-5, -5}, {-5, -29}, {5, -29}}, 45 + 90.0 * i));
    LaySign(o, Rounded(arms, 3));
}

// ---- The strip of a replay

/// A sheet whose corners are round only where it is said, clockwise from the lower right one.
template<bool... IS_ROUND> void DrawPartOfStrip(const Order& o)
{
    Shape outline;
    for (int corner = 0; const bool isRound : {IS_ROUND...}) {
        // A square corner is a single point at 19, as far out as the arc reaches from its centre
        // at 1, so round and square corners share the same straight sides.
        const Shape quarter = isRound ? Arc({1, 1}, CORNER, CORNER, 0, 90) : Shape{{CORNER + 1, CORNER + 1}};
        outline = Joined(outline, Turned(quarter, 90.0 * corner++));
    }
    o.d.To({}, BOX).Fill(outline, WHITE);
    DrawSliver(o, outline, -2.6, {0.10, 0.06, 0.28, 0.3});
}

void DrawNeedle(const Order& o)
{
    // The half holds one head and one side of the shaft. Turned by 180 degrees it continues at the
    // lower head and comes back up the other side, which makes a shaft 4 wide.
    const Shape half{{-14, -45}, {14, -45}, {2, -27}, {2, 27}};
    LaySign(o, Rounded(Joined(half, Turned(half, 180)), 3));
}

void DrawEye(const Order& o)
{
    // Moving the leaf by half its length brings its middle to the pivot, so that it stays centred
    // when turned flat.
    LaySign(o, Turned(Moved(Leaf(58, 34), 0, 29), 90));
    o.d.To({}, BOX).CutOut(Disc({}, 11));
    // The pupil must follow the cut, which would otherwise remove it.
    LaySign(o, Disc({}, 5));
}

/// Whole at the left, gone at the right.
void DrawFade(const Order& o)
{
    // The boxes share their left edge and add up to an even fade. In column k, counted from 1, the
    // boxes from k to 32 overlap and let (k - 1) / 32 through: nothing in the first column, half
    // in the 17th, 31/32 in the last. Changing the count means changing the box and its room too.
    for (int width = 1; width <= 32; width++) o.d.To({}, BOX).Fill(Box(-16, -5, width, 10), {1, 1, 1, 1.0 / width});
}

/// It shows a five.
void DrawDie(const Order& o)
{
    constexpr double TURN = 14;
    LaySign(o, Turned(Box(-24, -24, 48, 48, 10), TURN));
    // Only the centres of the pips need the turn, and it must be that of the die.
    for (const Point& pip : Turned({{-12, -12}, {12, -12}, {0, 0}, {-12, 12}, {12, 12}}, TURN))
        o.d.To({}, BOX).CutOut(Disc(pip, 5));
}

/// Somebody, and a minus.
void DrawRemoval(const Order& o)
{
    LaySign(o, Smooth({{-29, 24}, {-23, 4}, {-9, 1}, {5, 4}, {11, 24}, {-9, 27}}));
    LaySign(o, Ellipse(-9, -14, 12, 13));
    LaySign(o, Box(9, -12, 22, 9, 3));
}

/// Round at its own end, and pinked so that the teeth of the other half fit in. The left one has the side 1.
void DrawBarHalf(const Order& o, double side)
{
    const double half = BAR_CORNER + 1;
    Shape outline = Arc({-1, 0}, BAR_CORNER, half, 90, 270);
    // The side flips the teeth before the outline is mirrored, so both seams get the same zigzag.
    // The left half has x = 19, 25, 19 and so on, the right one -25, -19, -25; measured from their
    // seams at 22 and -22, both run -3, 3, -3.
    for (int i = 0; i <= 6; i++) outline.push_back({half + (i % 2 ? 3 : -3) * side, -half + i * half / 3});
    o.d.To({}, BOX).Lay(Scaled(outline, side, 1), WHITE, {.lift = 3, .rim = 0.005, .grain = 0});
}

// ---- Tournaments

const Cut TROPHY_CUT{.lift = 2.2, .rim = 0.005, .glow = 0.1, .grain = 0.6, .shade = 0.45};

void DrawCup(Spot d, Colour metal, Colour shade)
{
    // Laid from the back to the front: the bowl covers the inner ends of the handles and the top
    // of the stem, and the plinth covers the stem's foot.
    for (const double side : {-1.0, 1.0})
        d.Lay(Scaled(Strip(Arc({16, -13}, 10, 9, -100, 110), 4.5, 4.5), side, 1), shade, TROPHY_CUT);
    d.Lay(Rounded({{-3.5, 2}, {3.5, 2}, {4, 14}, {11, 20}, {-11, 20}, {-4, 14}}, 1.5), shade, TROPHY_CUT);
    d.Lay(Box(-16, 19, 32, 9, 2.5), Hex(0x8E1B4B), TROPHY_CUT);
    d.Lay(Joined(Arc({0, -16}, 17, 23, 0, 180), {{-17, -26}, {17, -26}}), metal, TROPHY_CUT);
    d.Lay(Star({0, -12}, 5, 9.5, 4.2), Hex(0xEE2E64), TROPHY_CUT);
}

/// Golden, between two twigs.
void DrawOfficialCup(const Order& o)
{
    Spot d = o.d.To({}, BOX);
    // The leaves start near the bottom and climb in steps of 22 degrees, from 14 to 102. The side
    // mirrors the finished twig.
    for (const double side : {-1.0, 1.0})
        for (int leaf = 0; leaf < 5; leaf++)
            d.Lay(Scaled(Turned(Moved(Turned(Leaf(15, 8), 62), 0, 25), -14 - 22.0 * leaf), side, 1),
                  Hex(leaf % 2 ? 0x3F9B3B : 0x6DB35A), TROPHY_CUT);
    // This starts from the unscaled spot, so the shift has to carry BOX itself.
    DrawCup(o.d.To({0, -3 * BOX}, 0.84 * BOX), Hex(0xFFCC00), Hex(0xE0A020));
}

/// A ticket with a stub.
void DrawPass(Spot d)
{
    constexpr double TURN = -14;
    // The arcs run against the direction of the outline and so bite into the short sides. With
    // rising angles they would bulge out.
    const Shape ticket = Joined(Joined(Joined({{-28, -17}, {28, -17}}, Arc({28, 0}, 5, 5, 270, 90)), {{28, 17}, {-28, 17}}),
                                Arc({-28, 0}, 5, 5, 90, -90));
    d.Lay(Turned(ticket, TURN), Hex(0xFFF3DC), TROPHY_CUT);
    d.Lay(Turned(Star({-7, 1}, 5, 13, 5.8), TURN), Hex(0xEE2E64), TROPHY_CUT);
    for (const double y : {-13.0, -6.0, 1.0, 8.0}) d.Fill(Turned(Box(12, y, 2.4, 4.6, 1), TURN), Hex(0x8E1B4B));
}

/// The tent of a tournament, and the pass that lets one in.
void DrawPassGate(const Order& o)
{
    Spot d = o.d.To({}, 2 * BOX);
    d.Lay(Rounded({{-1, -31}, {13, -27}, {1, -23}, {1, -16}, {-1, -16}}, 0.5), Hex(0xFFCC00), TROPHY_CUT);
    d.Lay(Rounded({{-21, -3}, {21, -3}, {24, 23}, {-24, 23}}, 1), Hex(0xFFF3DC), TROPHY_CUT);
    // The walls widen from 21 to 24 towards the ground, about 1.14 times, and the stripes lean
    // with them: an edge at 17 ends at 19.38.
    for (const double x : {-17.0, 11.0}) d.Fill({{x, -3}, {x + 6, -3}, {(x + 6) * 1.14, 23}, {x * 1.14, 23}}, Hex(0x0099FF));
    d.Lay({{0, 1}, {9, 23}, {-9, 23}}, Hex(0xFFDF92), TROPHY_CUT);
    // The roof is laid next and hides the upper halves of these discs, which leaves a scalloped
    // hem. The colours alternate, with red at -20, 0 and 20.
    for (int x = -20; x <= 20; x += 10) d.Lay(Disc({double(x), -3}, 5.2), Hex(x % 20 ? 0xFFF3DC : 0xEE2E64), TROPHY_CUT);
    d.Lay(Rounded({{0, -21}, {27, -3}, {-27, -3}}, 1), Hex(0xEE2E64), TROPHY_CUT);
    // The shift counts in BOX and not in the doubled units of the tent, where it would be 15, 19.
    DrawPass(o.d.To({30 * BOX, 38 * BOX}, 0.95 * BOX));
}

} // namespace

std::span<const Motif> KitMotifs()
{
    // The array is static because the returned span only points to it. The draw functions are
    // plain pointers, so the lambdas cannot capture anything and carry their radii as constants.
    static const Motif MOTIFS[] = {
        Stretched(
            "sheet", [](const Order& o) { DrawForm(o, CORNER, 3.5); }, CORNER),
        Stretched(
            "sheet_flat", [](const Order& o) { DrawForm(o, CORNER, 0); }, CORNER),
        Stretched(
            "sheet_edge", [](const Order& o) { DrawCutEdge(o, CORNER, 1.2); }, CORNER),
        Stretched("hole_edge", DrawHoleEdge, CORNER),
        Stretched(
            "sheet_frame", [](const Order& o) { DrawFocusFrame(o, FRAME_CORNER); }, FRAME_CORNER),
        Stretched(
            "disc", [](const Order& o) { DrawForm(o, DISC, 3.5); }, DISC),
        Stretched(
            "disc_edge", [](const Order& o) { DrawCutEdge(o, DISC, 1.4); }, DISC),
        Stretched(
            "disc_frame", [](const Order& o) { DrawFocusFrame(o, DISC); }, DISC),
        {"fibres", [](const Order& o) { o.d.paper.Fibres(0.26); }, Room(80, 80), true, BOX},
        {"stitch",
         [](const Order& o) {
             o.d.To({}, BOX).Line({{-3.4, 0}, {3.4, 0}}, 1.7, WHITE);
         },
         Room(6, 3), true},
        {"leader_dot", [](const Order& o) { o.d.To({}, BOX).Fill(Disc({}, 1), WHITE); }, Room(3, 3), true},
        {"title_tail_left", [](const Order& o) { DrawTail(o, -1); }, Extent{-0.42, -0.50, 0.24, 0.20}, true},
        {"title_tail_right", [](const Order& o) { DrawTail(o, 1); }, Extent{-0.24, -0.50, 0.42, 0.20}, true},
        Stretched("slip_left", DrawPartOfStrip<false, true, true, false>, CORNER),
        Stretched("slip_center", DrawPartOfStrip<false, false, false, false>, CORNER),
        Stretched("slip_right", DrawPartOfStrip<true, false, false, true>, CORNER),
        Stretched("slip_full", DrawPartOfStrip<true, true, true, true>, CORNER),
        Stretched("turn_tab", DrawPartOfStrip<false, false, true, true>, CORNER),
        {"needle", DrawNeedle, Room(20, 52), true},
        {"icon_eye", DrawEye, {}, true},
        {"strip_fade", DrawFade, Room(16, 4), true},
        {"rosette", DrawRosette, Room(110, 110), true},
        {"spinner", DrawSpinner, {}, true},
        {"night", DrawNight, Room(64, 64), true, BOX},
        {"logo_cup", [](const Order& o) { DrawCup(o.d.To({}, BOX), Hex(0xE8E6F4), Hex(0xAEB2DC)); }, Room(33, 33), true},
        {"logo_official", DrawOfficialCup, Room(35, 35), true},
        {"pass", [](const Order& o) { DrawPass(o.d.To({}, 1.5 * BOX)); }, Room(52, 52), true},
        {"pass_gate", DrawPassGate, Room(66, 66), true},
        {"icon_gear", DrawGear, {}, true},
        {"icon_flag", DrawFlag, {}, true},
        Stretched(
            "winbar_left", [](const Order& o) { DrawBarHalf(o, 1); }, BAR_CORNER),
        Stretched(
            "winbar_right", [](const Order& o) { DrawBarHalf(o, -1); }, BAR_CORNER),
        {"icon_shuffle", DrawDie, {}, true},
        {"icon_remove", DrawRemoval, {}, true},
        {"icon_close", DrawClose, {}, true},
        {"icon_discipline", DrawDiscipline, {}, true},
        {"icon_treehouse", DrawTreehouse, {}, true},
        {"icon_bubble", DrawBubbles, {}, true},
        {"icon_sandbox", DrawSandbox, {}, true},
        {"icon_tutorial", DrawTutorial, {}, true},
        {"icon_play",
         [](const Order& o) {
             LaySign(o, Rounded({{-17, -26}, {27, 0}, {-17, 26}}, 4));
         },
         {},
         true},
        {"icon_pause",
         [](const Order& o) { LaySign(o, Box(-20, -23, 15, 46, 4)), LaySign(o, Box(5, -23, 15, 46, 4)); },
         {},
         true},
        {"icon_chevron",
         [](const Order& o) {
             // Both edges run at 45 degrees, so the arms keep the same thickness up to the tip.
             LaySign(o, Rounded({{-15, -19}, {-7, -27}, {20, 0}, {-7, 27}, {-15, 19}, {4, 0}}, 2.5));
         },
         {},
         true},
    };
    return MOTIFS;
}
