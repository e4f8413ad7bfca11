/*
 * Draws ships and siege engines out of flat paper sheets and lists them by name pattern in
 * ShipMotifs. Each drawer works in the spot of its Order, with the waterline near y 0 and negative
 * y upwards, and lays its sheets from back to front, so the order of the calls decides what hides
 * what. Ordinary ships share a small kit: first the wake, then mast and sail, then the hull over
 * the mast's foot. Second sails, the canopy and the juggernaut's front are pictures of their own
 * that use their ship's coordinates, so a number changed in one may have to change in the other.
 */
#include "tools/artist/pictures/motifs/Houses.h"
#include "tools/artist/pictures/motifs/People.h"

#include <cmath>

/// Ships are folded from paper. Sail and stripe are the player's; a skin changes paper, emblem and figurehead. They stand on the water's
/// line and look to the right. From the back to the front a ship is put together of its tint, itself, its second sail or front.
namespace {

// The colours of a ship that follow the skin. The player's colour is not among them; it comes in
// through LayTinted.
struct Rig {
    Colour paper, trim, emblem;
};

Rig RigOf(const Look& look) { return {Hex(look.ship.paper), Hex(look.ship.trim), Hex(look.ship.emblem)}; }

/// The ring that a hull draws on the water.
void DrawWake(Spot d, double wide)
{
    // On paper without shadows the wake is left out too. The signs of units are drawn that way, so
    // a ship is measured and shown there without its water.
    if (!d.paper.shadows) return;
    d.Fill(Ellipse(0.01, 0.006, wide, wide * 0.25), {1, 1, 1, 0.35});
    // With y pointing down, 20 to 100 degrees is the near side, from the right to just past the
    // middle. At 1.12 times the width the line runs outside the white pool.
    d.Line(Arc({0.01, 0.008}, wide * 1.12, wide * 0.30, 20, 100, 16), 0.005, {1, 1, 1, 0.5});
}

// Prints the mark of the skin on a sail or hull: a skull for pirates and skeletons, a four-pointed
// star for other skins, nothing when the skin is empty. Callers may therefore call it without
// asking for the skin first.
void DrawEmblem(Spot d, const Order& o, Point at, double size)
{
    Rig rig = RigOf(o.look);
    if (o.skin == "pirate" || o.skin == "skeleton") {
        d.Fill(Ellipse(at.x, at.y, size, size * 0.86), rig.emblem);
        // The jaw starts at half the size below the middle, while the skull reaches down to 0.86
        // of it, so the two overlap and read as one form.
        d.Fill(Box(at.x - size * 0.5, at.y + size * 0.5, size, size * 0.7, size * 0.2), rig.emblem);
        for (int side : {-1, 1}) d.Fill(Disc({at.x + side * size * 0.4, at.y}, size * 0.26), INK);
    } else if (!o.skin.empty())
        d.Fill(Star(at, 4, size * 1.2, size * 0.45), rig.emblem);
}

/// A sheet folded up at both ends, with a stripe in the player's colour.
void DrawHull(Spot d, const Order& o, double half, double high, double stem = 0.048)
{
    Rig rig = RigOf(o.look);
    // The tips of bow and stern rise by stem above the deck at -high, and floor is half the width
    // of the bottom. DrawShip, with half 0.235, high 0.092 and the usual stem, gets a bow at
    // -0.140 and a floor of 0.150.
    double bow = -high - stem, floor = half * 0.64;
    d.Lay({{-half, bow}, {-half * 0.57, -high}, {half * 0.57, -high}, {half, bow}, {floor, 0.012}, {-floor, 0.012}}, rig.paper,
          {.lift = 0.012});
    // The corners of the lighter flap are taken from the hull's own outline, so it follows when
    // the sizes change.
    d.Lay({{-half, bow}, {-floor, 0.012}, {0.0, -high}, {-half * 0.57, -high}}, Lit(rig.paper, 0.5), {.lift = 0});
    // Half the width of the hull at height y, on the straight line from the bottom (floor at
    // 0.012) to the tip (half at bow). The stripe needs it to end exactly on the slanting sides:
    // in DrawShip its upper edge at -0.057 is 0.189 wide to each side, its lower edge at -0.033
    // only 0.176.
    auto edge = [&](double y) { return floor + (half - floor) * (0.012 - y) / (0.012 - bow); };
    double top = -high * 0.62, low = -high * 0.36;
    d.LayTinted({{-edge(top), top}, {-edge(low), low}, {edge(low), low}, {edge(top), top}}, {.lift = 0});
}

// The foot is at from and the top at to, the more negative of the two. The foot has to lie below
// the deck line, where the hull laid later covers it: DrawShip starts at -0.06 under a deck at
// -0.092.
void DrawMast(Spot d, double x, double from, double to) { d.Lay(Strip({{x, from}, {x, to}}, 0.015, 0.011), Hex(0x8A5A3C), {}); }

/// A billowing sail to the right of its mast.
Shape Sail(double x, double top, double bottom, double wide)
{
    double h = bottom - top;
    // The sail is widest at two thirds of its height, and the last point draws the edge at the
    // mast inwards, so the cloth seems to be blown away from it. In DrawShip the height is 0.285
    // and the belly reaches x 0.165 at y -0.217.
    return Smooth({{x, top},
                   {x + wide * 0.65, top + h * 0.22},
                   {x + wide, top + h * 0.66},
                   {x + wide * 0.84, top + h * 0.96},
                   {x, bottom},
                   {x + wide * 0.22, top + h * 0.54}},
                  12);
}

void DrawBoat(const Order& o)
{
    Spot d = o.d;
    DrawWake(d, 0.165);
    DrawMast(d, 0, -0.04, -0.260);
    d.LayTinted(Sail(0.007, -0.255, -0.092, 0.112), {.lift = 0.010, .fold = 0.070, .print = [&] {
                                                         DrawEmblem(d, o, {0.062, -0.160}, 0.017);
                                                     }});
    // The lower stem gives the boat flatter ends than the usual 0.048.
    DrawHull(d, o, 0.172, 0.066, 0.036);
    // The oar comes after the hull because it hangs over the side; its blade dips to below the
    // hull's bottom at 0.012.
    d.Lay(Strip({{-0.080, -0.100}, {-0.130, 0.016}}, 0.012, 0.012), WOOD, {.lift = 0.005});
    d.Lay(Ellipse(-0.134, 0.020, 0.015, 0.021), WOOD, {.lift = 0.003});
}

// Draws the mainsail only. The foresail is a picture of its own, so that it can stay in the colour
// of the paper and be put on top.
void DrawShip(const Order& o)
{
    Spot d = o.d;
    DrawWake(d, 0.225);
    DrawMast(d, 0, -0.06, -0.42);
    d.LayTinted(Sail(0.008, -0.405, -0.120, 0.157), {.lift = 0.012, .fold = 0.095, .print = [&] {
                                                         DrawEmblem(d, o, {0.082, -0.230}, 0.026);
                                                     }});
    DrawHull(d, o, 0.235, 0.092);
}

// Fills the space left of the mast that DrawShip sets at x 0, in the same coordinates.
void DrawForesail(const Order& o)
{
    Rig rig = RigOf(o.look);
    o.d.Lay({{-0.010, -0.350}, {-0.010, -0.130}, {-0.135, -0.130}}, rig.paper,
            {.lift = 0.010, .print = [&] {
                 // The band belongs to the skins; without one the sail stays blank.
                 if (!o.skin.empty()) o.d.Line({{-0.004, -0.200}, {-0.120, -0.150}}, 0.012, rig.emblem);
             }});
}

void DrawBattleship(const Order& o)
{
    Spot d = o.d;
    Rig rig = RigOf(o.look);
    DrawWake(d, 0.280);
    // The rear mast is the shorter one. Each sail begins 0.008 to the right of its mast: 0.088
    // here, and -0.082 in DrawBattleshipSail.
    for (double x : {-0.090, 0.080}) DrawMast(d, x, -0.08, x < 0 ? -0.400 : -0.470);
    d.LayTinted(Sail(0.088, -0.455, -0.150, 0.160), {.lift = 0.012, .fold = 0.180, .print = [&] {
                                                         DrawEmblem(d, o, {0.164, -0.280}, 0.028);
                                                     }});
    DrawHull(d, o, 0.290, 0.122, 0.060);
    // Five ports from -0.128 to 0.128. They reach from -0.109 to -0.079, so they fit between the
    // deck at -0.122 and the stripe, which begins at -0.076.
    for (int i = -2; i <= 2; i++) {
        d.Lay(Disc({i * 0.064, -0.094}, 0.015), rig.trim, {.lift = 0, .rim = -0.003});
        d.Fill(Disc({i * 0.064, -0.094}, 0.009), INK);
    }
}

// The sail of the rear mast. It ends at x 0.048, short of the front mast at 0.080.
void DrawBattleshipSail(const Order& o)
{
    Rig rig = RigOf(o.look);
    o.d.Lay(Sail(-0.082, -0.385, -0.150, 0.130), rig.paper, {.lift = 0.012, .print = [&] {
                                                                 DrawEmblem(o.d, o, {-0.022, -0.250}, 0.022);
                                                             }});
}

/// A wide boat with four posts, on which the canopy of the tribe's roof lies (roof_…).
void DrawTransport(const Order& o)
{
    Spot d = o.d;
    Rig rig = RigOf(o.look);
    DrawWake(d, 0.240);
    // The outer posts end at -0.205, which is where DrawCanopy puts its origin. Change both
    // together.
    for (double x : {-0.084, 0.084}) d.Lay(Strip({{x, -0.070}, {x, -0.205}}, 0.012, 0.012), rig.trim, {.lift = 0.004});
    d.Lay(Strip({{0, -0.08}, {0, -0.16}}, 0.012, 0.012), Dim(rig.trim, 0.1), {.lift = 0.003});
    DrawHull(d, o, 0.245, 0.092);
    // The crates come after the hull and overlap its deck line by 0.006, so they stand before the
    // rim. The first pair fixes the element type to double and int, hence the cast for Hex.
    for (auto [x, k] : {std::pair{-0.060, 0xD9A86B}, {-0.010, 0xC98A5E}, {0.046, 0xE3BC84}})
        d.Lay(Box(x - 0.026, -0.126, 0.052, 0.040, 0.006), Hex(uint32_t(k)), {.lift = 0.004});
    DrawEmblem(d, o, {0.176, -0.098}, 0.018);
}

void DrawCanopy(const Order& o)
{
    Spot r = o.d.To({0, -0.205}, 0.86);
    DrawRoof(r, o.look, 0.130);
}

void DrawScout(const Order& o)
{
    Spot d = o.d;
    DrawWake(d, 0.215);
    // The mast stands at -0.010, and the sail and the foresail keep 0.008 away from it on either
    // side, at -0.002 and -0.018.
    DrawMast(d, -0.010, -0.05, -0.470);
    d.Lay(Smooth({{-0.034, -0.420}, {0.014, -0.420}, {0.008, -0.386}, {-0.028, -0.386}}), WOOD, {.lift = 0.004});
    d.LayTinted(
        Smooth({{-0.002, -0.380}, {0.090, -0.270}, {0.178, -0.120}, {0.090, -0.128}, {-0.002, -0.110}, {0.030, -0.230}}, 12),
        {.lift = 0.012, .fold = 0.080, .print = [&] {
             DrawEmblem(d, o, {0.076, -0.190}, 0.022);
         }});
    // Here the foresail belongs to the same picture as the ship, in plain paper beside the tinted
    // mainsail.
    d.Lay({{-0.018, -0.400}, {-0.018, -0.116}, {-0.150, -0.110}}, RigOf(o.look).paper, {.lift = 0.010});
    DrawHull(d, o, 0.230, 0.070, 0.062);
}

void DrawBomber(const Order& o)
{
    Spot d = o.d;
    Rig rig = RigOf(o.look);
    DrawWake(d, 0.255);
    DrawMast(d, -0.100, -0.06, -0.380);
    d.LayTinted({{-0.205, -0.350}, {0.000, -0.350}, {0.016, -0.250}, {-0.002, -0.160}, {-0.204, -0.160}, {-0.186, -0.250}},
                {.lift = 0.012, .fold = -0.060, .print = [&] {
                     // Either the stripe or the emblem is printed, for DrawEmblem does nothing
                     // without a skin. The stripe runs from -0.22 to 0.02, past the sail's sides
                     // at that height, so it reaches both edges.
                     if (o.skin.empty()) d.Line({{-0.22, -0.254}, {0.02, -0.254}}, 0.030, CREAM);
                     DrawEmblem(d, o, {-0.095, -0.262}, 0.030);
                 }});
    // the sling, with a ball in its spoon
    d.Lay(Strip({{0.040, -0.090}, {0.080, -0.190}, {0.120, -0.090}}, 0.018, 0.018), rig.trim, {.lift = 0.005});
    d.Lay(Strip({{0.020, -0.110}, {0.150, -0.250}}, 0.018, 0.014), Lit(rig.trim, 0.15), {.lift = 0.006});
    d.Lay(Disc({0.158, -0.274}, 0.032), Hex(0x4A4458), {.lift = 0.006, .glow = 0.3});
    DrawHull(d, o, 0.255, 0.096);
}

void DrawRammer(const Order& o)
{
    Spot d = o.d;
    Rig rig = RigOf(o.look);
    DrawWake(d, 0.265);
    for (int i = 0; i < 5; i++)
        d.Lay(Strip({{-0.140 + i * 0.056, -0.070}, {-0.176 + i * 0.056, 0.024}}, 0.010, 0.014), WOOD, {.lift = 0.004});
    // The ram is laid before the hull, which covers its blunt end; the point sticks out to 0.310,
    // well beyond the bow at 0.220.
    d.Lay({{0.130, -0.070}, {0.310, -0.026}, {0.140, 0.010}}, o.skin.empty() ? GOLD : rig.emblem, {.lift = 0.008, .glow = 0.25});
    DrawHull(d, o, 0.220, 0.084, 0.064);
    for (int i = 0; i < 5; i++) {
        // The shields hang on the rim at -0.098 and come after the hull. They are 0.060 wide and
        // 0.058 apart, so each just overlaps the one before.
        d.LayTinted(Disc({-0.120 + i * 0.058, -0.098}, 0.030), {.lift = 0.006, .glow = 0.18});
        d.Lay(Disc({-0.120 + i * 0.058, -0.098}, 0.010), o.skin.empty() ? CREAM : rig.emblem, {.lift = 0.003});
    }
    // Turned first and moved afterwards, so that the leaf turns about its own origin; the other
    // way round it would swing away from the stern.
    d.Lay(Moved(Turned(Leaf(0.080, 0.034), -28), -0.196, -0.130), o.skin.empty() ? CREAM : rig.emblem, {.lift = 0.005});
}

/// The ship of the giants. Its mast and stern stand behind whoever sails it, the bow with the shields before him.
void DrawJuggernaut(const Order& o)
{
    Spot d = o.d;
    Rig rig = RigOf(o.look);
    DrawWake(d, 0.330);
    DrawMast(d, -0.130, -0.10, -0.620);
    d.LayTinted(Smooth({{-0.290, -0.590},
                        {-0.130, -0.604},
                        {0.030, -0.590},
                        {0.070, -0.430},
                        {0.030, -0.270},
                        {-0.130, -0.256},
                        {-0.290, -0.270},
                        {-0.250, -0.430}}),
                {.lift = 0.014, .fold = -0.070, .print = [&] {
                     if (o.skin.empty()) {
                         d.Fill(Disc({-0.110, -0.430}, 0.070), CREAM);
                         // Eight petals at 45 degrees close the circle around the disc. Without a
                         // skin this sun takes the place of the emblem.
                         for (int i = 0; i < 8; i++) d.Fill(Moved(Turned(Leaf(0.050, 0.024), i * 45), -0.110, -0.430), GOLD);
                     } else
                         DrawEmblem(d, o, {-0.110, -0.440}, 0.060);
                 }});
    // The far side of the hull, darker. Its rim at about -0.21 stands above the front's rim at
    // -0.160, which leaves a strip of the inside to be seen behind the crew.
    d.Lay({{-0.350, -0.290}, {-0.200, -0.220}, {0.200, -0.200}, {0.330, -0.250}, {0.220, 0.000}, {-0.220, 0.000}},
          Dim(rig.paper, 0.14), {.lift = 0.010});
}

void DrawJuggernautFront(const Order& o)
{
    Spot d = o.d;
    Rig rig = RigOf(o.look);
    d.Lay({{-0.350, -0.250}, {-0.190, -0.160}, {0.190, -0.160}, {0.350, -0.270}, {0.230, 0.016}, {-0.230, 0.016}}, rig.paper,
          {.lift = 0.012, .print = [&] {
               // The planks run from -0.33 to 0.33 and so pass the slanting sides at all three
               // heights.
               for (double y : {-0.118, -0.078, -0.038}) d.Line({{-0.33, y}, {0.33, y}}, 0.004, Dim(rig.paper, 0.2));
           }});
    d.Lay({{-0.350, -0.250}, {-0.230, 0.016}, {0.0, -0.160}, {-0.190, -0.160}}, Lit(rig.paper, 0.4), {.lift = 0});
    for (int i = -2; i <= 2; i++) {
        // Shields of radius 0.042 at steps of 0.084 touch each other without overlapping.
        d.LayTinted(Disc({i * 0.084, -0.146}, 0.042), {.lift = 0.008, .glow = 0.18});
        d.Lay(Disc({i * 0.084, -0.146}, 0.014), o.skin.empty() ? GOLD : rig.emblem, {.lift = 0.003});
    }
    d.Lay(Strip({{0.318, -0.236}, {0.362, -0.330}, {0.330, -0.396}, {0.372, -0.420}}, 0.036, 0.018), rig.trim,
          {.lift = 0.008, .glow = 0.2});
    d.Fill(Disc({0.344, -0.392}, 0.007), INK);
}

/// A kayak under a dark cover: only who looks twice sees it.
void DrawCloakBoat(const Order& o)
{
    Spot d = o.d;
    Rig rig = RigOf(o.look);
    DrawWake(d, 0.190);
    // Without a skin the boat does not take the paper of its look but a dark violet.
    Colour paper = o.skin.empty() ? Hex(0x5A5478) : rig.paper;
    d.Lay(Smooth({{-0.240, -0.074}, {-0.120, -0.064}, {0.120, -0.064}, {0.240, -0.074}, {0.120, 0.014}, {-0.120, 0.014}}), paper,
          {.lift = 0.010, .glow = 0.18});
    d.LayTinted(Smooth({{-0.150, -0.054}, {-0.080, -0.108}, {0.080, -0.108}, {0.150, -0.054}, {0.060, -0.030}, {-0.060, -0.030}}),
                {.lift = 0.007, .glow = 0.18, .print = [&] {
                     // The folds spread downwards: the one that begins at x 0.070 ends at 0.084.
                     for (double x : {-0.070, 0.0, 0.070}) d.Line({{x, -0.130}, {x * 1.2, -0.02}}, 0.004, {0.1, 0.07, 0.3, 0.3});
                 }});
    d.Lay(Strip({{-0.190, 0.016}, {0.196, -0.130}}, 0.011, 0.011), WOOD, {.lift = 0.006});
    for (auto [x, y] : {std::pair{-0.202, 0.020}, {0.208, -0.134}})
        d.Lay(Ellipse(x, y, 0.026, 0.015), o.skin.empty() ? WOOD : rig.emblem, {.lift = 0.003});
}

/// Nobody's friends: a black hull, patched sails, a flag.
void DrawPirateShip(const Order& o)
{
    Spot d = o.d;
    const bool own = o.skin.empty(); // or lent to the crew of another skin
    // Without a skin this ship borrows the look and the name of the pirates, so DrawEmblem prints
    // the skull; o.looks is needed only then. Fields not set here keep their defaults, so whatever
    // is called with this order may rely on d, look and skin alone.
    const Order as{.d = d, .look = own ? o.looks->Get("pirate") : o.look, .skin = own ? "pirate" : o.skin};
    Rig rig = RigOf(as.look);
    DrawWake(d, 0.250);
    DrawMast(d, 0.010, -0.08, -0.500);
    d.LayTinted(Smooth({{-0.130, -0.420},
                        {0.010, -0.432},
                        {0.150, -0.420},
                        {0.184, -0.290},
                        {0.150, -0.170},
                        {0.010, -0.158},
                        {-0.130, -0.170},
                        {-0.098, -0.290}}),
                {.lift = 0.012, .fold = 0.070, .print = [&] {
                     DrawEmblem(d, as, {0.030, -0.300}, 0.050);
                     d.Fill(Turned(Box(0.100, -0.230, 0.040, 0.036), 12, {0.1, -0.2}), {1, 1, 1, 0.35});
                 }});
    d.Lay({{0.010, -0.505}, {0.090, -0.490}, {0.072, -0.470}, {0.090, -0.448}, {0.010, -0.444}}, INK, {.lift = 0.004});
    d.Fill(Disc({0.040, -0.476}, 0.010), WHITE);
    DrawHull(d, as, 0.260, 0.100, 0.070);
    // The ports end at -0.066, just above the stripe that DrawHull starts at -0.062.
    for (int i = -1; i <= 1; i++) d.Lay(Disc({i * 0.066, -0.080}, 0.014), rig.trim, {.lift = 0, .rim = -0.003});
}

void DrawCatapult(const Order& o)
{
    Spot d = o.d;
    Rig rig = RigOf(o.look);
    // With a skin the trim of its ships serves as wood. Nothing here is laid tinted, and the name
    // in the table has no tint either.
    Colour wood = o.skin.empty() ? WOOD : rig.trim;
    d.Lay(Strip({{-0.160, -0.070}, {0.160, -0.070}}, 0.034, 0.034), Dim(wood, 0.12), {.lift = 0.006});
    d.Lay(Strip({{0.020, -0.070}, {0.070, -0.210}, {0.120, -0.070}}, 0.022, 0.022), wood, {.lift = 0.006});
    d.Lay(Strip({{0.094, -0.130}, {-0.090, -0.290}}, 0.024, 0.018), Lit(wood, 0.14), {.lift = 0.008});
    d.Lay(Smooth({{-0.140, -0.300}, {-0.104, -0.266}, {-0.060, -0.290}, {-0.070, -0.310}, {-0.130, -0.330}}), Dim(wood, 0.1),
          {.lift = 0.005});
    d.Lay(Disc({-0.106, -0.322}, 0.036), o.skin == "pirate" ? INK : Hex(0x8F8AA6), {.lift = 0.007, .glow = 0.25});
    d.Lay(Disc({0.070, -0.196}, 0.017), GOLD, {.lift = 0.003, .glow = 0.3});
    for (double x : {-0.112, 0.116}) {
        d.Lay(Disc({x, -0.052}, 0.054), wood, {.lift = 0.008, .glow = 0.16});
        d.Lay(Disc({x, -0.052}, 0.038), Lit(wood, 0.35), {.lift = 0, .rim = -0.003});
        // Three lines through the hub make six spokes. Each end is turned about the origin and
        // then shifted to the wheel; at 0.040 they reach a little over the inner disc of 0.038,
        // into the rim.
        for (int i = 0; i < 3; i++)
            d.Line({Turned({{-0.040, 0}}, i * 60)[0] + Point{x, -0.052}, Turned({{0.040, 0}}, i * 60)[0] + Point{x, -0.052}},
                   0.009, wood);
        d.Lay(Disc({x, -0.052}, 0.013), o.skin.empty() ? GOLD : rig.emblem, {.lift = 0.003});
    }
}

/// A shell on the waves that throws water.
/// A catapult on a shell: its arm is drawn back, with a ball of water in the spoon.
void DrawAquapult(const Order& o)
{
    Spot d = o.d;
    // The shell has one pair of colours without a skin and one for any skin; the look of the ship
    // is not asked.
    Colour shell = o.skin.empty() ? Hex(0xFF9A6B) : Hex(0x8FB04A), inside = o.skin.empty() ? Hex(0xFFE3CC) : Hex(0xE4E8A8);
    DrawWake(d, 0.210);
    for (double x : {-0.010, 0.130}) d.Lay(Strip({{x, -0.080}, {0.060, -0.220}}, 0.034, 0.028), WOOD, {.lift = 0.006});
    d.Lay(Strip({{0.140, -0.150}, {-0.130, -0.320}}, 0.036, 0.028), inside, {.lift = 0.010});
    d.Lay(Disc({0.145, -0.150}, 0.040), shell, {.lift = 0.006, .glow = 0.2});
    d.Lay(Disc({0.058, -0.204}, 0.018), GOLD, {.lift = 0.004});
    d.Lay(Disc({-0.140, -0.375}, 0.056), Hex(0x62C6DA), {.lift = 0.006, .glow = 0.4});
    // The lower half of an ellipse, tilted about its own middle. It is laid after the ball, so the
    // water seems to lie in the spoon.
    d.Lay(Turned(Arc({-0.145, -0.360}, 0.072, 0.056, 0, 180), 16, {-0.145, -0.360}), shell, {.lift = 0.006, .glow = 0.2});
    // The shell begins at about -0.100 and hides the feet of the legs at -0.080, so it comes after
    // them.
    d.Lay(Smooth({{-0.210, -0.115}, {-0.060, -0.100}, {0.080, -0.100}, {0.210, -0.115}, {0.130, 0.012}, {-0.130, 0.012}}), shell,
          {.lift = 0.010, .glow = 0.2});
    d.LayTinted(Smooth({{-0.166, -0.088}, {0, -0.080}, {0.166, -0.088}, {0.110, -0.016}, {0, -0.004}, {-0.110, -0.016}}),
                {.lift = 0.003, .glow = 0.18});
}

} // namespace

