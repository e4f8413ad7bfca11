/*
 * Draws heads as layers of cut shapes laid from back to front, so a later shape covers an earlier
 * one. DrawHead goes through DrawBehind, the face, cheeks, eyes and mouth, and ends with DrawHat,
 * which may therefore hide or repaint what is already there. The hat form in the Look picks the
 * branch in both DrawBehind and DrawHat, and some forms need both halves. DrawPlainHead takes no
 * Look and shares FaceOutline and DrawEye with the styled heads. HeadMotifs ties picture names to
 * these functions. Positions are measured from the middle of the head, with y growing downwards.
 */
#include "tools/artist/pictures/motifs/People.h"

#include <cmath>

/// What hangs down behind the face.
static void DrawBehind(Spot h, const Look::Head& head)
{
    // These pieces are laid before the face, so only what reaches past its outline stays in view:
    // the face ends at x 0.088, the hood at 0.106. A form without a test here has nothing behind
    // the head; one that is handled here gets its front from DrawHat.
    Colour hat = Hex(head.hat), trim = Hex(head.trim);
    Cut c{.lift = 0.008, .rim = 0.0035};
    // Takes a shape drawn for the right side and lays it twice: the factor -1 turns x 0.135 into
    // -0.135, while y stays.
    auto both = [&](const Shape& s, Colour k, Cut cut) {
        for (int side : {-1, 1}) h.Lay(Scaled(s, side, 1), k, cut);
    };
    // Fur and Hood differ only in outline, a wavy rim against a smooth drop. Both take the hat
    // colour, as do their front pieces in DrawHat, so the two halves read as one.
    if (head.form == HatForm::Hood || head.form == HatForm::Fur)
        h.Lay(head.form == HatForm::Fur ? Scallops(0, -0.006, 0.124, 0.122, 14, 0.10)
                                        : Smooth({{0, -0.150},
                                                  {0.074, -0.088},
                                                  {0.106, 0.0},
                                                  {0.080, 0.082},
                                                  {0, 0.098},
                                                  {-0.080, 0.082},
                                                  {-0.106, 0.0},
                                                  {-0.074, -0.088}}),
              hat, c);
    // Three copies of one ribbon, fanned out by turning: 18, 42 and 66 become turns of 12, -12 and
    // -36. Comparing doubles works because the loop value is that very literal; change the angle
    // and the test must follow, or the middle ribbon loses its trim colour.
    if (head.form == HatForm::Ribbons)
        for (double a : {18.0, 42.0, 66.0})
            h.Lay(Turned(Smooth({{-0.02, -0.062}, {-0.10, -0.082}, {-0.185, -0.060}, {-0.10, -0.048}}), -a + 30),
                  a == 42 ? trim : hat, c);
    if (head.form == HatForm::Southwester)
        h.Lay(Smooth({{-0.118, 0.040},
                      {-0.098, -0.050},
                      {0, -0.080},
                      {0.098, -0.050},
                      {0.118, 0.040},
                      {0.070, 0.060},
                      {-0.070, 0.060}}),
              trim, c);
    if (head.form == HatForm::Fin)
        both(Smooth({{0.070, -0.030}, {0.135, -0.055}, {0.118, -0.010}, {0.132, 0.030}, {0.072, 0.030}}), trim, c);
    // The veil is partly see-through but lies behind the face, so the face stays clear and the
    // veil shows only round its edge.
    if (head.form == HatForm::Beekeeper)
        h.Lay(Smooth({{-0.112, -0.03}, {0.112, -0.03}, {0.108, 0.070}, {0, 0.092}, {-0.108, 0.070}}), Alpha(Hex(0xFFFFFF), 0.55),
              c);
}

