/*
 * Draws beasts, riding animals, insects and a few guests from cut shapes, and offers them as a
 * table of name patterns and drawing functions. Each picture is built from back to front: far
 * limbs and tails, then the body, then the part in the player's colour through LayTinted, then
 * head and eyes. The ground is at y = 0 and heights are negative, so nearly all coordinates above
 * the feet carry a minus. Small helpers for eyes, legs, feelers and insect heads are shared
 * between the beasts. The paper's shadow flag is shared state, which some functions read and
 * others switch off for a while and put back.
 */
#include "tools/artist/pictures/motifs/Animals.h"
#include "tools/artist/pictures/motifs/People.h"

#include <cmath>

/// Beasts, insects and what the ice people ride. Saddle, shell or belly are in the player's colour.
namespace {

// Four discs, each lying inside one before it, so their order must stay. Iris and pupil are
// shifted to the right and a little down, which makes the beast look that way; the highlight goes
// on last. With the default iris the pupil vanishes into it and the eye is simply dark. All
// offsets are parts of r, so the eye keeps its look at any size.
void DrawBigEye(Spot d, Point at, double r, Colour iris = INK)
{
    d.Fill(Disc(at, r), Hex(0xFFFBF0));
    d.Fill(Disc({at.x + r * 0.20, at.y + r * 0.10}, r * 0.64), iris);
    d.Fill(Disc({at.x + r * 0.24, at.y + r * 0.12}, r * 0.40), INK);
    d.Fill(Disc({at.x - r * 0.05, at.y - r * 0.22}, r * 0.20), WHITE);
}

bool IsSkin(const Order& o, std::string_view skin) { return o.skin == skin; }

// ------------------------------------------------------------------------------------------------ of the glowing woods

Colour DragonSkin(const Order& o) { return IsSkin(o, "darkelf") ? Hex(0x4A3F8A) : Hex(0xB49ADB); }
// Used together with DragonSkin, so that egg, young and grown dragon of one skin keep the same
// pair of colours. Any skin other than "darkelf" gets the lighter pair.
Colour DragonGlow(const Order& o) { return IsSkin(o, "darkelf") ? Hex(0x8FB4F0) : Hex(0x4FE0C4); }

void DrawEgg(const Order& o)
{
    Spot d = o.d;
    Colour skin = DragonSkin(o), glow = DragonGlow(o);
    // The leaves of the nest fan out at -92, -68, -44, 20, 44, 68 and 92 degrees: the added 20
    // opens the fan on both sides, and the middle leaf leans right because 0 counts as not
    // negative. i & 1 is 1 for negative odd numbers too, where i % 2 would give -1 and a negative
    // share of glow.
    for (int i = -3; i <= 3; i++)
        d.Lay(Moved(Turned(Leaf(0.100, 0.044), i * 24 + (i < 0 ? -20 : 20)), i * 0.020, 0.000),
              Mix(Hex(0x5E4890), glow, (i & 1) * 0.3), {.lift = 0.005});
    // The egg goes over the nest leaves, and the rim of the nest laid after it hides its foot. The
    // print takes the colours by reference, so it may run only while this function does.
    d.LayTinted(Smooth({{0, -0.270},
                        {0.070, -0.190},
                        {0.092, -0.090},
                        {0.050, -0.014},
                        {-0.050, -0.014},
                        {-0.092, -0.090},
                        {-0.070, -0.190}}),
                {.lift = 0.010, .glow = 0.26, .fold = 0.030, .print = [&] {
                     // The zigzag reaches 0.10 to both sides, wider than the egg, so that the band
                     // has no gap at its edge.
                     d.Line({{-0.10, -0.150}, {-0.050, -0.120}, {-0.010, -0.156}, {0.040, -0.118}, {0.10, -0.148}}, 0.018, skin);
                     // The first entry spells out Point and gives the list its type; the entries
                     // after it rely on that. Keep the type on whichever entry stands first.
                     for (Point p : {Point{-0.034, -0.204}, {0.026, -0.190}, {-0.040, -0.070}, {0.020, -0.060}, {0.056, -0.088}})
                         d.Fill(Disc(p, 0.013), glow);
                 }});
    d.Lay(Smooth({{-0.100, -0.024},
                  {-0.050, -0.050},
                  {0.0, -0.026},
                  {0.050, -0.052},
                  {0.100, -0.024},
                  {0.050, 0.008},
                  {-0.050, 0.008}}),
          Hex(0x7E6AAE), {.lift = 0.007});
}

/// Small, round and on the ground, with wings it has still to grow into.
void DrawDragon(const Order& o)
{
    Spot d = o.d;
    Colour skin = DragonSkin(o), glow = DragonGlow(o);
    // Tail and wing come before the body, which covers their roots.
    d.Lay(Strip({{-0.050, -0.050}, {-0.140, -0.030}, {-0.180, -0.080}}, 0.062, 0.014), skin, {.lift = 0.006});
    d.Lay(Moved(Turned(Leaf(0.052, 0.040), -30), -0.178, -0.072), glow, {.lift = 0.004});
    d.Lay(Smooth({{-0.020, -0.140}, {-0.110, -0.260}, {-0.180, -0.236}, {-0.160, -0.180}, {-0.120, -0.170}, {-0.090, -0.110}}),
          glow, {.lift = 0.006, .glow = 0.2, .print = [&] {
                     // Both ribs start at the wing's root and run to the two lower points of its
                     // outline.
                     for (Point p : {Point{-0.170, -0.220}, {-0.120, -0.170}})
                         d.Line({{-0.020, -0.140}, p}, 0.006, Dim(glow, 0.25));
                 }});
    for (double x : {-0.044, 0.050}) d.Lay(Ellipse(x, -0.014, 0.040, 0.022), Dim(skin, 0.12), {.lift = 0.005});
    d.Lay(Smooth({{-0.090, -0.070}, {-0.060, -0.150}, {0.030, -0.176}, {0.092, -0.110}, {0.070, -0.020}, {-0.050, -0.016}}), skin,
          {.lift = 0.009, .glow = 0.18});
    // The belly carries the player's colour. Its stripes are dark at an opacity of 0.25, so they
    // shade whatever colour lies beneath instead of replacing it.
    d.LayTinted(Smooth({{-0.010, -0.100}, {0.040, -0.136}, {0.084, -0.100}, {0.064, -0.030}, {0.010, -0.026}}),
                {.lift = 0.003, .glow = 0.16, .print = [&] {
                     for (int i = 0; i < 4; i++)
                         d.Line(Arc({0.040, -0.130 + i * 0.026}, 0.060, 0.014, 10, 170, 10), 0.005, {0.1, 0.07, 0.3, 0.25});
                 }});
    // The crest climbs along the back: each leaf stands 0.030 further right, 0.016 higher and 20
    // degrees more upright than the last, from -50 to -10.
    for (int i = 0; i < 3; i++)
        d.Lay(Moved(Turned(Leaf(0.036, 0.026), -50 + i * 20), -0.050 + i * 0.030, -0.150 - i * 0.016), glow, {.lift = 0.003});
    // The horns are laid before the head, which then covers their lower ends.
    for (double x : {0.036, 0.080})
        d.Lay(Strip({{x, -0.296}, {x - 0.016, -0.336}, {x - 0.004, -0.366}}, 0.018, 0.006), CREAM, {.lift = 0.004});
    d.Lay(Smooth({{0.000, -0.230},
                  {0.026, -0.300},
                  {0.090, -0.306},
                  {0.130, -0.250},
                  {0.176, -0.216},
                  {0.160, -0.176},
                  {0.070, -0.160}}),
          skin, {.lift = 0.009, .glow = 0.18});
    d.Fill(Ellipse(0.164, -0.210, 0.006, 0.008), INK);
    d.Line(Arc({0.120, -0.200}, 0.040, 0.018, 30, 130, 10), 0.005, Dim(skin, 0.5));
    DrawBigEye(d, {0.076, -0.244}, 0.025, glow);
}

/// Grown and in the air: its shadow is a picture of its own.
void DrawLargeDragon(const Order& o)
{
    // The whole beast is drawn 0.110 higher than the spot, which leaves the ground below it free
    // for the separate shadow.
    Spot d = o.d.To({0, -0.110});
    Colour skin = DragonSkin(o), glow = DragonGlow(o);
    // Draws one wing, mirrored by side. It is called twice, with the body in between: first the
    // far wing in a dimmed glow, then the near one over body, neck and crest.
    auto wing = [&](int side, Colour k) {
        Shape web = Smooth({{side * 0.020, -0.220},
                            {side * 0.110, -0.440},
                            {side * 0.250, -0.480},
                            {side * 0.360, -0.380},
                            {side * 0.290, -0.330},
                            {side * 0.300, -0.250},
                            {side * 0.200, -0.250},
                            {side * 0.180, -0.180},
                            {side * 0.080, -0.160}});
        // The web is moved left by 0.040 as a finished shape. The ribs in the print are not part
        // of that shape, so they subtract the same 0.04 by hand; change both together.
        d.Lay(Moved(web, -0.040, 0), k,
              {.lift = 0.010, .glow = 0.22, .print = [&, side] {
                   for (Point p : {Point{side * 0.350, -0.370}, {side * 0.300, -0.256}, {side * 0.180, -0.190}})
                       d.Line({{side * 0.020 - 0.04, -0.220}, {side * 0.140 - 0.04, -0.420}, {p.x - 0.04, p.y}}, 0.009,
                              Dim(k, 0.25));
               }});
    };
    wing(1, Dim(glow, 0.2));
    d.Lay(Strip({{-0.060, -0.130}, {-0.200, -0.060}, {-0.310, -0.110}, {-0.360, -0.070}}, 0.090, 0.014), skin, {.lift = 0.008});
    d.Lay(Moved(Turned(Leaf(0.090, 0.070), -74), -0.346, -0.076), glow, {.lift = 0.005});
    for (double x : {-0.030, 0.070})
        d.Lay(Strip({{x, -0.100}, {x + 0.016, -0.030}, {x + 0.046, -0.024}}, 0.040, 0.020), Dim(skin, 0.15), {.lift = 0.005});
    d.Lay(Smooth({{-0.120, -0.140}, {-0.070, -0.230}, {0.050, -0.260}, {0.130, -0.210}, {0.110, -0.100}, {-0.040, -0.070}}), skin,
          {.lift = 0.010, .glow = 0.18});
    d.LayTinted(Smooth({{-0.020, -0.120}, {0.060, -0.190}, {0.130, -0.190}, {0.112, -0.098}, {0.010, -0.074}}),
                {.lift = 0.003, .glow = 0.16, .print = [&] {
                     for (int i = 0; i < 5; i++)
                         d.Line(Arc({0.070, -0.200 + i * 0.028}, 0.100, 0.018, 10, 170, 12), 0.006, {0.1, 0.07, 0.3, 0.25});
                 }});
    // The neck overlaps the body below and the head above, so neither joint shows.
    d.Lay(Strip({{0.070, -0.200}, {0.150, -0.270}, {0.150, -0.360}}, 0.110, 0.080), skin, {.lift = 0.008});
    // The height grows with i squared, so the crest first runs along the back and then climbs the
    // neck: the steps up are 0.005 at first and 0.045 at the end.
    for (int i = 0; i < 6; i++)
        d.Lay(Moved(Turned(Leaf(0.050, 0.036), -64 + i * 12), -0.080 + i * 0.036, -0.214 - i * i * 0.005), glow, {.lift = 0.004});
    wing(-1, glow);
    for (double x : {0.130, 0.176})
        d.Lay(Strip({{x, -0.430}, {x - 0.050, -0.490}, {x - 0.040, -0.540}}, 0.024, 0.006), CREAM, {.lift = 0.005});
    d.Lay(Smooth({{0.090, -0.370},
                  {0.120, -0.446},
                  {0.210, -0.452},
                  {0.262, -0.390},
                  {0.330, -0.350},
                  {0.310, -0.296},
                  {0.180, -0.290}}),
          skin, {.lift = 0.010, .glow = 0.18});
    d.Fill(Ellipse(0.312, -0.344, 0.009, 0.011), INK);
    d.Line(Arc({0.250, -0.326}, 0.060, 0.020, 20, 130, 10), 0.007, Dim(skin, 0.5));
    // A single tooth that hangs below the line of the mouth.
    d.Lay({{0.274, -0.314}, {0.284, -0.290}, {0.292, -0.314}}, WHITE, {.lift = 0.002});
    DrawBigEye(d, {0.186, -0.382}, 0.030, glow);
}

void DrawDragonShadow(const Order& o)
{
    // Body and wings are joined and cast in one call; two calls would lay one shadow over another
    // where the ellipses overlap.
    o.d.Shadow(Joined(Ellipse(0, 0.02, 0.150, 0.060), Ellipse(-0.02, 0.02, 0.280, 0.040)), 0.016, 0.42);
}

/// A serpent in three arcs that rise from the water.
void DrawSerpent(const Order& o)
{
    Spot d = o.d;
    Colour skin = Hex(0x4A8FA8), glow = Hex(0x4FE0C4);
    // The pale foam where the body enters the water counts as a kind of shadow here and is left
    // out when the paper has shadows switched off.
    if (d.paper.shadows)
        for (double x : {-0.240, -0.060, 0.140}) d.Fill(Ellipse(x, 0.004, 0.110, 0.030), {1, 1, 1, 0.35});
    d.Lay(Strip({{-0.320, 0.000}, {-0.340, -0.100}, {-0.290, -0.130}}, 0.050, 0.016), skin, {.lift = 0.006});
    d.Lay(Moved(Turned(Leaf(0.080, 0.070), 30), -0.300, -0.120), glow, {.lift = 0.005});
    // Two of the arches come from this loop, the smaller one at the back; the neck further down is
    // the third. x is the middle of an arch and r its half width.
    for (auto [x, r] : {std::pair{-0.200, 0.070}, {-0.010, 0.100}}) {
        // The outline goes over the outer arc from left to right and back along the inner one,
        // from 360 down to 180. Both in the same direction would make the outline cross itself.
        // For r = 0.100 the arch is 0.140 high outside and 0.055 inside.
        Shape arc = Joined(Arc({x, 0.004}, r, r * 1.4, 180, 360, 24), Arc({x, 0.004}, r * 0.36, r * 0.55, 360, 180, 16));
        d.Lay(arc, skin, {.lift = 0.009, .glow = 0.2});
        // The player's colour runs as a band between the inner and outer edge. It starts and ends
        // 10 degrees short of the water.
        d.LayTinted(Strip(Arc({x, 0.004}, r * 0.62, r * 0.90, 190, 350, 20), r * 0.22, r * 0.22), {.lift = 0.002, .glow = 0.14});
        // The middle fin stands highest and the outer two lean 34 degrees away from it. For r =
        // 0.100 their heights are -0.128 in the middle and -0.104 at the sides.
        for (int i = -1; i <= 1; i++)
            d.Lay(Moved(Turned(Leaf(r * 0.60, r * 0.46), i * 34), x + i * r * 0.55, 0.010 - r * (1.38 - std::abs(i) * 0.24)),
                  glow, {.lift = 0.004});
    }
    d.Lay(Smooth({{0.110, 0.004},
                  {0.130, -0.160},
                  {0.120, -0.290},
                  {0.180, -0.350},
                  {0.262, -0.330},
                  {0.340, -0.270},
                  {0.330, -0.226},
                  {0.240, -0.226},
                  {0.220, -0.120},
                  {0.230, 0.004}}),
          skin, {.lift = 0.011, .glow = 0.2});
    d.LayTinted(Smooth({{0.180, 0.000}, {0.190, -0.120}, {0.190, -0.220}, {0.232, -0.226}, {0.218, -0.120}, {0.226, 0.000}}),
                {.lift = 0.002, .print = [&] {
                     // Seven faint bars, 0.030 apart, each a little higher at its right end, mark
                     // the scales of the throat.
                     for (int i = 0; i < 7; i++)
                         d.Line({{0.17, -0.020 - i * 0.030}, {0.24, -0.024 - i * 0.030}}, 0.005, {0.1, 0.07, 0.3, 0.25});
                 }});
    for (int i = 0; i < 4; i++)
        d.Lay(Moved(Turned(Leaf(0.060, 0.044), -70 + i * 22), 0.116 + i * 0.012, -0.150 - i * 0.054), glow, {.lift = 0.005});
    d.Fill(Ellipse(0.328, -0.266, 0.007, 0.009), INK);
    d.Line(Arc({0.280, -0.256}, 0.050, 0.016, 20, 130, 10), 0.006, Dim(skin, 0.5));
    DrawBigEye(d, {0.216, -0.296}, 0.026, glow);
}

/// The tribe's own animal, grown, with glowing marks and a wreath of light.
void DrawEnchanted(const Order& o)
{
    // This is a copy, so the brighter coat stays in this picture and the look in the order keeps
    // its own.
    Look look = o.look;
    Spot d = o.d;
    // The look keeps its coat as a packed number, so the colour is unpacked, lightened and packed
    // again with red on top. Each channel must lie between 0 and 1: 1 becomes 255, and 0.5 becomes
    // 127 because the fraction is cut off. A larger value would run over into the next channel.
    auto bright = [](uint32_t k) {
        Colour c = Lit(Hex(k), 0.12);
        return uint32_t(c.r * 255) << 16 | uint32_t(c.g * 255) << 8 | uint32_t(c.b * 255);
    };
    look.animal.coat = bright(look.animal.coat);
    const Colour glow = Hex(0x4FE0C4);
    bool shadows = d.paper.shadows;
    // DrawAnimal draws on the same paper, so the flag is switched off just for that call. It must
    // be put back to its earlier value, not simply to true, since the caller may have had it off
    // already.
    d.paper.shadows = false;
    DrawAnimal(d.To({-0.030, 0}, 1.55), look);
    d.paper.shadows = shadows;
    // Each mark is a soft halo of about twice its size with a lighter four-pointed star on top.
    // They are laid after the animal, so they sit on its coat.
    for (auto [x, y, r] :
         {std::tuple{-0.100, -0.170, 0.012}, {-0.050, -0.140, 0.016}, {0.010, -0.165, 0.011}, {-0.130, -0.110, 0.009}}) {
        d.Glow({x, y}, r * 2.1, Alpha(glow, 0.6));
        d.Fill(Star({x, y}, 4, r * 1.5, r * 0.6), Lit(glow, 0.45));
    }
    // The lower part of a flat ellipse, open at the back, lies in front of the feet like a ring of
    // light.
    d.Line(Arc({0.02, -0.02}, 0.150, 0.036, 20, 160, 20), 0.007, Alpha(glow, 0.9));
}

// ------------------------------------------------------------------------------------------------ of the drowned meadows

void DrawCrab(const Order& o)
{
    // The skin decides the colours, and "swamp" also adds two tufts of moss at the end. Any other
    // skin gets the orange shell.
    Spot d = o.d;
    bool swamp = IsSkin(o, "swamp");
    Colour shell = swamp ? Hex(0x7E9A4A) : Hex(0xF2845C), dark = Dim(shell, 0.22), moss = swamp ? Hex(0xC9D84E) : Hex(0xFFD9A0);
    // From one leg to the next the knee moves out and down while the foot moves in. On the right
    // the knees lie at (0.190, -0.130), (0.202, -0.094) and (0.214, -0.058), which keeps the three
    // apart.
    for (int side : {-1, 1})
        for (int i = 0; i < 3; i++)
            d.Lay(Strip({{side * 0.100, -0.080 + i * 0.012},
                         {side * (0.190 + i * 0.012), -0.130 + i * 0.036},
                         {side * (0.232 - i * 0.020), -0.010 + i * 0.012}},
                        0.034, 0.012),
                  dark, {.lift = 0.006});
    for (int side : {-1, 1}) {
        d.Lay(Strip({{side * 0.110, -0.130}, {side * 0.210, -0.190}, {side * 0.200, -0.270}}, 0.046, 0.040), shell,
              {.lift = 0.008});
        // The claw is turned around its own origin before it is moved to the end of the arm; the
        // other way round it would swing about the crab's feet. It is turned by 12 degrees to
        // either side but not mirrored.
        d.Lay(Moved(Turned(Smooth({{-0.046, 0.030},
                                   {-0.060, -0.060},
                                   {-0.014, -0.120},
                                   {-0.004, -0.060},
                                   {0.016, -0.110},
                                   {0.058, -0.060},
                                   {0.046, 0.030}}),
                           side * 12),
                    side * 0.206, -0.276),
              shell, {.lift = 0.010, .glow = 0.2});
    }
    d.Lay(Smooth({{-0.170, -0.090},
                  {-0.120, -0.200},
                  {0, -0.236},
                  {0.120, -0.200},
                  {0.170, -0.090},
                  {0.090, -0.030},
                  {-0.090, -0.030}}),
          shell, {.lift = 0.012, .glow = 0.22});
    // Only the top of the shell is tinted, so a rim of the skin's own colour stays visible around
    // it.
    d.LayTinted(Smooth({{-0.120, -0.110}, {-0.084, -0.186}, {0, -0.214}, {0.084, -0.186}, {0.120, -0.110}, {0, -0.086}}),
                {.lift = 0.004, .glow = 0.2, .print = [&] {
                     for (Point p : {Point{-0.060, -0.150}, {0.0, -0.180}, {0.060, -0.146}, {0.010, -0.120}})
                         d.Fill(Disc(p, 0.013), {1, 1, 1, 0.5});
                 }});
    for (int side : {-1, 1}) {
        // The stalks start on the shell and end beneath the eyes, so they have to come first.
        d.Line({{side * 0.040, -0.210}, {side * 0.050, -0.262}}, 0.013, dark);
        DrawBigEye(d, {side * 0.052, -0.270}, 0.025);
    }
    d.Line(Arc({0, -0.070}, 0.050, 0.018, 20, 160, 12), 0.007, Dim(shell, 0.45));
    if (swamp)
        for (Point p : {Point{-0.104, -0.180}, {0.110, -0.174}})
            d.Lay(Scallops(p.x, p.y, 0.032, 0.020, 6, 0.2), moss, {.lift = 0.004});
}

void DrawJelly(const Order& o)
{
    Spot d = o.d;
    bool swamp = IsSkin(o, "swamp");
    Colour skin = swamp ? Hex(0xA8C46A) : Hex(0xF7A8C8), frill = swamp ? Hex(0x6E8A3C) : Hex(0xC86CB0);
    if (d.paper.shadows) d.Fill(Ellipse(0, 0.010, 0.150, 0.040), {1, 1, 1, 0.35});
    // The middle of each arm is pushed 0.014 right for odd i and left for even i, so neighbours
    // wave against each other. Outer arms end slightly lower, and the two colours alternate in the
    // same rhythm.
    for (int i = -3; i <= 3; i++)
        d.Lay(
            Strip(
                {{i * 0.034, -0.170}, {i * 0.042 + (i % 2 ? 0.014 : -0.014), -0.090}, {i * 0.038, -0.010 + std::abs(i) * 0.006}},
                0.030, 0.010),
            i % 2 ? skin : frill, {.lift = 0.005});
    // The bell covers the upper ends of the arms, and the row of discs laid after it softens its
    // lower edge.
    d.LayTinted(Smooth({{-0.140, -0.170},
                        {-0.120, -0.290},
                        {0, -0.360},
                        {0.120, -0.290},
                        {0.140, -0.170},
                        {0.070, -0.150},
                        {0, -0.164},
                        {-0.070, -0.150}}),
                {.lift = 0.010, .glow = 0.28, .print = [&] {
                     for (int i = -2; i <= 2; i++)
                         d.Line(Arc({0, -0.170}, 0.140 * i / 3.0, 0.180, i < 0 ? 90 : 270, i < 0 ? 270 : 450, 16), 0.006,
                                {1, 1, 1, 0.35});
                     d.Fill(Ellipse(-0.050, -0.290, 0.034, 0.022), {1, 1, 1, 0.4});
                 }});
    for (int i = -3; i <= 3; i++) d.Lay(Disc({i * 0.040, -0.158 - (i % 2 ? 0.004 : 0)}, 0.022), skin, {.lift = 0.004});
    // Both eyes and the mouth are shifted right by the same 0.014, which turns the face a little
    // to the side.
    for (int side : {-1, 1}) DrawBigEye(d, {side * 0.040 + 0.014, -0.222}, 0.024);
    d.Line(Arc({0.014, -0.200}, 0.014, 0.010, 20, 160, 8), 0.006, INK);
}

void DrawShark(const Order& o)
{
    Spot d = o.d;
    bool swamp = IsSkin(o, "swamp");
    Colour skin = swamp ? Hex(0x6E8A5A) : Hex(0x6F94B8), belly = swamp ? Hex(0xD8DC9A) : Hex(0xF4F6F2);
    if (d.paper.shadows) d.Fill(Ellipse(0.01, 0.014, 0.230, 0.052), {1, 1, 1, 0.35});
    // Tail and back fin go beneath the body; the front fin is laid after body and harness and so
    // appears nearer.
    d.Lay(Smooth({{-0.170, -0.060}, {-0.250, -0.190}, {-0.214, -0.200}, {-0.170, -0.120}, {-0.240, -0.010}, {-0.196, -0.014}}),
          Dim(skin, 0.1), {.lift = 0.006});
    d.Lay(Smooth({{-0.040, -0.140}, {-0.060, -0.270}, {-0.020, -0.266}, {0.070, -0.150}}), Dim(skin, 0.06), {.lift = 0.006});
    d.Lay(Smooth({{-0.200, -0.070},
                  {-0.080, -0.150},
                  {0.080, -0.172},
                  {0.210, -0.120},
                  {0.250, -0.080},
                  {0.180, -0.010},
                  {-0.060, 0.006}}),
          skin,
          {.lift = 0.011, .glow = 0.18, .print = [&] {
               // The pale belly reaches beyond the body below and at the nose, so its colour runs
               // right up to the outline there.
               d.Fill(Smooth({{0.280, -0.060}, {0.120, -0.062}, {0.0, -0.040}, {-0.120, -0.040}, {-0.050, 0.04}, {0.24, 0.04}}),
                      belly);
           }});
    // the harness of its people
    d.LayTinted(Smooth({{-0.070, -0.156}, {0.000, -0.176}, {0.020, -0.090}, {0.000, -0.010}, {-0.060, -0.010}, {-0.046, -0.090}}),
                {.lift = 0.004, .glow = 0.16, .print = [&] {
                     for (int i = 0; i < 3; i++) d.Fill(Disc({-0.020, -0.130 + i * 0.044}, 0.009), CREAM);
                 }});
    d.Lay(Smooth({{0.040, -0.050}, {0.100, -0.040}, {0.060, 0.040}, {0.030, 0.030}}), Dim(skin, 0.08), {.lift = 0.006});
    // The gills use the right half of an ellipse, from -80 to 80 degrees, so they bulge towards
    // the head.
    for (int i = 0; i < 3; i++) d.Line(Arc({0.080 + i * 0.016, -0.080}, 0.012, 0.026, -80, 80, 8), 0.005, Dim(skin, 0.35));
    d.Line({{0.140, -0.036}, {0.190, -0.046}, {0.226, -0.066}}, 0.007, Dim(skin, 0.5));
    // Each tooth stands 0.018 further right and 0.005 higher than the last, because the line of
    // the mouth rises towards the nose.
    for (int i = 0; i < 4; i++)
        d.Fill({{0.150 + i * 0.018, -0.040 - i * 0.005},
                {0.164 + i * 0.018, -0.042 - i * 0.005},
                {0.158 + i * 0.018, -0.024 - i * 0.005}},
               WHITE);
    DrawBigEye(d, {0.176, -0.100}, 0.019);
}

/// An arm that comes in from one side and curls in the middle of the tile. The name tells where the tile lies, seen from the beast.
void DrawTentacle(Spot d, Point from, double size = 1)
{
    Colour skin = Hex(0xF28FB4), sucker = Hex(0xFFE3EC);
    // A vector at right angles to the arm that gives it its sway. Its length is 0.4 of the
    // distance, but at most 0.14, and the limit takes over from a distance of 0.35. For (0.120,
    // 0.080) the distance is about 0.144, so 0.4 applies and the sway is about 0.058.
    const Point side = Point{-from.y, from.x} * std::min(0.4, 0.14 / std::hypot(from.x, from.y));
    // The arm first bends to one side and then to the other. From the fourth point on the
    // coordinates are fixed and form the curl around the middle, so from changes only the way in.
    // size does not touch these points; it changes the thickness alone.
    Shape arm{from,
              from * 0.66 + side * 0.5,
              from * 0.34 - side * 0.4 + Point{0, -0.016},
              Point{0.020, -0.050},
              {0.012, -0.100},
              {-0.030, -0.116},
              {-0.052, -0.086},
              {-0.034, -0.064}};
    Shape smooth = Curve(arm);
    // the arm is the player's; its pale underside with the suckers lies to one side
    d.LayTinted(Strip(smooth, 0.088 * size, 0.022 * size), {.lift = 0.010, .glow = 0.16}, skin);
    // A second line that runs beside the middle of the arm and always keeps to the same side of
    // its direction.
    Shape under;
    for (size_t i = 0; i < smooth.size(); i++) {
        // The direction is taken from the point before to the point after. At both ends the index
        // is held inside the curve, so there the point itself stands in for the neighbour it
        // lacks.
        const Point along = smooth[std::min(i + 1, smooth.size() - 1)] - smooth[i ? i - 1 : 0];
        // The lower limit keeps the division below from failing where neighbouring points
        // coincide. The distance from the middle line shrinks from 0.024 towards 0.008 times size,
        // in step with the tapering arm.
        const double length = std::max(1e-9, std::hypot(along.x, along.y)),
                     width = (0.024 - 0.016 * double(i) / double(smooth.size())) * size;
        under.push_back(smooth[i] + Point{-along.y, along.x} * (width / length));
    }
    d.Lay(Strip(under, 0.030 * size, 0.006 * size), sucker, {.lift = 0, .rim = 0.002, .glow = 0.1});
    // Every fourth point gets a sucker, without the first three and the last eight, where the arm
    // is thinnest. The 8 is added to i because subtracting it from an unsigned size would wrap
    // around on a short curve. Halfway along, a sucker has 0.7 of its full radius.
    for (size_t i = 3; i + 8 < under.size(); i += 4)
        d.Fill(Disc(under[i], 0.0085 * size * (1 - 0.6 * double(i) / double(under.size()))), Dim(skin, 0.1));
}

// The order must match TO in DrawTentacleTile: the same index means the same direction in both.
// Opposite directions lie four places apart.
constexpr std::string_view WINDS[8] = {"SW", "W", "NW", "N", "NE", "E", "SE", "S"};

void DrawTentacleTile(const Order& o)
{
    // Where a neighbour in each direction lies on the screen, going clockwise from the bottom:
    // "SW" is straight down, "NW" left, "NE" straight up and "SE" right.
    static constexpr Point TO[8] = {
        {0, HALF_HEIGHT},  {-HALF_WIDTH / 2, HALF_HEIGHT / 2}, {-HALF_WIDTH, 0}, {-HALF_WIDTH / 2, -HALF_HEIGHT / 2},
        {0, -HALF_HEIGHT}, {HALF_WIDTH / 2, -HALF_HEIGHT / 2}, {HALF_WIDTH, 0},  {HALF_WIDTH / 2, HALF_HEIGHT / 2}};
    for (int i = 0; i < 8; i++)
        if (o.word == WINDS[i]) return DrawTentacle(o.d, TO[(i + 4) % 8] * 1.8, 1.25); // from below the beast
    // Any word that is not in WINDS ends up here. Four smaller arms start near the middle and curl
    // outwards: -0.9 times p points from each arm's own place back to the centre.
    for (Point p : {Point{-0.130, -0.020}, {0.130, -0.020}, {-0.070, 0.060}, {0.070, 0.060}})
        DrawTentacle(o.d.To({p.x * 1.2, p.y + 0.02}, 0.75), p * -0.9, 0.9); // Center
}

// ------------------------------------------------------------------------------------------------ of the ice

const Colour FUR = Hex(0xF4FAFF), ICE = Hex(0xA4D8F0);

/// A walrus with a saddle; where it breathes, the sea freezes.
void DrawIceMaker(const Order& o)
{
    Spot d = o.d;
    // The two tail fins point left, at -104 and -70 degrees, and the body laid next covers their
    // roots.
    for (double a : {-18.0, 16.0})
        d.Lay(Moved(Turned(Leaf(0.110, 0.056), -86 + a), -0.150, -0.050), Hex(0x6E7EA4), {.lift = 0.005});
    d.Lay(Smooth({{-0.180, -0.050},
                  {-0.110, -0.150},
                  {0.020, -0.200},
                  {0.100, -0.290},
                  {0.180, -0.280},
                  {0.214, -0.200},
                  {0.180, -0.040},
                  {0.0, -0.006}}),
          Hex(0x7E90B8), {.lift = 0.011, .glow = 0.18});
    // The saddle holds the player's colour. The front flipper comes after it and the head's
    // details last, so nothing covers the tusks.
    d.LayTinted(Smooth({{-0.110, -0.146}, {0.010, -0.196}, {0.060, -0.110}, {0.050, -0.040}, {-0.060, -0.030}, {-0.090, -0.070}}),
                {.lift = 0.005, .glow = 0.16, .print = [&] {
                     d.Line({{-0.08, -0.036}, {0.010, -0.046}, {0.060, -0.060}}, 0.014, CREAM);
                     for (Point p : {Point{-0.050, -0.100}, {0.000, -0.124}}) d.Fill(Star(p, 6, 0.020, 0.006), CREAM);
                 }});
    d.Lay(Smooth({{0.070, -0.060}, {0.130, -0.040}, {0.150, 0.010}, {0.070, 0.008}}), Hex(0x6E7EA4), {.lift = 0.006});
    d.Lay(Ellipse(0.186, -0.186, 0.046, 0.034), Hex(0xB4C0DC), {.lift = 0.005, .glow = 0.2});
    for (double x : {0.166, 0.206})
        d.Lay(Smooth({{x - 0.010, -0.166}, {x + 0.010, -0.166}, {x + 0.006, -0.070}}), Hex(0xFFF8E8), {.lift = 0.005});
    d.Fill(Ellipse(0.206, -0.204, 0.012, 0.008), INK);
    for (double y : {-0.188, -0.176}) d.Line({{0.164, y}, {0.150, y + 0.010}}, 0.003, INK);
    DrawBigEye(d, {0.156, -0.236}, 0.019);
    // Three flakes in front of the snout stand for the frozen breath.
    for (auto [x, y, r] : {std::tuple{0.262, -0.150, 0.024}, {0.296, -0.100, 0.018}, {0.254, -0.080, 0.014}})
        d.Fill(Star({x, y}, 6, r, r * 0.3), Hex(0xDFF6FF));
}

/// Two runners, a seat of furs and a doll's coat in it; the lance is a picture of its own.
void DrawSled(const Order& o)
{
    Spot d = o.d;
    // The runner with the negative y is the far one; it is drawn first and darker, so that the
    // near one stands out before it.
    for (double y : {-0.018, 0.012})
        d.Lay(Strip({{-0.200, y}, {0.160, y}, {0.220, y - 0.050}, {0.200, y - 0.100}}, 0.018, 0.014),
              y < 0 ? Dim(WOOD, 0.2) : WOOD, {.lift = 0.006});
    for (double x : {-0.120, 0.020, 0.120})
        d.Lay(Strip({{x, -0.070}, {x, 0.000}}, 0.016, 0.016), Dim(WOOD, 0.1), {.lift = 0.004});
    // The coat has its own origin, set back and raised on the seat. It is drawn before the ice of
    // the sled, which then hides its lower part.
    Spot r = d.To({-0.020, -0.030});
    r.LayTinted(Smooth({{-0.046, -0.205},
                        {0.046, -0.205},
                        {0.070, -0.110},
                        {0.076, -0.040},
                        {0, -0.030},
                        {-0.076, -0.040},
                        {-0.070, -0.110}}),
                {.lift = 0.007, .fold = 0.006});
    r.LayTinted(Strip({{0.046, -0.175}, {0.086, -0.146}, {0.116, -0.128}}, 0.044, 0.036), {.lift = 0.006, .glow = 0.14});
    // This hand lies at (0.118, -0.126) from the coat's origin, which is (0.098, -0.156) from the
    // sled's. DrawSledLance draws its hand at exactly that place and in the same size, so a change
    // to the coat's origin or to this hand has to be made there too.
    r.Lay(Ellipse(0.118, -0.126, 0.023, 0.022), CREAM, {.lift = 0.003});
    r.Lay(Scallops(0, -0.194, 0.070, 0.034, 10, 0.16), FUR, {.lift = 0.005});
    d.Lay(Smooth({{-0.190, -0.140},
                  {-0.170, -0.160},
                  {-0.080, -0.110},
                  {0.110, -0.100},
                  {0.190, -0.130},
                  {0.160, -0.050},
                  {-0.150, -0.044}}),
          ICE, {.lift = 0.010, .glow = 0.18});
    d.LayTinted({{-0.166, -0.092}, {0.168, -0.092}, {0.162, -0.066}, {-0.158, -0.066}}, {.lift = 0});
    d.Lay(Scallops(-0.030, -0.112, 0.110, 0.022, 13, 0.2), FUR, {.lift = 0.005});
}

void DrawSledLance(const Order& o)
{
    Spot d = o.d;
    d.Lay(Strip({{0.020, -0.090}, {0.250, -0.220}}, 0.018, 0.014), WOOD, {.lift = 0.008});
    d.Lay({{0.240, -0.232}, {0.330, -0.264}, {0.262, -0.200}}, ICE, {.lift = 0.006, .glow = 0.25});
    // The hand goes over the shaft, so it seems to grip it, and it covers the hand that DrawSled
    // has at the same place.
    d.Lay(Ellipse(0.098, -0.156, 0.023, 0.022), CREAM, {.lift = 0.003});
}

/// A castle of ice blocks that glides.
void DrawFortress(const Order& o)
{
    Spot d = o.d;
    // Draws one block seen from a corner: left face, right face, top, then the battlements on the
    // two front edges. x and y give the middle of its base, half its half width, high its height.
    // The left is lighter than the right and the top lightest, so the light comes from the left.
    auto wall = [&](double x, double y, double half, double high, Colour k) {
        // The front corner lies 0.6 times the half width below the middle, and this slope holds
        // for all edges. For the lower block it is 0.144, which puts the foot of that corner at
        // 0.064.
        double low = half * 0.6;
        d.Lay({{x - half, y}, {x, y + low}, {x, y + low - high}, {x - half, y - high}}, Lit(k, 0.3),
              {.lift = 0.006, .rim = 0.0035});
        d.Lay({{x + half, y}, {x, y + low}, {x, y + low - high}, {x + half, y - high}}, Dim(k, 0.08), {.lift = 0, .rim = 0.0035});
        d.Lay({{x - half, y - high}, {x, y - low - high}, {x + half, y - high}, {x, y + low - high}}, Lit(k, 0.55),
              {.lift = 0, .rim = 0.0035});
        // Four teeth stand on each front edge, starting at the outer corner. Each takes 0.15 of
        // the edge and the next begins after 0.27, which leaves gaps of 0.12. Moving down by the
        // same share of low keeps them on the slanting rim.
        for (int i = 0; i < 4; i++)
            for (int side : {-1, 1}) {
                Point p{x + side * half * (1 - i * 0.27), y - high + low * i * 0.27};
                d.Lay({p, p + Point{-side * half * 0.15, low * 0.15}, p + Point{-side * half * 0.15, low * 0.15 - 0.028},
                       p + Point{0, -0.028}},
                      side < 0 ? Lit(k, 0.4) : k, {.lift = 0, .rim = 0.003});
            }
    };
    d.Lay(Smooth({{-0.270, -0.090}, {0, 0.050}, {0.270, -0.090}, {0.210, -0.060}, {0, 0.080}, {-0.210, -0.060}}), WOOD,
          {.lift = 0.006});
    // The lower block must come first, as the upper one stands on its top face.
    wall(0, -0.080, 0.240, 0.130, ICE);
    wall(0.004, -0.260, 0.110, 0.150, Mix(ICE, FUR, 0.3));
    // The windows repeat the measures of the lower block by hand: 0.240 is its half width and
    // 0.144 its low. u runs along the wall from the outer corner to the front one. If the block
    // changes size, these numbers must follow, or the windows leave the wall.
    for (int side : {-1, 1})
        for (double u : {0.26, 0.62})
            d.Fill(Box(side * 0.240 * (1 - u) - 0.012, -0.080 + 0.144 * u - 0.086, 0.024, 0.040, 0.010), Hex(0x2F5FB8));
    // The upper edges of the two banners fall 0.048 over a width of 0.080, the same 0.6 as the rim
    // of the wall they hang from.
    d.LayTinted({{-0.200, -0.188}, {-0.120, -0.140}, {-0.120, -0.070}, {-0.160, -0.080}, {-0.200, -0.118}},
                {.lift = 0.006, .glow = 0.14});
    d.LayTinted({{0.200, -0.188}, {0.120, -0.140}, {0.120, -0.070}, {0.160, -0.080}, {0.200, -0.118}},
                {.lift = 0.006, .glow = 0.14});
    d.Line({{0.004, -0.440}, {0.004, -0.560}}, 0.009, WOOD);
    d.LayTinted(Smooth({{0.006, -0.560}, {0.060, -0.546}, {0.120, -0.560}, {0.120, -0.496}, {0.060, -0.480}, {0.006, -0.494}}),
                {.lift = 0.007, .glow = 0.16});
    d.Lay(Disc({0.004, -0.376}, 0.030), Hex(0x2F5FB8), {.lift = 0, .rim = -0.003});
    d.Fill(Star({0.004, -0.376}, 6, 0.024, 0.008), FUR);
}

/// A hill of snow with arms; a head of the tribe looks out of its hood.
void DrawFrovak(const Order& o)
{
    Spot d = o.d;
    // The feet come first and the body goes over them. No head is drawn here, only the body that
    // carries it.
    for (double x : {-0.080, 0.084}) d.Lay(Ellipse(x, -0.020, 0.070, 0.034), Dim(FUR, 0.16), {.lift = 0.006});
    // Three ice spikes on each shoulder: place, angle and length. The spike itself is symmetrical,
    // so turning it by side times the angle is enough to mirror it. The body laid afterwards hides
    // the roots.
    for (int side : {-1, 1})
        for (auto [x, y, a, h] :
             {std::tuple{0.130, -0.330, 34.0, 0.150}, {0.090, -0.380, 16.0, 0.120}, {0.160, -0.270, 52.0, 0.110}})
            d.Lay(Moved(Turned({{0, -h}, {0.026, -h * 0.5}, {0.018, 0.010}, {-0.018, 0.010}, {-0.026, -h * 0.5}}, side * a),
                        side * x, y),
                  side < 0 ? Lit(ICE, 0.3) : ICE, {.lift = 0.006, .glow = 0.22});
    d.Lay(Scallops(0, -0.220, 0.196, 0.214, 16, 0.07), FUR, {.lift = 0.012, .glow = 0.12});
    d.LayTinted(Smooth({{-0.110, -0.330},
                        {0, -0.290},
                        {0.110, -0.330},
                        {0.130, -0.210},
                        {0.070, -0.120},
                        {0, -0.100},
                        {-0.070, -0.120},
                        {-0.130, -0.210}}),
                {.lift = 0.006, .glow = 0.14, .print = [&] {
                     d.Fill(Star({0, -0.206}, 6, 0.056, 0.018), CREAM);
                     d.Fill(Disc({0, -0.206}, 0.012), ICE);
                 }});
    // The arms go over the player's cloth and end in paler paws, which cover the open ends of the
    // strips.
    for (int side : {-1, 1}) {
        d.Lay(Strip({{side * 0.140, -0.300}, {side * 0.226, -0.230}, {side * 0.230, -0.140}}, 0.104, 0.090), FUR,
              {.lift = 0.010, .glow = 0.14});
        d.Lay(Scallops(side * 0.230, -0.126, 0.060, 0.052, 9, 0.12), Lit(ICE, 0.5), {.lift = 0.007});
    }
}

// ------------------------------------------------------------------------------------------------ of the many legs

const Colour CHITIN = Hex(0x7C3F6E), LEG = Hex(0x4A2C4C), SPOT = Hex(0xFFE9B8);

// Draws one leg for each hip in places. from is the height of the hips as a positive number, reach
// how far the knee stands to the side. With x = 0.060, from = 0.070 and reach = 0.030 the hip is
// at (0.060, -0.070), the knee at (0.090, -0.0735) and the foot at (0.096, 0). Call it before the
// body, which should cover the hips.
void DrawLegs(Spot d, std::initializer_list<double> places, double from, double reach, double width = 0.022)
{
    for (double x : places)
        d.Lay(Strip({{x, -from}, {x + reach, -from * 1.05}, {x + reach * 1.2, 0.000}}, width, width * 0.45), LEG,
              {.lift = 0.005});
}

void DrawFeelers(Spot d, Point at, double length, Colour knob = Hex(0xF39BDD))
{
    for (double a : {8.0, 36.0}) {
        // Turned works on a shape, so each point is wrapped in a shape of one and taken out again
        // with [0]. The bend lies at 0.6 of the length and is turned 12 degrees less than the tip,
        // which curves the feeler forward.
        Point bend = at + Turned({{0, -length * 0.6}}, a - 12)[0], tip = at + Turned({{0, -length}}, a)[0];
        d.Line({at, bend, tip}, 0.010, LEG);
        d.Lay(Disc(tip, 0.014), knob, {.lift = 0.003, .glow = 0.25});
    }
}

// The head is centred on the spot itself and all its measures are parts of r; callers place it
// with To. They draw the feelers beforehand, so that the head covers the point where these begin.
void DrawInsectHead(Spot d, double r)
{
    d.Lay(Ellipse(0, 0, r, r * 0.90), Lit(CHITIN, 0.10), {.lift = 0.008, .glow = 0.22});
    DrawBigEye(d, {r * 0.34, -r * 0.10}, r * 0.36, Hex(0x9CE04A));
    d.Line(Arc({r * 0.46, r * 0.36}, r * 0.30, r * 0.18, 20, 150, 8), r * 0.09, Dim(CHITIN, 0.5));
}

/// Six long legs and nearly no body: the scout.
void DrawHexapod(const Order& o)
{
    Spot d = o.d;
    // The left and right legs share the same three hips, and the knees stand higher than the body.
    // The left ones are drawn first and darker, which puts them behind.
    for (int side : {-1, 1})
        for (int i = 0; i < 3; i++)
            d.Lay(Strip({{(i - 1) * 0.040, -0.150},
                         {(i - 1) * 0.070 + side * 0.100, -0.240 + i * 0.014},
                         {(i - 1) * 0.090 + side * 0.130, -0.004}},
                        0.020, 0.008),
                  side < 0 ? Dim(LEG, 0.1) : Lit(LEG, 0.1), {.lift = 0.005});
    d.Lay(Smooth({{-0.150, -0.190}, {-0.080, -0.220}, {-0.030, -0.170}, {-0.070, -0.120}, {-0.130, -0.130}}), CHITIN,
          {.lift = 0.008, .glow = 0.22});
    d.LayTinted(Ellipse(0.000, -0.166, 0.062, 0.046), {.lift = 0.008, .glow = 0.24, .print = [&] {
                                                           for (double x : {-0.020, 0.018})
                                                               d.Fill(Disc({x, -0.174}, 0.010), {1, 1, 1, 0.5});
                                                       }});
    DrawFeelers(d, {0.080, -0.210}, 0.100);
    DrawInsectHead(d.To({0.084, -0.186}), 0.046);
}

/// A fat grub in a collar.
void DrawGrub(const Order& o)
{
    Spot d = o.d;
    for (int i = 0; i < 5; i++) d.Lay(Ellipse(-0.130 + i * 0.056, -0.010, 0.020, 0.014), LEG, {.lift = 0.003});
    // The rings grow towards the head, from 0.060 to 0.084, and each lies over the one before.
    // Rings 1 and 3 take the player's colour, so the one next to the head is always tinted.
    for (int i = 0; i < 4; i++) {
        double x = -0.140 + i * 0.058, r = 0.060 + i * 0.008;
        if (i % 2)
            d.LayTinted(Ellipse(x, -0.070 - i * 0.008, r * 0.84, r), {.lift = 0.007, .glow = 0.24});
        else
            d.Lay(Ellipse(x, -0.070 - i * 0.008, r * 0.84, r), Hex(0xE8D8B4), {.lift = 0.007, .glow = 0.2});
    }
    DrawFeelers(d, {0.110, -0.190}, 0.070);
    DrawInsectHead(d.To({0.106, -0.130}), 0.072);
}

/// A wasp over the ground, its sting first.
void DrawWasp(const Order& o)
{
    // Lifted by 0.090; the legs end above this raised origin, so they hang free in the air.
    Spot d = o.d.To({0, -0.090});
    // The wings are see-through at an opacity of 0.72. They come before the body, so it does not
    // shine through them.
    for (double a : {-46.0, -14.0})
        d.Lay(Moved(Turned(Leaf(0.230, 0.086), a), -0.010, -0.170), {0.86, 0.95, 1, 0.72}, {.lift = 0.007, .grain = 0.4});
    // The sting goes beneath the striped body, which hides its broad end.
    d.Lay({{-0.170, -0.060}, {-0.240, 0.006}, {-0.146, -0.030}}, SPOT, {.lift = 0.004});
    d.Lay(Smooth({{-0.190, -0.060}, {-0.130, -0.150}, {-0.030, -0.170}, {-0.010, -0.120}, {-0.080, -0.050}, {-0.150, -0.026}}),
          CHITIN, {.lift = 0.009, .glow = 0.2, .print = [&] {
                       for (int i = 0; i < 3; i++)
                           d.Line({{-0.090 - i * 0.040, -0.180 + i * 0.010}, {-0.060 - i * 0.040, -0.02}}, 0.015, SPOT);
                   }});
    d.LayTinted(Ellipse(0.020, -0.150, 0.058, 0.050), {.lift = 0.008, .glow = 0.24});
    for (double x : {-0.010, 0.024, 0.050})
        d.Lay(Strip({{x, -0.110}, {x + 0.020, -0.070}, {x + 0.004, -0.030}}, 0.013, 0.006), LEG, {.lift = 0.004});
    DrawFeelers(d, {0.100, -0.190}, 0.080);
    DrawInsectHead(d.To({0.100, -0.158}), 0.048);
}

/// Shell first, and behind it nobody in a hurry.
void DrawKarapod(const Order& o)
{
    Spot d = o.d;
    // Legs, feelers and head come before the shell, so that they seem to stick out from under it.
    DrawLegs(d, {-0.120, -0.050, 0.030, 0.090}, 0.060, 0.014, 0.034);
    DrawFeelers(d, {0.174, -0.110}, 0.070);
    DrawInsectHead(d.To({0.166, -0.080}), 0.056);
    // A high arc over the top from left to right and a flat one back along the bottom. Both have
    // the same centre and half width, so they meet at the two ends.
    Shape shell = Joined(Arc({0.000, -0.046}, 0.178, 0.190, 180, 360, 28), Arc({0.000, -0.046}, 0.178, 0.026, 0, 180, 20));
    d.LayTinted(shell, {.lift = 0.012, .glow = 0.26, .print = [&] {
                            for (int i = -1; i <= 1; i++)
                                d.Line(Arc({i * 0.060, -0.030}, 0.070, 0.200, 200, 340, 16), 0.007, {0.1, 0.07, 0.3, 0.25});
                        }});
    // The height falls with the square of the distance from the middle, -0.220, -0.206 and -0.164,
    // so that the spines follow the dome, each leaning outwards.
    for (int i = -2; i <= 2; i++)
        d.Lay(Moved(Turned(Leaf(0.056, 0.036), i * 26), i * 0.066, -0.220 + i * i * 0.014), SPOT, {.lift = 0.005});
    // This band covers the lower edge of the shell and has to be laid after it.
    d.Lay(Strip(Arc({0, -0.050}, 0.180, 0.028, 0, 180, 24), 0.024, 0.024), CHITIN, {.lift = 0.005});
}

/// A bag of acid on legs.
void DrawAcidra(const Order& o)
{
    Spot d = o.d;
    DrawLegs(d, {-0.060, 0.000, 0.060}, 0.070, 0.030, 0.024);
    // Two more legs bend backwards, against the three in front, and help to carry the sac.
    for (double x : {-0.100, -0.030})
        d.Lay(Strip({{x, -0.070}, {x - 0.050, -0.080}, {x - 0.062, 0}}, 0.024, 0.010), Dim(LEG, 0.1), {.lift = 0.004});
    d.Lay(Disc({-0.110, -0.180}, 0.096), Hex(0x9CE04A),
          {.lift = 0.010, .glow = 0.3, .print = [&] {
               for (auto [x, y, r] : {std::tuple{-0.140, -0.210, 0.020}, {-0.090, -0.160, 0.014}, {-0.140, -0.150, 0.010}})
                   d.Fill(Disc({x, y}, r), {1, 1, 0.9, 0.55});
           }});
    // The tinted body goes over the sac, the head over the body, and the snout with its drop of
    // acid comes last.
    d.LayTinted(Smooth({{-0.070, -0.100}, {-0.040, -0.170}, {0.040, -0.180}, {0.084, -0.120}, {0.040, -0.070}, {-0.030, -0.066}}),
                {.lift = 0.009, .glow = 0.22});
    DrawFeelers(d, {0.110, -0.200}, 0.070, Hex(0x9CE04A));
    DrawInsectHead(d.To({0.106, -0.160}), 0.052);
    d.Lay(Strip({{0.140, -0.150}, {0.196, -0.176}}, 0.034, 0.026), CHITIN, {.lift = 0.005});
    d.Lay(Disc({0.222, -0.186}, 0.014), Hex(0x9CE04A), {.lift = 0.003, .glow = 0.3});
}

/// A moth that carries spores.
void DrawMoth(const Order& o)
{
    Spot d = o.d.To({0, -0.060});
    // Both wings take the player's colour. Each print gets its own copy of side and sets the eye
    // spots on its own wing; the dark disc must follow the pale one or the ring is lost.
    for (int side : {1, -1}) {
        Shape wing = Smooth({{0.0, -0.170},
                             {side * 0.110, -0.300},
                             {side * 0.220, -0.270},
                             {side * 0.200, -0.160},
                             {side * 0.160, -0.060},
                             {side * 0.060, -0.050}});
        d.LayTinted(wing, {.lift = 0.010, .glow = 0.2, .print = [&, side] {
                               d.Fill(Disc({side * 0.136, -0.216}, 0.036), SPOT);
                               d.Fill(Disc({side * 0.136, -0.216}, 0.020), CHITIN);
                               d.Fill(Disc({side * 0.112, -0.104}, 0.018), SPOT);
                           }});
    }
    d.Lay(Smooth({{0, -0.190}, {0.040, -0.130}, {0.022, -0.040}, {0, -0.014}, {-0.022, -0.040}, {-0.040, -0.130}}), CHITIN,
          {.lift = 0.008, .glow = 0.2, .print = [&] {
               for (int i = 0; i < 4; i++) d.Line({{-0.05, -0.050 - i * 0.030}, {0.05, -0.050 - i * 0.030}}, 0.008, SPOT);
           }});
    d.Lay(Scallops(0, -0.176, 0.050, 0.024, 9, 0.2), SPOT, {.lift = 0.005});
    // The feelers start behind the head, which is laid after them.
    for (int side : {-1, 1})
        d.Lay(Strip({{side * 0.016, -0.240}, {side * 0.036, -0.290}, {side * 0.064, -0.310}}, 0.018, 0.006), SPOT,
              {.lift = 0.004});
    d.Lay(Disc({0, -0.214}, 0.046), Lit(CHITIN, 0.1), {.lift = 0.007, .glow = 0.2});
    for (int side : {-1, 1}) DrawBigEye(d, {side * 0.020, -0.216}, 0.017, Hex(0x9CE04A));
}

/// A mantis with a bowl of smoke; it talks to the many.
void DrawShaman(const Order& o)
{
    Spot d = o.d;
    // One number places a whole leg: for 0.050 the hip is at 0.030, the knee at 0.070 and the foot
    // at 0.065. Left and right legs therefore spread away from the middle.
    for (double x : {-0.060, 0.050})
        d.Lay(Strip({{x * 0.6, -0.080}, {x * 1.4, -0.090}, {x * 1.3, 0}}, 0.020, 0.010), LEG, {.lift = 0.005});
    d.LayTinted(Smooth({{-0.036, -0.250},
                        {0.036, -0.250},
                        {0.070, -0.130},
                        {0.092, -0.036},
                        {0, -0.020},
                        {-0.092, -0.036},
                        {-0.070, -0.130}}),
                {.lift = 0.009, .fold = 0.006, .print = [&] {
                     d.Line(Arc({0, -0.070}, 0.104, 0.030, 0, 180, 16), 0.014, SPOT);
                     for (Point p : {Point{-0.024, -0.160}, {0.020, -0.120}, {-0.016, -0.090}}) d.Fill(Disc(p, 0.010), SPOT);
                 }});
    d.Lay(Strip({{0.120, -0.010}, {0.116, -0.300}}, 0.016, 0.014), Hex(0x9C8674), {.lift = 0.006});
    d.Lay(Joined(Arc({0.116, -0.320}, 0.044, 0.036, 0, 180, 14), {{0.072, -0.326}, {0.160, -0.326}}), SPOT, {.lift = 0.005});
    // The puffs get smaller as they rise. i % 2 is worked out before the multiplication, so the
    // middle one stands 0.018 to the right and the other two straight above the bowl.
    for (int i = 0; i < 3; i++)
        d.Lay(Scallops(0.116 + i % 2 * 0.018, -0.350 - i * 0.030, 0.026 - i * 0.004, 0.019, 6, 0.2), Hex(0xF39BDD),
              {.lift = 0.004});
    // The arms are not mirrored at the hand: the right one ends at 0.116, where the staff stands,
    // the left one stays free at -0.090.
    for (int side : {-1, 1})
        d.Lay(Strip({{side * 0.040, -0.220}, {side * 0.096, -0.240}, {side > 0 ? 0.116 : -0.090, -0.160}}, 0.026, 0.012), CHITIN,
              {.lift = 0.006});
    d.Lay(Smooth({{-0.090, -0.330}, {0, -0.350}, {0.090, -0.330}, {0.050, -0.270}, {0, -0.236}, {-0.050, -0.270}}), Hex(0xB8C47C),
          {.lift = 0.009, .glow = 0.2});
    for (int side : {-1, 1}) DrawBigEye(d, {side * 0.050, -0.314}, 0.026, CHITIN);
    d.Line(Arc({0, -0.268}, 0.014, 0.008, 20, 160, 8), 0.005, INK);
    for (int side : {-1, 1}) {
        d.Line({{side * 0.020, -0.344}, {side * 0.044, -0.400}}, 0.009, LEG);
        d.Lay(Disc({side * 0.046, -0.406}, 0.014), Hex(0xF39BDD), {.lift = 0.003});
    }
}

/// One link of the long one; many in a row make the whole.
void DrawSegment(Spot d, double size)
{
    for (double x : {-0.070, 0.000, 0.070})
        d.Lay(Strip({{x, -0.060}, {x + 0.014, -0.050}, {x + 0.006, 0.000}}, 0.030, 0.014), LEG, {.lift = 0.004});
    d.Lay(Ellipse(0, -0.120 * size, 0.136 * size, 0.104 * size), Hex(0xE8865C), {.lift = 0.011, .glow = 0.2});
    d.LayTinted(Joined(Arc({0, -0.130 * size}, 0.114 * size, 0.096 * size, 190, 350, 20),
                       Arc({0, -0.116 * size}, 0.100 * size, 0.030, 0, 180, 14)),
                {.lift = 0.005, .glow = 0.26});
    for (double x : {-0.050, 0.0, 0.050}) d.Fill(Disc({x * size, (-0.176 + std::abs(x) * 0.3) * size}, 0.011), SPOT);
}

void DrawCentipedeHead(const Order& o)
{
    Spot d = o.d;
    // The head is a slightly larger link with jaws, feelers and a face on it. The feelers come
    // before the face, which hides their start.
    DrawSegment(d, 1.1);
    for (int side : {-1, 1})
        d.Lay(
            Strip({{0.120 + side * 0.010, -0.080}, {0.190, -0.050 + side * 0.020}, {0.180, -0.020 + side * 0.004}}, 0.026, 0.006),
            LEG, {.lift = 0.005});
    DrawFeelers(d, {0.110, -0.220}, 0.130);
    d.Lay(Ellipse(0.090, -0.150, 0.088, 0.084), Hex(0xE8865C), {.lift = 0.010, .glow = 0.22});
    for (double x : {0.070, 0.130}) DrawBigEye(d, {x, -0.166}, 0.027, Hex(0x9CE04A));
    d.Line(Arc({0.110, -0.110}, 0.030, 0.016, 20, 160, 10), 0.007, Hex(0x7A3B3B));
}

/// The band between two links; the game stretches it from one to the next.
void DrawConnector(const Order& o)
{
    o.d.Lay(Box(-0.120, -0.060, 0.240, 0.110, 0.040), Hex(0xC4654F),
            {.lift = 0.006, .glow = 0.2, .print = [&] {
                 // The stripes run from -0.08 to 0.08, longer than the band is high, so each
                 // crosses it from edge to edge.
                 for (int i = -2; i <= 2; i++) o.d.Line({{i * 0.044, -0.08}, {i * 0.044, 0.08}}, 0.008, Hex(0x8E4438));
             }});
}

// head only makes the body wider, 0.130 instead of 0.116; the four legs stay the same for both.
void DrawBottom(const Order& o, bool head)
{
    Spot d = o.d;
    for (double x : {-0.080, -0.027, 0.027, 0.080})
        d.Lay(Strip({{x, -0.050}, {x + 0.024, -0.044}, {x + 0.012, 0.004}}, 0.030, 0.013), LEG, {.lift = 0.005});
    d.Lay(Ellipse(0, -0.060, head ? 0.130 : 0.116, 0.040), Dim(Hex(0xE8865C), 0.2), {.lift = 0.006});
}

// ------------------------------------------------------------------------------------------------ of the woods of all

void DrawWolf(const Order& o)
{
    Spot d = o.d;
    Colour fur = Hex(0x8C93A8), pale = Hex(0xE4E8F0);
    // The far legs are darker and lie beneath the body. The near ones follow after body and cloth,
    // each 0.02 to 0.03 further left.
    for (double x : {-0.080, 0.080})
        d.Lay(Strip({{x, -0.100}, {x + 0.010, -0.008}}, 0.034, 0.024), Dim(fur, 0.25), {.lift = 0.004});
    d.Lay(Smooth({{-0.120, -0.160}, {-0.200, -0.190}, {-0.250, -0.130}, {-0.190, -0.110}, {-0.130, -0.110}}), pale,
          {.lift = 0.006});
    d.Lay(Smooth({{-0.150, -0.140}, {-0.090, -0.200}, {0.050, -0.210}, {0.130, -0.190}, {0.120, -0.090}, {-0.090, -0.084}}), fur,
          {.lift = 0.010, .glow = 0.16});
    d.LayTinted(Smooth({{-0.080, -0.206}, {0.040, -0.214}, {0.050, -0.110}, {-0.020, -0.096}, {-0.086, -0.110}}),
                {.lift = 0.005, .print = [&] {
                     d.Line({{-0.09, -0.116}, {-0.020, -0.104}, {0.06, -0.118}}, 0.010, CREAM);
                 }});
    for (double x : {-0.110, 0.060}) d.Lay(Strip({{x, -0.110}, {x + 0.004, -0.006}}, 0.038, 0.026), fur, {.lift = 0.004});
    // The ruff hides where neck and body meet, and ears and head are then laid over it.
    d.Lay(Scallops(0.120, -0.190, 0.066, 0.058, 11, 0.16), pale, {.lift = 0.006});
    for (double x : {0.110, 0.152}) d.Lay({{x - 0.020, -0.260}, {x - 0.006, -0.322}, {x + 0.022, -0.262}}, fur, {.lift = 0.004});
    d.Lay(Smooth({{0.086, -0.220},
                  {0.110, -0.276},
                  {0.164, -0.272},
                  {0.194, -0.226},
                  {0.246, -0.204},
                  {0.230, -0.176},
                  {0.130, -0.168}}),
          fur, {.lift = 0.008, .glow = 0.16});
    d.Fill(Smooth({{0.176, -0.204}, {0.240, -0.198}, {0.222, -0.178}, {0.140, -0.172}}), pale);
    d.Fill(Ellipse(0.240, -0.204, 0.011, 0.009), INK);
    d.Fill(Ellipse(0.164, -0.230, 0.009, 0.012), INK);
    d.Fill(Disc({0.161, -0.235}, 0.003), WHITE);
}

void DrawDemon(const Order& o)
{
    Spot d = o.d;
    Colour ember = Hex(0xE8504C), horn = Hex(0x3A2A44);
    // Wings and tail come first, because they belong behind the body; the horns wait until just
    // before the head.
    for (int side : {-1, 1})
        d.Lay(Smooth({{side * 0.050, -0.300},
                      {side * 0.190, -0.430},
                      {side * 0.290, -0.380},
                      {side * 0.240, -0.320},
                      {side * 0.230, -0.250},
                      {side * 0.160, -0.250},
                      {side * 0.100, -0.190}}),
              horn, {.lift = 0.008, .glow = 0.2});
    d.Lay(Strip({{-0.060, -0.070}, {-0.170, -0.050}, {-0.210, -0.120}}, 0.030, 0.012), ember, {.lift = 0.006});
    d.Lay(Star({-0.212, -0.136}, 3, 0.034, 0.014), horn, {.lift = 0.004});
    for (double x : {-0.060, 0.060}) d.Lay(Ellipse(x, -0.018, 0.048, 0.026), horn, {.lift = 0.005});
    d.Lay(Smooth({{-0.090, -0.300},
                  {0.090, -0.300},
                  {0.150, -0.200},
                  {0.110, -0.060},
                  {0, -0.030},
                  {-0.110, -0.060},
                  {-0.150, -0.200}}),
          ember, {.lift = 0.010, .glow = 0.2});
    // Only the cloth around the hips takes the player's colour; the body stays red for every
    // player.
    d.LayTinted(Smooth({{-0.108, -0.120}, {0, -0.140}, {0.108, -0.120}, {0.110, -0.060}, {0, -0.030}, {-0.110, -0.060}}),
                {.lift = 0.005, .glow = 0.14});
    for (int side : {-1, 1})
        d.Lay(Strip({{side * 0.110, -0.260}, {side * 0.180, -0.200}, {side * 0.176, -0.130}}, 0.062, 0.046), ember,
              {.lift = 0.008, .glow = 0.16});
    for (int side : {-1, 1})
        d.Lay(Strip({{side * 0.060, -0.430}, {side * 0.116, -0.480}, {side * 0.090, -0.550}}, 0.040, 0.008), horn,
              {.lift = 0.006, .glow = 0.25});
    d.Lay(Smooth({{0, -0.460},
                  {0.090, -0.430},
                  {0.110, -0.350},
                  {0.060, -0.286},
                  {0, -0.270},
                  {-0.060, -0.286},
                  {-0.110, -0.350},
                  {-0.090, -0.430}}),
          Lit(ember, 0.08), {.lift = 0.010, .glow = 0.2});
    for (int side : {-1, 1}) {
        // The eye is turned around its own centre before it is moved into place. The angle changes
        // its sign with side, so both inner corners point down and the look is fierce.
        d.Fill(Moved(Turned(Ellipse(0, 0, 0.024, 0.016), side * -16), side * 0.042, -0.366), Hex(0xFFE07A));
        d.Fill(Disc({side * 0.040, -0.364}, 0.009), INK);
        d.Fill({{side * 0.030, -0.316}, {side * 0.018, -0.296}, {side * 0.010, -0.316}}, WHITE);
    }
    d.Line(Arc({0, -0.336}, 0.040, 0.022, 20, 160, 10), 0.008, horn);
}

// ------------------------------------------------------------------------------------------------ guests

void DrawBunny(const Order& o)
{
    // A hare takes the place of the animal in a copy of the look, so the order itself stays as it
    // was.
    Look look = o.look;
    look.animal = {AnimalForm::Hare, 0xF6E8D2, 0xF4A6B4};
    bool shadows = o.d.paper.shadows;
    // The order is const, yet this flag can be changed, because the paper does not belong to it
    // alone. Without putting it back, whatever is drawn on the same paper afterwards would have no
    // shadows either.
    o.d.paper.shadows = false;
    DrawAnimal(o.d.To({0, 0}, 1.5), look);
    o.d.paper.shadows = shadows;
}

void DrawSanta(const Order& o)
{
    Spot d = o.d;
    Colour red = Hex(0xE8363C), fur = Hex(0xFFF8EA);
    // The sack hangs behind the back and therefore comes before everything else. This picture ends
    // at the collar; it has no head of its own.
    d.Lay(Scallops(-0.130, -0.130, 0.086, 0.094, 11, 0.07), Hex(0xB98A5A), {.lift = 0.009, .glow = 0.18});
    d.Lay(Strip({{-0.120, -0.220}, {-0.090, -0.250}}, 0.030, 0.044), Hex(0xB98A5A), {.lift = 0.004});
    for (double x : {-0.042, 0.044}) d.Lay(Ellipse(x, -0.014, 0.038, 0.022), BOOT, {.lift = 0.004});
    d.Lay(Smooth({{-0.050, -0.210},
                  {0.050, -0.210},
                  {0.096, -0.120},
                  {0.116, -0.036},
                  {0, -0.016},
                  {-0.116, -0.036},
                  {-0.096, -0.120}}),
          red, {.lift = 0.009, .fold = 0.008, .print = [&] {
                    // The order is hem, front trim, belt and buckle, so the belt crosses the trim
                    // and the buckle lies on top of both.
                    d.Line(Arc({0, -0.062}, 0.124, 0.036, 0, 180, 20), 0.026, fur);
                    d.Line({{0, -0.20}, {0, -0.03}}, 0.020, fur);
                    d.Line({{-0.12, -0.112}, {0.12, -0.112}}, 0.020, BOOT);
                    d.Fill(Box(-0.016, -0.126, 0.032, 0.028, 0.005), GOLD);
                }});
    // Each arm runs from shoulder a to wrist b. The elbow is their midpoint, lowered by 0.01: for
    // the right arm (0.085, -0.1505) becomes (0.085, -0.1405), which gives the sleeve a slight
    // sag.
    for (auto [a, b] : {std::pair{Point{0.050, -0.175}, Point{0.120, -0.126}}, {Point{-0.050, -0.175}, Point{-0.100, -0.110}}}) {
        d.Lay(Strip({a, (a + b) * 0.5 + Point{0, 0.01}, b}, 0.046, 0.040), red, {.lift = 0.006});
        d.Lay(Disc(b, 0.023), fur, {.lift = 0.003});
    }
    d.Lay(Scallops(0, -0.196, 0.070, 0.034, 10, 0.14), fur, {.lift = 0.005});
}

/// A chipmunk's cheeks, to be laid over a head.
void DrawChipmunk(const Order& o)
{
    // The origin is in the middle of the face here and not at the feet, as the picture reaches
    // both above and below zero. The ears come first and the face covers their lower part.
    Spot d = o.d;
    Colour fur = Hex(0xC9803C);
    for (int side : {-1, 1}) {
        d.Lay(Disc({side * 0.070, -0.080}, 0.030), fur, {.lift = 0.005, .glow = 0.18});
        d.Lay(Disc({side * 0.070, -0.078}, 0.016), Hex(0xF7D9B0), {.lift = 0.002});
    }
    d.Lay(Smooth({{0, -0.100},
                  {0.080, -0.066},
                  {0.120, 0.020},
                  {0.080, 0.080},
                  {0, 0.086},
                  {-0.080, 0.080},
                  {-0.120, 0.020},
                  {-0.080, -0.066}}),
          fur, {.lift = 0.009, .glow = 0.18});
    for (int side : {-1, 1}) d.Lay(Ellipse(side * 0.062, 0.032, 0.046, 0.040), Hex(0xF7E4C8), {.lift = 0.004});
    // The stripes drift apart towards the eyes, from 0.018 to about 0.029 on either side.
    for (double x : {-0.018, 0.018}) d.Line({{x, -0.092}, {x * 1.6, -0.040}}, 0.011, Hex(0x5A3A28));
    for (int side : {-1, 1}) DrawBigEye(d, {side * 0.036, -0.016}, 0.020);
    d.Fill(Ellipse(0, 0.016, 0.012, 0.009), INK);
    d.Lay(Box(-0.012, 0.040, 0.024, 0.024, 0.004), WHITE, {.lift = 0.003});
    d.Line({{0, 0.042}, {0, 0.062}}, 0.003, Hex(0xB8B4C8));
}

} // namespace

