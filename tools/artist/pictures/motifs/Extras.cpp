/*
 * Draws what surrounds the game on the screen, and two larger pictures put together from motifs
 * that other parts use as well. Most functions switch to the BOX scale first and then count in
 * small whole units around the middle, while the scenes stay in the measure of tiles and people.
 * What is drawn later lies on top, so plates come before signs, and ground before houses and
 * dolls. ExtraMotifs offers everything by name; one entry covers all gamepad buttons, and
 * DrawPadButton reads from the order's level and word which one is wanted.
 */
#include "tools/artist/pictures/motifs/Houses.h"
#include "tools/artist/pictures/motifs/People.h"

#include <array>
#include <cmath>

/// What the catalogue does not name: buttons of gamepads, cursors, the sky, ribbons and panels, the program's own picture.
namespace {

const Colour NIGHT = Hex(0x2B2D5E), THREAD = Hex(0x8388C8);

// ------------------------------------------------------------------------------------------------ gamepads

/// A button is known by its place, which is the same on every pad: so there is no letter on it.
void DrawPadButton(const Order& o)
{
    Spot d = o.d.To({}, BOX);
    const bool bordered = o.word.starts_with("bordered_");
    // The button's name is what follows the first underscore. Without one, find gives npos, and
    // adding 1 wraps round to 0, so the whole word is taken.
    const std::string_view button = std::string_view(o.word).substr(o.word.find('_') + 1);
    if (bordered) { // each make has its own plate
        // Level 1 has square forms and any other level round ones; level 2 adds a ring to the
        // round form. The inner sheet is 4 smaller on each side, which leaves a white border.
        const Shape plate = o.level == 1 ? Box(-29, -29, 58, 58, 14) : Disc({}, 29);
        d.Lay(plate, WHITE, {.lift = 2.4, .rim = 0.0035, .glow = 0.05, .shade = 0.4});
        d.Lay(o.level == 1 ? Box(-25, -25, 50, 50, 11) : Disc({}, 25), NIGHT, {.lift = 0, .rim = -0.003, .glow = 0.04});
        if (o.level == 2) d.Loop(Disc({}, 21.5), 1.4, THREAD);
    }
    // On a plate the sign shrinks to fit inside it: a pressed key of the right cluster reaches 18
    // + 11 = 29, which becomes 20.9 and stays just within the ring at 21.5.
    const Spot s = d.To({}, bordered ? 0.72 : 1);
    const Cut cut{.lift = 1.6, .rim = 0.003, .glow = 0.05, .grain = 0.5, .shade = 0.35};
    const Colour dim = Hex(0x9A9EC8);
    // Also without a plate, the buttons of a make have its form: round, square, or rings.
    const auto layKey = [&](Point at, double r, Colour colour) {
        s.Lay(o.level == 1 ? Box(at.x - r * 0.9, at.y - r * 0.9, r * 1.8, r * 1.8, r * 0.35) : Disc(at, r), colour, cut);
        if (o.level == 2) s.Loop(Disc(at, r * 0.55), r * 0.2, NIGHT);
    };
    // The right stick needs its own test, because its name begins with Stick and not with its
    // side.
    const bool right = button.starts_with("Right") || button == "StickR";
    if (button.find("Cluster") != button.npos) {
        static constexpr std::pair<std::string_view, Point> PLACES[] = {
            {"North", {0, -18}}, {"East", {18, 0}}, {"South", {0, 18}}, {"West", {-18, 0}}};
        for (auto [name, at] : PLACES) {
            const bool pressed = button.ends_with(name);
            // The right cluster has keys, of which the pressed one is larger and white. The left
            // one has arrows, drawn pointing upwards and turned outwards: North gives -90 + 90 = 0
            // and stays as it is, East gives 0 + 90. If the name ends in no direction, all four
            // stay dim.
            if (right)
                layKey(at, pressed ? 11 : 6.5, pressed ? WHITE : dim);
            else
                s.Lay(Moved(Turned({{-8, 9}, {8, 9}, {8, -5}, {0, -12}, {-8, -5}}, std::atan2(at.y, at.x) * 180 / M_PI + 90),
                            at.x, at.y),
                      pressed ? WHITE : dim, cut);
        }
        if (!right) layKey({}, 5, dim);
    } else if (button.starts_with("Stick")) {
        layKey({}, 26, dim);
        layKey({}, 17, WHITE);
        s.Lay(Disc({right ? 9.0 : -9.0, 0}, 5), NIGHT, {.lift = 0, .rim = -0.002});
    } else if (button.ends_with("Bumper") || button.ends_with("Trigger")) {
        const bool trigger = button.ends_with("Trigger");
        // Both forms are written for the left hand, with the slanted corner on the outside, and
        // mirrored for the right. The mark is not mirrored with them, so its x has to change sign
        // by itself.
        Shape form = trigger ? Rounded({{-20, 24}, {-20, -8}, {-4, -26}, {20, -26}, {20, 24}}, 7)
                             : Rounded({{-28, 12}, {-28, -2}, {-12, -14}, {28, -14}, {28, 12}}, 6);
        s.Lay(right ? Mirrored(form) : form, WHITE, cut);
        const Point mark{right ? 9.0 : -9.0, trigger ? 8.0 : 0.0};
        s.Lay(o.level == 1 ? Box(mark.x - 6, mark.y - 6, 12, 12, 2) : Disc(mark, 6.5), NIGHT, {.lift = 0, .rim = -0.002});
        if (o.level == 2) s.Fill(Disc(mark, 3), WHITE);
    } else if (button == "Start")
        for (double y : {-12.0, 0.0, 12.0}) s.Lay(Box(-20, y - 3.6, 40, 7.2, 3), WHITE, cut);
    else { // Select
        // This branch also takes any name that none of the tests above knows. The white sheet
        // overlaps the dim one and has to come second.
        s.Lay(Box(-22, -18, 28, 24, 3), dim, cut);
        s.Lay(Box(-8, -6, 30, 24, 3), WHITE, cut);
    }
}

// ------------------------------------------------------------------------------------------------ on the screen

/// The hot spot is the pivot, 19 pixels from the left and 13 from the top.
constexpr Extent CURSOR{-19 / 200.0, -13 / 200.0, 45 / 200.0, 51 / 200.0};

void DrawArrow(const Order& o)
{
    // The tip is at {0, 0} because that is the pivot; if it moved, clicks would land beside it.
    // Both cursors share CURSOR, which is 19 + 45 = 64 pixels wide and 13 + 51 = 64 high.
    Spot d = o.d.To({}, BOX);
    d.Lay(Rounded({{0, 0}, {17, 11}, {9.4, 12.6}, {13.4, 20}, {9, 22.4}, {5, 14.8}, {0.4, 20}}, 1), WHITE,
          {.lift = 1.4, .rim = 0.004, .glow = 0.05, .shade = 0.6});
    d.Loop(Rounded({{0, 0}, {17, 11}, {9.4, 12.6}, {13.4, 20}, {9, 22.4}, {5, 14.8}, {0.4, 20}}, 1), 1.1, NIGHT);
}

void DrawHand(const Order& o)
{
    Spot d = o.d.To({}, BOX);
    // The outline starts at the raised finger, whose tip is at (0, -0.4), practically on the
    // pivot. The rest of the hand hangs below it.
    const Shape hand = Smooth({{-2.2, 1},
                               {0, -0.4},
                               {2.2, 1},
                               {2.6, 8},
                               {7, 8.2},
                               {11, 10},
                               {11.6, 17},
                               {8.6, 23},
                               {0, 23},
                               {-5, 17},
                               {-7.6, 12.4},
                               {-5.6, 11},
                               {-2.4, 13}});
    d.Lay(hand, CREAM, {.lift = 1.4, .rim = 0.004, .glow = 0.08, .shade = 0.6});
    d.Loop(hand, 1.1, NIGHT);
    for (double x : {3.0, 6.0}) d.Line({{x, 9}, {x, 13}}, 0.8, Hex(0x2B2D5E, 0.6));
}

/// Grey, so that white letters hold on it in every player's colour.
void DrawRibbon(const Order& o)
{
    o.d.To({}, BOX).Lay({{-48, -16}, {48, -16}, {39, 0}, {48, 16}, {-48, 16}, {-39, 0}}, Hex(0xA8A8A8),
                        {.lift = 3, .rim = 0.004, .glow = 0.06});
}

/// White: on the map the player's colour has to be what it is on borders and coats.
void DrawTownRibbon(const Order& o)
{
    o.d.To({}, BOX).Lay({{-40, -12}, {40, -12}, {32, 0}, {40, 12}, {-40, 12}, {-32, 0}}, WHITE,
                        {.lift = 1.5, .rim = 0.005, .glow = 0.03, .grain = 0, .shade = 0.6});
}

/// Two night sheets and a seam.
void DrawPanel(const Order& o)
{
    Spot d = o.d.To({}, BOX);
    // The back sheet runs from -48 to 51 and the front one from -46 to 46, so 2 of it show at the
    // left and top but 5 at the right and bottom.
    d.Lay(Box(-48, -48, 99, 99, 26), Hex(0x171838), {.lift = 5, .rim = 0.004, .grain = 0, .shade = 0.5});
    d.Lay(Box(-46, -46, 92, 92, 22), NIGHT, {.lift = 2, .rim = 0.004, .glow = 0, .grain = 0});
    d.Loop(Box(-38, -38, 76, 76, 15), 1.6, Hex(0x8388C8, 0.7));
}

void DrawTile(Spot d, const Look& look)
{
    DrawGround(d, look);
    for (const TownHouse& house : PlanTown(2, 4, true)) DrawHouse(d.To(house.at), look, house.type);
}

void DrawDoll(Spot d, const Order& o, const Look& look, const char* weapon)
{
    // The owner's colour is set before any part is drawn, and anew for each doll, since two
    // players stand in the same picture. Then the parts follow from the bottom up: shadow, body,
    // head and, over all of them, the weapon.
    d.paper.owner = Hex(look.player.colour);
    DrawNamed(d, o, "unit_shadow");
    DrawNamed(d, o, "body_default");
    DrawHead(d.To(FACE), look);
    DrawNamed(d, o, weapon);
}

/// Two countries look at each other across the water.
void DrawNews(const Order& o)
{
    Spot d = o.d;
    d.Lay(Box(-1.58, -0.88, 3.16, 1.76, 0.16), Hex(0x454A8F), {.lift = 0.02, .rim = 0.005});
    // Everything inside is cut off at this box, which is 0.04 smaller than the frame on every
    // side. The sky and the tiles may therefore run past the edge without covering the frame.
    d.Within(Box(-1.54, -0.84, 3.08, 1.68, 0.13), [&] {
        DrawNamed(d.To({}, 0.7), o, "sky");
        // The number given to Chance is fixed, so the stars keep their places from one run to the
        // next.
        Chance chance(4);
        for (int i = 0; i < 24; i++)
            d.Fill(Star({chance.In(-1.5, 1.5), chance.In(-0.84, -0.2)}, 4, chance.In(0.012, 0.034), 0.006), {1, 1, 1, 0.8});
        const Look &one = o.looks->Get("zizerazo"), &two = o.looks->Get("vazorav");
        DrawGround(d.To({0, 0.56}, 1.35), o.looks->Get("rezurude"));
        DrawTile(d.To({-0.86, 0.16}, 1.35), one);
        DrawTile(d.To({0.86, 0.16}, 1.35), two);
        DrawDoll(d.To({-0.30, 0.66}, 1.5), o, one, "weapon_club");
        DrawDoll(d.To({0.30, 0.66}, 1.5), o, two, "weapon_sword");
    });
}

/// Stitches along a closed line, as long as the gaps between them.
void Stitch(Spot d, const Shape& line, double width, Colour thread)
{
    constexpr double LONG = 6;
    double run = 0;
    Shape stitch;
    for (size_t i = 0; i < line.size(); i++) {
        const Point a = line[i], b = line[(i + 1) % line.size()];
        const double length = std::hypot(b.x - a.x, b.y - a.y);
        for (double t = 0; t < length; t += 0.5) {
            // The distance is counted over the whole line and not per side, so a stitch runs on
            // round a corner. In each 12 units the first 6 are thread: if the first side is 10
            // long, the gap that began at 6 goes on for 2 more on the second. Equal neighbouring
            // points give a length of 0 and skip the loop, so nothing is divided by it.
            if (std::fmod(run + t, 2 * LONG) < LONG)
                stitch.push_back(a + (b - a) * (t / length));
            else if (!stitch.empty())
                d.Line(stitch, width, thread), stitch.clear();
        }
        run += length;
    }
    // A stitch that is still open when the line closes has not been drawn yet.
    if (!stitch.empty()) d.Line(stitch, width, thread);
}

/// A lantern hat under a star: it is known by its form when it is as small as a fingernail.
void DrawProgram(const Order& o)
{
    Spot d = o.d.To({}, BOX);
    d.Lay(Box(-60, -60, 120, 120, 30), Hex(0x3D4080), {.lift = 0, .rim = 0.006, .glow = 0.14});
    d.Lay(Star({0, 8}, 20, 56, 46), Hex(0x545AA6), {.lift = 2.4});
    Stitch(d, Box(-53, -53, 106, 106, 24), 2, THREAD);
    // The head is measured in the units of people, so it starts from o.d; from d it would be
    // scaled by BOX as well.
    DrawHead(o.d.To({0, 0.20}, 3.15), o.looks->Get("zizerazo"));
}

} // namespace