// Draws the front of the head-dress over a finished face. Each case works by order: where horns,
// ears or a key should come out from under a cap, they are laid before it and the cap covers their
// roots. There is no default, so a form without a case leaves the head as it is.
void DrawHat(Spot h, const Look& look)
{
    Colour face = Hex(look.head.face), hat = Hex(look.head.hat), trim = Hex(look.head.trim);
    Cut c{.lift = 0.008, .rim = 0.0035}, flat{.lift = 0, .rim = 0.003};
    auto both = [&](const Shape& s, Colour k, Cut cut) {
        for (int side : {-1, 1}) h.Lay(Scaled(s, side, 1), k, cut);
    };
    // top is the y of the highest point, so a more negative number gives a taller cap: -0.124 for
    // Iron, -0.092 for Ink. The lower edge is fixed, from y -0.022 at the temples to -0.052 in the
    // middle; it hides the face's upper edge at -0.086 and leaves the eyes at 0.006 free.
    auto cap = [&](double top, Colour k) {
        h.Lay(Smooth({{-0.095, -0.022}, {-0.082, -0.078}, {0, top}, {0.082, -0.078}, {0.095, -0.022}, {0, -0.052}}), k, c);
    };
    // w is half the width. The front edge sags 0.030 below y and the back rises 0.016 above it, so
    // brim(0.142, -0.056, hat) reaches from -0.072 down to -0.026.
    auto brim = [&](double w, double y, Colour k) {
        h.Lay(Smooth({{-w, y + 0.012}, {-w * 0.5, y - 0.016}, {w * 0.5, y - 0.016}, {w, y + 0.012}, {0, y + 0.030}}), k, c);
    };

    switch (look.head.form) {
    case HatForm::Lantern:
        cap(-0.098, hat);
        h.Lay(Ellipse(0, -0.136, 0.064, 0.052), trim, {.lift = 0.008, .glow = 0.3});
        // Each rib is half an ellipse whose width is scaled by u, so ribs near the middle are
        // flatter. The sign of u decides to which side a rib bows.
        for (double u : {-0.6, -0.2, 0.2, 0.6}) h.Line(Arc({0, -0.136}, 0.064 * u, 0.052, 90, 270, 12), 0.0045, hat);
        h.Lay(Rounded({{-0.028, -0.198}, {0.028, -0.198}, {0.024, -0.180}, {-0.024, -0.180}}, 0.005), hat, c);
        break;
    case HatForm::Beekeeper:
        h.Lay(Smooth({{-0.062, -0.060}, {-0.056, -0.118}, {0, -0.146}, {0.056, -0.118}, {0.062, -0.060}}), hat, c);
        brim(0.142, -0.056, hat);
        h.Line(Arc({0, -0.078}, 0.058, 0.012, 0, 180, 10), 0.010, trim);
        break;
    case HatForm::Ribbons:
        cap(-0.106, hat);
        h.Line(Arc({0, -0.074}, 0.088, 0.018, 10, 170, 12), 0.012, trim);
        h.Lay(Ellipse(0, -0.084, 0.019, 0.019), Hex(0xE8654A), c);
        break;
    case HatForm::Vane:
        cap(-0.112, hat);
        h.Lay(Ellipse(-0.034, -0.050, 0.026, 0.022), Hex(0x8FE0D0), {.lift = 0.004, .glow = 0.3});
        h.Lay(Ellipse(0.034, -0.050, 0.026, 0.022), Hex(0x8FE0D0), {.lift = 0.004, .glow = 0.3});
        for (int s : {-1, 1}) h.Line(Arc({s * 0.034, -0.050}, 0.026, 0.022, 0, 360, 20), 0.007, Dim(hat, 0.35));
        h.Line({{0, -0.105}, {0, -0.165}}, 0.008, Dim(hat, 0.3));
        h.Lay({{-0.066, -0.172}, {0.016, -0.166}, {0.060, -0.196}, {0.060, -0.140}, {0.016, -0.152}}, trim, c);
        break;
    case HatForm::Hunter:
        cap(-0.114, hat);
        h.Line(Arc({0, -0.052}, 0.092, 0.022, 190, 350, 14), 0.016, trim);
        both(Strip({{0.058, -0.080}, {0.082, -0.130}, {0.068, -0.180}}, 0.022, 0.005), Hex(0xFFF6E6), c);
        break;
    case HatForm::Hood:
        h.Lay(Smooth({{0, -0.175},
                      {0.060, -0.105},
                      {0.098, -0.015},
                      {0.072, -0.048},
                      {0, -0.070},
                      {-0.072, -0.048},
                      {-0.098, -0.015},
                      {-0.060, -0.105}}),
              hat, c);
        h.Lay(Smooth({{0, -0.128}, {0.013, -0.104}, {0, -0.086}, {-0.013, -0.104}}), trim, c);
        break;
    case HatForm::Southwester:
        h.Lay(Smooth({{-0.070, -0.050}, {-0.064, -0.108}, {0, -0.136}, {0.064, -0.108}, {0.070, -0.050}}), hat, c);
        brim(0.118, -0.052, hat);
        h.Line(Arc({0, -0.070}, 0.066, 0.014, 0, 180, 10), 0.008, trim);
        break;
    case HatForm::Bobble:
        h.Lay(Smooth({{-0.094, -0.030},
                      {-0.076, -0.092},
                      {-0.030, -0.165},
                      {0.030, -0.165},
                      {0.076, -0.092},
                      {0.094, -0.030},
                      {0, -0.050}}),
              hat, {.lift = 0.008, .print = [&] {
                        // The stripes shrink with the hat: centres at y -0.058, -0.094 and -0.130,
                        // half widths 0.094, 0.080 and 0.066. The lambda captures by reference, so
                        // it is good only while this call runs.
                        for (int i = 0; i < 3; i++)
                            h.Line(Arc({0, -0.058 - i * 0.036}, 0.094 - i * 0.014, 0.016, 0, 180, 14), 0.009, trim);
                    }});
        h.Lay(Scallops(0, -0.180, 0.034, 0.032, 8, 0.16), trim, c);
        break;
    case HatForm::Star:
        cap(-0.104, hat);
        h.Lay({{-0.060, -0.082}, {0.060, -0.082}, {0.012, -0.205}}, hat, {.lift = 0.006, .fold = 0.010});
        h.Lay(Star({0.014, -0.205}, 5, 0.034, 0.014), trim, c);
        // Only the first element names its type; the compiler takes the type of the whole list
        // from it, and without it the loop would not compile.
        for (Point q : {Point{-0.040, -0.066}, {0.046, -0.062}, {0.006, -0.110}}) h.Fill(Ellipse(q.x, q.y, 0.006, 0.006), trim);
        break;
    case HatForm::Raft:
        h.Lay(Smooth({{-0.066, -0.058}, {-0.050, -0.112}, {0, -0.128}, {0.050, -0.112}, {0.066, -0.058}}), hat, c);
        h.Lay(Ellipse(0, -0.052, 0.140, 0.032), hat, {.lift = 0.010});
        h.Lay(Ellipse(0, -0.062, 0.070, 0.018), trim, flat);
        h.Lay(Turned(Smooth({{0, 0}, {0.022, -0.034}, {0, -0.076}, {-0.022, -0.034}}), 32), Hex(0xF0A83C), c);
        break;
    case HatForm::Candle:
        cap(-0.106, hat);
        h.Line(Arc({0, -0.050}, 0.092, 0.020, 190, 350, 14), 0.010, trim);
        h.Lay(Rounded({{-0.017, -0.158}, {0.017, -0.158}, {0.020, -0.096}, {-0.020, -0.096}}, 0.005), Hex(0xFFF8EA), c);
        // Glow before flame: the other way round, the haze would lie over the flame.
        h.Glow({0, -0.184}, 0.052, Hex(0xFFE07A, 0.7));
        h.Lay(Smooth({{0, -0.216}, {0.016, -0.180}, {0, -0.158}, {-0.016, -0.180}}), trim, flat);
        break;
    case HatForm::Wreath:
        cap(-0.100, Hex(0xF4E4C0));
        // Nine pieces from left to right on a curve that is highest in the middle: y is -0.098 for
        // i 0 and about -0.073 for i 4. Odd i gives a leaf in the hat colour, even i a blossom,
        // white for 2 and -2, trim for -4, 0 and 4. Negative i works too, since -3 % 2 is -1,
        // which counts as true.
        for (int i = -4; i <= 4; i++) {
            Point q{i * 0.0235, -0.066 - 0.032 * std::cos(i * 0.34)};
            h.Lay(i % 2 ? Turned(Smooth({{q.x, q.y - 0.030}, {q.x + 0.015, q.y}, {q.x, q.y + 0.020}, {q.x - 0.015, q.y}}), i * 4)
                        : Scallops(q.x, q.y, 0.021, 0.021, 5, 0.3),
                  i % 2   ? hat
                  : i % 4 ? Hex(0xFFFFFF)
                          : trim,
                  {.lift = 0.005});
        }
        break;
    case HatForm::Fin:
        h.Lay(Smooth({{-0.060, -0.060},
                      {-0.052, -0.120},
                      {-0.020, -0.190},
                      {0.012, -0.150},
                      {0.058, -0.130},
                      {0.062, -0.060},
                      {0, -0.078}}),
              hat, c);
        for (double x : {-0.026, 0.002, 0.030}) h.Line({{x, -0.080}, {x * 1.1 - 0.006, -0.128}}, 0.006, trim);
        break;
    case HatForm::Feelers:
        both(Strip({{0.030, -0.080}, {0.060, -0.135}, {0.100, -0.165}}, 0.012, 0.008), hat, c);
        both(Ellipse(0.102, -0.168, 0.018, 0.018), trim, c);
        cap(-0.106, hat);
        both(Ellipse(0.040, -0.062, 0.012, 0.009), trim, {.lift = 0.003});
        break;
    case HatForm::Fur:
        cap(-0.100, trim);
        h.Lay(Strip(Arc({0, -0.006}, 0.098, 0.096, 195, 345, 24), 0.040, 0.040), hat, c);
        break;
    case HatForm::Antlers:
        both(Strip({{0.036, -0.075}, {0.066, -0.125}, {0.060, -0.185}}, 0.017, 0.007), trim, c);
        both(Strip({{0.062, -0.122}, {0.102, -0.158}}, 0.012, 0.006), trim, c);
        both(Smooth({{0.070, -0.030}, {0.140, -0.062}, {0.098, 0.012}}), face, c);
        cap(-0.104, hat);
        h.Lay(Ellipse(0, -0.080, 0.012, 0.014), trim, {.lift = 0.003});
        break;
    case HatForm::Beret: // tilted, with a stalk and a dab of every colour
        h.Lay(Smooth({{-0.098, -0.050},
                      {-0.126, -0.098},
                      {-0.060, -0.150},
                      {0.050, -0.142},
                      {0.100, -0.088},
                      {0.084, -0.046},
                      {0, -0.062}}),
              hat, {.lift = 0.008, .glow = 0.2});
        h.Lay(Strip(Arc({0, -0.022}, 0.088, 0.040, 200, 340, 16), 0.016, 0.016), trim, {.lift = 0.003});
        h.Line({{-0.012, -0.146}, {-0.006, -0.166}}, 0.009, hat);
        for (auto [x, y, k] : {std::tuple{-0.070, -0.104, 0xF4A6B4}, {-0.030, -0.122, 0xFFF6E4}, {0.018, -0.112, 0x5FBF8A}})
            h.Fill(Ellipse(x, y, 0.012, 0.010), Hex(uint32_t(k)));
        break;
    case HatForm::Ink: // a flat cap with a tassel
        cap(-0.092, hat);
        h.Lay({{-0.132, -0.108}, {0, -0.154}, {0.132, -0.108}, {0, -0.066}}, Lit(hat, 0.12), {.lift = 0.009, .glow = 0.12});
        h.Line({{0, -0.110}, {0.092, -0.098}, {0.096, -0.046}}, 0.006, trim);
        h.Lay(Strip({{0.096, -0.050}, {0.097, -0.018}}, 0.014, 0.020), trim, {.lift = 0.003});
        // The rings are centred on the eyes that DrawEye puts at x 0.032, y 0.006, and with radius
        // 0.023 they end at 0.009, where the bridge begins. Move the eyes and these must follow,
        // as must the single ring in Keys and the patch in Tricorn.
        for (int side : {-1, 1}) h.Loop(Ellipse(side * 0.032, 0.006, 0.023, 0.023), 0.005, hat); // spectacles
        h.Line({{-0.009, 0.004}, {0.009, 0.004}}, 0.005, hat);
        break;
    case HatForm::Iron: // a helmet with a nose guard and a leather crest
        h.Lay(Smooth({{0.000, -0.176}, {0.026, -0.140}, {0.010, -0.098}, {-0.020, -0.098}, {-0.030, -0.146}}), trim, c);
        cap(-0.124, hat);
        h.Lay(Strip(Arc({0, -0.026}, 0.090, 0.040, 190, 350, 18), 0.022, 0.022), Dim(hat, 0.15), {.lift = 0.004});
        h.Lay(Rounded({{-0.010, -0.070}, {0.010, -0.070}, {0.008, 0.016}, {-0.008, 0.016}}, 0.004), Lit(hat, 0.15),
              {.lift = 0.005});
        // The term with std::abs lifts the inner rivets along the curved band: x 0.032 gives y
        // -0.065, x 0.062 gives -0.0575.
        for (double x : {-0.062, -0.032, 0.032, 0.062})
            h.Fill(Disc({x, -0.058 - (0.06 - std::abs(x)) * 0.25}, 0.005), Lit(hat, 0.6));
        break;
    case HatForm::Keys: // a copper cap with the key that winds him up
        // Key first, cap second: the shaft runs down to y -0.116, past the cap's top at -0.120, so
        // its end is hidden.
        for (double x : {-0.022, 0.022}) h.Loop(Ellipse(x, -0.186, 0.021, 0.018), 0.012, trim);
        h.Lay(Box(-0.007, -0.170, 0.014, 0.054, 0.003), trim, {.lift = 0.004});
        cap(-0.120, hat);
        h.Lay(Strip(Arc({0, -0.026}, 0.090, 0.038, 190, 350, 18), 0.018, 0.018), trim, {.lift = 0.004});
        for (double x : {-0.060, -0.022, 0.022, 0.060})
            h.Fill(Disc({x, -0.062 - (0.06 - std::abs(x)) * 0.15}, 0.0055), Dim(hat, 0.3));
        h.Loop(Ellipse(0.032, 0.006, 0.026, 0.026), 0.008, trim);
        break;
    case HatForm::Bone: // a white mask, pushed up
        both(Strip({{0.050, -0.120}, {0.092, -0.156}, {0.088, -0.214}}, 0.018, 0.005), trim, c);
        cap(-0.098, hat);
        h.Lay(Smooth({{0, -0.176}, {0.060, -0.150}, {0.058, -0.086}, {0, -0.044}, {-0.058, -0.086}, {-0.060, -0.150}}), trim,
              {.lift = 0.009, .glow = 0.14});
        // The slit is built round the origin, turned there and only then moved, so it tilts about
        // its own middle. side mirrors both the tilt and the place.
        for (int side : {-1, 1}) h.Fill(Moved(Turned(Ellipse(0, 0, 0.018, 0.008), 16 * side), side * 0.026, -0.114), hat);
        for (double y : {-0.148, -0.086}) h.Fill(Disc({0, y}, 0.006), hat);
        break;
    case HatForm::Bear: // a pelt whose muzzle shades the face
        both(Ellipse(0.066, -0.130, 0.030, 0.029), hat, c);
        both(Ellipse(0.066, -0.128, 0.015, 0.015), trim, {.lift = 0.002});
        h.Lay(Smooth({{-0.102, 0.000},
                      {-0.096, -0.078},
                      {-0.050, -0.132},
                      {0.050, -0.132},
                      {0.096, -0.078},
                      {0.102, 0.000},
                      {0.060, -0.044},
                      {0, -0.036},
                      {-0.060, -0.044}}),
              hat, {.lift = 0.008, .glow = 0.16});
        h.Lay(Ellipse(0, -0.066, 0.036, 0.025), trim, {.lift = 0.004});
        h.Fill(Ellipse(0, -0.076, 0.012, 0.008), INK);
        for (int side : {-1, 1}) h.Fill(Disc({side * 0.036, -0.098}, 0.006), INK);
        for (int side : {-1, 1})
            h.Lay({{side * 0.022, -0.050}, {side * 0.014, -0.028}, {side * 0.008, -0.048}}, Hex(0xFFF8E8), {.lift = 0.002});
        break;
    case HatForm::Tricorn:
        cap(-0.110, hat);
        h.Lay(Smooth({{-0.150, -0.104},
                      {-0.080, -0.084},
                      {0, -0.118},
                      {0.080, -0.084},
                      {0.150, -0.104},
                      {0.094, -0.036},
                      {0, -0.050},
                      {-0.094, -0.036}}),
              hat, {.lift = 0.009, .glow = 0.16});
        h.Line(Arc({0, -0.010}, 0.104, 0.036, 205, 335, 18), 0.006, trim);
        h.Fill(Ellipse(0, -0.074, 0.015, 0.014), trim);
        h.Fill(Box(-0.008, -0.068, 0.016, 0.012, 0.003), trim);
        for (int side : {-1, 1}) h.Fill(Disc({side * 0.006, -0.075}, 0.0035), hat);
        // The patch, 0.024 by 0.021, shares its centre with the left eye of 0.0115 by 0.0155 and
        // so hides it, highlight included. The strap is drawn afterwards to run across it.
        h.Fill(Ellipse(-0.032, 0.006, 0.024, 0.021), hat);
        h.Line({{-0.082, -0.028}, {-0.032, 0.004}, {0.030, -0.042}}, 0.005, hat);
        break;
    case HatForm::Feathers: // a crown of feathers
        // A fan of seven: the outer feathers are shorter, 0.088 against 0.118, turned by 63
        // degrees and set 0.048 off the middle. The band that follows has to come later, as it
        // covers their feet.
        for (int i = -3; i <= 3; i++)
            h.Lay(Moved(Turned(Leaf(0.118 - std::abs(i) * 0.010, 0.040), i * 21), i * 0.016, -0.062), i % 2 ? trim : hat,
                  {.lift = 0.006, .rim = 0.003});
        h.Lay(Strip(Arc({0, -0.020}, 0.090, 0.052, 195, 345, 18), 0.024, 0.024), trim, c);
        h.Lay(Disc({0, -0.072}, 0.013), Hex(0x4FBFE0), {.lift = 0.003, .glow = 0.3});
        break;
    case HatForm::Wound: // cloth wound round the head; only the eyes are seen
        h.Lay(Strip({{0.080, -0.040}, {0.120, -0.062}, {0.156, -0.046}}, 0.020, 0.014), hat, c);
        h.Lay(Strip({{0.080, -0.040}, {0.118, -0.026}, {0.140, 0.006}}, 0.020, 0.012), Lit(hat, 0.1), c);
        h.Lay(Smooth({{-0.092, -0.012}, {-0.084, -0.080}, {0, -0.118}, {0.084, -0.080}, {0.092, -0.012}, {0, -0.030}}), hat, c);
        // The upper cloth ends at y -0.030 in the middle and this one begins at 0.028, over the
        // mouth that DrawHead has drawn. The gap just holds the eyes, which reach from -0.0095 to
        // 0.0215.
        h.Lay(Smooth({{-0.092, 0.020}, {0, 0.028}, {0.092, 0.020}, {0.070, 0.070}, {0, 0.088}, {-0.070, 0.070}}), hat, c);
        h.Lay(Strip(Arc({0, -0.020}, 0.088, 0.044, 195, 345, 18), 0.015, 0.015), trim, {.lift = 0.004});
        h.Lay(Star({0, -0.064}, 4, 0.018, 0.006), WHITE, {.lift = 0.002});
        break;
    case HatForm::Green: // a pointed hood and a long feather
        h.Lay(Moved(Turned(Leaf(0.150, 0.032), 52), 0.030, -0.088), trim, c);
        h.Lay(Smooth({{-0.088, -0.160},
                      {-0.030, -0.138},
                      {0.056, -0.108},
                      {0.100, -0.020},
                      {0.060, -0.052},
                      {0, -0.062},
                      {-0.060, -0.052},
                      {-0.100, -0.020},
                      {-0.084, -0.100}}),
              hat, {.lift = 0.008, .glow = 0.16});
        h.Line(Arc({0, -0.016}, 0.096, 0.046, 200, 340, 18), 0.008, trim);
        break;
    case HatForm::Skull: // big eyes, no cheeks, a wisp of blue light
        // Cheeks, eyes and mouth are already painted, so this strip in the face colour wipes out
        // cheeks and mouth, and the sockets, 0.024 by 0.028, cover the eyes. Without these fills
        // the living face would show through.
        h.Fill(Ellipse(0, 0.032, 0.075, 0.018), face);
        for (int side : {-1, 1}) {
            h.Fill(Ellipse(side * 0.034, 0.000, 0.024, 0.028), hat);
            h.Fill(Disc({side * 0.034, 0.004}, 0.009), Hex(0x6FD0FF));
        }
        h.Fill({{0, 0.016}, {0.007, 0.032}, {-0.007, 0.032}}, hat);
        for (double x : {-0.024, -0.008, 0.008, 0.024}) h.Line({{x, 0.044}, {x, 0.060}}, 0.005, hat);
        h.Lay(Smooth({{-0.086, -0.058}, {-0.108, -0.104}, {0, -0.124}, {0.108, -0.104}, {0.086, -0.058}, {0, -0.078}}), hat, c);
        h.Lay(Smooth({{0, -0.186}, {0.024, -0.146}, {0.010, -0.112}, {-0.016, -0.112}, {-0.022, -0.142}}), Hex(0x6FD0FF),
              {.lift = 0.004, .glow = 0.3});
        break;
    case HatForm::Cat: // a golden mask
        both({{0.030, -0.084}, {0.076, -0.162}, {0.094, -0.052}}, hat, c);
        both({{0.048, -0.090}, {0.072, -0.132}, {0.080, -0.070}}, trim, {.lift = 0});
        h.Lay(Smooth({{-0.096, 0.012},
                      {-0.090, -0.070},
                      {0, -0.110},
                      {0.090, -0.070},
                      {0.096, 0.012},
                      {0.050, -0.032},
                      {0, -0.012},
                      {-0.050, -0.032}}),
              hat, {.lift = 0.007, .glow = 0.2});
        for (double x : {-0.050, 0.0, 0.050})
            h.Line({{x, -0.086 + std::abs(x) * 0.4}, {x * 0.86, -0.050 + std::abs(x) * 0.2}}, 0.010, trim);
        h.Fill({{-0.008, -0.020}, {0.008, -0.020}, {0, -0.010}}, Hex(0xE8707A));
        break;
    case HatForm::Toad:
        both(Disc({0.046, -0.112}, 0.030), hat, c);
        both(Disc({0.046, -0.114}, 0.018), trim, {.lift = 0.002});
        both(Ellipse(0.046, -0.114, 0.009, 0.013), INK, {.lift = 0, .rim = 0, .grain = 0});
        h.Lay(Smooth({{-0.098, -0.016}, {-0.088, -0.078}, {0, -0.104}, {0.088, -0.078}, {0.098, -0.016}, {0, -0.044}}), hat, c);
        for (Point q : {Point{-0.060, -0.054}, {0.000, -0.074}, {0.056, -0.052}})
            h.Lay(Disc(q, 0.009), Lit(hat, 0.25), {.lift = 0.002});
        break;
    case HatForm::Midnight: // long ears and a half moon
        both(Smooth({{0.070, -0.036}, {0.158, -0.084}, {0.098, 0.014}}), face, c);
        cap(-0.110, hat);
        h.Lay(Strip(Arc({0, -0.150}, 0.046, 0.044, 20, 160, 18), 0.020, 0.020), trim, {.lift = 0.006, .glow = 0.2});
        for (double x : {-0.046, 0.046}) h.Fill(Star({x * 1.2, -0.176}, 4, 0.012, 0.004), trim);
        h.Line(Arc({0, -0.018}, 0.092, 0.044, 200, 340, 18), 0.007, trim);
        break;
    }
}

