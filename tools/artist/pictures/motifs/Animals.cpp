/*
 * Draws the animal of a look from paper shapes in two colours, coat and mark. The form picks
 * either the common four-legged beast, varied by a few traits, or a drawing of its own.
 * Coordinates are fractions of a unit with y down: the feet stand near zero, the body has negative
 * y, and the heads look to the right. Pieces are laid from back to front, so the order of the
 * calls decides what hides what; joints such as the tops of legs are tucked under or over the
 * body, and the eye comes last.
 */
#include "tools/artist/pictures/motifs/Animals.h"

#include <cmath>

namespace {

// The eye is a third taller than wide, and its gleam is placed by the radius too: at 0.008 it sits
// 0.002 to the left and 0.004 above the middle. Call it after the head, or the head would cover
// it.
void DrawEye(Spot d, Point at, double r = 0.008)
{
    d.Fill(Ellipse(at.x, at.y, r, r * 1.3), INK);
    d.Fill(Ellipse(at.x - r * 0.25, at.y - r * 0.5, r * 0.35, r * 0.4), {1, 1, 1, 0.9});
}

/// Most game goes on four legs. What tells one from the other is what it carries on its head and behind.
struct Beast {
    // The ears also decide the layer: pointed and drooping ones go beneath the head, round ones on
    // it.
    enum class Ears { Pointed, Drooping, Round } ears;
    // These stand for more than horns: Tusks also bring a mane and a snout, Spears a mask, Moon
    // spots on the back.
    enum class Horns { None, Curved, Spears, Antlers, Tusks, Moon } horns;
    double tail;    // how far it stands up; below 0 it hangs
    // Above 0.03 the tail takes the second colour as well, and the face gets a mask.
    double brush;   // how thick it ends
    // Scales the bulge of back and belly around a fixed shoulder, so the head fits on every body.
    double stout;   // of the body
    bool stockings; // legs in the second colour
};

// Builds a beast from far legs and tail over body, near legs and horns to the head. The traits are
// filled by position in DrawAnimal, and tail, brush and stout are all plain numbers, so swapping
// these fields would still compile and only change the picture.
void DrawBeast(Spot d, Colour coat, Colour mark, const Beast& b)
{
    using Ears = Beast::Ears;
    using Horns = Beast::Horns;
    Colour far = Dim(coat, 0.25), leg = b.stockings ? mark : coat;
    d.Foot(0.095, 0.4);
    // The legs of the far side are laid before the body, darker, slightly thinner and ending a
    // little higher than the near ones, which gives depth.
    for (double x : {-0.050, 0.062})
        d.Lay(Strip({{x, -0.060}, {x + 0.004, -0.006}}, 0.022, 0.016), b.stockings ? Dim(mark, 0.25) : far, {.lift = 0.003});
    // The tip lies at -0.105 minus tail: 0.050 lifts it to -0.155, -0.040 lets it hang to -0.065.
    // The middle follows by 0.4 of that, which bends the tail.
    d.Lay(Strip({{-0.080, -0.105}, {-0.112, -0.108 - b.tail * 0.4}, {-0.122, -0.105 - b.tail}}, 0.018, b.brush),
          b.brush > 0.03 ? mark : coat, {.lift = 0.005});
    double s = b.stout;
    // Runs from the rump over back and chest to the belly. At stout 2.4 the rear of the back rises
    // to -0.156 and the front of the belly sinks to -0.051; at 0.6 they lie at -0.129 and -0.065.
    d.Lay(Smooth({{-0.092, -0.098},
                  {-0.060, -0.120 - 0.015 * s},
                  {0.020, -0.118 - 0.016 * s},
                  {0.068, -0.162},
                  {0.092, -0.120},
                  {0.066, -0.070 + 0.008 * s},
                  {-0.060, -0.064 + 0.008 * s}}),
          coat, {.lift = 0.008});
    if (b.horns == Horns::Tusks) // a mane along the back
        d.Lay(Smooth({{-0.070, -0.128}, {-0.02, -0.158}, {0.050, -0.186}, {0.070, -0.160}, {0.0, -0.130}}), mark,
              {.lift = 0.004});
    // The near legs begin at -0.070, which is inside even the slimmest body, so no gap opens at
    // the belly.
    for (double x : {-0.070, 0.044}) d.Lay(Strip({{x, -0.070}, {x, -0.004}}, 0.025, 0.018), leg, {.lift = 0.003});
    // Horns are laid as a pair, the second shifted sideways, and before the head, which hides
    // their roots.
    if (b.horns == Horns::Curved)
        for (double x : {0.0, 0.018})
            d.Lay(Strip(Arc({0.062 + x, -0.205}, 0.036, 0.040, 10, -150, 14), 0.016, 0.005), mark, {.lift = 0.004});
    if (b.horns == Horns::Spears)
        for (double x : {0.0, 0.022})
            d.Lay(Strip({{0.074 + x, -0.200}, {0.040 + x, -0.262}, {0.014 + x, -0.322}}, 0.013, 0.004), mark, {.lift = 0.004});
    // One antler is built upright and turned twice about its foot. The branch starts on the beam
    // and turns about the same point, so the two stay joined at either angle.
    if (b.horns == Horns::Antlers)
        for (double a : {-26.0, 12.0}) {
            d.Lay(Turned(Strip({{0.088, -0.205}, {0.084, -0.290}}, 0.012, 0.006), a, {0.088, -0.205}), mark, {.lift = 0.004});
            d.Lay(Turned(Strip({{0.086, -0.245}, {0.116, -0.278}}, 0.010, 0.005), a, {0.088, -0.205}), mark, {.lift = 0.003});
        }
    // With y down, the angles 30 to 150 run through the lower half of the ellipse, so the crescent
    // opens upwards and rests on the head. The two pale spots float above its tips.
    if (b.horns == Horns::Moon) {
        d.Lay(Strip(Arc({0.088, -0.262}, 0.050, 0.052, 30, 150, 16), 0.016, 0.016), mark, {.lift = 0.004});
        for (double x : {0.040, 0.136}) d.Fill(Ellipse(x, -0.272, 0.012, 0.012), Alpha(Lit(mark, 0.5), 0.9));
        for (Point p : {Point{-0.05, -0.110}, {-0.015, -0.100}, {0.02, -0.112}}) d.Fill(Ellipse(p.x, p.y, 0.007, 0.007), mark);
    }
    // These ears come before the head so that it covers their lower ends.
    if (b.ears == Ears::Pointed)
        d.Lay(Smooth({{0.056, -0.190}, {0.050, -0.236}, {0.086, -0.206}}), Dim(coat, 0.1), {.lift = 0.003});
    else if (b.ears == Ears::Drooping)
        d.Lay(Smooth({{0.066, -0.200}, {0.026, -0.208}, {0.050, -0.180}}), Dim(coat, 0.1), {.lift = 0.003});
    d.Lay(Smooth({{0.052, -0.180}, {0.080, -0.214}, {0.118, -0.198}, {0.150, -0.164}, {0.126, -0.146}, {0.072, -0.146}}), coat,
          {.lift = 0.006});
    if (b.ears == Ears::Round) d.Lay(Ellipse(0.066, -0.204, 0.017, 0.016), Dim(coat, 0.12), {.lift = 0.003});
    // The fox and the jackal get the mask by their thick tails, 0.046 and 0.034, the oryx by its
    // horns.
    if (b.brush > 0.03 || b.horns == Horns::Spears) // a mask
        d.Fill(Smooth({{0.108, -0.172}, {0.150, -0.164}, {0.126, -0.147}, {0.092, -0.150}}), Alpha(mark, 0.9));
    // A light snout takes the place of the dark nose, and the tusk rises from the mouth, narrowing
    // from 0.010 to 0.003.
    if (b.horns == Horns::Tusks) {
        d.Lay(Ellipse(0.147, -0.162, 0.016, 0.019), Lit(coat, 0.3), {.lift = 0.003});
        d.Lay(Strip({{0.126, -0.148}, {0.142, -0.158}, {0.146, -0.178}}, 0.010, 0.003), Hex(0xFFF8E8), {.lift = 0.002});
    } else
        d.Fill(Ellipse(0.147, -0.164, 0.0065, 0.0055), INK);
    DrawEye(d, {0.102, -0.182});
}

// Ears and tail come first, so that head and body hide where they are attached; the lighter haunch
// and the foreleg go on the body.
void DrawHare(Spot d, Colour coat, Colour mark)
{
    d.Foot(0.075, 0.4);
    // Both ears are one shape turned about a point that the head covers later. The one leaning
    // further back counts as the far ear and is darker.
    for (double a : {-24.0, -4.0})
        d.Lay(Turned(Smooth({{0.030, -0.165}, {0.012, -0.215}, {0.030, -0.275}, {0.050, -0.215}}), a, {0.036, -0.170}),
              a < -10 ? Dim(coat, 0.18) : coat,
              {.lift = 0.005, .print = [&, a] {
                   // The inner ear is turned by the same angle about the same point, so it stays
                   // inside the outer one. The angle is captured by value because it belongs to
                   // the loop.
                   d.Fill(
                       Turned(Smooth({{0.031, -0.180}, {0.024, -0.215}, {0.032, -0.255}, {0.042, -0.215}}), a, {0.036, -0.170}),
                       Alpha(mark, 0.8));
               }});
    d.Lay(Ellipse(-0.085, -0.050, 0.024, 0.023), mark, {.lift = 0.004});
    d.Lay(Smooth({{-0.078, -0.030}, {-0.070, -0.092}, {-0.010, -0.125}, {0.042, -0.090}, {0.050, -0.010}, {-0.040, -0.002}}),
          coat, {.lift = 0.008});
    d.Lay(Smooth({{-0.060, -0.014}, {-0.052, -0.066}, {0.000, -0.066}, {0.012, -0.020}, {0.040, -0.002}, {-0.040, 0.002}}),
          Lit(coat, 0.10), {.lift = 0.004});
    d.Lay(Strip({{0.040, -0.060}, {0.050, -0.006}}, 0.022, 0.018), coat, {.lift = 0.003});
    d.Lay(Smooth({{0.006, -0.130}, {0.030, -0.172}, {0.070, -0.166}, {0.092, -0.128}, {0.060, -0.100}, {0.016, -0.104}}), coat,
          {.lift = 0.006});
    // The pale cheek and the nose lie on the head and therefore follow it.
    d.Fill(Ellipse(0.072, -0.116, 0.018, 0.010), Alpha(mark, 0.9));
    d.Fill(Ellipse(0.090, -0.128, 0.006, 0.005), Hex(0xD8707A));
    DrawEye(d, {0.052, -0.142});
}

// An upright bird: legs and tail feathers go beneath the body, then wing, neck, head and beak
// follow, each over the end of the one before.
void DrawBustard(Spot d, Colour coat, Colour mark)
{
    d.Foot(0.075, 0.4);
    for (double x : {-0.012, 0.018})
        d.Lay(Strip({{x, -0.070}, {x + 0.006, -0.004}}, 0.012, 0.010), Hex(0x8A6248), {.lift = 0.002});
    // A leaf grows upwards from zero, so it is turned first and moved to the rump afterwards; the
    // other way round it would swing about the feet. The angles come to -92, -70 and -48, a fan to
    // the rear, with the middle feather in the second colour.
    for (double a : {-30.0, -8.0, 14.0})
        d.Lay(Moved(Turned(Leaf(0.100, 0.046), -62 + a), -0.050, -0.100), a == -8 ? mark : Dim(coat, 0.1), {.lift = 0.004});
    d.Lay(Smooth({{-0.084, -0.110}, {-0.02, -0.150}, {0.060, -0.140}, {0.070, -0.090}, {0.010, -0.054}, {-0.060, -0.066}}), coat,
          {.lift = 0.008});
    d.Lay(Smooth({{-0.070, -0.104}, {-0.01, -0.128}, {0.036, -0.104}, {-0.016, -0.070}}), Dim(coat, 0.16), {.lift = 0.004});
    d.Lay(Smooth({{0.030, -0.110}, {0.036, -0.190}, {0.064, -0.224}, {0.082, -0.200}, {0.076, -0.110}}), mark, {.lift = 0.005});
    d.Lay(Ellipse(0.066, -0.214, 0.028, 0.025), coat, {.lift = 0.005});
    // Without Smooth the three points stay a sharp triangle, which suits a beak.
    d.Lay({{0.088, -0.222}, {0.124, -0.208}, {0.088, -0.200}}, Hex(0xF2A03C), {.lift = 0.002});
    DrawEye(d, {0.072, -0.218}, 0.007);
}

// The legs reach up to -0.110, into the body, whose lowest point is near -0.092, so they look long
// without coming loose.
void DrawHeron(Spot d, Colour coat, Colour mark)
{
    d.Foot(0.060, 0.4);
    for (double x : {-0.014, 0.012})
        d.Lay(Strip({{x, -0.110}, {x + 0.002, -0.004}}, 0.009, 0.008), Hex(0xE89A4C), {.lift = 0.002});
    d.Lay(Smooth({{-0.100, -0.118}, {-0.03, -0.178}, {0.050, -0.168}, {0.060, -0.120}, {0.0, -0.092}}), coat, {.lift = 0.008});
    d.Lay(Smooth({{-0.104, -0.116}, {-0.04, -0.152}, {0.020, -0.138}, {-0.030, -0.104}}), mark, {.lift = 0.004});
    // The points swing forward, back and forward again, which bends the neck like an S; it narrows
    // from 0.030 to 0.020 towards the head.
    d.Lay(Strip({{0.044, -0.148}, {0.072, -0.186}, {0.050, -0.226}, {0.066, -0.264}}, 0.030, 0.020), coat, {.lift = 0.005});
    // The crest begins beneath the head and trails backwards, so it has to be laid before the
    // head.
    d.Lay(Strip({{0.054, -0.280}, {0.022, -0.284}, {-0.008, -0.272}}, 0.010, 0.003), mark, {.lift = 0.003});
    d.Lay(Ellipse(0.072, -0.272, 0.024, 0.019), coat, {.lift = 0.004});
    d.Lay({{0.088, -0.282}, {0.156, -0.262}, {0.088, -0.262}}, Hex(0xF2B33C), {.lift = 0.003});
    DrawEye(d, {0.078, -0.275}, 0.006);
}

// Here the coat colours the fan and the mark the body, the reverse of the other animals. The whole
// fan is laid before the body, which covers the feet of the feathers.
void DrawPeacock(Spot d, Colour coat, Colour mark)
{
    d.Foot(0.075, 0.4);
    // Seven long feathers are laid first, then six shorter ones. The shorter row is shifted by
    // half a step and so fills the gaps.
    for (int row : {0, 1})
        for (int i = -3 + row; i <= 3; i++) {
            // Feathers stand 25 degrees apart and the fan leans 8 degrees back from the head: the
            // long row runs from -83 to 67 degrees, the short one from -70.5 to 54.5.
            double a = (i - row * 0.5) * 25 - 8, r = row ? 0.155 : 0.205;
            d.Lay(Moved(Turned(Leaf(r, 0.062), a), -0.020, -0.070), row ? Lit(coat, 0.14) : Dim(coat, 0.05), {.lift = 0.004});
            // The spot goes through the same turn and shift as its leaf, so it stays on the
            // feather's middle line at 0.78 of its length: 0.16 from the foot for a long feather.
            // Turned takes a shape, hence the list with one point.
            Point eye = Turned({{0, -r * 0.78}}, a)[0] + Point{-0.020, -0.070};
            d.Fill(Ellipse(eye.x, eye.y, 0.015, 0.015), Hex(0xFFD36B));
            d.Fill(Ellipse(eye.x, eye.y, 0.008, 0.008), mark);
        }
    for (double x : {-0.012, 0.014})
        d.Lay(Strip({{x, -0.050}, {x + 0.004, -0.004}}, 0.011, 0.009), Hex(0x8A6248), {.lift = 0.002});
    d.Lay(Smooth({{-0.050, -0.070},
                  {-0.020, -0.112},
                  {0.020, -0.130},
                  {0.028, -0.180},
                  {0.058, -0.196},
                  {0.074, -0.170},
                  {0.060, -0.090},
                  {0.010, -0.040}}),
          mark, {.lift = 0.008});
    // Three stalks of 0.040 spread from one point on the head. Each tip is computed by turning, so
    // stalk and bead end at the same place.
    for (double a : {-14.0, 4.0, 22.0}) {
        Point tip = Turned({{0, -0.040}}, a)[0] + Point{0.046, -0.190};
        d.Line({{0.046, -0.190}, tip}, 0.004, mark);
        d.Fill(Ellipse(tip.x, tip.y, 0.006, 0.006), Hex(0xFFD36B));
    }
    d.Lay({{0.072, -0.184}, {0.100, -0.170}, {0.070, -0.164}}, Hex(0xF2B33C), {.lift = 0.002});
    DrawEye(d, {0.056, -0.178}, 0.006);
}

// Body, neck and head are one outline; the tail goes beneath it, and belly, spots, front flipper
// and muzzle on it.
void DrawSeal(Spot d, Colour coat, Colour mark)
{
    d.Foot(0.105, 0.4);
    // The tail flippers are leaves turned to -102 and -64 degrees, nearly flat to the rear, and
    // then moved behind the body, which covers where they start.
    for (double a : {-20.0, 18.0})
        d.Lay(Moved(Turned(Leaf(0.070, 0.036), -82 + a), -0.105, -0.030), Dim(coat, 0.15), {.lift = 0.003});
    d.Lay(Smooth({{-0.118, -0.026},
                  {-0.050, -0.074},
                  {0.020, -0.098},
                  {0.040, -0.160},
                  {0.078, -0.178},
                  {0.108, -0.140},
                  {0.092, -0.060},
                  {0.060, -0.004},
                  {-0.040, -0.002}}),
          coat, {.lift = 0.009});
    d.Fill(Smooth({{0.082, -0.110}, {0.094, -0.070}, {0.060, -0.010}, {0.0, -0.008}, {0.050, -0.050}}), Alpha(mark, 0.75));
    for (Point p : {Point{-0.050, -0.050}, {-0.016, -0.070}, {0.010, -0.044}})
        d.Fill(Ellipse(p.x, p.y, 0.010, 0.007), Dim(coat, 0.2));
    // The front flipper reaches slightly below zero, so it seems to lie on the ground in front of
    // the body.
    d.Lay(Smooth({{0.030, -0.040}, {0.060, -0.024}, {0.082, 0.004}, {0.038, 0.002}}), Dim(coat, 0.12), {.lift = 0.005});
    d.Lay(Ellipse(0.102, -0.142, 0.020, 0.015), mark, {.lift = 0.003});
    d.Fill(Ellipse(0.110, -0.150, 0.007, 0.005), INK);
    DrawEye(d, {0.078, -0.154});
}

// A long, low body between two pairs of legs: the far pair is darker and beneath it, the near pair
// on it and shifted a little to the rear. The ear precedes the head, which covers its lower edge.
void DrawOtter(Spot d, Colour coat, Colour mark)
{
    d.Foot(0.100, 0.4);
    d.Lay(Strip({{-0.070, -0.040}, {-0.130, -0.026}, {-0.172, -0.050}}, 0.038, 0.012), Dim(coat, 0.1), {.lift = 0.004});
    for (double x : {-0.050, 0.062})
        d.Lay(Strip({{x, -0.040}, {x + 0.008, -0.004}}, 0.028, 0.022), Dim(coat, 0.25), {.lift = 0.002});
    d.Lay(Smooth({{-0.100, -0.050},
                  {-0.050, -0.108},
                  {0.010, -0.096},
                  {0.050, -0.130},
                  {0.094, -0.110},
                  {0.070, -0.030},
                  {-0.060, -0.018}}),
          coat, {.lift = 0.008});
    for (double x : {-0.068, 0.044}) d.Lay(Strip({{x, -0.040}, {x + 0.004, -0.003}}, 0.030, 0.024), coat, {.lift = 0.003});
    d.Lay(Ellipse(0.062, -0.164, 0.012, 0.012), Dim(coat, 0.1), {.lift = 0.002});
    d.Lay(Smooth({{0.044, -0.130}, {0.070, -0.172}, {0.110, -0.164}, {0.138, -0.128}, {0.100, -0.100}, {0.058, -0.104}}), coat,
          {.lift = 0.006});
    d.Fill(Smooth({{0.092, -0.130}, {0.134, -0.126}, {0.104, -0.102}, {0.076, -0.108}}), Alpha(mark, 0.9));
    d.Fill(Ellipse(0.133, -0.132, 0.009, 0.007), INK);
    DrawEye(d, {0.096, -0.144});
}

// Legs, horn and head are laid before the shell, which covers their inner ends; the head then only
// shows in front of it.
void DrawBeetle(Spot d, Colour coat, Colour mark)
{
    d.Foot(0.095, 0.4);
    for (double x : {-0.056, -0.004, 0.050})
        d.Lay(Strip({{x, -0.050}, {x + 0.020, -0.044}, {x + 0.012, -0.002}}, 0.014, 0.007), Hex(0x3A2A44), {.lift = 0.003});
    d.Lay(Strip({{0.084, -0.090}, {0.120, -0.138}, {0.104, -0.182}}, 0.018, 0.005), Hex(0x3A2A44), {.lift = 0.004});
    d.Lay(Ellipse(0.082, -0.070, 0.040, 0.036), Dim(coat, 0.25), {.lift = 0.005});
    // With y down, 180 to 360 degrees lead over the top from the rear to the front. The two added
    // points close the underside from front to rear; in the other order the outline would cross
    // itself.
    Shape shell = Arc({-0.010, -0.034}, 0.098, 0.108, 180, 360, 20);
    shell.push_back({0.070, -0.020});
    shell.push_back({-0.090, -0.020});
    d.Lay(shell, coat, {.lift = 0.009, .glow = 0.25});
    // The seam of the wings is an arc nearly as high as the shell but narrower, so it follows the
    // curve of the back.
    d.Line(Arc({-0.040, -0.034}, 0.060, 0.106, 275, 355, 12), 0.005, Dim(coat, 0.4));
    for (Point p : {Point{-0.060, -0.070}, {-0.020, -0.104}, {0.036, -0.086}, {-0.006, -0.056}})
        d.Lay(Ellipse(p.x, p.y, 0.015, 0.013), mark, {.lift = 0.002});
    DrawEye(d, {0.096, -0.080}, 0.007);
}

// Haunch, foreleg and throat lie on one squat body. The far side has no legs of its own, as the
// body reaches almost to the ground.
void DrawToad(Spot d, Colour coat, Colour mark)
{
    d.Foot(0.090, 0.4);
    d.Lay(Smooth({{-0.096, -0.010}, {-0.070, -0.072}, {-0.020, -0.108}, {0.050, -0.112}, {0.088, -0.060}, {0.070, -0.004}}), coat,
          {.lift = 0.009});
    d.Lay(Smooth({{-0.094, -0.004}, {-0.080, -0.056}, {-0.036, -0.060}, {-0.016, -0.020}, {-0.040, 0.002}}), Dim(coat, 0.1),
          {.lift = 0.005});
    d.Lay(Strip({{0.036, -0.050}, {0.046, -0.004}, {0.064, 0.000}}, 0.024, 0.016), coat, {.lift = 0.004});
    d.Fill(Smooth({{0.040, -0.060}, {0.088, -0.056}, {0.070, -0.014}, {0.046, -0.024}}), Alpha(mark, 0.8));
    for (Point p : {Point{-0.036, -0.086}, {0.000, -0.098}, {-0.010, -0.070}})
        d.Lay(Ellipse(p.x, p.y, 0.011, 0.009), mark, {.lift = 0.002});
    // The angles 20 to 150 lie in the lower half of the ellipse, which turns the line into a wide
    // smile.
    d.Line(Arc({0.060, -0.072}, 0.030, 0.016, 20, 150, 10), 0.005, Dim(coat, 0.5));
    // The eyes stand on lumps whose middle is just above the top of the body. Each lump is
    // followed at once by its eye, which would otherwise vanish beneath it.
    for (double x : {0.026, 0.058}) {
        d.Lay(Ellipse(x, -0.118, 0.019, 0.019), Lit(coat, 0.1), {.lift = 0.004});
        DrawEye(d, {x + 0.003, -0.120}, 0.009);
    }
}

} // namespace