// Pairs each name pattern with the function that draws it. The table is built on the first call
// and lives until the program ends, so the span stays valid. Where a function needs more than the
// order, a small lambda fills in the rest, so one function can serve several pictures, such as
// DrawBottom with and without a head. Only the tentacle on a tile gives its own extent; the other
// entries leave it at the default.
std::span<const Motif> BeastMotifs()
{
    static const Motif MOTIFS[] = {
        {"vavezod_egg{tint}[_{style}]", DrawEgg},
        {"vavezod_dragon{tint}[_{style}]", DrawDragon},
        {"vavezod_dragon_large{tint}[_{style}]", DrawLargeDragon},
        {"vavezod_dragon_shadow", DrawDragonShadow},
        {"vavezod_seamonster{tint}", DrawSerpent},
        {"zuvovere_{style}", DrawEnchanted},
        {"zovodazu_crab{tint}[_{style}]", DrawCrab},
        {"jelly{tint}[_{style}]", DrawJelly},
        {"shark{tint}[_{style}]", DrawShark},
        {"tentacle{wind}{tint}[_{style}]", DrawTentacleTile, Extent{-1.05, -0.80, 1.05, 0.80}},
        {"tentacle{|_tint}_UI_{style}",
         [](const Order& o) {
             DrawTentacle(o.d, {0.120, 0.080});
         }},
        {"vazorav_icemaker{tint}", DrawIceMaker},
        {"vazorav_battlesled{tint}", DrawSled},
        {"vazorav_battlesled_weapon", DrawSledLance},
        {"vazorav_fortress{tint}", DrawFortress},
        {"vazorav_body{tint}_frovak", DrawFrovak},
        {"doruvuvi_hexapod{tint}", DrawHexapod},
        {"doruvuvi_skarrux{tint}", DrawGrub},
        {"doruvuvi_zithra{tint}", DrawWasp},
        {"doruvuvi_karapod{tint}", DrawKarapod},
        {"doruvuvi_acidra{tint}", DrawAcidra},
        {"doruvuvi_zheray{tint}", DrawMoth},
        {"doruvuvi_shaman{tint}", DrawShaman},
        {"doruvuvi_centipede_head{tint}", DrawCentipedeHead},
        {"doruvuvi_centipede_segment{tint}", [](const Order& o) { DrawSegment(o.d, 1); }},
        {"doruvuvi_centipede_connector", DrawConnector},
        {"doruvuvi_centipede_bottom", [](const Order& o) { DrawBottom(o, false); }},
        {"doruvuvi_centipede_bottom_head", [](const Order& o) { DrawBottom(o, true); }},
        {"doruvuvi_insect_head", [](const Order& o) { DrawInsectHead(o.d, 0.074); }},
        {"wolf{tint}", DrawWolf},
        {"demon{tint}", DrawDemon},
        {"body_bunny", DrawBunny},
        {"body_santa", DrawSanta},
        {"chip_munk", DrawChipmunk},
    };
    return MOTIFS;
}
