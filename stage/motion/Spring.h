#pragma once

#include <cmath>
#include <cstdlib>

/// Movement that goes by the laws of things with weight. All of it is computed for the whole step at once, so it does not depend on
/// how many frames a second has.
struct Motion {
    float place = 0;
    float velocity = 0; // a second

    /// Drawn to a target by a spring that comes to rest as soon as it can without swinging; the time is about how long it takes.
    Motion SpringTo(float target, float time, float seconds) const
    {
        const float strength = 2 / std::fmax(time, 1e-4f);
        const float distance = place - target, pull = velocity + strength * distance;
        const float left = std::exp(-strength * seconds);
        return {target + (distance + pull * seconds) * left, (velocity - strength * pull * seconds) * left};
    }
    /// Slows down by itself and keeps such a part of its velocity each second.
    Motion Coast(float kept, float seconds) const
    {
        const float rate = std::log(kept), left = std::exp(rate * seconds);
        return {place + velocity * (left - 1) / rate, velocity * left};
    }
    /// Seconds until it coasts past a place; infinite when it stops before.
    float TimeTo(float target, float kept) const
    {
        const float rate = std::log(kept), left = 1 + (target - place) * rate / velocity;
        return velocity != 0 && (target - place) * velocity >= 0 && left > 0 ? std::log(left) / rate : INFINITY;
    }
};

/// How far something seems to follow that is pulled over its end, in a view of this length: ever less.
inline float Stretch(float over, float view)
{
    if (!(view > 0)) return 0;
    const float shown = view * (1 - 1 / (std::abs(over) * 0.55f / view + 1));
    return over < 0 ? -shown : shown;
}
/// How far it was pulled that seems to have come so far.
inline float Unstretch(float shown, float view)
{
    const float share = std::fmin(std::abs(shown) / view, 0.99f);
    const float over = view / 0.55f * (1 / (1 - share) - 1);
    return shown < 0 ? -over : over;
}