std::span<const Motif> ExtraMotifs()
{
    // The rooms given here reach a little past the paper, for instance 23 by 15 around a badge
    // that extends 20 by 11 from its middle. When a shape grows, its room has to grow with it.
    static const Motif MOTIFS[] = {
        {"pad{level}_{word}", DrawPadButton, {}, true},
        {"cursor", DrawArrow, CURSOR, true},
        {"cursor_hand", DrawHand, CURSOR, true},
        {"star",
         [](const Order& o) {
             o.d.Glow({}, 0.20, {1, 1, 1, 0.35}), o.d.Lay(Star({}, 4, 0.20, 0.045), Hex(0xE4E8FF), {.lift = 0});
         },
         Room(24, 24), true},
        {"ribbon", DrawRibbon, Room(52, 21), true, 0.16},
        {"town_ribbon", DrawTownRibbon, Room(44, 16), true, 0.14},
        {"badge",
         [](const Order& o) { o.d.To({}, BOX).Lay(Box(-20, -11, 40, 22, 10), WHITE, {.lift = 2, .rim = 0.004, .glow = 0.04}); },
         Room(23, 15), true, 0.14},
        {"panel", DrawPanel, Room(56, 56), true, 0.38},
        {"mobile_platform",
         [](const Order& o) {
             Spot d = o.d.To({}, BOX);
             d.Lay(Box(-16, -29, 32, 58, 7), WHITE, {.lift = 2});
             // The screen and the button are real holes, so the background shows through them.
             // They can be cut only after the sheet is laid.
             d.CutOut(Box(-10.5, -21, 21, 38, 2));
             d.CutOut(Disc({0, 22.5}, 2.6));
         },
         {},
         true},
        {"computer_platform",
         [](const Order& o) {
             Spot d = o.d.To({}, BOX);
             d.Lay(Box(-29, -24, 58, 38, 4), WHITE, {.lift = 2});
             d.CutOut(Box(-23, -18, 46, 26, 1));
             // The neck begins at y = 14, where the screen's sheet ends, and reaches 2 into the
             // foot, so the three pieces hang together.
             d.Lay(Box(-5, 14, 10, 8), WHITE, {.lift = 0});
             d.Lay(Box(-16, 20, 32, 6, 2), WHITE, {.lift = 2});
         },
         {},
         true},
        {"whats_new", DrawNews, Room(162, 92), true},
        {"program", DrawProgram, Room(64, 64), true},
    };
    return MOTIFS;
}