// Each form returns from its own case and there is no default, so a form without a case draws
// nothing. A new one that fits the common beast needs only a line of traits: ears, horns, tail,
// brush, stoutness, stockings.
void DrawAnimal(Spot d, const Look& look)
{
    using Ears = Beast::Ears;
    using Horns = Beast::Horns;
    Colour coat = Hex(look.animal.coat), mark = Hex(look.animal.mark);
    switch (look.animal.form) {
    case AnimalForm::Fox:
        return DrawBeast(d, coat, mark, {Ears::Pointed, Horns::None, 0.050, 0.046, 0.8, false});
    case AnimalForm::Jackal:
        // The tail hangs to -0.075, and all four legs take the second colour, the far ones
        // darkened.
        return DrawBeast(d, coat, mark, {Ears::Pointed, Horns::None, -0.030, 0.034, 0.6, true});
    case AnimalForm::Ibex:
        return DrawBeast(d, coat, mark, {Ears::Drooping, Horns::Curved, 0.030, 0.016, 1, false});
    case AnimalForm::Goat:
        // It has the horns of the ibex; the stouter body and the thicker tail tell them apart.
        return DrawBeast(d, coat, mark, {Ears::Drooping, Horns::Curved, 0.036, 0.026, 1.5, false});
    case AnimalForm::Oryx:
        return DrawBeast(d, coat, mark, {Ears::Drooping, Horns::Spears, -0.040, 0.020, 1, true});
    case AnimalForm::Boar:
        // The heaviest body goes with the thinnest tail, 0.008 at its end.
        return DrawBeast(d, coat, mark, {Ears::Pointed, Horns::Tusks, 0.020, 0.008, 2.4, false});
    case AnimalForm::Deer:
        return DrawBeast(d, coat, mark, {Ears::Drooping, Horns::Antlers, 0.014, 0.024, 0.8, false});
    case AnimalForm::MoonDeer:
        // A brush of 0.028 stays below 0.03, so the tail keeps the colour of the coat and the face
        // has no mask.
        return DrawBeast(d, coat, mark, {Ears::Drooping, Horns::Moon, 0.020, 0.028, 0.8, false});
    case AnimalForm::Hare:
        return DrawHare(d, coat, mark);
    case AnimalForm::Bustard:
        return DrawBustard(d, coat, mark);
    case AnimalForm::Heron:
        return DrawHeron(d, coat, mark);
    case AnimalForm::Peacock:
        return DrawPeacock(d, coat, mark);
    case AnimalForm::Seal:
        return DrawSeal(d, coat, mark);
    case AnimalForm::Otter:
        return DrawOtter(d, coat, mark);
    case AnimalForm::Beetle:
        return DrawBeetle(d, coat, mark);
    case AnimalForm::Toad:
        return DrawToad(d, coat, mark);
    }
}
