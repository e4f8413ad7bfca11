/*
 * Makes the small pictures of the interface in three ways. Plain signs are functions that cut
 * white sheets through a Cutter, listed by name in SIGNS; signs of beasts and vessels are put
 * together from other motifs, drawn on a sheet of their own and bleached to near white; coloured
 * pictures in PICTURES draw straight from the Order. SignMotifs joins the three lists into one.
 * DrawSign and DrawUnitSign serve many names each and find their entry again by the name in the
 * Order, so the lists are both the register and the lookup table.
 */
#include "tools/artist/pictures/motifs/People.h"

#include <algorithm>
#include <cmath>
#include <memory>

/// Signs of the interface are cut from white paper in a box of 64 and tinted by the game: at most three sheets, no line thinner than 5,
/// judged at a size of 24. Where a name asks for somebody else's trademark, there is a plain sign of our own.
namespace {

// Lays white sheets with the same relief everywhere, in whatever scale its Spot has. A hole goes
// through what is already there, so the order of Lay, Back and Hole matters. The constant CUT
// means that a Cutter can be copied but not assigned.
class Cutter {
public:
    explicit Cutter(Spot d) : d(d) {}
    // A cutter whose origin lies at the given point and whose sheets are k times as large, for
    // putting a whole sign inside another.
    Cutter At(Point at, double k) const { return Cutter(d.To(at, k)); }

    void Lay(const Shape& shape) const { d.Lay(shape, WHITE, CUT); }
    /// A sheet further back, a little darker.
    void Back(const Shape& shape) const { d.Lay(shape, Hex(0xD2D0DC), CUT); }
    // Cut a hole directly after the sheet it belongs to, and lay what should show inside it
    // afterwards.
    void Hole(const Shape& shape) const { d.CutOut(shape); }
    // Both ends get the same width; a line that tapers has to go through Strip and Lay.
    void Bar(Shape line, double width = 7) const { Lay(Strip(std::move(line), width, width)); }
    void BackBar(Shape line, double width = 7) const { Back(Strip(std::move(line), width, width)); }
    /// What lies inside it must come later.
    void Ring(Point at, double r, double width) const
    {
        // The width is shared between both sides of r: radius 18 and width 8 give a disc of 22
        // with a hole of 14.
        Lay(Disc(at, r + width / 2));
        Hole(Disc(at, r - width / 2));
    }

