/*
 * Draws the flying weapons, puffs, glows and tile marks as stacks of cut paper, with coordinates
 * measured from the middle of the picture, x to the right and y downwards. A drawing function
 * takes its Spot from the Order and lays shapes on it from the bottom to the top, so the order of
 * the calls decides what covers what. Shapes needed in several colours or sizes take a Spot and
 * those values instead, and small lambdas in the table at the end bind them to a name.
 * EffectMotifs hands out that table, the only way in from outside.
 */
#include "tools/artist/pictures/motifs/People.h"

#include <array>
#include <cmath>

/// What flies, bursts and shines for a moment, and the marks that the game lays on tiles.
namespace {

const Colour ACTION = Hex(0x0099FF), DANGER = Hex(0xFF3300);
// It is applied through To({}, FINE), so the numbers in those functions stay in the size that is
// shown: the laser is written as 0.26 long and is cut 0.52 long.
constexpr double FINE = 2; // what lies among the extras is cut twice as large as it is shown, for their atlas is coarser

// ------------------------------------------------------------------------------------------------ flying weapons; their tip points to the right

void DrawFlyingArrow(const Order& o)
{
    Spot d = o.d;
    // The skin changes nothing but the feathers; an empty or unlisted skin falls through to cream.
    Colour feather = o.skin == "ranger"      ? Hex(0x4E7A4A)
                     : o.skin == "ninja"     ? Hex(0xA493F5)
                     : o.skin == "ursarok"   ? Hex(0x6B4632)
                     : o.skin == "mercenary" ? Hex(0x7C8496)
                                             : Hex(0xFFF3DC);
    // The two vanes mirror each other through the sign of side and share the edge at y = 0. They
    // come first, so that the shaft hides this seam.
    for (int side : {-1, 1})
        d.Lay({{-0.120, 0}, {-0.150, side * 0.030}, {-0.096, side * 0.030}, {-0.066, 0}}, feather, {.lift = 0.004});
    d.Lay(Strip({{-0.130, 0}, {0.090, 0}}, 0.013, 0.013), WOOD, {.lift = 0.005});
    // The notch at the back of the head lies at x = 0.090, exactly where the shaft ends; if one of
    // them moves, the other has to follow.
    d.Lay({{0.076, -0.028}, {0.146, 0}, {0.076, 0.028}, {0.090, 0}}, STEEL, {.lift = 0.005, .glow = 0.25});
}

void DrawClaw(const Order& o)
{
    // One scratch is laid three times, each 0.020 further right and 0.056 lower than the last,
    // which staggers them. Only the middle one, i = 0, is white.
    for (int i = -1; i <= 1; i++)
        o.d.Lay(Moved(Smooth({{-0.100, -0.060}, {0.020, -0.050}, {0.120, 0.050}, {0.050, 0.000}, {-0.040, -0.024}}), i * 0.020,
                      i * 0.056),
                i ? Hex(0xFFE3EC) : WHITE, {.lift = 0.006});
}

void DrawFlame(Spot d, Colour outer, Colour middle, Colour inner)
{
    // The three tongues lie inside each other, with their tips at -0.130, -0.066 and -0.010, so
    // each leaves a border of the colour below it. They have to be laid from the outside in, or
    // the largest would hide the others.
    d.Lay(Smooth({{0, -0.130},
                  {0.030, -0.070},
                  {0.066, -0.010},
                  {0.050, 0.060},
                  {0, 0.080},
                  {-0.050, 0.060},
                  {-0.066, -0.004},
                  {-0.024, -0.050}}),
          outer, {.lift = 0.007, .glow = 0.25});
    d.Lay(Smooth({{0.006, -0.066}, {0.036, 0.000}, {0.028, 0.050}, {0, 0.066}, {-0.030, 0.046}, {-0.030, 0.004}}), middle,
          {.lift = 0.003, .glow = 0.2});
    d.Lay(Smooth({{0.004, -0.010}, {0.018, 0.030}, {0, 0.056}, {-0.016, 0.030}}), inner, {.lift = 0});
}

void DrawFireball(const Order& o)
{
    Spot d = o.d;
    // The tails start at x = 0.010, which is inside the ball laid after them, so their roots are
    // covered. The longest is last in the list and therefore lies over the two beside it.
    for (auto [y, length] : {std::pair{-0.034, 0.120}, {0.034, 0.110}, {0.0, 0.170}})
        d.Lay(Moved(Turned(Leaf(length, 0.050), -90), 0.010, y), Hex(0xFF8A3C), {.lift = 0.004});
    // Each smaller disc sits 0.010 further right than the one below, so the bright core leans
    // towards the front and the dark border is widest behind.
    d.Lay(Disc({0.040, 0}, 0.064), Hex(0xFF6B3C), {.lift = 0.006, .glow = 0.25});
    d.Lay(Disc({0.050, 0}, 0.042), Hex(0xFFB84C), {.lift = 0.003});
    d.Lay(Disc({0.060, 0}, 0.020), Hex(0xFFF3B0), {.lift = 0});
}

void DrawBullet(const Order& o)
{
    Spot d = o.d;
    // The smoke grows towards the bullet: the puffs stand at x = -0.110, -0.070 and -0.030 with
    // widths of 0.020, 0.028 and 0.036. The bullet is laid afterwards and covers the front of the
    // last one.
    for (int i = 0; i < 3; i++)
        d.Lay(Scallops(-0.110 + i * 0.040, 0, 0.020 + i * 0.008, 0.018 + i * 0.007, 6, 0.2), {1, 1, 1, 0.9},
              {.lift = 0.004, .grain = 0.3});
    d.Lay(Disc({0.040, 0}, 0.044), Hex(0x4A4458), {.lift = 0.007, .glow = 0.35});
    d.Fill(Ellipse(0.026, -0.016, 0.012, 0.009), {1, 1, 1, 0.6});
}

void DrawIcicle(const Order& o)
{
    Spot d = o.d;
    d.Lay({{-0.090, -0.034}, {0.140, 0}, {-0.090, 0.034}, {-0.056, 0}}, Hex(0xA4E0FA), {.lift = 0.006, .glow = 0.3});
    d.Lay({{-0.070, -0.020}, {0.120, -0.002}, {-0.050, 0}}, WHITE, {.lift = 0});
    for (auto [x, y, r] : {std::tuple{-0.120, -0.030, 0.020}, {-0.130, 0.026, 0.015}, {-0.086, 0.056, 0.012}})
        d.Fill(Star({x, y}, 6, r, r * 0.35), Hex(0xDFF6FF));
}

void DrawMagic(const Order& o)
{
    Spot d = o.d;
    d.Glow({0.020, 0}, 0.130, Hex(0xA493F5, 0.7));
    d.Lay(Star({0.030, 0}, 5, 0.080, 0.036, 0.3), Hex(0xFFD98A), {.lift = 0.006, .glow = 0.3});
    d.Lay(Star({0.030, 0}, 5, 0.042, 0.018, 0.3), WHITE, {.lift = 0});
    // The trailing stars shrink with their distance from the big one, from 0.028 down to 0.016.
    // Their inner radius is a share of r, so they keep the same form at every size.
    for (auto [x, y, r] : {std::tuple{-0.070, -0.040, 0.028}, {-0.086, 0.036, 0.022}, {-0.130, 0.000, 0.016}})
        d.Lay(Star({x, y}, 4, r, r * 0.4), Hex(0xC4B4FF), {.lift = 0.004});
}

void DrawRam(const Order& o)
{
    Spot d = o.d;
    d.Lay(Strip({{-0.130, 0}, {0.010, 0}}, 0.050, 0.060), WOOD, {.lift = 0.006, .glow = 0.16});
    for (double x : {-0.100, -0.040}) d.Line({{x, -0.026}, {x, 0.026}}, 0.011, Hex(0x5A5478));
    d.Lay({{0.004, -0.050}, {0.140, 0}, {0.004, 0.050}}, GOLD, {.lift = 0.007, .glow = 0.3});
}

void DrawRock(const Order& o)
{
    Spot d = o.d;
    // The pirate's shot is a different thing altogether, a black ball with a burning fuse, so it
    // returns before any stone is laid.
    if (o.skin == "pirate") {
        d.Lay(Disc({}, 0.058), INK, {.lift = 0.007, .glow = 0.35});
        d.Lay(Strip({{0.020, -0.050}, {0.044, -0.080}, {0.070, -0.076}}, 0.010, 0.008), WOOD, {.lift = 0.003});
        d.Lay(Star({0.076, -0.078}, 6, 0.026, 0.010), Hex(0xFFB84C), {.lift = 0.003});
        return;
    }
    Colour stone = o.skin == "mercenary" ? Hex(0x7C8496) : Hex(0x8F8AA6);
    d.Lay(Rounded({{-0.062, 0.010},
                   {-0.040, -0.050},
                   {0.016, -0.062},
                   {0.060, -0.026},
                   {0.056, 0.034},
                   {0.004, 0.060},
                   {-0.046, 0.046}},
                  0.010),
          stone, {.lift = 0.008, .glow = 0.25});
    d.Lay(Rounded({{-0.040, -0.004}, {-0.026, -0.038}, {0.012, -0.046}, {0.024, -0.020}, {-0.006, 0.004}}, 0.008),
          Lit(stone, 0.3), {.lift = 0});
    // The angles are in radians, while Turned takes degrees, hence the 57.3. The spike is drawn
    // with its tip upwards, so 90 more makes it point away from the middle: a = 0.4 turns it by
    // about 113 degrees and sets it at (0.050, 0.020), on the edge of the stone.
    if (o.skin == "mercenary")
        for (double a : {0.4, 1.7, 3.0, 4.2, 5.4})
            d.Lay(Moved(Turned({{-0.012, 0}, {0, -0.030}, {0.012, 0}}, a * 57.3 + 90), 0.054 * std::cos(a), 0.052 * std::sin(a)),
                  STEEL, {.lift = 0.003});
}

void DrawSting(const Order& o)
{
    Spot d = o.d;
    d.Lay(Smooth({{-0.110, -0.026}, {0.030, -0.024}, {0.150, 0}, {0.030, 0.024}, {-0.110, 0.026}, {-0.080, 0}}), Hex(0x7C3F6E),
          {.lift = 0.006, .glow = 0.25});
    // The middle of each band is pushed 0.006 towards the tip, which makes the body look round.
    for (double x : {-0.070, -0.034, 0.002}) d.Line({{x, -0.020}, {x + 0.006, 0}, {x, 0.020}}, 0.010, Hex(0xFFE9B8));
    for (auto [x, y, r] : {std::tuple{-0.130, -0.020, 0.012}, {-0.140, 0.020, 0.009}})
        d.Lay(Disc({x, y}, r), Hex(0x9CE04A), {.lift = 0.003});
}

void DrawFlyingTrident(const Order& o)
{
    Spot d = o.d;
    d.Lay(Strip({{-0.160, 0}, {0.060, 0}}, 0.013, 0.013), Hex(0x2F7F84), {.lift = 0.005});
    // The curve gives the fork its two outer arms, which end at x = 0.100. The three points start
    // at 0.094 and so overlap those ends.
    d.Lay(Strip({{0.100, -0.040}, {0.064, -0.036}, {0.050, 0}, {0.064, 0.036}, {0.100, 0.040}}, 0.014, 0.014), GOLD,
          {.lift = 0.005});
    for (double y : {-0.040, 0.0, 0.040})
        d.Lay({{0.094, y - 0.014}, {0.144, y}, {0.094, y + 0.014}}, GOLD, {.lift = 0.003, .glow = 0.2});
    // The curve crosses the middle at x = 0.050, but the middle point begins only at 0.094. This
    // line closes the gap between them.
    d.Line({{0.05, 0}, {0.10, 0}}, 0.012, GOLD);
}

/// Its round end flies ahead.
void DrawFlyingDrop(Spot d, Colour k)
{
    // The single point at x = -0.120 is the tail, and the drop is widest at 0.046, near its front.
    // The highlight and the two droplets take their colour from k, so a caller chooses just one.
    d.Lay(Smooth({{-0.120, 0}, {-0.020, -0.034}, {0.046, -0.050}, {0.092, 0}, {0.046, 0.050}, {-0.020, 0.034}}), k,
          {.lift = 0.006, .glow = 0.25});
    d.Lay(Ellipse(0.042, -0.018, 0.022, 0.013), Lit(k, 0.7), {.lift = 0});
    for (auto [x, y, r] : {std::tuple{-0.112, -0.036, 0.013}, {-0.134, 0.026, 0.010}}) d.Lay(Disc({x, y}, r), k, {.lift = 0.003});
}

void DrawLaser(const Order& o)
{
    Spot d = o.d.To({}, FINE);
    d.Lay(Strip({{-0.130, 0}, {0.130, 0}}, 0.030, 0.030), Hex(0xFF5E7E), {.lift = 0.005, .glow = 0.25});
    d.Lay(Strip({{-0.122, 0}, {0.122, 0}}, 0.012, 0.012), WHITE, {.lift = 0});
}

void DrawZigzag(const Order& o)
{
    Spot d = o.d.To({}, FINE);
    // The first six points run along one edge to the tip at (0.140, 0.020), and the last four come
    // back along the other. The order has to stay, or the outline would cross itself.
    const Shape bolt{{-0.140, -0.030}, {-0.040, 0.000}, {-0.046, -0.052}, {0.046, -0.012}, {0.040, -0.050},
                     {0.140, 0.020},   {0.070, 0.004},  {0.076, 0.050},   {-0.014, 0.010}, {-0.008, 0.056}};
    d.Lay(bolt, Hex(0xFFD933), {.lift = 0.006, .glow = 0.3});
}

// ------------------------------------------------------------------------------------------------ puffs

void DrawPuff(Spot d, Colour k, Colour light)
{
    // Only the puff at y = -0.050 lies above the middle and gets the light colour. It is third in
    // the list, so the last two lie over its lower part and the cloud seems lit from above.
    for (auto [x, y, r] : {std::tuple{-0.070, 0.020, 0.062},
                           {0.072, 0.016, 0.060},
                           {0.000, -0.050, 0.080},
                           {-0.024, 0.040, 0.060},
                           {0.036, 0.044, 0.050}})
        d.Lay(Scallops(x, y, r, r * 0.92, 8, 0.14, x * 40), y < 0 ? light : k, {.lift = 0.007, .glow = 0.14});
}

void DrawExplosion(const Order& o)
{
    Spot d = o.d;
    // The stars have 11, 10 and 9 points, so the points of one layer do not line up with those of
    // the next all the way round.
    d.Lay(Star({}, 11, 0.190, 0.120, 0.1), Hex(0xFF6B3C), {.lift = 0.009, .glow = 0.2});
    d.Lay(Star({}, 10, 0.134, 0.084, 0.4), Hex(0xFFB84C), {.lift = 0.005});
    d.Lay(Star({}, 9, 0.078, 0.046), Hex(0xFFF3B0), {.lift = 0.003});
}

void DrawHeal(const Order& o)
{
    Spot d = o.d;
    d.Glow({}, 0.160, Hex(0x5FE08A, 0.6));
    d.Lay(Smooth({{0, 0.090},
                  {-0.090, -0.010},
                  {-0.072, -0.076},
                  {-0.022, -0.074},
                  {0, -0.040},
                  {0.022, -0.074},
                  {0.072, -0.076},
                  {0.090, -0.010}}),
          Hex(0x5FE08A), {.lift = 0.008, .glow = 0.2});
    // Both bars measure 0.024 by 0.076 and share the middle (0, -0.008). To move the cross, change
    // both.
    d.Lay(Box(-0.012, -0.046, 0.024, 0.076, 0.005), WHITE, {.lift = 0.003});
    d.Lay(Box(-0.038, -0.020, 0.076, 0.024, 0.005), WHITE, {.lift = 0.003});
}

void DrawPoison(const Order& o)
{
    Spot d = o.d;
    DrawPuff(d, Hex(0x7FB83C), Hex(0x9CE04A));
    // The skull is an ellipse and a box of the same colour. They overlap between y = 0.010 and
    // 0.022, so they read as one piece.
    d.Lay(Ellipse(0, -0.016, 0.044, 0.038), Hex(0xF6FBE4), {.lift = 0.005});
    d.Lay(Box(-0.022, 0.010, 0.044, 0.024, 0.006), Hex(0xF6FBE4), {.lift = 0});
    for (int side : {-1, 1}) d.Fill(Disc({side * 0.017, -0.014}, 0.011), Hex(0x3F5A1C));
}

void DrawShine(const Order& o)
{
    Spot d = o.d;
    d.Glow({}, 0.300, Hex(0xFFF3B0, 0.75));
    // Both stars are pressed flatter than they are wide: the large one reaches 0.300 to the side
    // but only 0.225 upwards.
    d.Fill(Scaled(Star({}, 12, 0.300, 0.080), 1, 0.75), Hex(0xFFF8D8, 0.55));
    d.Fill(Scaled(Star({}, 4, 0.260, 0.030), 1, 0.9), {1, 1, 1, 0.9});
}

void DrawRainbowFlame(const Order& o)
{
    static constexpr uint32_t COLOURS[] = {0xFF5E7E, 0xFFB84C, 0xFFF07A, 0x6FE08A, 0x5FC8F0};
    // The same flame is laid once per colour, at 1, 0.82, 0.64, 0.46 and 0.28 of its size, the
    // largest first. A sixth colour would still get 0.10, but a seventh would get -0.08 and stand
    // on its head.
    double k = 1;
    for (uint32_t colour : COLOURS) {
        o.d.Lay(Scaled(Smooth({{0, -0.130},
                               {0.030, -0.070},
                               {0.066, -0.010},
                               {0.050, 0.060},
                               {0, 0.080},
                               {-0.050, 0.060},
                               {-0.066, -0.004},
                               {-0.024, -0.050}}),
                       k, k),
                Hex(colour), {.lift = 0.003, .glow = 0.14});
        k -= 0.18;
    }
}

void DrawHalo(const Order& o)
{
    Spot d = o.d.To({}, FINE);
    // The inner line runs from 360 to 0, against the direction of the outer one, so that the two
    // joined together enclose a band and not a full disc.
    Shape hole = Arc({}, 0.088, 0.034, 360, 0, 48);
    d.Lay(Joined(Arc({}, 0.135, 0.064, 0, 360, 48), hole), GOLD, {.lift = 0.007, .rim = 0, .glow = 0.3});
    // The highlight follows the middle of the band: 0.112 and 0.049 lie halfway between its outer
    // and inner radii. If the band changes, these have to change with it.
    d.Line(Arc({}, 0.112, 0.049, 170, 260, 16), 0.010, Lit(GOLD, 0.7));
}

/// Scallops in a ring that lies on the ground.
void DrawFoam(const Order& o)
{
    Spot d = o.d.To({}, FINE);
    constexpr int COUNT = 14;
    for (int i = 0; i < COUNT; i++) {
        // The scallops go down both sides in turn: i = 0 is at the very back, i = 1 is 25.7
        // degrees to the right of it, i = 2 as far to the left, and i = 13 is at the very front.
        // Nearer ones thus overlap those behind them. COUNT has to be even for one to end up
        // exactly in front.
        const double a = (i % 2 ? 1 : -1) * ((i + 1) / 2) * 2 * M_PI / COUNT - M_PI / 2; // from the back to the front
        const double r = i % 3 ? 0.050 : 0.064;
        d.Lay(Scallops(0.40 * std::cos(a), 0.24 * std::sin(a), r, r * 0.56, 6, 0.18, i), Hex(0xFFFAEC), {.lift = 0.006});
    }
}

/// White, for the game colours them.
void DrawScrap(const Order& o)
{
    o.d.Lay(Rounded({{-0.085, -0.050}, {0.030, -0.080}, {0.090, 0.010}, {0.010, 0.075}, {-0.060, 0.045}}, 0.010), WHITE,
            {.lift = 0.014, .fold = 0.01});
}

void DrawTag(const Order& o)
{
    // Besides the four corners there is a point near the middle of each side, set slightly off the
    // straight line, so no edge is quite even.
    o.d.Lay(Rounded({{-0.270, -0.190},
                     {0.020, -0.215},
                     {0.262, -0.180},
                     {0.245, 0.010},
                     {0.272, 0.195},
                     {-0.030, 0.180},
                     {-0.252, 0.210},
                     {-0.240, 0.020}},
                    0.050),
            WHITE, {.lift = 0.018, .rim = 0.008, .glow = 0.12});
}

void DrawBubble(const Order& o)
{
    Spot d = o.d;
    // Everything here is translucent and nothing is laid as paper, so whatever stands behind the
    // bubble shows through it.
    d.Fill(Disc({}, 0.200), {0.72, 0.92, 1, 0.30});
    d.Line(Arc({}, 0.196, 0.196, 0, 360, 60), 0.010, {1, 1, 1, 0.75});
    d.Line(Arc({}, 0.160, 0.160, 195, 250, 16), 0.020, {1, 1, 1, 0.85});
    d.Fill(Disc({0.104, 0.104}, 0.015), {1, 1, 1, 0.7});
}

// ------------------------------------------------------------------------------------------------ marks on tiles

/// A ring of paper on the ground with a sign in it.
void DrawTarget(Spot d, Colour k, double r)
{
    // Circles on the ground are 0.60 as high as they are wide, because the ground is seen at a
    // slant. The inner ones keep this: 0.42 is 0.70 * 0.60, and 0.23 is about 0.38 * 0.60.
    d.Lay(Ellipse(0, 0, r, r * 0.60), k, {.lift = 0.008, .glow = 0.14});
    d.Lay(Ellipse(0, 0, r * 0.70, r * 0.42), Lit(k, 0.75), {.lift = 0, .rim = -0.003});
    d.Lay(Ellipse(0, 0, r * 0.38, r * 0.23), k, {.lift = 0.004});
}

/// A ring around whoever stands there; only a breath of colour covers the ground in it.
void DrawRing(Spot d, Colour k, double r)
{
    d.Lay(Ellipse(0, 0, r, r * 0.60), k, {.lift = 0.008, .glow = 0.14});
    // The hole goes through the ring just laid, so the thin colour has to be filled in afterwards,
    // or it would be cut away too. Both use the same ellipse, 0.504 being 0.84 * 0.60.
    d.CutOut(Ellipse(0, 0, r * 0.84, r * 0.504));
    d.Fill(Ellipse(0, 0, r * 0.84, r * 0.504), Alpha(k, 0.22));
}

/// A frame along the tile's edge; the game colours it.
void DrawFrame(Spot d, double outer, double inner, bool corners)
{
    Shape out = Diamond(outer), in = Diamond(inner);
    for (int i = 0; i < 4; i++) {
        // Both diamonds list their corners in the same order, so equal indices belong together: a
        // and e are the outer and inner corner at one end of the side, b and c at the other. The
        // modulo leads the fourth side back to the first corner.
        Point a = out[size_t(i)], b = out[size_t((i + 1) % 4)], c = in[size_t((i + 1) % 4)], e = in[size_t(i)];
        if (!corners) {
            d.Lay({a, b, c, e}, WHITE, {.lift = 0, .rim = 0.002, .glow = 0.04});
            continue;
        }
        for (bool end : {false, true}) { // only the quarters next to the corners
            // Each side is worked from both ends, and the outer and inner edge are cut at the same
            // share. Two pieces of 28 percent leave 44 percent open in the middle, and the whole
            // frame has eight pieces.
            Point from = end ? b : a, to = end ? a : b, low = end ? c : e, far = end ? e : c;
            d.Lay({from, from + (to - from) * 0.28, low + (far - low) * 0.28, low}, WHITE,
                  {.lift = 0, .rim = 0.002, .glow = 0.04});
        }
    }
}

/// White angles on dark ones, so that it is found on snow as on water.
void DrawMarker(const Order& o)
{
    const auto layAngles = [&](double outer, double inner, double arm, Colour colour) {
        const Shape out = Diamond(outer), in = Diamond(inner), middle = Diamond((outer + inner) / 2);
        for (size_t i = 0; i < 4; i++) {
            // The step towards the neighbouring corner is measured on the middle diamond and used
            // for both edges, so an arm keeps its width up to its end. Since next is taken modulo
            // 4, i + 3 is the corner before i and i + 1 the one after it.
            const auto along = [&](const Shape& edge, size_t next) { return edge[i] + (middle[next % 4] - middle[i]) * arm; };
            o.d.Lay({along(out, i + 3), out[i], along(out, i + 1), along(in, i + 1), in[i], along(in, i + 3)}, colour,
                    {.lift = 0, .rim = 0.002});
        }
    };
    // The dark angles have to come first. The white ones are 0.06 narrower on either edge and have
    // shorter arms, 0.27 against 0.30, so a dark border remains all around them.
    layAngles(0.99, 0.75, 0.30, INK);
    layAngles(0.93, 0.81, 0.27, WHITE);
}

} // namespace

