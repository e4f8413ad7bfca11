/*
 * Computes how far a motion has come, either by a named easing or by a curve through given points.
 * Eased turns the number of the easing into a family and one of three ways to run it, so the order
 * of FAMILIES must follow that of the enumeration. Curve works apart from that and joins its
 * points by cubic pieces.
 */
#include "stage/motion/Ease.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>

namespace {

constexpr float PI = std::numbers::pi_v<float>;

// Each curve is given by its way in; the way out is the same from the other end, and in-out is one half of each.
using Way = float (*)(float share, float overshoot);

template<int POWER> float Power(float t, float)
{
    float product = t;
    for (int i = 1; i < POWER; ++i) product *= t;
    return product;
}
float Sine(float t, float) { return 1 - std::cos(t * PI / 2); }
float Expo(float t, float) { return std::exp2(10 * (t - 1)); }
float Circ(float t, float) { return 1 - std::sqrt(1 - t * t); }
template<int PERIOD> float Elastic(float t, float) // in hundredths
{
    // The sine is shifted by a quarter of its period, so that it is -1 at t = 1 and the curve ends
    // at 1.
    constexpr float LENGTH = PERIOD / 100.0f;
    return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - LENGTH / 4) * 2 * PI / LENGTH);
}
// Below zero at first, with the usual overshoot until t is about 0.63.
float Back(float t, float overshoot) { return t * t * ((overshoot + 1) * t - overshoot); }
float WideBack(float t, float overshoot) { return Back(t, overshoot * 1.525f); }
float Bounce(float t, float)
{
    constexpr float WIDTH = 2.75f;
    constexpr float HOPS[][3] = {
        {1, 0, 0}, {2, 1.5f, 0.75f}, {2.5f, 2.25f, 0.9375f}, {4, 2.625f, 0.984375f}}; // end, middle, height
    const float place = (1 - t) * WIDTH;
    // For t from 0 to 1 the place is at most 2.75, so a hop is found. At t = 0.5 it is 1.375, in
    // the second hop, which gives 1 - (0.015625 + 0.75) = 0.234375.
    const auto& [end, middle, height] = *std::find_if(HOPS, std::end(HOPS), [=](const auto& hop) { return place < hop[0]; });
    return 1 - ((place - middle) * (place - middle) + height);
}

struct Family {
    Way in;
    Way half; // of in-out
};
constexpr Family FAMILIES[] = {
    {Power<2>, Power<2>}, {Power<3>, Power<3>}, {Power<4>, Power<4>},       {Power<5>, Power<5>}, {Sine, Sine},
    {Expo, Expo},         {Circ, Circ},         {Elastic<30>, Elastic<45>}, {Back, WideBack},     {Bounce, Bounce},
};

} // namespace

float Eased(Easing easing, float share, float overshoot)
{
    if (easing == Easing::Linear) return share;
    // InOutBack is 27, so its number is 26: family 8, way 2.
    const auto number = static_cast<size_t>(easing) - 1;
    if (number >= std::size(FAMILIES) * 3) throw std::invalid_argument("Unimplemented easing " + EnumText(easing));
    // Expo and Elastic do not quite reach 0 at their beginning.
    if (share == 0 || share == 1) return share; // to the last digit
    const Family& family = FAMILIES[number / 3];
    switch (number % 3) {
    case 0:
        return family.in(share, overshoot);
    case 1:
        return 1 - family.in(1 - share, overshoot);
    default:
        // InOutQuad gives 0.125 at 0.25 and 0.875 at 0.75.
        return share < 0.5f ? family.half(2 * share, overshoot) / 2 : 1 - family.half(2 - 2 * share, overshoot) / 2;
    }
}

float Curve::operator()(float time) const
{
    if (points.empty()) return 0;
    // The first point strictly later than the time, so the length below is above 0 even where
    // points share a time; of those the last one counts.
    const auto next =
        std::upper_bound(points.begin(), points.end(), time, [](float t, const Point& point) { return t < point.time; });
    if (next == points.begin()) return next->value;
    const Point& from = *std::prev(next);
    if (next == points.end()) return from.value;
    const float length = next->time - from.time;
    const float t = (time - from.time) / length;
    const float back = 1 - t;
    // Slopes are per unit of time, hence the factor length. Between values 0 and 10 with flat
    // slopes, the middle is 5.
    return back * back * ((1 + 2 * t) * from.value + t * length * from.slope) +
           t * t * ((1 + 2 * back) * next->value - back * length * next->slope);
}
