#pragma once

#include "base/Enumeration.h"
#include "base/Fields.h"

#include <functional>

/// How far something has come when a share of its time is over.
ENUMERATION(Easing, int32_t, Linear, InQuad, OutQuad, InOutQuad, InQubic, OutQubic, InOutQubic, InQuart, OutQuart, InOutQuart,
            InQuint, OutQuint, InOutQuint, InSine, OutSine, InOutSine, InExpo, OutExpo, InOutExpo, InCirc, OutCirc, InOutCirc,
            InElastic, OutElastic, InOutElastic, InBack, OutBack, InOutBack, InBounce, OutBounce, InOutBounce);

/// How far the Back curves swing beyond their ends, unless somebody says otherwise.
inline constexpr float OVERSHOOT = 1.70158f;

/// Throws std::invalid_argument for a value without a name.
float Eased(Easing easing, float share, float overshoot = OVERSHOOT);

/// A curve drawn by hand: through its points, with the slope that each one names.
struct Curve {
    struct Point {
        float time = 0;
        float value = 0;
        float slope = 0;
        FIELDS_OF(Point, time, value, slope)
    };
    std::vector<Point> points; // by time
    FIELDS_OF(Curve, points)

    /// Before the first point and behind the last one it is flat.
    float operator()(float time) const;
};

/// What a tween goes by: one of the named curves, as in Ease::OutBack or Ease(Ease::OutBack, 5), or any function of 0 to 1.
class Ease {
public:
    using enum Easing;

    Ease(Easing easing, float overshoot = OVERSHOOT) : easing(easing), overshoot(overshoot) {}
    template<class F>
    requires std::is_invocable_r_v<float, const F&, float> Ease(F function) : function(std::move(function)) {}

    float operator()(float share) const { return function ? function(share) : Eased(easing, share, overshoot); }

private:
    Easing easing = Easing::Linear;
    float overshoot = OVERSHOOT;
    std::function<float(float)> function;
};