// The paper face, from x -0.088 to 0.088 and y -0.086 to 0.078. DrawHead and DrawPlainHead both
// cut it, and hats and back pieces have fixed sizes that fit it, so a change here can bare edges
// they now cover.
Shape FaceOutline()
{
    return Smooth({{0, -0.086},
                   {0.064, -0.066},
                   {0.088, -0.004},
                   {0.068, 0.056},
                   {0, 0.078},
                   {-0.068, 0.056},
                   {-0.088, -0.004},
                   {-0.064, -0.066}});
}

// side is -1 for the left eye and 1 for the right and mirrors the place only. The highlight sits
// 0.003 to the left in both eyes, so the light seems to come from one direction.
static void DrawEye(Spot h, int side)
{
    h.Fill(Ellipse(side * 0.032, 0.006, 0.0115, 0.0155), INK);
    h.Fill(Ellipse(side * 0.032 - 0.003, 0.000, 0.004, 0.005), {1, 1, 1, 0.9});
}

// The steps cannot be swapped: the face has to cover the inner part of what DrawBehind laid, and
// DrawHat has to find eyes, cheeks and mouth in place, because some forms cover or replace them.
void DrawHead(Spot h, const Look& look)
{
    DrawBehind(h, look.head);
    h.Lay(FaceOutline(), Hex(look.head.face), {.lift = 0.009});
    for (int side : {-1, 1}) {
        h.Fill(Ellipse(side * 0.053, 0.031, 0.016, 0.010), Hex(0xE8504C, 0.32));
        DrawEye(h, side);
    }
    // Angles from 0 to 180 follow the lower half of an ellipse, so this is a smile; the dead face
    // uses 205 to 335 and its corners point down.
    h.Line(Arc({0, 0.026}, 0.014, 0.010, 25, 155, 8), 0.005, Hex(0x7A3B3B));
    DrawHat(h, look);
}

