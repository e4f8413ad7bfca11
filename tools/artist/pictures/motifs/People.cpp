/*
 * Paints board figures from layered shapes: bodies, mounts, weapons, shields and small extras,
 * with one function per picture. PeopleMotifs pairs name patterns with these functions, and a
 * function gets an Order carrying the spot to draw on, the skin and the coat's colours. Parts are
 * laid from back to front, so the order of calls decides what hides what. y grows downward; the
 * feet of an ordinary figure stand just above 0 and its shoulders are near -0.2. Bodies and
 * weapons are separate pictures that meet because both use the same hand positions, so a hand
 * moved in one has to move in the other.
 */
#include "tools/artist/pictures/motifs/People.h"

#include <cmath>
#include <tuple>

namespace {

// ------------------------------------------------------------------------------------------------ coats

/// The stitched edge of a coat, and what else is sewn on it.
struct Trim {
    // Both fields have the same type and TrimOf fills them by position, so swapping them here
    // would still compile and silently exchange the two colours on every coat.
    Colour edge, second;
};

// Read for the default figure too: DrawCoat, for instance, takes its hem colour from here even
// when the skin is empty.
Trim TrimOf(const Order& o) { return {Hex(o.look.coat.edge), Hex(o.look.coat.second)}; }

/// What a skin sews on the front of a coat, around the middle of the chest.
void DrawSkinPrint(Spot d, const Order& o)
{
    // The spot arrives already moved to the chest, and scaled where the coat needs it, so the
    // numbers below are small offsets around (0, 0). An empty skin, or one that this chain does
    // not list, matches no branch and leaves the coat plain.
    Trim t = TrimOf(o);
    if (o.skin == "mekanu") {
        // The first entry spells out Point because the loop takes its element type from it; the
        // bare braces after it convert to that type.
        for (Point p : {Point{-0.026, 0.010}, {0.022, 0.034}}) {
            d.Fill(Star(p, 8, 0.021, 0.015), t.edge);
            d.Fill(Disc(p, 0.007), t.second);
        }
    } else if (o.skin == "arty") {
        // The type comes from the first tuple, which makes k an int, hence the cast before Hex.
        // The last argument, x * 90, differs from blob to blob (-3.6 for the first, 3.06 for the
        // third), so the four do not look stamped.
        for (auto [x, y, k] : {std::tuple{-0.040, 0.010, 0xF2C14E},
                               {0.012, -0.004, 0x3E8ED0},
                               {0.034, 0.044, 0x5FBF8A},
                               {-0.018, 0.052, 0xFFF6E4}})
            d.Fill(Scallops(x, y, 0.017, 0.014, 5, 0.3, x * 90), Hex(uint32_t(k)));
    } else if (o.skin == "ursarok")
        for (double x : {-0.036, -0.012, 0.012, 0.036}) d.Fill({{x - 0.006, -0.006}, {x + 0.006, -0.006}, {x, 0.018}}, CREAM);
    else if (o.skin == "darkelf")
        for (Point p : {Point{-0.034, 0.006}, {0.020, 0.018}, {-0.010, 0.046}, {0.044, 0.052}})
            d.Fill(Star(p, 4, 0.014, 0.005), t.second);
    else if (o.skin == "ikarus")
        for (int i = -2; i <= 2; i++)
            d.Fill(Moved(Turned(Leaf(0.050, 0.024), 180 - i * 16), i * 0.019, -0.012), i % 2 ? t.second : t.edge);
    else if (o.skin == "mercenary" || o.skin == "pirate") {
        // The two straps mirror each other through side and cross at x = 0, y = 0.0075, which lies
        // under the buckle drawn next. The pirate gets a single level belt at y = 0.040 instead.
        if (o.skin == "mercenary")
            for (int side : {-1, 1}) d.Line({{side * -0.050, -0.030}, {side * 0.070, 0.060}}, 0.012, t.second);
        else
            d.Line({{-0.10, 0.040}, {0.10, 0.040}}, 0.019, t.edge);
        // The buckle box is 0.028 high. Its middle is at 0.016 for the mercenary; the pirate's
        // shift of 0.024 brings it to 0.040, exactly on his belt. An edge colour with little red
        // in it gives way to the second colour.
        d.Fill(Box(-0.015, 0.002 + (o.skin == "pirate" ? 0.024 : 0), 0.030, 0.028, 0.005), t.edge.r > 0.3 ? t.edge : t.second);
        // The dark inner box needs the same pirate shift as the outer one: 0.010 plus half of
        // 0.012 is again 0.016, so both share one middle.
        d.Fill(Box(-0.007, 0.010 + (o.skin == "pirate" ? 0.024 : 0), 0.014, 0.012, 0.002), BOOT);
    } else if (o.skin == "ninja") {
        // The sash goes first so that the level belt crosses over it.
        d.Line({{-0.060, -0.030}, {0.080, 0.060}}, 0.020, t.edge);
        d.Line({{-0.10, 0.044}, {0.10, 0.044}}, 0.014, t.second);
    } else if (o.skin == "ranger")
        for (int i = 0; i < 3; i++)
            for (int side : {-1, 1})
                d.Line({{side * -0.014, i * 0.020 - 0.010}, {side * 0.014, i * 0.020 + 0.008}}, 0.005, t.second);
    else if (o.skin == "scholar") {
        // Two bands hang down the front, leaning slightly outward; the short bars of the next loop
        // lie across them near their lower ends and have to come after them.
        for (int side : {-1, 1})
            d.Fill({{side * 0.010, -0.030}, {side * 0.032, -0.030}, {side * 0.040, 0.100}, {side * 0.016, 0.100}}, t.edge);
        for (int side : {-1, 1}) d.Line({{side * 0.020, 0.070}, {side * 0.036, 0.070}}, 0.006, t.second);
    } else if (o.skin == "sfinx") {
        // Angles are in degrees, and because y grows downward the range 20 to 160 is the lower
        // half of the ellipse, so the collar hangs in a bow.
        d.Line(Arc({0, -0.040}, 0.062, 0.052, 20, 160, 16), 0.022, t.edge);
        // The beads reuse the centre and radii of the collar, so a change to one has to be made in
        // both. Their angles run 34, 56.4, 78.8, 101.2, 123.6, 146, which is even on both sides of
        // 90, the lowest point.
        for (int i = 0; i < 6; i++)
            d.Fill(Disc({0.062 * std::cos((34 + i * 22.4) * M_PI / 180), -0.040 + 0.052 * std::sin((34 + i * 22.4) * M_PI / 180)},
                        0.006),
                   t.second);
    } else if (o.skin == "skeleton") {
        d.Line({{0, -0.020}, {0, 0.048}}, 0.007, t.edge);
        // Each rib sits 0.020 lower than the one before and is 0.005 less wide to either side:
        // 0.036, 0.031, 0.026. They cross the breastbone drawn just before.
        for (int i = 0; i < 3; i++) d.Line(Arc({0, i * 0.020 - 0.022}, 0.036 - i * 0.005, 0.016, 15, 165, 12), 0.008, t.edge);
    } else if (o.skin == "orvaz")
        for (int i = -2; i <= 2; i++)
            d.Fill(Moved(Turned(Leaf(0.036, 0.013), 180 - i * 14), i * 0.017, -0.018 - std::abs(i) * 0.006), t.edge);
    else if (o.skin == "swamp")
        for (Point p : {Point{-0.028, 0.008}, {0.020, 0.028}, {-0.006, 0.056}}) {
            // The lighter spot is set 0.004 to the right and 0.002 up from the middle of its
            // patch, so it has to follow the patch.
            d.Fill(Ellipse(p.x, p.y, 0.017, 0.012), t.edge);
            d.Fill(Disc({p.x + 0.004, p.y - 0.002}, 0.005), t.second);
        }
}

void DrawBoots(Spot d)
{
    // Callers draw boots before the coat, so that a long hem can fall over their tops.
    for (double x : {-0.038, 0.038}) d.Lay(Ellipse(x, -0.012, 0.032, 0.020), BOOT, {.lift = 0.004});
}

/// The bell of a coat with a hem that is stitched on.
void DrawCoat(Spot d, const Order& o)
{
    // The cloth takes no colour argument: LayTinted is the part in the player's colour, while
    // trim, stitches and print have colours of their own.
    Trim t = TrimOf(o);
    d.LayTinted(Smooth({{-0.046, -0.205},
                        {0.046, -0.205},
                        {0.068, -0.125},
                        {0.104, -0.036},
                        {0.050, -0.018},
                        {0, -0.014},
                        {-0.050, -0.018},
                        {-0.104, -0.036},
                        {-0.068, -0.125}}),
                {.lift = 0.007, .fold = 0.006, .print = [&] {
                     // The lambda holds t, d and o by reference, so it may run only while this
                     // function is still active. Its steps go hem, stitches, print, with the later
                     // ones on top.
                     d.Line(Arc({0, -0.062}, 0.114, 0.030, 0, 180, 20), 0.014, t.edge);
                     // Stitches follow a flat ellipse: y is -0.012 in the middle and about -0.024
                     // at i = 3. The divisor 14 has to stay above the largest i * i, here 9; with
                     // i = 4 the root would be of a negative number and the stitch would have no
                     // position.
                     for (int i = -3; i <= 3; i++)
                         d.Fill(Ellipse(i * 0.027, -0.042 + 0.030 * std::sqrt(1 - i * i / 14.0), 0.005, 0.005),
                                o.skin.empty() ? CREAM : t.second);
                     // Moves the origin up to the middle of the chest, where DrawSkinPrint expects
                     // it. A print point at y = 0.060 therefore lands at -0.075 on the coat.
                     DrawSkinPrint(d.To({0, -0.135}), o);
                 }});
}

// Used both as the end of an arm and, through Grip, as the hand that closes over a weapon, so both
// mittens have the same size.
void DrawMitten(Spot d, Point at) { d.Lay(Ellipse(at.x, at.y, 0.023, 0.022), CREAM, {.lift = 0.003}); }

// The line runs from shoulder to hand and must not be empty, as its last point becomes the place
// of the mitten. The sleeve narrows to 82 percent on the way, from 0.044 to about 0.036 at the
// default width.
void DrawArm(Spot d, const Shape& line, double width = 0.044)
{
    d.LayTinted(Strip(line, width, width * 0.82), {.lift = 0.006, .glow = 0.14});
    DrawMitten(d, line.back());
}

// Meant to be called after the arms: sleeves start at about y = -0.175, inside the area the collar
// covers, so it hides where they join the coat.
void DrawCollar(Spot d, const Order& o)
{
    Trim t = TrimOf(o);
    // These two skins also get a scalloped collar in DrawGiant, which repeats the test at its own
    // size; a new fluffy skin has to be added in both.
    if (o.skin == "ursarok" || o.skin == "ikarus") // fur or down
        return d.Lay(Scallops(0, -0.194, 0.072, 0.036, 10, 0.16), t.edge, {.lift = 0.005});
    d.Lay(Smooth({{-0.054, -0.205}, {0, -0.222}, {0.054, -0.205}, {0.046, -0.176}, {0, -0.158}, {-0.046, -0.176}}), t.edge,
          {.lift = 0.004});
}

// Weapons are drawn without knowing which body carries them, so RIGHT_HAND is what ties them to
// the figures on foot. Right means the right side of the picture. Bodies that carry two daggers do
// not use LEFT_HAND but end that arm at (-0.112, -0.116), the point DrawDaggers uses as well.
constexpr Point RIGHT_HAND{0.120, -0.126}, LEFT_HAND{-0.094, -0.098};

void DrawDefault(const Order& o)
{
    Spot d = o.d;
    // Wings come before everything else because they belong behind the body. Each side has three
    // feathers fanned from 118 to 162 degrees, with the middle one pale; comparing a with 140 is
    // exact because it is the same literal.
    if (o.skin == "ikarus") // folded wings
        for (int side : {-1, 1})
            for (double a : {118.0, 140.0, 162.0})
                d.Lay(Moved(Turned(Leaf(0.150, 0.046), side * a), side * 0.040, -0.180), a == 140 ? CREAM : Hex(0xE8A23C),
                      {.lift = 0.005});
    DrawBoots(d);
    DrawCoat(d, o);
    // Arms follow the coat so that the sleeves lie on its front, and the collar then covers their
    // upper ends.
    DrawArm(d, {{0.048, -0.175}, {0.090, -0.145}, RIGHT_HAND});
    DrawArm(d, {{-0.048, -0.175}, {-0.086, -0.130}, LEFT_HAND});
    DrawCollar(d, o);
}

/// Two heads taller than the others, with a patched coat and fists like loaves.
void DrawGiant(const Order& o)
{
    // Nothing here can reuse the ordinary coat, arms or boots, as the proportions differ and not
    // just the size. The print is shared, though, by drawing it on an enlarged spot.
    Spot d = o.d;
    Trim t = TrimOf(o);
    for (double x : {-0.074, 0.078}) d.Lay(Ellipse(x, -0.020, 0.062, 0.034), BOOT, {.lift = 0.006});
    // Trouser legs overlap the boots from above, and the coat laid next covers their tops down to
    // about y = -0.05.
    for (double x : {-0.070, 0.074}) d.Lay(Box(x - 0.046, -0.100, 0.092, 0.074, 0.020), Dim(CREAM, 0.18), {.lift = 0.005});
    d.LayTinted(Smooth({{-0.070, -0.420},
                        {0.080, -0.420},
                        {0.160, -0.340},
                        {0.176, -0.180},
                        {0.184, -0.072},
                        {0.080, -0.050},
                        {0, -0.046},
                        {-0.080, -0.050},
                        {-0.180, -0.072},
                        {-0.168, -0.180},
                        {-0.150, -0.340}}),
                {.lift = 0.010, .fold = 0.016, .print = [&] {
                     d.Line(Arc({0, -0.130}, 0.200, 0.060, 0, 180, 24), 0.024, t.edge);
                     // The same kind of stitch row as in DrawCoat, with nine stitches. The divisor
                     // 26 allows i up to 5; at 6 the value under the root would be negative.
                     for (int i = -4; i <= 4; i++)
                         d.Fill(Ellipse(i * 0.036, -0.100 + 0.060 * std::sqrt(1 - i * i / 26.0), 0.008, 0.008),
                                o.skin.empty() ? CREAM : t.second);
                     // The scale of 1.8 fits a print made for an ordinary chest to this one: an
                     // offset of 0.060 becomes 0.108.
                     DrawSkinPrint(d.To({0.005, -0.300}, 1.8), o);
                 }});
    // The belt is the lower part of an ellipse and reaches its lowest point at -0.260 + 0.050 =
    // -0.210. The buckle after it is centred at (0.004, -0.211) to sit there, so the two have to
    // be moved together.
    d.Lay(Strip(Arc({0.004, -0.260}, 0.170, 0.050, 12, 168, 24), 0.030, 0.030), Hex(0x8A5A3C), {.lift = 0.004});
    d.Lay(Box(-0.024, -0.236, 0.056, 0.050, 0.008), GOLD, {.lift = 0.004, .glow = 0.25});
    // Each side is laid as sleeve, cuff, fist, so the fist covers the end of the cuff. The fists
    // are at x = 0.216 either side and do not use the shared hand constants.
    for (int side : {-1, 1}) {
        Shape arm{{side * 0.100, -0.370}, {side * 0.196, -0.300}, {side * 0.214, -0.190}};
        d.LayTinted(Strip(arm, 0.100, 0.080), {.lift = 0.010, .glow = 0.16});
        d.Lay(Strip({{side * 0.190, -0.196}, {side * 0.240, -0.188}}, 0.030, 0.030), t.edge, {.lift = 0.004});
        d.Lay(Ellipse(side * 0.216, -0.150, 0.050, 0.046), CREAM, {.lift = 0.007});
    }
    // Comes last to hide the tops of the sleeves. Both branches produce a shape, so the colour and
    // lift are given once for either collar.
    d.Lay(o.skin == "ursarok" || o.skin == "ikarus"
              ? Scallops(0.004, -0.400, 0.130, 0.056, 13, 0.14)
              : Smooth({{-0.100, -0.416}, {0, -0.442}, {0.108, -0.416}, {0.090, -0.366}, {0.004, -0.336}, {-0.082, -0.366}}),
          t.edge, {.lift = 0.006});
}

/// A cloak from the shoulders to the ground, closed over whatever is carried below.
void DrawCloak(const Order& o)
{
    Spot d = o.d;
    Trim t = TrimOf(o);
    // No arms or collar follow: the cloak hides the arms, and the cape over the shoulders takes
    // the place of the collar.
    DrawBoots(d);
    d.LayTinted(Smooth({{-0.050, -0.210},
                        {0.050, -0.210},
                        {0.104, -0.130},
                        {0.122, -0.020},
                        {0.060, -0.010},
                        {0.010, -0.020},
                        {-0.050, -0.010},
                        {-0.122, -0.020},
                        {-0.104, -0.130}}),
                {.lift = 0.008, .fold = 0.016, .print = [&] {
                     // The front opening is a little right of the middle, near x = 0.010. That is
                     // why the print below is moved left to -0.030 and the clasp sits at x =
                     // 0.010.
                     d.Line({{0.010, -0.200}, {0.016, -0.100}, {0.008, -0.010}}, 0.012, t.edge);
                     d.Line(Arc({0, -0.050}, 0.136, 0.034, 0, 180, 20), 0.010, t.edge);
                     // Scattered stars stand in for a print on the default cloak; a named skin
                     // gets its own print instead.
                     if (o.skin.empty())
                         for (Point p : {Point{-0.060, -0.100}, {0.062, -0.080}, {-0.030, -0.060}})
                             d.Fill(Star(p, 4, 0.013, 0.004), {1, 1, 1, 0.7});
                     else
                         DrawSkinPrint(d.To({-0.030, -0.120}), o);
                 }});
    // Laid after the print, so it covers the upper end of the opening. DrawMermaidCloak repeats
    // this outline, and the two capes stay alike only if both are edited.
    d.LayTinted(Smooth({{-0.078, -0.196}, {0, -0.236}, {0.078, -0.196}, {0.082, -0.150}, {0, -0.124}, {-0.082, -0.150}}),
                {.lift = 0.007, .glow = 0.16});
    // The clasp has to come after the cape, since at y = -0.146 it lies on it, above its lower
    // edge at -0.124.
    d.Lay(Disc({0.010, -0.146}, 0.015), t.second, {.lift = 0.004, .glow = 0.3});
}

/// A short coat with a belt of knives.
void DrawDagger(const Order& o)
{
    Spot d = o.d;
    Trim t = TrimOf(o);
    // The short coat ends around y = -0.06, so the legs show. They begin at -0.080, under the hem,
    // and run into the boots at -0.020, which leaves no gap at either end.
    for (double x : {-0.034, 0.036}) d.Lay(Strip({{x, -0.080}, {x, -0.020}}, 0.040, 0.034), Hex(0x5A5478), {.lift = 0.004});
    DrawBoots(d);
    d.LayTinted(Smooth({{-0.044, -0.205},
                        {0.044, -0.205},
                        {0.066, -0.130},
                        {0.082, -0.068},
                        {0.030, -0.054},
                        {0, -0.066},
                        {-0.030, -0.054},
                        {-0.082, -0.068},
                        {-0.066, -0.130}}),
                {.lift = 0.007, .fold = 0.006, .print = [&] {
                     // Shrunk to 0.8 for the shorter coat, so that a print point at 0.060 ends at
                     // y = -0.102, about where the belt is laid over it.
                     DrawSkinPrint(d.To({0, -0.150}, 0.8), o);
                 }});
    d.Lay(Strip({{-0.066, -0.108}, {0, -0.098}, {0.066, -0.108}}, 0.020, 0.020), o.skin.empty() ? Hex(0x8A5A3C) : t.edge,
          {.lift = 0.004});
    // The blades start at y = -0.100, within the belt, and hang down to -0.068; being drawn after
    // it, they appear stuck into its front.
    for (double x : {-0.040, -0.014, 0.014})
        d.Lay({{x - 0.006, -0.100}, {x + 0.006, -0.100}, {x, -0.068}}, STEEL, {.lift = 0.003});
    DrawArm(d, {{0.046, -0.175}, {0.090, -0.150}, RIGHT_HAND}, 0.040);
    // This arm ends where DrawDaggers places the second dagger. Change the point in both places,
    // and in DrawMermaidDagger.
    DrawArm(d, {{-0.046, -0.175}, {-0.092, -0.150}, {-0.112, -0.116}}, 0.040);
    DrawCollar(d, o);
}

/// A long robe with wide sleeves; what shows below it is a picture of its own.
void DrawPriest(const Order& o)
{
    // Draws no feet, which lets the same robe stand over DrawPriestLegs or, in DrawMermaidPriest,
    // over a tail.
    Spot d = o.d;
    Trim t = TrimOf(o);
    d.LayTinted(Smooth({{-0.046, -0.208},
                        {0.046, -0.208},
                        {0.072, -0.120},
                        {0.100, -0.036},
                        {0, -0.022},
                        {-0.100, -0.036},
                        {-0.072, -0.120}}),
                {.lift = 0.007, .fold = 0.006, .print = [&] {
                     d.Line({{0, -0.200}, {0, -0.010}}, 0.026, t.edge);
                     // Four stars go down the front band from y = -0.162 to -0.054 in steps of
                     // 0.036. The robe has this fixed pattern in the skin's colours and does not
                     // call DrawSkinPrint.
                     for (int i = 0; i < 4; i++) d.Fill(Star({0, -0.162 + i * 0.036}, 4, 0.012, 0.005), t.second);
                     d.Line(Arc({0, -0.062}, 0.112, 0.026, 0, 180, 20), 0.010, t.edge);
                 }});
    for (int side : {-1, 1}) {
        // The left hand already has a negative x, so in the sleeve below only the offsets are
        // multiplied by side, not hand.x. For the right sleeve the lower cuff corner is (0.124,
        // -0.080), for the left one (-0.108, -0.064).
        Point hand = side > 0 ? RIGHT_HAND : Point{-0.104, -0.110};
        d.LayTinted(Smooth({{side * 0.040, -0.196},
                            {side * 0.076, -0.176},
                            {hand.x + side * 0.010, hand.y - 0.014},
                            {hand.x + side * 0.004, hand.y + 0.046},
                            {hand.x - side * 0.034, hand.y + 0.024},
                            {side * 0.044, -0.130}}),
                    {.lift = 0.007, .glow = 0.14});
        // The mitten comes after its sleeve so that it shows in front of the wide cuff.
        DrawMitten(d, hand);
    }
    DrawCollar(d, o);
}

// A picture of its own without any part in the player's colour, which is why its name pattern has
// no tint.
void DrawPriestLegs(const Order& o)
{
    Spot d = o.d;
    Trim t = TrimOf(o);
    for (double x : {-0.030, 0.032}) {
        d.Lay(Ellipse(x, -0.010, 0.032, 0.017), o.skin == "ikarus" ? t.second : Hex(0xB98A62), {.lift = 0.004});
        // The strap spans 0.020 to each side of the foot's middle, within the 0.032 of the sandal.
        d.Line({{x - 0.020, -0.016}, {x + 0.020, -0.016}}, 0.005, CREAM);
    }
}

// ------------------------------------------------------------------------------------------------ riders

void DrawHorse(Spot d, Colour coat, Colour mane)
{
    // The far pair of legs is drawn first, in a darker coat colour and offset from the near pair,
    // so it reads as standing behind the body.
    for (double x : {-0.078, 0.052})
        d.Lay(Strip({{x + 0.016, -0.09}, {x + 0.024, -0.012}}, 0.036, 0.028), Dim(coat, 0.24), {.lift = 0.004});
    // The tail goes before the body, which hides its root.
    d.Lay(Strip({{-0.115, -0.150}, {-0.168, -0.122}, {-0.172, -0.050}}, 0.030, 0.056), mane, {.lift = 0.006});
    // The horse faces right, with the muzzle at about x = 0.206. DrawKnightHorse fits its cloth,
    // plate and plume to this outline, so they have to be adjusted if it changes.
    d.Lay(Smooth({{-0.125, -0.165},
                  {-0.02, -0.150},
                  {0.065, -0.175},
                  {0.105, -0.262},
                  {0.150, -0.270},
                  {0.206, -0.215},
                  {0.190, -0.186},
                  {0.142, -0.198},
                  {0.120, -0.120},
                  {0.070, -0.072},
                  {-0.07, -0.070},
                  {-0.132, -0.095}}),
          coat, {.lift = 0.009});
    // Near legs overlap the belly from y = -0.10 down. The hooves of the next loop use the same
    // two x values and must follow these legs.
    for (double x : {-0.100, 0.078}) d.Lay(Strip({{x, -0.10}, {x, -0.012}}, 0.040, 0.032), coat, {.lift = 0.004});
    for (double x : {-0.100, 0.078}) d.Fill(Box(x - 0.016, -0.022, 0.032, 0.016, 0.006), Dim(mane, 0.2));
    // The mane lies over the neck, and the ear after it pokes out in front of the mane.
    d.Lay(Smooth({{0.062, -0.170}, {0.072, -0.235}, {0.112, -0.298}, {0.140, -0.284}, {0.112, -0.240}, {0.098, -0.180}}), mane,
          {.lift = 0.004});
    d.Lay({{0.118, -0.268}, {0.122, -0.306}, {0.142, -0.276}}, coat, {.lift = 0.003});
    d.Fill(Ellipse(0.154, -0.234, 0.008, 0.011), INK);
    d.Fill(Ellipse(0.194, -0.206, 0.005, 0.004), INK);
}

// A weapon is described upright with the gripping hand at (0, 0) and its point at negative y.
// Turning has to come before moving: it then swings about the hand, and a tip at -0.215 stays
// 0.215 from the hand at any angle. Turned after the move, it would swing about the figure's feet.
Shape Held(const Shape& shape, double degrees, Point hand) { return Moved(Turned(shape, degrees), hand.x, hand.y); }

// Takes the rider's raised spot and not o.d, so its numbers are those of a person on foot. It has
// no boots, and the lower edge at -0.026 comes to rest on the mount.
void DrawRidingCoat(Spot r, const Order& o)
{
    Trim t = TrimOf(o);
    r.LayTinted(Smooth({{-0.046, -0.200},
                        {0.046, -0.200},
                        {0.064, -0.110},
                        {0.068, -0.040},
                        {0, -0.026},
                        {-0.068, -0.040},
                        {-0.064, -0.110}}),
                {.lift = 0.007, .fold = 0.006, .print = [&] {
                     r.Line(Arc({0, -0.052}, 0.080, 0.020, 0, 180, 16), 0.010, t.edge);
                     DrawSkinPrint(r.To({0, -0.140}), o);
                 }});
}

void DrawRider(const Order& o)
{
    // Two spots are in use: d for the mount on the ground and r for the person, 0.110 higher. The
    // spear hand at (0.085, -0.110) on r is therefore at y = -0.220 in the picture.
    Spot d = o.d, r = d.To({0, -0.110});
    Trim t = TrimOf(o);
    bool bear = o.skin == "ursarok";
    // The first choice is the horse's coat, the second its mane, which also colours tail and
    // hooves. An edge colour with red above 0.9 is passed over for the second colour.
    DrawHorse(d,
              bear                   ? Hex(0x7A5440)
              : o.skin == "ninja"    ? Hex(0x5A5478)
              : o.skin == "skeleton" ? Hex(0xDCE6F2)
              : o.skin == "mekanu"   ? Hex(0xE8C46A)
                                     : Hex(0xF6E8D2),
              o.skin.empty()        ? Hex(0xC0643C)
              : o.skin == "scholar" ? t.second
              : t.edge.r > 0.9      ? t.second
                                    : t.edge);
    // The saddle cloth lies between horse and rider, so it has to be laid after the one and before
    // the other.
    d.Lay(Smooth({{-0.064, -0.165}, {0.052, -0.165}, {0.052, -0.086}, {-0.010, -0.074}, {-0.068, -0.088}}),
          o.skin.empty() ? Hex(0xB5543C) : t.second, {.lift = 0.004});
    DrawRidingCoat(r, o);
    // Shaft and head are separate shapes that share one angle and one hand; changing either for
    // just one of them would break the spear. The shaft ends at -0.24 and the head begins at
    // -0.235, a small overlap that hides the joint.
    r.Lay(Held(Strip({{0, 0.10}, {0, -0.24}}, 0.015, 0.013), 38, {0.085, -0.110}), WOOD, {.lift = 0.008});
    r.Lay(Held({{0, -0.32}, {0.024, -0.25}, {0, -0.235}, {-0.024, -0.25}}, 38, {0.085, -0.110}), STEEL, {.lift = 0.005});
    // The arm follows the spear, so its mitten closes over the shaft.
    DrawArm(r, {{0.040, -0.170}, {0.070, -0.125}, {0.088, -0.108}});
    DrawCollar(r, o);
}

// Mount and knight are two pictures here, unlike in DrawRider. DrawKnight raises its figure by
// 0.110, which must keep matching the height of this horse's back.
void DrawKnightHorse(const Order& o)
{
    Spot d = o.d;
    Trim t = TrimOf(o);
    DrawHorse(d,
              o.skin == "darkelf"    ? Hex(0x5E54A4)
              : o.skin == "skeleton" ? Hex(0xDCE6F2)
                                     : Hex(0x8A5E4C),
              o.skin.empty() ? Hex(0x4A3142) : t.second);
    // a cloth over its back, and plates on neck and brow
    d.LayTinted(
        Smooth({{-0.136, -0.168},
                {-0.02, -0.158},
                {0.074, -0.186},
                {0.118, -0.160},
                {0.124, -0.060},
                {0.070, -0.040},
                {0.010, -0.052},
                {-0.060, -0.038},
                {-0.142, -0.060}}),
        {.lift = 0.006, .print = [&] {
             // The border follows the waves of the cloth's lower edge about 0.012 above it, so the
             // two lists of points belong together.
             d.Line({{-0.150, -0.066}, {-0.060, -0.050}, {0.010, -0.062}, {0.070, -0.052}, {0.130, -0.070}}, 0.012, t.edge);
             for (Point p : {Point{-0.090, -0.108}, {0.082, -0.112}})
                 d.Fill(Star(p, 5, 0.022, 0.010), o.skin.empty() ? GOLD : t.second);
         }});
    // The plate follows the brow of the horse, and the plume after it stands at the top of the
    // head.
    d.Lay(Smooth({{0.112, -0.268}, {0.146, -0.276}, {0.196, -0.226}, {0.172, -0.226}, {0.140, -0.244}}), STEEL,
          {.lift = 0.004, .glow = 0.2});
    d.Lay(Moved(Turned(Leaf(0.070, 0.030), -20), 0.126, -0.280), o.skin.empty() ? Hex(0xE8654A) : t.second, {.lift = 0.004});
}

/// Who sits on that horse: shoulder plates and a long lance.
void DrawKnight(const Order& o)
{
    Spot r = o.d.To({0, -0.110});
    Trim t = TrimOf(o);
    // The coat goes down first, then the lance across it, and last the arm that holds the lance.
    DrawRidingCoat(r, o);
    // The three parts of the lance share the angle 52 and the same hand. The shaft ends at -0.30,
    // just where the base of the steel point lies, and the golden guard sits from -0.040 to
    // -0.090, ahead of the hand.
    r.Lay(Held(Strip({{0, 0.13}, {0, -0.30}}, 0.020, 0.012), 52, {0.085, -0.104}), WOOD, {.lift = 0.008});
    r.Lay(Held({{-0.030, -0.040}, {0.030, -0.040}, {0.010, -0.090}, {-0.010, -0.090}}, 52, {0.085, -0.104}), GOLD,
          {.lift = 0.004});
    r.Lay(Held({{0, -0.37}, {0.022, -0.30}, {-0.022, -0.30}}, 52, {0.085, -0.104}), STEEL, {.lift = 0.004});
    DrawArm(r, {{0.040, -0.170}, {0.072, -0.125}, {0.088, -0.104}});
    // The shoulder plates wait until the arm is done, because they cover the start of the sleeve
    // at (0.040, -0.170).
    for (int side : {-1, 1})
        r.Lay(Ellipse(side * 0.056, -0.178, 0.030, 0.024), o.skin.empty() ? STEEL : t.edge, {.lift = 0.005, .glow = 0.22});
    DrawCollar(r, o);
}

// ------------------------------------------------------------------------------------------------ people of the water

/// A scaled tail in place of legs. It rises out of the water's line.
void DrawTail(Spot d, const Order& o)
{
    // There are two colour schemes: the default one and a green one shared by all named skins.
    Colour scale = o.skin.empty() ? Hex(0x5FC4BC) : Hex(0x8FB04A), fin = o.skin.empty() ? Hex(0xFF9A6B) : Hex(0xC9D84E);
    // The fin is laid under the tail so that the tail covers where they join.
    d.Lay(Smooth({{-0.092, -0.040}, {-0.156, -0.104}, {-0.132, -0.046}, {-0.170, -0.006}, {-0.100, -0.012}}), fin,
          {.lift = 0.005});
    // The tail starts at y = -0.120, well above the hem of the coat. Callers draw it before the
    // coat, which then hides the straight upper edge.
    d.Lay(Smooth({{-0.058, -0.120},
                  {0.058, -0.120},
                  {0.080, -0.046},
                  {0.020, 0.002},
                  {-0.060, -0.004},
                  {-0.110, -0.034},
                  {-0.060, -0.056}}),
          scale, {.lift = 0.007, .glow = 0.18, .print = [&] {
                      // Scales overlap like roof tiles: odd rows are shifted by 0.013, half of the
                      // 0.026 between neighbours. row % 2 is evaluated before the multiplication,
                      // so even rows get no shift.
                      for (int row = 0; row < 5; row++)
                          for (int i = -5; i <= 5; i++)
                              d.Line(Arc({i * 0.026 + row % 2 * 0.013, -0.110 + row * 0.022}, 0.013, 0.012, 10, 170, 8), 0.004,
                                     Dim(scale, 0.25));
                  }});
}

void DrawMermaidCoat(Spot d, const Order& o, bool cloak = false)
{
    Trim t = TrimOf(o);
    Shape coat = Smooth({{-0.046, -0.205},
                         {0.046, -0.205},
                         {0.066, -0.130},
                         {0.082, -0.080},
                         {0.040, -0.066},
                         {0, -0.082},
                         {-0.040, -0.066},
                         {-0.082, -0.080},
                         {-0.066, -0.130}});
    // The flag changes the outline alone; seam, buttons and print below stay where they are on
    // both.
    if (cloak)
        coat = Smooth({{-0.050, -0.210},
                       {0.050, -0.210},
                       {0.106, -0.130},
                       {0.118, -0.050},
                       {0.050, -0.064},
                       {0, -0.044},
                       {-0.050, -0.064},
                       {-0.118, -0.050},
                       {-0.106, -0.130}});
    d.LayTinted(coat, {.lift = 0.007, .fold = 0.006, .print = [&] {
                           d.Line({{0, -0.200}, {0, -0.050}}, 0.007, t.edge);
                           // The buttons rise a touch towards the middle, from y = -0.078 at the
                           // ends to -0.082.
                           for (int i = -2; i <= 2; i++)
                               d.Fill(Disc({i * 0.030, -0.082 + std::abs(i) * 0.002}, 0.009), o.skin.empty() ? CREAM : t.second);
                           if (!o.skin.empty()) DrawSkinPrint(d.To({0, -0.150}, 0.8), o);
                       }});
}

void DrawMermaid(const Order& o)
{
    DrawTail(o.d, o);
    DrawMermaidCoat(o.d, o);
    // Both arms have the same points as in DrawDefault, so weapons made for a person on land fit
    // here too.
    DrawArm(o.d, {{0.048, -0.175}, {0.090, -0.145}, RIGHT_HAND});
    DrawArm(o.d, {{-0.048, -0.175}, {-0.086, -0.130}, LEFT_HAND});
    DrawCollar(o.d, o);
}

void DrawMermaidDagger(const Order& o)
{
    DrawTail(o.d, o);
    DrawMermaidCoat(o.d, o);
    // The belt sits 0.004 higher than on land to suit this coat, and the knives move up with it.
    // Its leather colour does not change with the skin.
    o.d.Lay(Strip({{-0.066, -0.112}, {0, -0.102}, {0.066, -0.112}}, 0.018, 0.018), Hex(0x8A5A3C), {.lift = 0.004});
    for (double x : {-0.036, -0.010, 0.018})
        o.d.Lay({{x - 0.006, -0.104}, {x + 0.006, -0.104}, {x, -0.072}}, STEEL, {.lift = 0.003});
    // The arms equal those of DrawDagger, which keeps the hands at the points where DrawDaggers
    // puts its blades.
    DrawArm(o.d, {{0.046, -0.175}, {0.090, -0.150}, RIGHT_HAND}, 0.040);
    DrawArm(o.d, {{-0.046, -0.175}, {-0.092, -0.150}, {-0.112, -0.116}}, 0.040);
    DrawCollar(o.d, o);
}

void DrawMermaidCloak(const Order& o)
{
    Spot d = o.d;
    DrawTail(d, o);
    DrawMermaidCoat(d, o, true);
    d.LayTinted(Smooth({{-0.078, -0.196}, {0, -0.236}, {0.078, -0.196}, {0.082, -0.150}, {0, -0.124}, {-0.082, -0.150}}),
                {.lift = 0.007, .glow = 0.16});
    d.Lay(Scallops(0.006, -0.146, 0.018, 0.016, 6, 0.25), CREAM, {.lift = 0.004});
}

void DrawMermaidPriest(const Order& o)
{
    // The robe is drawn over the tail, whose lower end reaches y = 0.002 and so shows beneath the
    // hem at about -0.022.
    DrawTail(o.d, o);
    DrawPriest(o);
}

/// On a sea horse, of course.
void DrawMermaidRider(const Order& o)
{
    // The rider sits 0.010 further left than on a horse, at the same height.
    Spot d = o.d, r = d.To({-0.010, -0.110});
    Colour coat = o.skin.empty() ? Hex(0xFFB86B) : Hex(0xA8B85A), fin = o.skin.empty() ? Hex(0xE8654A) : Hex(0x5E7A3C);
    // The curled tail thins from 0.070 to 0.018 and goes under the body, which covers its thick
    // end.
    d.Lay(Strip({{-0.060, -0.090}, {-0.130, -0.070}, {-0.160, -0.020}, {-0.120, 0.006}, {-0.100, -0.020}}, 0.070, 0.018), coat,
          {.lift = 0.007});
    d.Lay(Smooth({{-0.120, -0.120},
                  {-0.02, -0.160},
                  {0.060, -0.180},
                  {0.084, -0.262},
                  {0.130, -0.290},
                  {0.168, -0.262},
                  {0.222, -0.236},
                  {0.218, -0.216},
                  {0.160, -0.216},
                  {0.136, -0.120},
                  {0.070, -0.030},
                  {-0.040, -0.030}}),
          coat, {.lift = 0.009, .glow = 0.16, .print = [&] {
                     for (int i = 0; i < 7; i++)
                         d.Line(Arc({0.050 - i * 0.030, -0.060}, 0.040, 0.100, 200, 320, 10), 0.005, Dim(coat, 0.2));
                 }});
    // Four fins climb the neck: each step moves 0.016 right and 0.030 up and turns 16 degrees,
    // from -58 at (0.062, -0.196) to -10 at (0.110, -0.286).
    for (int i = 0; i < 4; i++)
        d.Lay(Moved(Turned(Leaf(0.046, 0.030), -58 + i * 16), 0.062 + i * 0.016, -0.196 - i * 0.030), fin, {.lift = 0.004});
    d.Lay(Smooth({{0.030, -0.070}, {0.090, -0.090}, {0.080, -0.040}}), fin, {.lift = 0.004});
    d.Fill(Ellipse(0.146, -0.250, 0.009, 0.012), INK);
    DrawRidingCoat(r, o);
    // The spear has the shape, angle and hand of the one in DrawRider, in other colours; the arm
    // below matches it in the same way.
    r.Lay(Held(Strip({{0, 0.10}, {0, -0.24}}, 0.015, 0.013), 38, {0.085, -0.110}), Hex(0xD98A8A), {.lift = 0.008});
    r.Lay(Held({{0, -0.32}, {0.024, -0.25}, {0, -0.235}, {-0.024, -0.25}}, 38, {0.085, -0.110}), CREAM, {.lift = 0.005});
    DrawArm(r, {{0.040, -0.170}, {0.070, -0.125}, {0.088, -0.108}});
    DrawCollar(r, o);
}

// ------------------------------------------------------------------------------------------------ in their hands

/// The mitten closes over whatever is held.
void Grip(Spot d, Point hand = RIGHT_HAND) { DrawMitten(d, hand); }

void DrawClub(const Order& o)
{
    // Some skins replace the club by a tool of their own and return early. Such a branch has to
    // call Grip itself, or the hand would end up behind the handle. The angle 24 is common to
    // every variant.
    Spot d = o.d;
    Trim t = TrimOf(o);
    Point hand = RIGHT_HAND;
    if (o.skin == "arty") { // a brush as long as a man's arm
        d.Lay(Held(Strip({{0, 0.05}, {0, -0.150}}, 0.018, 0.022), 24, hand), WOOD, {.lift = 0.010});
        d.Lay(Held(Box(-0.016, -0.170, 0.032, 0.034, 0.004), 24, hand), STEEL, {.lift = 0.004});
        // The bristles start at -0.162, inside the metal band that spans -0.170 to -0.136, so no
        // gap shows between the parts.
        d.Lay(Held(Moved(Leaf(0.090, 0.056), 0, -0.162), 24, hand), t.edge, {.lift = 0.006, .glow = 0.2});
        return Grip(d);
    }
    if (o.skin == "scholar") { // a quill
        d.Lay(Held(Moved(Leaf(0.250, 0.062), 0, 0.030), 24, hand), WHITE, {.lift = 0.010, .glow = 0.16});
        d.Line(Held({{0, 0.050}, {0, -0.200}}, 24, hand), 0.006, t.second);
        return Grip(d);
    }
    if (o.skin == "pirate") { // a hook on a pole
        d.Lay(Held(Strip({{0, 0.05}, {0, -0.140}}, 0.022, 0.018), 24, hand), WOOD, {.lift = 0.010});
        // The hook begins at about (0.002, -0.148), next to the upper end of the pole, and thins
        // from 0.016 to 0.005 so that it ends in a point.
        d.Lay(Held(Strip(Arc({-0.026, -0.160}, 0.030, 0.034, 20, -180, 18), 0.016, 0.005), 24, hand), STEEL, {.lift = 0.005});
        return Grip(d);
    }
    if (o.skin == "mekanu") { // a spanner
        d.Lay(Held(Strip({{0, 0.05}, {0, -0.150}}, 0.024, 0.024), 24, hand), t.edge, {.lift = 0.010});
        // The notch between the jaws is 0.032 wide and runs from -0.184 to the tips at -0.222.
        d.Lay(Held(Rounded({{-0.046, -0.150},
                            {0.046, -0.150},
                            {0.050, -0.214},
                            {0.018, -0.222},
                            {0.016, -0.184},
                            {-0.016, -0.184},
                            {-0.018, -0.222},
                            {-0.050, -0.214}},
                           0.008),
                   24, hand),
              t.edge, {.lift = 0.006, .glow = 0.2});
        return Grip(d);
    }
    Colour wood = o.skin == "darkelf" || o.skin == "ninja" ? Hex(0x4A4478) : WOOD;
    // The handle is narrow around the hand at (0, 0), and the head is widest at y = -0.165, where
    // the bands and studs below are placed.
    d.Lay(Held(Smooth({{-0.013, 0.045},
                       {0.013, 0.045},
                       {0.019, -0.05},
                       {0.045, -0.165},
                       {0.026, -0.215},
                       {-0.026, -0.215},
                       {-0.045, -0.165},
                       {-0.019, -0.05}}),
               24, hand),
          wood, {.lift = 0.010});
    for (double y : {-0.115, -0.155})
        d.Line(Held({{-0.032, y}, {0.032, y}}, 24, hand), 0.011,
               o.skin.empty()          ? GOLD
               : o.skin == "mercenary" ? t.edge
                                       : t.second);
    if (o.skin == "mercenary" || o.skin == "ursarok")
        for (Point p : {Point{-0.044, -0.150}, {0.044, -0.150}, {0, -0.214}})
            d.Lay(Held(Disc(p, 0.011), 24, hand), STEEL, {.lift = 0.003});
    Grip(d);
}

void DrawSword(const Order& o)
{
    Spot d = o.d;
    Trim t = TrimOf(o);
    Colour blade = o.skin == "darkelf" ? Hex(0x8FB4F0) : STEEL, guard = o.skin.empty()                             ? GOLD
                                                                        : o.skin == "ninja" || o.skin == "darkelf" ? t.edge
                                                                                                                   : t.second;
    // Decides the outline, the angle and whether there is a groove, so a skin added here changes
    // all three.
    bool curved = o.skin == "pirate" || o.skin == "ninja" || o.skin == "sfinx";
    // The second branch names Shape because the conditional needs a typed value there, which bare
    // braces are not.
    Shape steel = curved ? Smooth({{-0.016, 0},
                                   {0.016, 0},
                                   {0.030, -0.100},
                                   {0.012, -0.200},
                                   {-0.022, -0.250},
                                   {-0.022, -0.190},
                                   {-0.004, -0.100}})
                         : Shape{{-0.020, 0}, {0.020, 0}, {0.020, -0.20}, {0, -0.245}, {-0.020, -0.20}};
    // A curved blade is turned 12 degrees further than the guard and pommel, which stay at 22 for
    // both kinds.
    d.Lay(Held(steel, curved ? 34 : 22, RIGHT_HAND), blade, {.lift = 0.010, .glow = 0.16});
    if (!curved) d.Line(Held({{0, -0.02}, {0, -0.200}}, 22, RIGHT_HAND), 0.005, Dim(blade, 0.18));
    d.Lay(Held(Box(-0.048, -0.032, 0.096, 0.020, 0.006), 22, RIGHT_HAND), guard, {.lift = 0.004});
    d.Lay(Held(Disc({0, 0.036}, 0.013), 22, RIGHT_HAND), guard, {.lift = 0.003});
    Grip(d);
}

void DrawDaggers(const Order& o)
{
    Trim t = TrimOf(o);
    // Each dagger leans by 34 degrees, in opposite directions. The hands have to equal the arm
    // ends in DrawDagger and DrawMermaidDagger.
    for (auto [hand, turn] : {std::pair{RIGHT_HAND, 34.0}, {Point{-0.112, -0.116}, -34.0}}) {
        o.d.Lay(Held({{-0.013, -0.010}, {0.013, -0.010}, {0.010, -0.090}, {0, -0.124}, {-0.010, -0.090}}, turn, hand), STEEL,
                {.lift = 0.007, .glow = 0.16});
        o.d.Lay(Held(Box(-0.026, -0.030, 0.052, 0.012, 0.004), turn, hand), o.skin.empty() ? GOLD : t.second, {.lift = 0.003});
        Grip(o.d, hand);
    }
}

void DrawBow(const Order& o, bool ice)
{
    Spot d = o.d;
    Trim t = TrimOf(o);
    // Ice is tested first and overrides the skin. The test for an empty skin must stay before the
    // last case, which uses the skin's second colour.
    Colour wood = ice                     ? Hex(0x8FD4F4)
                  : o.skin == "ninja"     ? t.edge
                  : o.skin == "mercenary" ? t.edge
                  : o.skin.empty()        ? WOOD
                                          : t.second;
    // The middle of the bow, at (0.062, -0.136). It is placed to the left of the hand because the
    // wood bulges 0.078 to the right of it.
    Point c{RIGHT_HAND.x - 0.058, RIGHT_HAND.y - 0.010};
    Shape bow = Arc(c, 0.078, 0.150, -82, 82);
    // The string joins both tips of the bow through a point 0.026 behind the middle, so it looks
    // drawn. Taking front and back from the arc keeps it attached if the bow's size changes.
    d.Line({bow.front(), {c.x - 0.026, c.y}, bow.back()}, 0.006, Hex(0xFFF6E0));
    d.Lay(Strip(bow, 0.024, 0.024), wood, {});
    if (ice)
        for (double a : {-60.0, -25.0, 25.0, 60.0}) {
            // An arc with equal start and end angle serves to compute a single point. Its radii
            // are 0.008 and 0.010 larger than the bow's, so the icicles stand on the outer side of
            // the wood.
            Point p = Arc(c, 0.086, 0.160, a, a, 1)[0];
            d.Lay(Moved(Turned(Leaf(0.034, 0.020), 90 + a), p.x, p.y), WHITE, {.lift = 0.003});
        }
    d.Lay(Strip({{c.x - 0.050, c.y}, {c.x + 0.120, c.y}}, 0.010, 0.010), Hex(0x6B4A5E), {.lift = 0.004});
    d.Lay({{c.x + 0.108, c.y - 0.020}, {c.x + 0.150, c.y}, {c.x + 0.108, c.y + 0.020}}, ice ? Hex(0xDFF6FF) : STEEL,
          {.lift = 0.004});
    // The mitten goes on the bulge of the bow, at x = 0.138, and not on RIGHT_HAND itself; the
    // small distance still lets it cover most of the body's own mitten.
    Grip(d, {c.x + 0.076, c.y});
}

void DrawStaff(const Order& o)
{
    Spot d = o.d;
    Trim t = TrimOf(o);
    d.Lay(Strip({{RIGHT_HAND.x + 0.006, -0.008}, {RIGHT_HAND.x + 0.004, -0.330}}, 0.018, 0.015),
          o.skin == "darkelf" ? Hex(0x4A4478) : WOOD, {});
    Point top{RIGHT_HAND.x + 0.004, -0.372};
    // The ring runs from 110 to 430 degrees, leaving 40 degrees open around 90, which points down.
    // Its ends are at about y = -0.331, where the pole stops at -0.330, so the pole closes the
    // gap. Moving top means changing the pole's length too.
    d.Lay(Strip(Arc(top, 0.044, 0.044, 110, 430, 24), 0.016, 0.016), o.skin.empty() ? GOLD : t.edge,
          {.lift = 0.006, .glow = 0.2});
    d.Lay(o.skin == "swamp" ? Disc(top, 0.024) : Star(top, 5, 0.030, 0.013), o.skin.empty() ? Hex(0xFFF3DC) : t.second,
          {.lift = 0.004, .glow = 0.3});
    Grip(d);
}

// Takes just a spot, as nothing here depends on the skin; its name pattern accordingly has no
// style.
void DrawTrident(Spot d)
{
    d.Lay(Strip({{RIGHT_HAND.x + 0.006, 0.000}, {RIGHT_HAND.x + 0.004, -0.360}}, 0.016, 0.014), Hex(0x2F7F84), {});
    Point top{RIGHT_HAND.x + 0.004, -0.360};
    // One strip forms both outer prongs and the crossbar, passing through top in the middle so
    // that it meets the shaft.
    d.Lay(Strip({top + Point{-0.042, -0.066}, top + Point{-0.040, -0.020}, top, top + Point{0.040, -0.020},
                 top + Point{0.042, -0.066}},
                0.015, 0.015),
          GOLD, {.lift = 0.005});
    for (double x : {-0.042, 0.0, 0.042})
        d.Lay({top + Point{x - 0.016, -0.058}, top + Point{x, -0.106}, top + Point{x + 0.016, -0.058}}, GOLD,
              {.lift = 0.003, .glow = 0.2});
    // Fills in the stem of the middle prong, which the strip does not draw; it ends at -0.060,
    // just inside the base of its point at -0.058.
    d.Line({top, top + Point{0, -0.060}}, 0.013, GOLD);
    Grip(d);
}

/// A spear in the right hand and a round shield before the left arm. Its field is the player's.
void DrawShield(const Order& o)
{
    Spot d = o.d;
    Trim t = TrimOf(o);
    Point hand = RIGHT_HAND;
    // The spear stands upright, so it needs no turning by Held. The shaft goes to -0.410 and the
    // head starts at -0.400, which hides the joint.
    d.Lay(Strip({{hand.x + 0.004, -0.004}, {hand.x + 0.004, -0.410}}, 0.017, 0.015), WOOD, {});
    d.Lay({{hand.x + 0.004, -0.500}, {hand.x + 0.031, -0.420}, {hand.x + 0.004, -0.400}, {hand.x - 0.023, -0.420}}, STEEL,
          {.lift = 0.006, .fold = hand.x + 0.004});
    Grip(d);
    // This centre puts the shield over LEFT_HAND, so the arm of the body beneath appears to be
    // behind it.
    Point c{-0.060, -0.118};
    // The rim is a larger ellipse under the tinted field; about 0.020 of it stays visible all
    // around.
    d.Lay(Ellipse(c.x, c.y, 0.086, 0.094), t.edge, {.lift = 0.011});
    d.LayTinted(Ellipse(c.x, c.y, 0.066, 0.073), {.lift = 0.002});
    // These four skins have an emblem of their own. The leaf is moved down by half its length of
    // 0.100 to be centred; other skins and the default share a flower of six petals, 60 degrees
    // apart.
    if (o.skin == "darkelf" || o.skin == "mekanu" || o.skin == "ranger" || o.skin == "sfinx")
        d.Lay(o.skin == "mekanu"   ? Star(c, 10, 0.044, 0.034)
              : o.skin == "ranger" ? Moved(Leaf(0.100, 0.056), c.x, c.y + 0.050)
                                   : Star(c, 4, 0.052, 0.020),
              t.second, {.lift = 0.002});
    else
        for (int i = 0; i < 6; i++)
            d.Lay(Moved(Turned(Smooth({{0, -0.006}, {0.014, -0.030}, {0, -0.056}, {-0.014, -0.030}}), i * 60), c.x, c.y),
                  o.skin.empty() ? GOLD : t.second, {.lift = 0.002});
}

/// A shell, as wide as its bearer.
void DrawShellShield(const Order& o)
{
    Spot d = o.d;
    Colour shell = o.skin.empty() ? Hex(0xFFC9B0) : Hex(0xB8C46A), line = o.skin.empty() ? Hex(0xE8836B) : Hex(0x5E7A3C);
    Shape form;
    // The two added half turns cancel out, so the points run from 200 to 340 degrees, over the top
    // of the shell. The radius ripples between 93 and 100 percent, falling back every 8 steps,
    // which gives five lobes. The first point is about (-0.160, -0.097), the middle one (-0.062,
    // -0.178).
    for (int i = 0; i <= 40; i++) {
        double a = (200 + i * 3.5) * M_PI / 180 + M_PI, r = 0.112 * (0.93 + 0.07 * std::abs(std::sin(i * M_PI / 8)));
        form.push_back({-0.062 + r * std::cos(a + M_PI), -0.060 + r * 1.05 * std::sin(a + M_PI)});
    }
    // The arc ends on the right, so the right corner of the base has to be added before the left
    // one; swapped, the outline would cross itself.
    form.push_back({-0.040, -0.030});
    form.push_back({-0.084, -0.030});
    d.Lay(form, shell, {.lift = 0.011, .glow = 0.2});
    // Five ribs, one near the middle of each lobe. At 0.098 they stay shorter than the smallest
    // radius of the rim, 0.104, and so end inside it.
    for (double a : {-58.0, -30.0, 0.0, 30.0, 58.0}) {
        Point end = Turned({{0, -0.098}}, a)[0];
        d.Line({{-0.062, -0.048}, Point{-0.062, -0.060} + end}, 0.006, line);
    }
    // Covers the point where the ribs come together.
    d.Lay(Ellipse(-0.062, -0.038, 0.026, 0.015), line, {.lift = 0.003});
}

void DrawQuiver(const Order& o)
{
    Spot d = o.d;
    Trim t = TrimOf(o);
    Point back{-0.085, -0.165};
    // Arrows are laid before the quiver, which hides their lower ends: they reach down to -0.06,
    // and its mouth is at -0.08. The colour test picks out the middle arrow, at x = 0.004, when
    // there is a skin.
    for (double x : {-0.014, 0.004, 0.020})
        d.Lay(Held(Rounded({{x - 0.008, -0.130}, {x + 0.008, -0.130}, {x + 0.008, -0.06}, {x - 0.008, -0.06}}, 0.004), -28, back),
              x > 0 && x < 0.01 && !o.skin.empty() ? t.second : CREAM, {.lift = 0.003});
    d.Lay(Held(Rounded({{-0.028, -0.08}, {0.028, -0.08}, {0.021, 0.08}, {-0.021, 0.08}}, 0.01), -28, back),
          o.skin.empty() ? WOOD : t.edge, {});
    d.Line(Held({{-0.026, -0.060}, {0.026, -0.060}}, -28, back), 0.010, o.skin.empty() ? GOLD : t.second);
}

/// A scarf over mouth and nose, laid over any head.
void DrawDaggerHead(const Order& o)
{
    // Here the origin lies within a head and not at the feet, so the scarf is at positive y, below
    // the middle of the face.
    Spot h = o.d;
    Trim t = TrimOf(o);
    Colour cloth = o.skin.empty() ? Hex(0x5A5478) : t.edge;
    // The loose end goes first, and the scarf then covers where it is tied.
    h.Lay(Strip({{-0.078, 0.026}, {-0.120, 0.020}, {-0.144, 0.044}}, 0.020, 0.010), cloth, {.lift = 0.005});
    h.Lay(Smooth({{-0.090, 0.012}, {0, 0.030}, {0.090, 0.012}, {0.072, 0.062}, {0, 0.086}, {-0.072, 0.062}}), cloth,
          {.lift = 0.006, .glow = 0.14});
    // The dots rise slightly to the sides, from y = 0.050 at x = 0.014 to 0.046 at x = 0.046,
    // which follows the curve of the cloth.
    for (double x : {-0.044, -0.014, 0.016, 0.046})
        h.Fill(Disc({x, 0.052 - std::abs(x) * 0.12}, 0.006), o.skin.empty() ? CREAM : t.second);
}

/// A belt of the rangers, in the player's colour.
void DrawSash(const Order& o)
{
    // Looks at neither skin nor trim, so each style that uses this pattern gets the same band.
    o.d.LayTinted(Strip({{-0.066, -0.180}, {0, -0.120}, {0.080, -0.070}}, 0.024, 0.024), {.lift = 0.004});
}

// Centred at the height of the boots and wide enough to reach past an ordinary pair on both sides.
void DrawUnitShadow(const Order& o) { o.d.Shadow(Ellipse(0, -0.012, 0.108, 0.054), 0.016, 0.46); }

} // namespace

