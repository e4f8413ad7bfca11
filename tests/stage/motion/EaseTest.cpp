/*
 * Checks easing curves and keyed curves against values worked out by hand. Each named Easing must
 * start at exactly 0 and end at exactly 1.
 */
#include "stage/motion/Ease.h"

#include <cmath>

namespace {

TEST(Ease, KnowsTheCurves)
{
    for (const auto& entry : NamesOf<Easing>().Entries()) {
        const auto easing = static_cast<Easing>(entry.value);
        EXPECT_EQ(Eased(easing, 0), 0) << entry.name;
        EXPECT_EQ(Eased(easing, 1), 1) << entry.name;
        // The two shares lie 0.0002 apart, so a curve made of two halves that do not meet in the
        // middle fails here.
        EXPECT_NEAR(Eased(easing, 0.5f - 1e-4f), Eased(easing, 0.5f + 1e-4f), 0.02) << entry.name;
    }
    // For example, InOutQuad at 0.75 is 1 - 2 * 0.25 * 0.25 = 0.875. OutBack at 0.5 with an
    // overshoot of 5 is 1 - 6 * 0.125 + 5 * 0.25 = 1.5.
    const std::tuple<Easing, float, float, float> values[] = {
        {Easing::InQuad, 0.3f, OVERSHOOT, 0.09f},
        {Easing::InOutQuad, 0.75f, OVERSHOOT, 0.875f},
        {Easing::OutQubic, 0.5f, OVERSHOOT, 0.875f},
        {Easing::InOutQuart, 0.25f, OVERSHOOT, 0.03125f},
        {Easing::InOutSine, 0.25f, OVERSHOOT, 0.1464466f},
        {Easing::OutExpo, 0.1f, OVERSHOOT, 0.5f},
        {Easing::InOutCirc, 0.75f, OVERSHOOT, 0.9330127f},
        {Easing::OutElastic, 0.1f, OVERSHOOT, 1.25f},
        {Easing::InOutElastic, 0.6f, OVERSHOOT, 1.117462f},
        {Easing::OutBack, 0.5f, OVERSHOOT, 1.0876975f},
        {Easing::OutBack, 0.5f, 5, 1.5f},
        {Easing::InOutBack, 0.25f, OVERSHOOT, -0.0996818f},
        {Easing::OutBounce, 0.5f, OVERSHOOT, 0.765625f},
        {Easing::InBounce, 0.5f, OVERSHOOT, 0.234375f},
    };
    for (const auto& [easing, share, overshoot, value] : values)
        EXPECT_NEAR(Eased(easing, share, overshoot), value, 1e-5) << EnumText(easing) << ' ' << share;
    EXPECT_THROW(Eased(Easing(31), 0.5f), std::invalid_argument);
}

TEST(Curve, GoesThroughItsPoints)
{
    // A point is time, value and slope. Outside its points the curve keeps the end value: going on
    // with slope -4 would give -4 at 2, not 0.
    const Curve curve{{{0, 0, 0}, {0.5f, 1, 0}, {1, 0, -4}}};
    EXPECT_EQ(curve(-1), 0);
    EXPECT_EQ(curve(0.25f), 0.5f);
    EXPECT_EQ(curve(0.5f), 1);
    EXPECT_NEAR((curve(1) - curve(0.999f)) / 0.001f, -4, 0.01);
    EXPECT_EQ(curve(2), 0);
    EXPECT_EQ(Curve()(0.5f), 0);
}

} // namespace
