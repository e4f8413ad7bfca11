/*
 * Builds the badge pieces out of symmetric halves and rings, in white with pale greys for the
 * parts that should stay darker. The table at the end gives each picture its function and room.
 * Frame and shield share one outline in two sizes, and dot and ring share one outer radius, so a
 * change to one of a pair needs the other.
 */
#include "tools/artist/pictures/Motif.h"

#include <cmath>

/// The arms, days and wreath of the weekly challenge. All are white: the game gives them the colours of a league.
namespace {

Shape Escutcheon(double size)
{
    // The right half, from the top middle down to the tip. The mirrored half is then walked
    // backwards, from tip to top, without its first and last points: both lie on the axis and are
    // already there.
    const Shape half = Joined({{0, -30}, {9, -26}, {24, -27}}, Curve({{25, -24}, {25, 2}, {17, 20}, {0, 32}}));
    Shape other = Mirrored(half);
    return Scaled(Joined(half, Shape(other.rbegin() + 1, other.rend() - 1)), size, size);
}

void DrawLeagueFrame(const Order& o) { o.d.To({}, BOX).Lay(Escutcheon(1), WHITE, {.lift = 3, .rim = 0.006, .shade = 0.5}); }

// At 0.82 the top edge sits at 24.6 against the frame's 30, so about 5 of the frame shows around
// it.
void DrawLeagueShield(const Order& o) { o.d.To({}, BOX).Lay(Escutcheon(0.82), WHITE, {.lift = 1.2, .rim = 0.005, .fold = 0}); }

/// Two twigs whose leaves stand in pairs, and grow smaller towards their tips.
void DrawLeagueWreath(const Order& o)
{
    constexpr double RADIUS = 88;
    constexpr int PAIRS = 8;
    const Spot d = o.d.To({}, BOX);
    for (const double side : {-1.0, 1.0}) {
        // The twig starts at 100 degrees, just past the bottom middle, so the two cross there. It
        // thins from 6 to 3 towards its tip.
        d.Lay(Scaled(Strip(Arc({}, RADIUS, RADIUS, 100, -48, 30), 6, 3), side, 1), Hex(0xB8B8C4), {.lift = 2});
        // Works everything out for the right twig; the last scaling by the side mirrors it.
        const auto layLeaf = [&](double degrees, double lean, double length, Colour colour) {
            const Shape leaf = Turned(Leaf(length, length * 0.46), degrees + lean);
            const double angle = degrees * M_PI / 180;
            d.Lay(Scaled(Moved(leaf, RADIUS * std::cos(angle), RADIUS * std::sin(angle)), side, 1), colour,
                  {.lift = 2.5, .rim = 0.008, .glow = 0.14, .shade = 0.45});
        };
        layLeaf(-46, -8, 30, WHITE);
        // From the tip down, so that the larger lower leaves lie over the smaller ones: pair 7
        // stands at -37 degrees with length 31, pair 0 at 82 with 38.
        for (int pair = PAIRS - 1; pair >= 0; pair--) {
            const double degrees = 82 - pair * 17, length = 38 - pair;
            layLeaf(degrees, -42, length * 0.85, Hex(0xD2D2DA));
            layLeaf(degrees, 24, length, WHITE);
        }
    }
}

void DrawWinnersMedal(const Order& o)
{
    const Spot d = o.d.To({}, BOX);
    d.Lay(Scallops(0, 0, 66, 66, 20, 0.07), Hex(0xD8D8E0), {.lift = 4, .rim = 0.008, .shade = 0.5});
    d.Lay(Disc({}, 54), WHITE, {.lift = 2.5, .rim = 0.008});
    for (double degrees = 0; degrees < 360; degrees += 15) d.Line(Arc({}, 49, 49, degrees, degrees + 8, 3), 1.6, Hex(0xA0A0B4));
}

void DrawDayOfWeek(const Order& o)
{
    o.d.To({}, BOX).Lay(Box(-12, -12, 24, 24, 7), WHITE, {.lift = 2, .rim = 0.006, .glow = 0, .grain = 0, .shade = 0.45});
}

void DrawAttemptDot(const Order& o) { o.d.To({}, BOX).Lay(Disc({}, 6.5), WHITE, {.lift = 1.2}); }

// The line runs along its middle, so the outer edge is 5.2 + 1.3 = 6.5, the radius of the dot.
void DrawAttemptRing(const Order& o) { o.d.To({}, BOX).Loop(Disc({}, 5.2), 2.6, WHITE); }

void DrawTodayMarker(const Order& o)
{
    o.d.To({}, BOX).Lay(Rounded({{-9, -4}, {9, -4}, {0, 7}}, 1.5), WHITE, {.lift = 1.5, .glow = 0});
}

} // namespace

std::span<const Motif> WeeklyMotifs()
{
    static const Motif MOTIFS[] = {
        {"weekly_frame", DrawLeagueFrame, Room(40, 40), true},       {"weekly_shield", DrawLeagueShield, Room(40, 40), true},
        {"weekly_wreath", DrawLeagueWreath, Room(128, 128), true},   {"weekly_medal", DrawWinnersMedal, Room(84, 84), true},
        {"weekly_day", DrawDayOfWeek, Room(20, 20), true, 17 * BOX}, {"weekly_dot", DrawAttemptDot, Room(12, 12), true},
        {"weekly_ring", DrawAttemptRing, Room(12, 12), true},        {"weekly_marker", DrawTodayMarker, Room(12, 12), true},
    };
    return MOTIFS;
}