std::span<const Motif> EffectMotifs()
{
    // The table is static, so the span returned from it stays valid after the call. An entry
    // without a third value takes the default room; the foam names its own, because FINE stretches
    // its ring to 0.80 by 0.48 before the scallops are added.
    static const Motif MOTIFS[] = {
        {"arrowGFX[_{style}]", DrawFlyingArrow},
        {"clawGFX", DrawClaw},
        {"fireGFX", DrawFireball},
        {"gunGFX", DrawBullet},
        {"iceGFX", DrawIcicle},
        {"magicGFX", DrawMagic},
        {"pierce_GFX", DrawRam},
        {"rockGFX[_{style}]", DrawRock},
        {"stingGFX", DrawSting},
        {"TridentGFX", DrawFlyingTrident},
        {"laserGFX", DrawLaser},
        {"burnGFX", DrawZigzag},
        {"venomGFX", [](const Order& o) { DrawFlyingDrop(o.d.To({}, FINE), Hex(0x8CD43C)); }},
        {"waterGFX", [](const Order& o) { DrawFlyingDrop(o.d.To({}, FINE), Hex(0x3CA8F0)); }},
        {"HaloGFX", DrawHalo},
        {"FoamGFX", DrawFoam, Room(100, 62)},
        {"SparkGFX", [](const Order& o) { o.d.Lay(Star({}, 5, 0.130, 0.060), WHITE, {.lift = 0.014}); }},
        {"ScrapGFX", DrawScrap},
        {"TagGFX", DrawTag},
        {"PuffGFX", [](const Order& o) { DrawPuff(o.d, Hex(0xE4E6F4), WHITE); }},
        {"DarkSmoke", [](const Order& o) { DrawPuff(o.d, Hex(0x4A4458), Hex(0x6E6884)); }},
        {"ExplosionGFX", DrawExplosion},
        {"FlameGFX", [](const Order& o) { DrawFlame(o.d, Hex(0xFF6B3C), Hex(0xFFB84C), Hex(0xFFF3B0)); }},
        {"Rainbowflame", DrawRainbowFlame},
        {"HealGFX", DrawHeal},
        {"PoisonGFX", DrawPoison},
        {"ShineGFX", DrawShine},
        {"bubble", DrawBubble},
        {"MoveTarget", [](const Order& o) { DrawTarget(o.d, ACTION, 0.120); }},
        {"DisembarkTarget",
         [](const Order& o) {
             DrawTarget(o.d, ACTION, 0.120);
             // The arrow points down to (0, 0.010), near the middle of the target. Its top at
             // -0.080 stands out a little above the ring, which ends at -0.072.
             o.d.Lay({{-0.034, -0.080},
                      {0.034, -0.080},
                      {0.034, -0.040},
                      {0.062, -0.040},
                      {0, 0.010},
                      {-0.062, -0.040},
                      {-0.034, -0.040}},
                     WHITE, {.lift = 0.007});
         }},
        {"attackTarget", [](const Order& o) { DrawRing(o.d, DANGER, 0.290); }},
        {"killTarget",
         [](const Order& o) {
             DrawRing(o.d, DANGER, 0.290);
             for (double a : {-90.0, 0.0, 90.0, 180.0}) {
                 // The tips lie on an ellipse outside the ring, again with a height of 0.60 of the
                 // width, and point outwards. The base is at 0.62 of the way, inside the ring's
                 // opening. Swapping x and y gives the direction across: at 0 degrees the tip is
                 // (0.34, 0) and the base corners are (0.211, -0.020) and (0.211, 0.020). The two
                 // factors differ to allow for the flattened ground.
                 Point p{0.34 * std::cos(a * M_PI / 180), 0.204 * std::sin(a * M_PI / 180)};
                 o.d.Lay({p, p * 0.62 + Point{p.y * 0.14, -p.x * 0.06}, p * 0.62 + Point{-p.y * 0.14, p.x * 0.06}}, DANGER,
                         {.lift = 0.006});
             }
         }},
        {"selectorISO_1_white", [](const Order& o) { DrawFrame(o.d, 0.98, 0.90, false); }},
        {"selectorISO_3_white",
         [](const Order& o) {
             o.d.Fill(Ellipse(0, 0, 0.230, 0.138), {1, 1, 1, 0.35});
             o.d.Line(Arc({}, 0.230, 0.138, 0, 360, 60), 0.022, WHITE);
         }},
        {"selectorISO_5", [](const Order& o) { DrawFrame(o.d, 0.98, 0.88, true); }},
        {"markerISO_1_white", DrawMarker},
        {"GenericFade", [](const Order& o) { o.d.Glow({}, 0.400, WHITE); }},
    };
    return MOTIFS;
}