namespace {

/// Somebody without a tribe: a paper face, asleep, calm or made of tin.
void DrawPlainHead(Spot h, bool dead, bool robot)
{
    Colour face = robot ? Hex(0xC4CCDA) : dead ? Hex(0xB8B4C8) : Hex(0xF0DCC0);
    if (robot) {
        h.Line({{0, -0.080}, {0, -0.140}}, 0.010, Dim(face, 0.3));
        h.Lay(Disc({0, -0.148}, 0.018), Hex(0xFF6B5E), {.lift = 0.004, .glow = 0.3});
        for (double x : {-0.098, 0.098}) h.Lay(Ellipse(x, 0.002, 0.016, 0.026), Dim(face, 0.2), {.lift = 0.004});
        h.Lay(Box(-0.090, -0.084, 0.180, 0.158, 0.034), face, {.lift = 0.009, .glow = 0.18});
        h.Lay(Box(-0.068, -0.036, 0.136, 0.060, 0.028), Hex(0x2B2D5E), {.lift = 0, .rim = -0.003});
        for (int side : {-1, 1}) h.Lay(Disc({side * 0.032, -0.006}, 0.016), Hex(0x6FE0FF), {.lift = 0, .glow = 0.3});
        for (int i = -2; i <= 2; i++) h.Line({{i * 0.014, 0.040}, {i * 0.014, 0.056}}, 0.006, Dim(face, 0.4));
        for (Point p : {Point{-0.074, -0.068}, {0.074, -0.068}, {-0.074, 0.058}, {0.074, 0.058}})
            h.Fill(Disc(p, 0.005), Dim(face, 0.3));
        return;
    }
    h.Lay(FaceOutline(), face, {.lift = 0.009});
    // For the dead, two strokes turned by -45 and 45 degrees make a cross. The middle of the eye
    // is passed as the turning point, because the strokes do not lie round the origin.
    for (int side : {-1, 1}) {
        if (dead)
            for (int turn : {-45, 45})
                h.Line(Turned({{side * 0.034 - 0.014, 0.000}, {side * 0.034 + 0.014, 0.000}}, turn, {side * 0.034, 0.000}), 0.008,
                       INK);
        else {
            DrawEye(h, side);
            h.Fill(Ellipse(side * 0.053, 0.031, 0.016, 0.010), Hex(0xE8504C, 0.25));
        }
    }
    if (dead)
        h.Line(Arc({0, 0.046}, 0.016, 0.010, 205, 335, 8), 0.006, INK);
    else
        h.Line({{-0.012, 0.036}, {0.012, 0.036}}, 0.005, Hex(0x7A3B3B));
}

} // namespace

// The table is static, so the span stays valid after the return. Only the entry with {style} uses
// the Look of the order; head and head_neutral give the same picture.
std::span<const Motif> HeadMotifs()
{
    static const Motif MOTIFS[] = {
        {"head_{style}", [](const Order& o) { DrawHead(o.d, o.look); }},
        {"head", [](const Order& o) { DrawPlainHead(o.d, false, false); }},
        {"head_neutral", [](const Order& o) { DrawPlainHead(o.d, false, false); }},
        {"head_dead", [](const Order& o) { DrawPlainHead(o.d, true, false); }},
        {"head_robot", [](const Order& o) { DrawPlainHead(o.d, false, true); }},
    };
    return MOTIFS;
}