std::span<const Motif> ShipMotifs()
{
    // A pattern with alternatives sends several names to one function, so body and tint are drawn
    // with the same numbers and fit each other. The array is static because the span that is
    // returned only points into it.
    static const Motif MOTIFS[] = {
        {"unit_boat{tint}[_{style}]", DrawBoat},
        {"unit_ship{tint}[_{style}]", DrawShip},
        {"unit_ship_sail[_{style}]", DrawForesail},
        {"unit_battleship{tint}[_{style}]", DrawBattleship},
        {"unit_battleship_sail[_{style}]", DrawBattleshipSail},
        {"unit_transportship{tint}[_{style}]", DrawTransport},
        {"roof_{style}", DrawCanopy},
        {"unit_scoutship{tint}[_{style}]", DrawScout},
        {"unit_bombership{tint}[_{style}]", DrawBomber},
        {"unit_rammer{tint}[_{style}]", DrawRammer},
        {"unit_juggernaut{|_tint_back}[_{style}]", DrawJuggernaut},
        {"unit_juggernaut{_front|_tint}[_{style}]", DrawJuggernautFront},
        {"unit_cloak_boat{tint}[_{style}]", DrawCloakBoat},
        {"unit_pirate_ship{tint}[_{style}]", DrawPirateShip},
        {"unit_catapult_default[_{style}]", DrawCatapult},
        {"unit_aquapult{_body|_tint}[_{style}]", DrawAquapult},
    };
    return MOTIFS;
}