std::span<const Motif> PeopleMotifs()
{
    // A pattern contains the tint exactly where its function lays something in the player's
    // colour; a new entry should keep to that. Functions that need something other than an Order
    // are wrapped in a small lambda, as for the two bows and the trident.
    static const Motif MOTIFS[] = {
        {"body{tint}_default[_{style}]", DrawDefault},
        {"body{tint}_giant[_{style}]", DrawGiant},
        {"body{tint}_cloak[_{style}]", DrawCloak},
        {"body{tint}_dagger[_{style}]", DrawDagger},
        {"body{tint}_priest[_{style}]", DrawPriest},
        {"body_legs_priest[_{style}]", DrawPriestLegs},
        {"body{tint}_rider[_{style}]", DrawRider},
        {"body{tint}_knight[_{style}]", DrawKnight},
        {"body{tint}_knighthorse[_{style}]", DrawKnightHorse},
        {"body{tint}_mermaid[_{style}]", DrawMermaid},
        {"body{tint}_cloak_mermaid[_{style}]", DrawMermaidCloak},
        {"body{tint}_dagger_mermaid[_{style}]", DrawMermaidDagger},
        {"body{tint}_priest_mermaid[_{style}]", DrawMermaidPriest},
        {"body{tint}_rider_mermaid[_{style}]", DrawMermaidRider},
        {"weapon_club[_{style}]", DrawClub},
        {"weapon_sword[_{style}]", DrawSword},
        {"weapon_dagger[_{style}]", DrawDaggers},
        {"weapon_bow[_{style}]", [](const Order& o) { DrawBow(o, false); }},
        {"weapon_icebow", [](const Order& o) { DrawBow(o, true); }},
        {"weapon_priest[_{style}]", DrawStaff},
        {"weapon_tridenar", [](const Order& o) { DrawTrident(o.d); }},
        {"unit_shield{tint}_defender[_{style}]", DrawShield},
        {"unit_shield_mermaiddefender[_{style}]", DrawShellShield},
        {"unit_quiver[_{style}]", DrawQuiver},
        {"unit_dagger_head[_{style}]", DrawDaggerHead},
        {"warrior_0{tint}_{style}", DrawSash},
        {"unit_shadow", DrawUnitShadow},
    };
    // The span does not own the entries; it stays valid after the return because the array is
    // static and lives until the program ends.
    return MOTIFS;
}