    // Open to the drawers, because some need a flat fill or another colour, which the methods here
    // do not offer.
    Spot d;

private:
    const Cut CUT{.lift = 2.2, .rim = 0.0035, .glow = 0.05, .grain = 0.5, .shade = 0.35};
};

// The forms here are centred near the origin, so k scales them in place and one form can be set
// inside another.
Shape Heart(double k = 1)
{
    return Scaled(Smooth({{0, 27}, {-25, 0}, {-24, -19}, {-10, -25}, {0, -14}, {10, -25}, {24, -19}, {25, 0}}), k, k);
}
Shape Shield(double k = 1) { return Scaled(Smooth({{0, -28}, {23, -20}, {20, 8}, {0, 28}, {-20, 8}, {-23, -20}}), k, k); }
Shape Flame() { return Smooth({{3, -29}, {12, -10}, {22, 4}, {15, 24}, {0, 28}, {-16, 23}, {-20, 4}, {-8, -8}}); }
Shape Drop(double k = 1)
{
    return Scaled(Smooth({{0, -28}, {12, -8}, {19, 8}, {12, 24}, {0, 27}, {-12, 24}, {-19, 8}, {-12, -8}}), k, k);
}
Shape BackArrow() { return Rounded({{-28, 0}, {-2, -25}, {-2, -9}, {27, -9}, {27, 9}, {-2, 9}, {-2, 25}}, 3); }
// The arc covers 340 degrees, from 130 round to 110, and leaves a gap at the lower left. The extra
// point lies outside that gap and pulls the outline into the tail.
Shape Bubble() { return Joined(Arc({0, -4}, 27, 20, 130, 470, 30), {{-22, 27}}); }
Shape Pine(Point at, double k)
{
    // Scaled about its own origin before it is moved, so the point given is not scaled along. The
    // trunk ends 20 * k below it.
    return Moved(
        Scaled({{0, -26}, {12, -8}, {6, -8}, {16, 8}, {4, 8}, {4, 20}, {-4, 20}, {-4, 8}, {-16, 8}, {-6, -8}, {-12, -8}}, k, k),
        at.x, at.y);
}

// Draws rows of waves across the box; y is the middle line of the first, and each further row lies
// 12 lower.
void DrawWaves(const Cutter& c, double y, int count = 2)
{
    for (int row = 0; row < count; row++) {
        Shape wave;
        // 41 points at steps of 1.35 run from -27 to 27. The sine repeats every 20 steps, so a row
        // holds two whole waves that swing 4 up and down.
        for (int i = 0; i <= 40; i++) wave.push_back({-27 + i * 1.35, y + row * 12 + 4 * std::sin(i * M_PI / 10)});
        c.Bar(wave, 6.5);
    }
}

void DrawSwordSign(const Cutter& c, double turn)
{
    // The blade points up at turn 0. All three pieces turn about the same origin by the same
    // angle, which keeps the sword in one piece.
    c.Lay(Turned({{-6, 12}, {6, 12}, {6, -20}, {0, -31}, {-6, -20}}, turn));
    c.Lay(Turned(Box(-15, 9, 30, 7, 3), turn));
    c.Lay(Turned(Box(-4, 14, 8, 15, 3), turn));
}

// The point given is the collar, where head and shoulders meet; at k 1 the figure reaches from 26
// above it to 28 below.
void DrawPerson(const Cutter& c, Point at, double k, bool back = false)
{
    auto lay = [&](const Shape& s) {
        back ? c.Back(Moved(Scaled(s, k, k), at.x, at.y)) : c.Lay(Moved(Scaled(s, k, k), at.x, at.y));
    };
    lay(Smooth({{-20, 25}, {-14, 3}, {0, 0}, {14, 3}, {20, 25}, {0, 28}}));
    lay(Ellipse(0, -13, 12, 13));
}

void DrawHouseSign(const Cutter& c, Point at, double k, bool back = false)
{
    Shape house = Moved(Scaled({{-20, 24}, {-20, -4}, {0, -24}, {20, -4}, {20, 24}}, k, k), at.x, at.y);
    back ? c.Back(house) : c.Lay(house);
    // The door ends at 24, level with the foot of the house, so it stands open to the ground.
    // Being a hole, it also opens whatever was laid behind the house before.
    c.Hole(Moved(Scaled(Box(-6, 4, 12, 20, 3), k, k), at.x, at.y));
}

void DrawMountainSign(const Cutter& c)
{
    // The far peak comes first, and the near one covers its left slope.
    c.Back({{-2, 24}, {14, -12}, {30, 24}});
    c.Lay({{-30, 24}, {-6, -24}, {16, 24}});
    // The jagged hole parts the snow from the rock, since both are of the same white.
    c.Hole({{-6, -14}, {1, 0}, {-4, -4}, {-8, 2}, {-13, 0}});
}

void DrawFlake(const Cutter& c)
{
    // Three bars at 60 degrees make the six arms. The inner loops put two twigs on either end of
    // each, twelve in all.
    for (int i = 0; i < 3; i++) {
        c.Bar({Turned({{0, -27}}, i * 60)[0], Turned({{0, 27}}, i * 60)[0]}, 6);
        for (int end : {0, 180})
            for (int side : {-1, 1}) c.Bar(Turned({{0, -15}, {side * 8.0, -23}}, i * 60 + end), 5);
    }
}

void DrawCup(const Cutter& c)
{
    // The handle is made once for the right side and mirrored by the scale of -1. The cup comes
    // later and hides its ends.
    for (int s : {-1, 1}) c.Back(Scaled(Strip(Arc({16, -12}, 11, 11, -100, 100, 14), 5, 5), s, 1));
    c.Lay(Smooth({{-18, -26}, {18, -26}, {15, -2}, {0, 10}, {-15, -2}}));
    c.Lay(Box(-4, 6, 8, 12, 1));
    c.Lay(Box(-14, 17, 28, 9, 3));
}

void DrawPeace(const Cutter& c)
{
    c.Back(Strip({{-20, 26}, {-6, 4}, {14, -22}}, 6, 4));
    // Leaves in pairs along the stem: s * 62 + 28 gives 90 and -34 degrees, evenly to both sides
    // of 28, roughly the lean of the branch. Each is turned at its foot and then moved to (-12,
    // 12), (-3, -1) or (6, -14).
    for (int i = 0; i < 3; i++)
        for (int s : {-1, 1})
            c.Lay(Moved(Turned(Smooth({{0, 0}, {7, -9}, {0, -22}, {-7, -9}}), s * 62 + 28), -12.0 + i * 9, 12.0 - i * 13));
}

void DrawLaurel(const Cutter& c)
{
    // Only the right half is worked out; the last step mirrors it for the left.
    for (int side : {-1, 1}) {
        c.Back(Scaled(Strip(Arc({0, 0}, 23, 23, 100, -50, 20), 4.5, 4), side, 1));
        for (int i = 0; i < 5; i++) {
            // The leaves sit at 92, 59, 26, -7 and -40 degrees on the circle of 23 that the stem
            // follows, from the foot to near the top.
            double a = (92 - i * 33) * M_PI / 180;
            // The turn comes to 90 - i * 33, always two degrees less than the place on the circle,
            // so the leaves point along the stem. The order is turn, move, mirror; a mirror before
            // the move would leave both halves on the same side.
            c.Lay(Scaled(Moved(Turned(Leaf(15, 9), 150 - i * 33 - 60), 23 * std::cos(a), 23 * std::sin(a)), side, 1));
        }
    }
}

void DrawBookSign(const Cutter& c)
{
    c.Lay({{-28, -18}, {0, -12}, {0, 24}, {-28, 18}});
    c.Back({{28, -18}, {0, -12}, {0, 24}, {28, 18}});
    // Only the near page gets lines. They fall by 3.5 over 15, about the slant of the page itself.
    for (int i = 0; i < 3; i++) c.Hole(Strip({{-22.0, -8.0 + i * 8}, {-7.0, -4.5 + i * 8}}, 3, 3));
}

void DrawEye(const Cutter& c)
{
    c.Lay(Smooth({{-29, 0}, {-10, -17}, {10, -17}, {29, 0}, {10, 17}, {-10, 17}}));
    c.Hole(Disc({}, 11));
    // The pupil is a flat fill and comes after the hole, which would otherwise take it away. A
    // ring 5.5 wide stays open around it.
    c.d.Fill(Disc({}, 5.5), WHITE);
}

// The star sits 2 below the middle because a five-pointed star reaches further up than down. Its
// offset grows with k as well.
void DrawStarSign(const Cutter& c, double k = 1) { c.Lay(Rounded(Star({0, 2 * k}, 5, 29 * k, 13.5 * k), 3)); }

void DrawTreaty(const Cutter& c) // a scroll with a seal
{
    c.Lay(Box(-20, -22, 40, 44, 3));
    for (double y : {-24.0, 24.0}) c.Back(Strip({{-22, y}, {22, y}}, 9, 9));
    for (int i = 0; i < 2; i++) c.Hole(Box(-12, -11 + i * 9, 24, 3.5, 1));
    // The seal is white on white and shows by the relief at its edge alone; it starts at 5.5,
    // below the last line, which ends at 1.5.
    c.Lay(Disc({8, 12}, 6.5));
}

// The signs of units are smallest of all, on their badges. Those that look alike in life are turned another way here.

void DrawClubSign(const Cutter& c)
{
    // The strip widens from 8 at the grip to 27 at the head.
    c.Lay(Turned(Strip({{0, 29}, {0, 6}, {0, -16}}, 8, 27), 40));
    // The knobs are given for an upright club and turned about the origin by the same 40 degrees,
    // so they stay on the head. A change of the angle belongs in both lines.
    for (Point knob : {Point{-14, -20}, {14, -20}, {-12, -4}, {12, -4}, {0, -30}}) c.Lay(Turned(Disc(knob, 5), 40));
}

void DrawBowSign(const Cutter& c)
{
    c.BackBar({{-13, -26}, {-13, 26}}, 5);
    // The bow bends to the right, and its ends at y 26 and -26 meet those of the string behind it.
    c.Bar(Arc({-14, 0}, 22, 26, -90, 90), 9);
    c.Bar({{-26, 0}, {16, 0}}, 6);
    c.Lay({{15, -11}, {31, 0}, {15, 11}});
}

void DrawBroadswordSign(const Cutter& c)
{
    c.Lay({{-8, 10}, {8, 10}, {8, -20}, {0, -31}, {-8, -20}});
    c.Lay(Box(-21, 7, 42, 9, 4));
    c.Lay(Box(-4.5, 14, 9, 16, 4));
}

void DrawDaggersSign(const Cutter& c)
{
    for (double x : {-15.0, 15.0}) {
        // These blades point down, unlike the broadsword's, and there are two of them side by
        // side.
        c.Lay(Moved({{-8, -6}, {8, -6}, {6, 10}, {0, 28}, {-6, 10}}, x, 0));
        c.Lay(Box(x - 12, -12, 24, 7, 3));
        c.Lay(Box(x - 4, -26, 8, 16, 3));
    }
}

void DrawHoodSign(const Cutter& c)
{
    c.Lay(Rounded({{4, -31}, {22, -8}, {19, 10}, {29, 28}, {-29, 28}, {-19, 10}, {-21, -10}}, 5));
    c.Hole(Ellipse(0, 1, 14, 12));
    // The eyes are filled into the hole of the hood and so must follow it.
    for (double x : {-6.0, 6.0}) c.d.Fill(Disc({x, 0}, 3.6), WHITE);
}

void DrawGiantSign(const Cutter& c)
{
    for (double side : {-1.0, 1.0}) {
        c.Bar({{side * 8, -4}, {side * 24, -5}, {side * 25, -20}}, 11);
        c.Bar({{side * 6, 12}, {side * 11, 25}}, 11);
    }
    // Trunk and head come after the limbs and cover the places where these join.
    c.Lay({{-15, -10}, {15, -10}, {10, 16}, {-10, 16}});
    c.Lay(Disc({0, -21}, 8.5));
}

void DrawCatapultSign(const Cutter& c)
{
    c.Bar({{14, 12}, {-14, -14}}, 8);
    c.Bar({{8, 12}, {16, -8}}, 7);
    c.Lay(Disc({-18, -19}, 10.5));
    c.Lay(Box(-28, 8, 56, 9, 3));
    for (double x : {-16.0, 16.0}) c.Ring({x, 19}, 7, 7);
}

// Sets a sign above a wave. The drawer is a template argument and not a parameter, so each use is
// an ordinary function that fits into Sign::draw.
template<void (*DRAW)(const Cutter&)> void DrawAtSea(const Cutter& c)
{
    // Smaller and higher, to make room for the water: what reached down to 32 now ends at about
    // 18, and the wave swings around 23.
    DRAW(c.At({0, -7}, 0.78));
    DrawWaves(c, 23, 1);
}

// One plain sign. The name is compared as a whole, and draw is a bare function pointer, so a
// lambda in the table cannot capture anything.
struct Sign {
    const char* name;
    void (*draw)(const Cutter& c);
};

// The names have to stay as they are, with their capitals, spaces and spelling, because DrawSign
// compares them letter by letter. If a name stood here twice, the first would win.
const Sign SIGNS[] = {
    {"aboutPage_book", DrawBookSign},
    {"aboutPage_logo_googleplay",
     [](const Cutter& c) {
         c.Lay(Rounded({{-18, -27}, {27, 0}, {-18, 27}}, 6));
         c.Hole(Rounded({{-9, -12}, {9, 0}, {-9, 12}}, 2));
     }},
    {"aboutPage_logo_ios",
     [](const Cutter& c) {
         c.Lay(Box(-16, -29, 32, 58, 7));
         c.Hole(Box(-10.5, -21, 21, 38, 2));
         c.Hole(Disc({0, 22.5}, 2.6));
     }},
    {"aboutPage_logo_steam",
     [](const Cutter& c) {
         c.Lay(Box(-29, -22, 58, 36, 4));
         c.Hole(Box(-23, -16, 46, 24, 1));
         c.Lay(Box(-5, 14, 10, 8));
         c.Lay(Box(-16, 20, 32, 6, 2));
     }},
    {"aboutPage_ostreteam",
     [](const Cutter& c) {
         // The two at the back come first, smaller and darker, and the one in front overlaps them.
         DrawPerson(c, {-15, 2}, 0.74, true);
         DrawPerson(c, {15, 2}, 0.74, true);
         DrawPerson(c, {0, 5}, 0.86);
     }},
    {"aboutPage_platforms",
     [](const Cutter& c) {
         c.Back(Box(-29, -20, 44, 30, 4));
         c.Back(Box(-14, 10, 14, 10));
         c.Lay(Box(6, -8, 22, 34, 5));
         c.Hole(Box(10.5, -2, 13, 20, 1));
     }},
    {"aboutPage_tshirt",
     [](const Cutter& c) {
         c.Lay(Rounded(
             {{-12, -24}, {12, -24}, {30, -12}, {23, 2}, {15, -3}, {15, 26}, {-15, 26}, {-15, -3}, {-23, 2}, {-30, -12}}, 3));
         c.Hole(Ellipse(0, -25, 9, 7));
     }},
    {"aboutPage_vinyl",
     [](const Cutter& c) {
         c.Lay(Disc({}, 29));
         c.Hole(Disc({}, 12));
         c.Lay(Disc({}, 9));
         c.Hole(Disc({}, 3));
         // Two short grooves on opposite sides, at radius 20, about halfway between the label's
         // gap at 12 and the rim at 29.
         for (double a : {200.0, 20.0}) c.Hole(Strip(Arc({}, 20, 20, a, a + 50, 10), 2.6, 2.6));
     }},
    {"actionIcons_about",
     [](const Cutter& c) {
         c.Lay(Disc({}, 28));
         c.Hole(Disc({0, -13}, 5));
         c.Hole(Box(-4.5, -4, 9, 22, 3));
     }},
    {"actionIcons_acheivement",
     [](const Cutter& c) {
         // The ribbons begin at y 4, behind the rosette that is laid next, so only their tails
         // show.
         for (int s : {-1, 1}) c.Back({{s * 3.0, 4}, {s * 18.0, 4}, {s * 20.0, 29}, {s * 11.0, 23}, {s * 3.0, 29}});
         c.Lay(Star({0, -6}, 12, 23, 19));
         c.Hole(Star({0, -6}, 5, 11, 5));
     }},
    {"actionIcons_add",
     [](const Cutter& c) {
         // The cross is one outline of twelve points. Two crossing bars would show the relief of
         // one upon the other.
         c.Lay(Joined(Joined(Shape{{-6, -26}, {6, -26}, {6, -6}, {26, -6}, {26, 6}, {6, 6}}, {{6, 26}, {-6, 26}, {-6, 6}}),
                      {{-26, 6}, {-26, -6}, {-6, -6}}));
     }},
    {"actionIcons_bonus_forest",
     [](const Cutter& c) {
         // Size and height are matched so that both trees stand on nearly the same ground: 4 + 20
         // * 0.95 is 23, and 20 * 1.2 is 24.
         c.Back(Pine({-14, 4}, 0.95));
         c.Lay(Pine({9, 0}, 1.2));
     }},
    {"actionIcons_bonus_ice", DrawFlake},
    {"actionIcons_bonus_mountain", DrawMountainSign},
    {"actionIcons_bonus_ocean", [](const Cutter& c) { DrawWaves(c, -14, 3); }},
    {"actionIcons_bonus_water", [](const Cutter& c) { DrawWaves(c, -5, 2); }},
    {"actionIcons_bonus_wetland",
     [](const Cutter& c) {
         for (double x : {-14.0, 0.0, 14.0}) {
             c.BackBar({{x, 8}, {x + 1, -12}}, 5);
             c.Lay(Strip({{x + 1, -10}, {x + 1, -23}}, 9, 9));
         }
         // The water comes last and covers the feet of the reeds at y 8.
         DrawWaves(c, 13, 1);
     }},
    {"actionIcons_boost",
     [](const Cutter& c) {
         // Two chevrons, 18 apart; the upper one reaches from -29 to 5, the lower from -11 to 23.
         for (double y : {-20.0, -2.0}) c.Lay({{0, y - 9}, {24, y + 13}, {24, y + 25}, {0, y + 4}, {-24, y + 25}, {-24, y + 13}});
     }},
    {"actionIcons_Break Ice",
     [](const Cutter& c) {
         c.Lay(Rounded({{-28, 2}, {-6, -8}, {0, 8}, {-10, 26}, {-26, 20}}, 3));
         c.Back(Rounded({{6, -6}, {28, 2}, {26, 20}, {6, 26}, {10, 10}}, 3));
         c.Lay({{-8, -29}, {8, -29}, {0, -8}});
     }},
    {"actionIcons_capital_mode",
     [](const Cutter& c) {
         DrawHouseSign(c, {0, 6}, 0.9);
         // The crown's foot at -13 lies a little below the ridge at -15.6, so it sits on the roof
         // without a gap.
         c.Lay(Moved(Shape{{-13, 0}, {-15, -16}, {-7, -8}, {0, -19}, {7, -8}, {15, -16}, {13, 0}}, 0, -13));
     }},
    {"actionIcons_Capture",
     [](const Cutter& c) {
         c.BackBar({{-14, 28}, {-14, -27}}, 7);
         c.Lay({{-11, -27}, {26, -19}, {14, -9}, {24, 2}, {-11, 6}});
     }},
    {"actionIcons_city",
     [](const Cutter& c) {
         c.Back({{-27, 24}, {-27, -4}, {-14, -16}, {0, -4}, {0, 24}});
         c.Lay({{-8, 24}, {-8, -12}, {9, -28}, {26, -12}, {26, 24}});
         c.Hole(Box(4, 4, 10, 20, 3));
     }},
    {"actionIcons_custom",
     [](const Cutter& c) {
         // The pairs hold the height first and the place of the knob second, the reverse of a
         // point.
         for (auto [y, x] : {std::pair{-18.0, 10.0}, {0.0, -10.0}, {18.0, 4.0}}) {
             c.Back(Box(-27, y - 3.5, 54, 7, 3));
             c.Lay(Disc({x, y}, 8));
         }
     }},
    {"actionIcons_decompose",
     [](const Cutter& c) {
         // The upper half of an ellipse, closed by two points a little below its middle to make
         // the cap.
         c.Lay(Joined(Arc({0, -4}, 25, 20, 180, 360, 20), {{25, 2}, {-25, 2}}));
         c.Back(Strip({{0, 2}, {0, 24}}, 14, 12));
         for (Point p : {Point{-12, -10}, {4, -15}, {14, -6}}) c.Hole(Disc(p, 4));
     }},
    {"actionIcons_destroy",
     [](const Cutter& c) {
         c.Lay(Rounded({{-24, 26}, {-24, -2}, {-10, -16}, {-4, -4}, {2, -18}, {8, 0}, {24, -6}, {24, 26}}, 2));
         c.Hole({{-2, 26}, {4, 12}, {-4, 6}, {4, -8}, {0, 8}, {8, 14}, {4, 26}});
         for (Point p : {Point{16, -20}, {25, -15}, {9, -26}}) c.Lay(Disc(p, 3.6));
     }},
    {"actionIcons_disband",
     [](const Cutter& c) {
         DrawPerson(c, {-6, 2}, 0.9);
         c.Lay(Box(6, 8, 24, 9, 3));
     }},
    {"actionIcons_discord",
     [](const Cutter& c) {
         c.Lay(Bubble());
         for (double x : {-11.0, 0.0, 11.0}) c.Hole(Disc({x, -4}, 3.8));
     }},
    {"actionIcons_done",
     [](const Cutter& c) {
         c.Bar({{-23, 2}, {-7, 18}, {23, -17}}, 11);
     }},
    {"actionIcons_disembark",
     [](const Cutter& c) {
         c.Back({{-30, 6}, {0, 6}, {-7, 24}, {-24, 24}});
         c.Lay(Rounded({{-14, -17}, {6, -17}, {6, -28}, {29, -10}, {6, 8}, {6, -3}, {-14, -3}}, 2));
         c.Lay(Box(4, 15, 26, 9, 2));
     }},
    {"actionIcons_endTurn",
     [](const Cutter& c) {
         c.Lay(Strip(Arc({0, 0}, 19, 19, -60, 210, 30), 9, 9));
         // The arc begins at -60 degrees, which is near (9.5, -16.5); the arrowhead is set around
         // that point. Whoever changes the start of the arc has to move the head too.
         c.Lay({{0, -30}, {22, -19}, {2, -6}});
     }},
    {"actionIcons_Examine",
     [](const Cutter& c) {
         c.Ring({-5, -5}, 18, 8);
         // The handle starts 21.2 from the middle of the ring, just inside its outer edge at 22,
         // so the two join and the opening stays free.
         c.Back(Strip({{10, 10}, {26, 26}}, 9, 9));
     }},
    {"actionIcons_exit",
     [](const Cutter& c) {
         c.Back(Rounded({{-26, -28}, {4, -28}, {4, -18}, {-16, -18}, {-16, 18}, {4, 18}, {4, 28}, {-26, 28}}, 3));
         c.Lay(Box(-8, -5, 22, 10, 2));
         c.Lay({{11, -16}, {29, 0}, {11, 16}});
     }},
    {"actionIcons_explode",
     [](const Cutter& c) {
         c.Lay(Star({}, 10, 30, 16));
         c.Hole(Star({}, 9, 13, 7));
     }},
    {"actionIcons_facebook",
     [](const Cutter& c) {
         c.Ring({}, 26, 6);
         DrawPerson(c, {0, 3}, 0.66);
     }},
    {"actionIcons_Freeze Area",
     [](const Cutter& c) {
         c.Back(Diamond(60));
         c.Hole(Diamond(46));
         // The flake comes after the hole that would cut it, and is scaled down to stay clear of
         // the frame.
         DrawFlake(c.At({}, 0.62));
     }},
    {"actionIcons_friends",
     [](const Cutter& c) {
         DrawPerson(c, {12, -2}, 0.85, true);
         DrawPerson(c, {-9, 3}, 0.95);
     }},
    {"actionIcons_glide",
     [](const Cutter& c) {
         c.Lay(Smooth({{-30, -4}, {-4, -22}, {28, -18}, {14, -4}, {6, 4}, {-10, 2}}));
         for (int i = 0; i < 2; i++) c.Bar({{-16.0 + i * 8, 14.0 + i * 11}, {18.0 + i * 4, 10.0 + i * 11}}, 5.5);
     }},
    {"actionIcons_Heal Others",
     [](const Cutter& c) {
         c.Lay(Heart());
         // Both slots have their middle at (0, 1) and measure 8 by 24, so they form an even cross.
         c.Hole(Box(-4, -11, 8, 24, 1.5));
         c.Hole(Box(-12, -3, 24, 8, 1.5));
     }},
    {"actionIcons_highscore",
     [](const Cutter& c) {
         c.Back(Box(-28, 0, 18, 26, 2));
         c.Lay(Box(-9, -16, 18, 42, 2));
         c.Back(Box(10, 8, 18, 18, 2));
         c.Lay(Star({0, -23}, 5, 8, 3.6));
     }},
    {"actionIcons_instagram",
     [](const Cutter& c) {
         c.Lay(Box(-28, -18, 56, 42, 7));
         c.Lay(Box(-10, -25, 20, 12, 3));
         c.Hole(Disc({0, 4}, 13));
         c.Lay(Disc({0, 4}, 7.5));
     }},
    {"actionIcons_link",
     [](const Cutter& c) {
         for (double x : {-28.0, -5.0}) {
             // A box 22 high with corners of 11 is round at both ends. The slot leaves a wall of 7
             // all around: it begins 7 further in and is 33 - 14 = 19 long. Link and slot turn by
             // the same angle about the origin.
             c.Lay(Turned(Box(x, -11, 33, 22, 11), -45));
             c.Hole(Turned(Box(x + 7, -4, 19, 8, 4), -45));
         }
     }},
    {"actionIcons_literacy",
     [](const Cutter& c) {
         DrawBookSign(c.At({0, 5}, 0.9));
         c.Lay(Star({0, -21}, 5, 9, 4));
     }},
    {"actionIcons_menu",
     [](const Cutter& c) {
         for (int i = -1; i <= 1; i++) c.Lay(Box(-23, i * 15 - 4.5, 46, 9, 4));
     }},
    {"actionIcons_news",
     [](const Cutter& c) {
         c.Back(Box(14, -14, 15, 38, 3));
         c.Lay(Box(-28, -24, 46, 48, 4));
         c.Hole(Box(-21, -17, 32, 12, 1));
         for (int i = 0; i < 3; i++) c.Hole(Box(-21, 0 + i * 7.5, 32, 3.4, 1));
     }},
    {"actionIcons_notconnected",
     [](const Cutter& c) {
         // The arcs have radii of 12, 24 and 36 around the dot and span 100 degrees, with the top
         // in their middle.
         for (int i = 0; i < 3; i++) c.Lay(Strip(Arc({0, 18}, 12.0 + i * 12, 12.0 + i * 12, 220, 320, 16), 6, 6));
         c.Lay(Disc({0, 18}, 5.5));
         // The hole is 12 wide and the bar laid into it 6, which leaves a gap of about 3 on either
         // side. Without the gap, white on white, the stroke would be lost in the arcs.
         c.Hole(Strip({{-24, -26}, {24, 28}}, 12, 12));
         c.Bar({{-22, -26}, {24, 26}}, 6);
     }},
    {"actionIcons_Padlock",
     [](const Cutter& c) {
         // The shackle is the upper half of an ellipse whose ends meet the body at y -6.
         c.Back(Strip(Arc({0, -6}, 12, 14, 180, 360, 20), 7, 7));
         c.Lay(Box(-19, -6, 38, 31, 6));
         c.Hole(Disc({0, 6}, 5));
         c.Hole(Box(-2.2, 8, 4.4, 10, 2));
     }},
    {"actionIcons_peace", DrawPeace},
    {"actionIcons_Promote",
     [](const Cutter& c) {
         for (int i = 0; i < 3; i++)
             c.Lay({{0, -26.0 + i * 16},
                    {22, -12.0 + i * 16},
                    {22, -2.0 + i * 16},
                    {0, -15.0 + i * 16},
                    {-22, -2.0 + i * 16},
                    {-22, -12.0 + i * 16}});
     }},
    {"actionIcons_Recover", [](const Cutter& c) { c.Lay(Heart()); }},
    {"actionIcons_reddit",
     [](const Cutter& c) {
         c.Lay(Bubble());
         // The second line of text is shorter than the first, 20 instead of 30.
         for (int i = 0; i < 2; i++) c.Hole(Box(-15, -12 + i * 10, i ? 20 : 30, 5, 2));
     }},
    {"actionIcons_Road",
     [](const Cutter& c) {
         c.Lay({{-10, -27}, {10, -27}, {27, 27}, {-27, 27}});
         // The dashes grow towards the viewer: half the upper edge measures 1.6, 2.3 and 3.0, half
         // the lower 2.4, 3.2 and 4.0.
         for (int i = 0; i < 3; i++)
             c.Hole({{-1.6 - i * 0.7, -20.0 + i * 16},
                     {1.6 + i * 0.7, -20.0 + i * 16},
                     {2.4 + i * 0.8, -10.0 + i * 16},
                     {-2.4 - i * 0.8, -10.0 + i * 16}});
     }},
    {"actionIcons_science",
     [](const Cutter& c) {
         c.Lay(Rounded({{-7, -26}, {7, -26}, {7, -8}, {24, 22}, {18, 27}, {-18, 27}, {-24, 22}, {-7, -8}}, 3));
         c.Back(Box(-11, -29, 22, 6, 2));
         c.Hole(Disc({-5, 14}, 4));
         c.Hole(Disc({7, 18}, 3));
         c.Hole(Disc({2, 5}, 2.6));
     }},
    {"actionIcons_score_mode", DrawCup},
    {"actionIcons_shine",
     [](const Cutter& c) {
         c.Lay(Star({-4, 3}, 4, 27, 8));
         c.Lay(Star({19, -18}, 4, 11, 3.6));
     }},
    {"actionIcons_shop",
     [](const Cutter& c) {
         c.Back(Strip(Arc({0, -8}, 11, 15, 180, 360, 16), 6, 6));
         // The bag comes after its handle and covers the handle's ends at y -8.
         c.Lay(Rounded({{-22, -10}, {22, -10}, {26, 27}, {-26, 27}}, 4));
         c.Hole(Star({0, 9}, 5, 9, 4));
     }},
    {"actionIcons_steam",
     [](const Cutter& c) {
         c.Lay(Box(-29, -22, 58, 36, 4));
         c.Hole(Box(-23, -16, 46, 24, 1));
         c.Lay({{-6, -13}, {8, -4}, {-6, 5}});
         c.Lay(Box(-5, 14, 10, 8));
         c.Lay(Box(-16, 20, 32, 6, 2));
     }},
    {"actionIcons_suggestion",
     [](const Cutter& c) {
         c.Lay(Smooth({{0, -28}, {18, -20}, {19, -2}, {9, 12}, {-9, 12}, {-19, -2}, {-18, -20}}));
         c.Back(Box(-8, 12, 16, 6, 2));
         c.Back(Box(-6, 20, 12, 6, 3));
     }},
    {"actionIcons_throne",
     [](const Cutter& c) {
         c.Back(Rounded({{-18, -28}, {-8, -22}, {0, -30}, {8, -22}, {18, -28}, {18, 8}, {-18, 8}}, 2));
         c.Lay(Box(-24, 4, 48, 12, 3));
         for (double x : {-24.0, 15.0}) c.Lay(Box(x, 10, 9, 19, 2));
         for (double x : {-26.0, 17.0}) c.Lay(Box(x, -10, 9, 16, 3));
     }},
    {"actionIcons_twitter",
     [](const Cutter& c) { // a crier's horn
         c.Back(Box(-17, 6, 10, 20, 3));
         c.Lay(Rounded({{-28, -9}, {-10, -9}, {16, -25}, {16, 23}, {-10, 9}, {-28, 9}}, 3));
         c.Bar(Arc({14, -1}, 12, 13, -50, 50, 8), 6);
     }},
    {"actionIcons_unknown",
     [](const Cutter& c) {
         // The hook and the stem are joined into one line before it becomes a strip, so there is
         // no seam between them.
         c.Lay(Strip(Joined(Arc({0, -12}, 12, 12, 190, 410, 20), {{0, 3}, {0, 9}}), 9, 8));
         c.Lay(Disc({0, 22}, 6));
     }},
    {"actionIcons_UpgradeBuilding",
     [](const Cutter& c) {
         DrawHouseSign(c, {-8, 4}, 0.85);
         c.Lay(Box(14, -6, 9, 30, 2));
         c.Lay({{18.5, -26}, {31, -5}, {6, -5}});
     }},
    {"actionIcons_war",
     [](const Cutter& c) {
         DrawSwordSign(c, 45);
         DrawSwordSign(c, -45);
     }},
    {"actionIcons_wikia",
     [](const Cutter& c) {
         c.Ring({}, 26, 6);
         // The ellipse runs through 358 degrees and so stops just short of its own beginning; the
         // gap of about 0.4 at the bottom is too small to be seen.
         c.Lay(Strip(Arc({}, 11, 26, 91, 449, 50), 5, 5));
         c.Bar({{-26, 0}, {26, 0}}, 5);
     }},
    {"actionIcons_youtube",
     [](const Cutter& c) {
         c.Lay(Box(-29, -21, 58, 42, 6));
         // Five pairs of holes at steps of 11.5, in rows that lie evenly above and below the
         // middle, from 12.5 to 18.5 away from it.
         for (int i = 0; i < 5; i++)
             for (double y : {-18.5, 12.5}) c.Hole(Box(-25 + i * 11.5, y, 6, 6, 1));
         c.Hole({{-7, -9}, {10, 0}, {-7, 9}});
     }},
    {"backButton_Arrow",
     [](const Cutter& c) { // dark, for white buttons
         // Goes past the cutter, whose Lay knows only white. The form is the same as that of the
         // white arrow below.
         c.d.Lay(BackArrow(), Hex(0x2B2D5E), {.lift = 1.2, .rim = 0.0035, .glow = 0.05});
     }},
    {"backButton_Arrow_white", [](const Cutter& c) { c.Lay(BackArrow()); }},
    {"bracketIcon",
     [](const Cutter& c) {
         // The commas make one statement of the four calls, so all of them belong to the loop.
         // Each turn joins two lines, 8 above and below y, by an upright and leads on to the
         // right.
         for (double y : {-18.0, 18.0})
             c.Bar({{-28, y - 8}, {-8, y - 8}}, 6), c.Bar({{-28, y + 8}, {-8, y + 8}}, 6), c.Lay(Box(-11, y - 11, 6, 22)),
                 c.Lay(Box(-7, y - 3, 14, 6));
         // The upright ties both pairs together, and the last bar leads out from its middle.
         c.Lay(Box(4, -21, 6, 42));
         c.Bar({{8, 0}, {28, 0}}, 6);
     }},
    {"clipboardIcon",
     [](const Cutter& c) {
         c.Lay(Box(-21, -23, 42, 50, 4));
         c.Back(Box(-10, -29, 20, 12, 4));
         // Dot and line share a middle: -6 + i * 11 for the dot, and for the line, which is 4
         // high, a top that lies 2 above it.
         for (int i = 0; i < 3; i++) {
             c.Hole(Disc({-12.0, -6.0 + i * 11}, 2.6));
             c.Hole(Box(-5, -8 + i * 11, 18, 4, 1));
         }
     }},
    {"DominationIcon",
     [](const Cutter& c) {
         c.Lay(Shape{{-26, 20}, {-29, -16}, {-13, -2}, {0, -25}, {13, -2}, {29, -16}, {26, 20}});
         c.Back(Box(-26, 19, 52, 8, 2));
         for (Point p : {Point{-29, -18}, {0, -27}, {29, -18}}) c.Lay(Disc(p, 3.6));
     }},
    {"drop", [](const Cutter& c) { c.Lay(Drop()); }},
    {"edit",
     [](const Cutter& c) {
         // Shaft, rubber and tip are drawn upright and turned about the same point, which keeps
         // them in line with gaps of 2 between them.
         c.Lay(Turned(Box(-7, -18, 14, 34, 1), 45, {4, -4}));
         c.Back(Turned(Box(-7, -27, 14, 7, 2), 45, {4, -4}));
         c.Lay(Turned({{-7, 18}, {7, 18}, {0, 30}}, 45, {4, -4}));
     }},
    {"Embassy_destroyed",
     [](const Cutter& c) {
         DrawHouseSign(c, {0, 2}, 1.0);
         // The hole of 13 around a bar of 7 leaves 3 free on either side, so the stroke stands out
         // from the house behind it.
         c.Hole(Strip({{-27, -27}, {27, 27}}, 13, 13));
         c.Bar({{-25, -25}, {25, 25}}, 7);
     }},
    {"establish-embassy",
     [](const Cutter& c) {
         DrawHouseSign(c, {0, 8}, 0.82);
         c.BackBar({{0, -10}, {0, -28}}, 5);
         c.Lay({{2, -30}, {21, -24}, {2, -16}});
     }},
    {"externalIcons_cm",
     [](const Cutter& c) {
         c.Lay(Shield());
         c.Hole(Star({0, -2}, 5, 15, 6.6));
     }},
    {"favorite-disabled",
     [](const Cutter& c) {
         c.Lay(Rounded(Star({0, 2}, 5, 29, 13.5), 3));
         // The inner star has the same middle as the outer one, so the rim is even. StarEmpty
         // further down does the same with a slightly larger hole.
         c.Hole(Rounded(Star({0, 2}, 5, 18, 8.2), 2));
     }},
    {"favorite-enabled", [](const Cutter& c) { DrawStarSign(c); }},
    {"freeze", DrawFlake},
    {"games_controller_white",
     [](const Cutter& c) {
         c.Lay(Smooth({{-18, -15}, {18, -15}, {28, 0}, {27, 18}, {16, 16}, {9, 7}, {-9, 7}, {-16, 16}, {-27, 18}, {-28, 0}}));
         c.Hole(Box(-18.5, -4.5, 13, 4, 1));
         // Two crossed slots around (-12, -2.5) make the pad on the left, and the two round holes
         // the buttons.
         c.Hole(Box(-14, -9, 4, 13, 1));
         c.Hole(Disc({11, -6}, 3));
         c.Hole(Disc({17, 0}, 3));
     }},
    {"infoIcon",
     [](const Cutter& c) {
         c.Lay(Disc({}, 28));
         c.Hole(Disc({0, -13}, 5));
         c.Hole(Box(-4.5, -4, 9, 22, 3));
     }},
    {"instant-icon",
     [](const Cutter& c) {
         c.Lay({{6, -30}, {-20, 4}, {-3, 4}, {-7, 30}, {20, -6}, {3, -6}});
     }},
    {"live-icon",
     [](const Cutter& c) {
         c.Lay(Disc({}, 9));
         // 0 opens the arcs to the right and 180 to the left. At radii of 17 and 27 and a width of
         // 6 there is a gap of 4 between them.
         for (int s : {0, 180})
             for (double r : {17.0, 27.0}) c.Lay(Strip(Arc({}, r, r, -42 + s, 42 + s, 14), 6, 6));
     }},
    {"Peace_treaty", DrawTreaty},
    {"Peace_treaty_rejected",
     [](const Cutter& c) {
         DrawTreaty(c);
         // The stroke is cut and laid as in the sign of the destroyed embassy, after the whole
         // scroll is there.
         c.Hole(Strip({{-27, -27}, {27, 27}}, 13, 13));
         c.Bar({{-25, -25}, {25, 25}}, 7);
     }},
    {"peopleIcon", [](const Cutter& c) { DrawPerson(c, {}, 1); }},
    {"PerfectionIconGFX",
     [](const Cutter& c) {
         DrawLaurel(c);
         c.Lay(Star({0, -1}, 5, 14, 6.2));
     }},
    {"pontoon",
     [](const Cutter& c) {
         c.Back(Box(-28, -12, 56, 10, 2));
         for (double x : {-20.0, 0.0, 20.0}) c.Lay(Box(x - 8, -4, 16, 13, 6));
         DrawWaves(c, 20, 1);
     }},
    {"reveal-capital",
     [](const Cutter& c) {
         DrawEye(c);
         // The lashes are turned about the middle of the eye; they start at 21, beyond the lid at
         // about 17.
         for (double a : {-50.0, 0.0, 50.0}) c.Bar(Turned({{0, -21}, {0, -29}}, a), 5);
     }},
    {"riot_icon",
     [](const Cutter& c) {
         c.Back(Strip({{0, 29}, {0, -2}}, 10, 10));
         c.Lay(Smooth({{2, -30}, {11, -16}, {14, -6}, {6, 4}, {-6, 4}, {-14, -6}, {-8, -14}}));
     }},
    {"shareIcon",
     [](const Cutter& c) {
         // The links come first, so that the discs cover their ends.
         for (int s : {-1, 1}) c.BackBar({{-16, 0}, {16, s * 17.0}}, 5.5);
         c.Lay(Disc({-17, 0}, 9.5));
         for (int s : {-1, 1}) c.Lay(Disc({17, s * 18.0}, 9.5));
     }},
    {"verified",
     [](const Cutter& c) {
         c.Lay(Star({}, 12, 29, 24));
         c.Hole(Strip({{-13, 1}, {-4, 10}, {13, -9}}, 7, 7));
     }},
    {"weeklychallenge-icon",
     [](const Cutter& c) {
         c.Lay(Box(-27, -21, 54, 48, 5));
         for (double x : {-13.0, 13.0}) c.Back(Box(x - 3.5, -29, 7, 14, 3));
         c.Hole(Box(-21, -11, 42, 4, 1));
         c.Lay(Disc({0, 10}, 1));
         c.Hole(Star({0, 9}, 5, 14, 6.2));
     }},
    {"wreath", DrawLaurel},
    {"StarIcon", [](const Cutter& c) { DrawStarSign(c); }},
    {"StarEmpty",
     [](const Cutter& c) {
         c.Lay(Rounded(Star({0, 2}, 5, 29, 13.5), 3));
         c.Hole(Rounded(Star({0, 2}, 5, 19, 8.6), 2));
     }},
    {"StarEmptyBg",
     [](const Cutter& c) {
         // The outline of StarEmpty without its hole, with the same numbers, so that the two cover
         // each other exactly.
         c.Lay(Rounded(Star({0, 2}, 5, 29, 13.5), 3));
     }},
    {"resource",
     [](const Cutter& c) {
         c.Lay(Disc({0, 4}, 21));
         c.Back(Strip({{0, -14}, {4, -26}}, 6, 5));
         c.Lay(Moved(Turned(Leaf(20, 11), 66), 3, -20));
         c.Hole(Ellipse(-8, -4, 5, 4));
     }},
    {"UnitHealthGFX_shield_1", [](const Cutter& c) { c.Lay(Shield()); }},
    {"UnitHealthGFX_shield_2",
     [](const Cutter& c) { // with battlements, and whole, for a number stands on it
         c.Lay(Rounded({{-26, -29},
                        {-14, -29},
                        {-14, -20},
                        {-6, -20},
                        {-6, -29},
                        {6, -29},
                        {6, -20},
                        {14, -20},
                        {14, -29},
                        {26, -29},
                        {26, 14},
                        {0, 30},
                        {-26, 14}},
                       2));
     }},
    {"UnitHealthGFX_reduced",
     [](const Cutter& c) {
         c.Lay(Heart());
         // The crack is cut out of the whole heart, whose outline is that of actionIcons_Recover.
         c.Hole({{-3, -16}, {6, -4}, {-4, 4}, {5, 22}, {-1, 8}, {-9, 2}, {1, -5}});
     }},
    {"warrior_icon", DrawClubSign},
    {"archer_icon", DrawBowSign},
    {"swordsman_icon", DrawBroadswordSign},
    {"dagger_icon", DrawDaggersSign},
    {"cloak_icon", DrawHoodSign},
    {"giant_icon", DrawGiantSign},
    {"catapult_icon", DrawCatapultSign},
    {"mermaidwarrior_icon", DrawAtSea<DrawClubSign>},
    {"mermaidarcher_icon", DrawAtSea<DrawBowSign>},
    {"mermaidswordsman_icon", DrawAtSea<DrawBroadswordSign>},
    {"mermaiddagger_icon", DrawAtSea<DrawDaggersSign>},
    {"mermaidcloak_icon", DrawAtSea<DrawHoodSign>},
    {"aquapult_icon", DrawAtSea<DrawCatapultSign>},
    {"icearcher_icon",
     [](const Cutter& c) {
         // Shrunk and moved to the left: the arrow's point now ends at 26.5 instead of 31, and the
         // two small stars find room above and below it.
         DrawBowSign(c.At({-3, 0}, 0.95));
         for (double y : {-21.0, 21.0}) c.Lay(Star({19, y}, 4, 10, 4.5));
     }},
    {"knight_icon",
     [](const Cutter& c) { // a helmet with its plume
         c.Bar(Curve({{0, -16}, {8, -26}, {24, -22}}), 9);
         // The upper half of an ellipse, closed by the points of the cheeks and the chin. It comes
         // after the plume and covers its foot.
         c.Lay(Joined(Arc({0, 0}, 21, 19, 180, 360), {{23, 24}, {0, 30}, {-23, 24}}));
         c.Hole(Box(-15, -2, 30, 7, 2));
         c.Hole(Box(-3.5, 2, 7, 18, 2));
     }},
    {"mindbender_icon",
     [](const Cutter& c) {
         // The handle begins at 4, between the ring's inner edge at 1.5 and its outer edge at 8.5,
         // so it joins the ring without showing in the opening.
         c.Bar({{0, 4}, {0, 27}}, 9);
         c.Ring({0, -11}, 16, 7);
         c.Lay(Disc({0, -11}, 7));
     }},
    {"tridenar_icon",
     [](const Cutter& c) {
         c.Bar(Arc({0, -12}, 19, 19, 0, 180), 8);
         c.Bar({{0, -16}, {0, 27}}, 8);
         // Each prong gets a triangle that hangs from its tip, 16 high and 18 wide.
         for (Point tip : {Point{-19, -27}, {0, -31}, {19, -27}}) c.Lay({tip, tip + Point{9, 16}, tip + Point{-9, 16}});
     }},
    {"hexapod_icon",
     [](const Cutter& c) { // from above
         // Two sides and three rows make the six legs. The feet stand at -19, 3 and 25, further
         // apart than the hips, so the legs spread. The body is laid later and hides where they
         // meet.
         for (double side : {-1.0, 1.0})
             for (double row : {-1.0, 0.0, 1.0})
                 c.Bar({{0, 4 + row * 5}, {side * 19, 2 + row * 12}, {side * 27, 3 + row * 22}}, 6);
         c.Lay(Ellipse(0, 9, 12, 18));
         c.Lay(Disc({0, -16}, 9));
     }},
    {"frovak_icon",
     [](const Cutter& c) { // a face with a crown of icicles
         c.Lay({{-27, -26}, {-13, -14}, {0, -31}, {13, -14}, {27, -26}, {25, 12}, {12, 28}, {-12, 28}, {-25, 12}});
         for (double side : {-1.0, 1.0}) c.Hole({{side * 19, -8}, {side * 4, -1}, {side * 16, 4}});
         c.Hole({{-13, 11}, {13, 11}, {8, 21}, {0, 15}, {-8, 21}});
     }},
    {"icefortress_icon",
     [](const Cutter& c) { // a tower on a runner
         c.Lay({{-22, -29},
                {-11, -29},
                {-11, -20},
                {-5, -20},
                {-5, -29},
                {5, -29},
                {5, -20},
                {11, -20},
                {11, -29},
                {22, -29},
                {22, -12},
                {16, -8},
                {18, 15},
                {-18, 15},
                {-16, -8},
                {-22, -12}});
         // The gate reaches to 18, beyond the tower's foot at 15, so it is open below. The runner
         // follows at 24 and is not touched by the hole.
         c.Hole(Box(-6, -6, 12, 24, 5));
         c.Bar(Curve({{-26, 24}, {16, 24}, {24, 22}, {28, 15}}), 7);
     }},
    {"AttackNoticeGFX",
     [](const Cutter& c) {
         c.Lay(Rounded({{-8, -29}, {8, -29}, {5, 8}, {-5, 8}}, 3));
         c.Lay(Disc({0, 21}, 7.5));
     }},
};

// Draws any sign of SIGNS: it looks for the name of the order, sets up a cutter in the box of 64
// and stops at the first match. For a name that is not in the table nothing is drawn.
void DrawSign(const Order& o)
{
    for (const Sign& sign : SIGNS)
        if (o.names == sign.name) return sign.draw(Cutter(o.d.To({}, BOX)));
}

// ------------------------------------------------------------------------------------------------ units

/// The sign of a beast or a vessel is cut from its own forms: whatever tells it from the others, in white.
struct Part {
    // The name of another motif, which DrawNamed draws.
    const char* name;
    // Where the origin of that motif goes. Heads need it, for their origin is the middle of the
    // face and not the point between the feet.
    Point at{};
    double scale = 1;
};
// The parts are drawn in the order of the list, so what lies in front comes last.
struct UnitSign {
    const char* name;
    std::vector<Part> parts;
};

const std::vector<UnitSign>& UnitSigns()
{
    // Within this function the name hides the table of plain signs above. The list is built on the
    // first call and lives to the end of the program, so the reference handed out stays valid.
    static const std::vector<UnitSign> SIGNS{
        {"ship_icon", {{"unit_ship"}, {"unit_ship_sail"}}},
        {"babydragon_icon", {{"vavezod_dragon"}}},
        {"firedragon_icon", {{"vavezod_dragon_large"}}},
        {"dragonegg_icon", {{"vavezod_egg"}}},
        {"levadon_icon", {{"vavezod_seamonster"}}},
        {"zuvovere_icon", {{"zuvovere_vavezod"}}},
        {"crab_icon", {{"zovodazu_crab"}}},
        {"jelly_icon", {{"jelly"}}},
        {"shark_icon", {{"shark"}}},
        {"siren_icon", {{"body_mermaid"}, {"head_neutral", FACE}}},
        {"mermaiddefender_icon", {{"unit_shield_mermaiddefender"}}},
        {"nivalu_icon", {{"vazorav_icemaker"}}},
        {"battlesled_icon", {{"vazorav_battlesled"}, {"vazorav_battlesled_weapon"}}},
        {"skarrux_icon", {{"doruvuvi_skarrux"}}},
        {"zithra_icon", {{"doruvuvi_zithra"}}},
        {"karapod_icon", {{"doruvuvi_karapod"}}},
        {"acidra_icon", {{"doruvuvi_acidra"}}},
        {"centipede_icon", {{"doruvuvi_centipede_head"}}},
        {"segment_icon", {{"doruvuvi_centipede_segment"}}},
        {"zheray_icon", {{"doruvuvi_zheray"}}},
        {"shaman_icon", {{"doruvuvi_shaman"}}},
    };
    return SIGNS;
}

/// Draws parts on a table of their own, without shadows, in the size at which the visible part fills the box.
std::unique_ptr<Paper> DrawForm(const Order& o, const std::vector<Part>& parts, double box)
{
    // Pixels for one unit of length on the paper of the order; the form is drawn at the same
    // density, so it can be copied without scaling.
    const double unit = o.d.paper.unit;
    Extent form;
    { // measured on a coarse drawing
        // 100 pixels to the unit, with the origin at (110, 130), so the sheet covers x from -1.1
        // to 1.1 and y from -1.3 to 0.7. What lies outside is not measured.
        constexpr double COARSE = 100;
        Paper rough(220, 200, COARSE);
        rough.SetOrigin(110, 130);
        // A shadow or a wake would count as part of the form and make it come out too small.
        rough.shadows = false;
        for (const Part& part : parts) DrawNamed(Spot{rough}.To(part.at, part.scale), o, part.name);
        // Cairo may still hold back drawing; the flush has to come before the pixels are read
        // directly.
        cairo_surface_flush(rough.surface);
        for (int y = 0; y < 200; y++)
            for (int x = 0; x < 220; x++)
                if (reinterpret_cast<const uint32_t*>(cairo_image_surface_get_data(rough.surface) +
                                                      y * cairo_image_surface_get_stride(rough.surface))[x] >>
                    24 > 60)
                    form = {std::min(form.left, (x - 110) / COARSE), std::min(form.top, (y - 130) / COARSE),
                            std::max(form.right, (x - 109) / COARSE), std::max(form.bottom, (y - 129) / COARSE)};
    }
    // The longer side decides, so the proportions are kept. A form 0.5 wide and 0.4 high in a box
    // of 0.58 is enlarged 1.16 times.
    const double k = box / std::max(form.right - form.left, form.bottom - form.top);
    // A square of 0.64 units, a little more than the boxes the callers ask for, so a margin stays
    // free around the form.
    const int size = int(std::lround(0.64 * unit));
    auto paper = std::make_unique<Paper>(size, size, unit);
    paper->SetOrigin(size / 2.0, size / 2.0);
    paper->shadows = false;
    // Brings the middle of the measured form to the middle of the sheet. The offset is multiplied
    // by k because the form grows about its origin: a middle at x 0.1 lies at 0.05 when k is 0.5
    // and has to go back by as much.
    const Spot d = Spot{*paper}.To({-(form.left + form.right) / 2 * k, -(form.top + form.bottom) / 2 * k}, k);
    // Parts too faint to be measured may reach further than the form. They are held to the box,
    // with 0.01 to spare on each side for the coarseness of the measuring.
    const double half = box / 2 + 0.01;
    Spot{*paper}.Within(Box(-half, -half, 2 * half, 2 * half), [&] {
        for (const Part& part : parts) DrawNamed(d.To(part.at, part.scale), o, part.name);
    });
    // The sheet is handed over ready to be read, which DrawUnitSign does at once. The caller owns
    // it and has to keep it until its surface has been painted.
    cairo_surface_flush(paper->surface);
    return paper;
}

// Turns the coloured form of a unit into a white sign. The form is drawn on its own sheet, its
// pixels are bleached one by one, and the result is painted over a shadow of its own outline.
void DrawUnitSign(const Order& o)
{
    // The result is used without a check, so the name must be in UnitSigns. SignMotifs sees to
    // that by registering this function only for names from that list.
    const auto sign = std::find_if(UnitSigns().begin(), UnitSigns().end(), [&](auto& s) { return o.names == s.name; });
    // Signs that begin this way get a wave below, and a smaller box to leave room for it.
    const bool atSea = o.names.starts_with("mermaid");
    std::unique_ptr<Paper> form = DrawForm(o, sign->parts, atSea ? 0.46 : 0.58);
    // Only light and dark stay, and little of them.
    uint8_t* data = cairo_image_surface_get_data(form->surface);
    for (int y = 0; y < cairo_image_surface_get_height(form->surface); y++)
        for (int x = 0; x < cairo_image_surface_get_width(form->surface); x++) {
            uint32_t& pixel = reinterpret_cast<uint32_t*>(data + y * cairo_image_surface_get_stride(form->surface))[x];
            const double a = (pixel >> 24) / 255.0;
            // An empty pixel stays empty, and the division by alpha below needs a value above
            // zero.
            if (a == 0) continue;
            // Cairo stores colours already multiplied by alpha. Dividing by it gives back the true
            // lightness, so the soft edge of a bright sheet is not taken for a dark one.
            const double light = (0.3 * (pixel >> 16 & 255) + 0.6 * (pixel >> 8 & 255) + 0.1 * (pixel & 255)) / 255 / a;
            // Black becomes 0.55, and whatever is lighter than about 0.69 becomes full white, so
            // the forms still show inside the sign but stay pale.
            const double white = std::clamp(0.55 + 0.65 * light, 0.0, 1.0);
            // Multiplied by alpha again, as cairo expects. Blue is raised a little where it is
            // dark: an opaque black pixel turns into 140, 140, 144. No value can exceed alpha,
            // since white is at most 1.
            const uint32_t v = uint32_t(std::lround(white * a * 255)), b = uint32_t(std::lround((white * 0.97 + 0.03) * a * 255));
            pixel = (pixel & 0xFF000000u) | v << 16 | v << 8 | b;
        }
    // Tells cairo that the pixels were changed behind its back; it has to come before the surface
    // is used as a source.
    cairo_surface_mark_dirty(form->surface);
    Spot d = o.d.To({0, atSea ? -0.05 : 0});
    cairo_save(d.paper.canvas);
    // The sheet is already in pixels, so it is painted one to one, without the scale of the
    // canvas. The save before and the restore after keep this from reaching later drawing.
    cairo_identity_matrix(d.paper.canvas);
    // The shift is rounded to whole pixels, otherwise the copy would be blurred. The x is 0, which
    // takes the canvas to be as wide as the sheet.
    const Point origin{0, std::round((d.at.y - o.d.at.y) * d.paper.unit)};
    d.paper.Ink({0.10, 0.07, 0.28, 0.30});
    // The shadow uses only the alpha of the form, 2 pixels to the right and 4 down, and must be
    // painted before the form itself.
    cairo_mask_surface(d.paper.canvas, form->surface, origin.x + 2, origin.y + 4);
    cairo_set_source_surface(d.paper.canvas, form->surface, origin.x, origin.y);
    cairo_paint(d.paper.canvas);
    cairo_restore(d.paper.canvas);
    // Starts from the spot of the order and not from d, so the wave is not lifted along with the
    // form.
    if (atSea) DrawWaves(Cutter(o.d.To({}, BOX)), 24, 1);
}

// ------------------------------------------------------------------------------------------------ in colour

/// Something that stands on the map, fitted into a box.
void DrawFitted(const Order& o, const std::vector<Part>& parts, double box = 0.60)
{
    // The same sheet as for the signs of units, but with its colours left as they are.
    std::unique_ptr<Paper> form = DrawForm(o, parts, box);
    cairo_save(o.d.paper.canvas);
    cairo_identity_matrix(o.d.paper.canvas);
    // Half the difference of the widths centres the sheet: 32 for a sheet of 64 on a canvas of
    // 128. It serves as the top as well, so both are taken to be square. Without an image surface
    // there is no width to ask for, and the sheet goes to the corner.
    const double left =
        (o.d.paper.surface ? cairo_image_surface_get_width(o.d.paper.surface) - cairo_image_surface_get_width(form->surface)
                           : 0) /
        2.0;
    o.d.paper.Ink({0.10, 0.07, 0.28, 0.30});
    cairo_mask_surface(o.d.paper.canvas, form->surface, left + 2, left + 4);
    cairo_set_source_surface(o.d.paper.canvas, form->surface, left, left);
    cairo_paint(o.d.paper.canvas);
    cairo_restore(o.d.paper.canvas);
}

/// The wall of the map is a mere line at the size of a button, so its gate stands for it.
void DrawGatehouse(const Order& o)
{
    Spot d = o.d;
    const Colour stone = Hex(0xE6DCCB);
    // A piece of wall with battlements that stands on the common ground at 0.21, whatever its top.
    const auto block = [&](double left, double top, double width, int merlons, Colour colour) {
        // Merlons and the gaps between them are equally wide, and a wall begins and ends with a
        // merlon. Four of them need seven steps, so the wall of 0.35 gets steps of 0.05.
        const double step = width / (2 * merlons - 1);
        // The merlons reach 0.02 below the top; the wall laid over them hides the joint.
        for (int i = 0; i < merlons; i++) d.Lay(Box(left + 2 * i * step, top - 0.05, step, 0.07, 0.004), colour, {.lift = 0.004});
        d.Lay(Box(left, top, width, 0.21 - top, 0.006), colour, {.lift = 0.012, .rim = 0.0035, .glow = 0.08});
    };
    const auto opening = [&](double x, double top, double radius, double bottom) {
        // Half a circle that starts at top, carried straight down to bottom by the two points.
        d.Fill(Joined(Arc({x, top + radius}, radius, radius, 180, 360, 12), {{x + radius, bottom}, {x - radius, bottom}}),
               Hex(0x6B4A62));
    };
    block(-0.175, -0.05, 0.35, 4, Dim(stone, 0.15));
    opening(0, 0.03, 0.065, 0.21);
    // The towers come after the wall and cover its ends: they begin at 0.115 from the middle, the
    // wall ends at 0.175, and the gate, 0.065 to each side, stays free.
    for (const double middle : {-0.195, 0.195}) {
        block(middle - 0.08, -0.16, 0.16, 3, Lit(stone, 0.1));
        opening(middle, -0.09, 0.022, 0);
    }
}

void DrawFace(const Order& o, bool happy)
{
    Spot d = o.d.To({}, BOX);
    Colour face = happy ? Hex(0x5FE08A) : Hex(0xFF6B4C);
    d.Lay(Disc({}, 28), face, {.lift = 2.4, .rim = 0.004, .glow = 0.18});
    for (int side : {-1, 1}) {
        d.Fill(Ellipse(side * 10, -4, 4, 5.4), INK);
        // The brows fall towards the nose; they and the mouth make the anger.
        if (!happy) d.Line({{side * 17.0, -16}, {side * 6.0, -10}}, 4, INK);
    }
    // With y pointing down, 20 to 160 degrees is the lower part of an ellipse, a smile, and 205 to
    // 335 the upper part, a mouth turned down.
    d.Line(happy ? Arc({0, 4}, 13, 10, 20, 160, 12) : Arc({0, 18}, 11, 8, 205, 335, 12), 4.4, INK);
}

// Puts the same fire before either of two backgrounds, the spores of the map or two firs.
void DrawBurning(const Order& o, bool spores)
{
    if (spores)
        DrawFitted(o, {{"ResourceGFX_spores"}}, 0.50);
    else {
        Spot d = o.d.To({0, 0.16}, 0.95);
        for (auto [x, k] : {std::pair{-0.13, 0.9}, {0.12, 1.0}}) {
            d.Lay(Strip({{x, 0.06}, {x, -0.05}}, 0.045 * k, 0.034 * k), Hex(0x6B4A3A), {.lift = 0.01});
            // Three tiers from the bottom up, each narrower, lighter and laid over the one before.
            // For k 1 they start at -0.02, -0.13 and -0.24 and are 0.13, 0.10 and 0.07 wide to
            // each side.
            for (int i = 0; i < 3; i++)
                d.Lay({{x - 0.13 * k + i * 0.03, -0.02 - i * 0.11 * k},
                       {x, -0.20 * k - i * 0.10 * k},
                       {x + 0.13 * k - i * 0.03, -0.02 - i * 0.11 * k}},
                      Mix(Hex(0x2E6B54), Hex(0x4E8A5C), i / 2.0), {.lift = 0.012});
        }
    }
    // The second step counts in units already scaled by the first, so 12 and 18 amount to about 8
    // and 12 in the box.
    Spot f = o.d.To({}, BOX * 0.66).To({12, 18});
    f.Lay(Flame(), Hex(0xFF6B3C), {.lift = 3, .glow = 0.2});
    // The flames shrink about their middle, so the smaller ones are moved down to burn from the
    // same foot: their lowest points come to 25.8 and 25.4, near the 28 of the largest.
    f.Lay(Moved(Scaled(Flame(), 0.6, 0.6), 0, 9), Hex(0xFFB84C), {.lift = 1});
    f.Lay(Moved(Scaled(Flame(), 0.3, 0.3), 0, 17), Hex(0xFFF3B0), {.lift = 0});
}

void DrawClearing(const Order& o)
{
    Spot d = o.d.To({}, BOX);
    d.Lay(Box(-20, 4, 30, 20, 4), WOOD, {.lift = 2});
    d.Lay(Ellipse(-5, 5, 15, 7), Hex(0xF0D3A4), {.lift = 1});
    // The growth ring stays open for 60 degrees.
    d.Line(Arc({-5, 5}, 8, 3.6, 0, 300, 16), 1.6, WOOD);
    d.Lay(Strip({{24, 22}, {6, -20}}, 6, 6), Hex(0x8A5A3C), {.lift = 2.4});
    d.Lay(Turned(Smooth({{-18, -26}, {-2, -22}, {8, -26}, {8, -12}, {-2, -14}, {-18, -8}}), -18, {4, -18}), STEEL,
          {.lift = 2.4, .glow = 0.2});
}

void DrawPlanting(const Order& o)
{
    Spot d = o.d.To({}, BOX);
    d.Lay(Ellipse(0, 20, 26, 9), Hex(0xA8744C), {.lift = 2});
    d.Lay(Strip({{0, 20}, {2, 0}, {0, -10}}, 6, 4), Hex(0x5F9E4E), {.lift = 1.6});
    // The middle leaf, at -4, starts 8 higher, at the tip of the stem. Comparing the doubles is
    // exact here because the value comes unchanged from the list. Only the left leaf is below -10
    // and gets the darker green.
    for (auto [a, length] : {std::pair{-58.0, 28.0}, {54.0, 30.0}, {-4.0, 22.0}})
        d.Lay(Moved(Turned(Leaf(length, 15), a), 1, a == -4 ? -8 : 0), a < -10 ? Hex(0x6DB35A) : Hex(0x8FCB6A), {.lift = 2});
}

void DrawRoadPicture(const Order& o)
{
    Spot d = o.d.To({}, BOX);
    d.Lay(Scaled(Diamond(58), 1, 1), Hex(0x8FC46A), {.lift = 2.4});
    d.Within(Diamond(58), [&] {
        // The road runs on beyond the edge of the tile; Within trims it, so that it seems to lead
        // on.
        d.Lay(Strip({{-24, 16}, {-6, 2}, {6, -2}, {24, -16}}, 13, 13), Hex(0xF7E6C4), {.lift = 1.4});
        // The dashes lie along the road's slope, 20 across for 11 up, and each is 4 long.
        for (double t : {-0.8, -0.25, 0.25, 0.8})
            d.Line({{t * 20 - 2, -t * 11 + 1}, {t * 20 + 2, -t * 11 - 1}}, 2, Hex(0xCFA877));
    });
}

void DrawGoldStar(Spot spot, double k)
{
    Spot d = spot.To({}, BOX * k);
    d.Lay(Rounded(Star({0, 2}, 5, 29, 13.5), 3), Hex(0xFFCC00), {.lift = 2.6, .glow = 0.22});
    // A pale star, moved up and to the left, for the light on the paper.
    d.Fill(Rounded(Star({-2, 0}, 5, 15, 7), 2), {1, 1, 0.8, 0.35});
}

/// Stands in a line of text.
void DrawPlusOneStar(const Order& o)
{
    Spot d = o.d.To({}, BOX);
    // The first two boxes cross at (-40, 3) and make the plus, the next is the stem of the one,
    // and the last its flag.
    for (const Shape& stroke : {Box(-54, -1, 28, 8, 2), Box(-44, -11, 8, 28, 2), Box(-13, -19, 9, 42, 2),
                                Rounded({{-22, -12}, {-12, -19}, {-8, -13}, {-19, -5}}, 1.5)})
        d.Fill(stroke, WHITE);
    // The star's points reach to about 54.6 on the right, as far as the plus on the left, within
    // the room of 56 given in the table.
    DrawGoldStar(o.d.To({27 * BOX, 0}), 0.95);
}

void DrawGrownBorder(const Order& o)
{
    Spot d = o.d.To({0, 0.01}, BOX);
    d.Lay(Diamond(60), Hex(0x8FC46A), {.lift = 2.4});
    // The outer loop is the new border in full colour, the inner one the old border, faded.
    for (double k : {54.0, 30.0}) d.Loop(Diamond(k), 2.6, k > 40 ? Hex(0xEE2E64) : Hex(0xEE2E64, 0.55));
    for (int i = 0; i < 4; i++) {
        Point p = Diamond(42)[size_t(i)];
        // The arrow is drawn pointing up, so 90 is added to the angle of its corner. The right
        // corner has angle 0, and its arrow is turned by 90 to point outwards.
        double a = std::atan2(p.y, p.x) * 180 / M_PI + 90;
        d.Lay(Moved(Turned({{0, -5}, {5, 4}, {-5, 4}}, a), p.x, p.y), WHITE, {.lift = 1});
    }
}

void DrawPopulation(const Order& o)
{
    // The third figure is larger and lower and comes last, so it stands in front of the others.
    Spot d = o.d.To({}, BOX);
    for (auto [x, y, k, colour] :
         {std::tuple{-15.0, 2.0, 0.72, 0xFFD36B}, {15.0, 2.0, 0.72, 0x6FC8F0}, {0.0, 6.0, 0.86, 0xEE5E7E}}) {
        d.Lay(Moved(Scaled(Smooth({{-20, 25}, {-14, 3}, {0, 0}, {14, 3}, {20, 25}, {0, 28}}), k, k), x, y), Hex(uint32_t(colour)),
              {.lift = 2.2, .glow = 0.16});
        d.Lay(Moved(Scaled(Ellipse(0, -13, 12, 13), k, k), x, y), Hex(0xF0C8A4), {.lift = 2});
    }
}

/// A boot that leaves the clouds behind: whoever lives here sends the explorer, so no tribe's face.
void DrawExplorer(const Order& o)
{
    Spot d = o.d.To({}, BOX);
    for (auto [x, y, r] : {std::tuple{-17.0, 15.0, 11.0}, {-2.0, 8.0, 15.0}, {16.0, 13.0, 12.0}})
        d.Lay(Ellipse(x, y, r, r * 0.86), Hex(0xD9DDF8), {.lift = 1.6});
    d.Lay(Smooth({{-13, -22}, {6, -22}, {6, 1}, {25, 9}, {25, 19}, {-13, 19}}), Hex(0xB9703E), {.lift = 2.4, .glow = 0.16});
    d.Lay(Box(-17, -29, 27, 10, 4), Hex(0xFFF3DC), {.lift = 2});
    // The sole comes last and covers the lower edge of the boot at 19.
    d.Lay(Box(-15, 17, 42, 8, 3), Hex(0x4A3142), {.lift = 1.6});
}

void DrawFreeScroll(const Order& o)
{
    Spot d = o.d.To({}, BOX);
    d.Lay({{-29, -16}, {0, -9}, {0, 25}, {-29, 18}}, Hex(0xFFF6E4), {.lift = 2.4});
    d.Lay({{29, -16}, {0, -9}, {0, 25}, {29, 18}}, Hex(0xE9DCC4), {.lift = 2.4});
    for (int i = 0; i < 3; i++) d.Line({{-23.0, -6.0 + i * 8}, {-7.0, -2.5 + i * 8}}, 2.4, Hex(0x8A7AB4));
    // The star lies on the right page, where there are no lines.
    d.Lay(Star({13, 3}, 5, 9, 4), Hex(0x0099FF), {.lift = 1});
    d.Lay(Star({0, -20}, 4, 11, 4), Hex(0xFFD36B), {.lift = 1.4});
}

// Pictures that need more than a white cutter in the box. Their functions take the order itself,
// so they choose their own scale, and those in white at the end of the list set up a Cutter
// themselves. The lambdas add the arguments that the signature of a motif has no room for.
const Motif PICTURES[] = {
    {"AngryGFX", [](const Order& o) { DrawFace(o, false); }, {}, true},
    {"HappyGFX", [](const Order& o) { DrawFace(o, true); }, {}, true},
    {"Burn Forest", [](const Order& o) { DrawBurning(o, false); }, {}, true},
    {"Burn Spores", [](const Order& o) { DrawBurning(o, true); }, {}, true},
    {"Clear forest", DrawClearing, {}, true},
    {"Grow Forest", DrawPlanting, {}, true},
    {"Road", DrawRoadPicture, {}, true},
    {"StarIconBig", [](const Order& o) { DrawGoldStar(o.d, 1.9); }, Extent{-0.64, -0.64, 0.64, 0.64}, true},
    {"resourceBig", [](const Order& o) { DrawFitted(o, {{"ResourceGFX_fruit_zizerazo"}}, 0.60); }, {}, true},
    {"badge_plus1star", DrawPlusOneStar, Room(56, 28), true},
    {"rewards_border growth", DrawGrownBorder, {}, true},
    {"rewards_city wall", DrawGatehouse, {}, true},
    {"rewards_explorer", DrawExplorer, {}, true},
    {"rewards_free tech", DrawFreeScroll, {}, true},
    {"rewards_park", [](const Order& o) { DrawFitted(o, {{"House_Park"}}); }, {}, true},
    {"rewards_population growth", DrawPopulation, {}, true},
    {"rewards_resources",
     [](const Order& o) {
         // The last star lies between the two lower ones and over their edges.
         for (Point p : {Point{-0.11, -0.12}, {0.11, -0.12}, {-0.2, 0.09}, {0.2, 0.09}, {0, 0.09}}) DrawGoldStar(o.d.To(p), 0.42);
     },
     {},
     true},
    {"Rewards_ship",
     [](const Order& o) {
         DrawFitted(o, {{"unit_ship"}, {"unit_ship_sail"}});
     },
     {},
     true},
    {"rewards_super unit_old",
     [](const Order& o) {
         // The head is scaled about its own origin, the face, so it grows without leaving its
         // place on the shoulders.
         DrawFitted(o, {{"body_giant"}, {"head_neutral", GIANT_FACE, 1.15}});
     },
     {},
     true},
    {"rewards_workshop", [](const Order& o) { DrawFitted(o, {{"House_Workshop"}}); }, {}, true},
    {"rewards_workshop_old", [](const Order& o) { DrawFitted(o, {{"Forge_1"}}); }, {}, true},
    {"explorer_icon",
     [](const Order& o) { // the boot that has seen it all
         Cutter c(o.d.To({}, BOX));
         c.Lay(Smooth({{-14, -26}, {6, -26}, {6, 0}, {26, 8}, {26, 18}, {-14, 18}}));
         c.Back(Box(-16, 17, 43, 9, 3));
     },
     {},
     true},
    {"rider_icon",
     [](const Order& o) { // a horse's head
         Cutter c(o.d.To({}, BOX));
         c.Back(Smooth({{-26, 28}, {-24, -4}, {-12, -24}, {0, -28}, {-4, -8}, {-8, 28}}));
         c.Lay(Smooth({{-17, 29},
                       {-14, 2},
                       {-5, -18},
                       {0, -30},
                       {6, -19},
                       {18, -12},
                       {29, 6},
                       {26, 16},
                       {15, 15},
                       {6, 8},
                       {4, 16},
                       {10, 29}}));
         c.Hole(Disc({7, -7}, 3.2));
     },
     {},
     true},
    {"amphibian_icon",
     [](const Order& o) { // a webbed foot
         Cutter(o.d.To({}, BOX))
             .Lay(Smooth({{0, 28},
                          {-8, 10},
                          {-27, -8},
                          {-24, -17},
                          {-10, -12},
                          {-4, -27},
                          {4, -27},
                          {10, -12},
                          {24, -17},
                          {27, -8},
                          {8, 10}}));
     },
     {},
     true},
    {"defender_icon",
     [](const Order& o) {
         Cutter c(o.d.To({}, BOX));
         c.Lay(Shield());
         // Half the height is 28 for the sheet, 20.7 for the hole and 15.7 for the inner shield,
         // which leaves an open line between rim and middle.
         c.Hole(Shield(0.74));
         c.Back(Shield(0.56));
     },
     {},
     true},
    {"rebel_icon",
     [](const Order& o) { // a fist
         Cutter c(o.d.To({}, BOX));
         c.Back(Box(-12, 8, 24, 21, 3));
         // The fingers are 11 wide and 10 apart, so each overlaps the one before by 1. The two in
         // the middle stand 3 higher, and the thumb is laid across them afterwards.
         for (int i = 0; i < 4; i++) c.Lay(Box(-20 + i * 10, -20 - (i == 1 || i == 2 ? 3 : 0), 11, 24, 5));
         c.Lay(Smooth({{-20, -2}, {16, -4}, {21, 4}, {12, 14}, {-14, 14}, {-22, 6}}));
     },
     {},
     true},
    {"unknown_icon",
     [](const Order& o) {
         Cutter c(o.d.To({}, BOX));
         c.Lay(Strip(Joined(Arc({0, -12}, 12, 12, 190, 410, 20), {{0, 3}, {0, 9}}), 9, 8));
         c.Lay(Disc({0, 22}, 6));
     },
     {},
     true},
};

} // namespace

// Gathers the three lists into one and hands out a view of it.
std::span<const Motif> SignMotifs()
{
    // Filled once, on the first call, and never changed afterwards, which the span relies on: it
    // points into the storage of this vector.
    static const std::vector<Motif> MOTIFS = [] {
        std::vector<Motif> all(std::begin(PICTURES), std::end(PICTURES));
        // All plain signs share one function, and so do the signs of units below. Which one is
        // meant shows only from the name in the order, so a new entry in either list needs no
        // further registration.
        for (const Sign& sign : SIGNS) all.push_back({sign.name, DrawSign, {}, true});
        for (const UnitSign& sign : UnitSigns()) all.push_back({sign.name, DrawUnitSign, {}, true});
        return all;
    }();
    return MOTIFS;
}
