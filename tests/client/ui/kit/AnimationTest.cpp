/*
 * Checks that an animation's progress follows from the time that has passed, without being
 * updated, and that the curves for moving units begin, peak and end where they should.
 */
#include "client/ui/kit/motion/AnimationCurves.h"
#include "client/ui/kit/motion/PollAnimation.h"
#include "tests/support/StageTest.h"

TEST_F(StageTest, AnAnimationTellsHowFarItIs)
{
    const PollAnimation growing(0.2f, 1.0f, 1.1f, Easing::OutBack);
    // A length of zero is complete at once.
    const PollAnimation<float> none(0);
    EXPECT_EQ(growing.GetProgress(), 0);
    EXPECT_TRUE(none.IsCompleted());
    Run(0.1);
    EXPECT_NEAR(growing.GetProgress(), 0.5f, 1e-4f);
    EXPECT_GT(growing.GetEasedProgress(), 1) << "it swings beyond its end";
    EXPECT_FALSE(growing.IsCompleted());
    // 0.1 and 0.11 seconds make 0.21, just past the length of 0.2, so progress has to stop at 1.
    Run(0.11);
    EXPECT_EQ(growing.GetProgress(), 1);
    EXPECT_FLOAT_EQ(growing.GetEasedProgress(), 1);
    EXPECT_TRUE(growing.IsCompleted());
}

TEST(Curves, LungesHitAndComeBack)
{
    const AnimationCurves& curves = AnimationCurves::Get();
    // Rounding to two decimals lets the sampled values be compared exactly: 0.2996 counts as 0.3.
    const auto at = [](const Curve& curve, float time) { return std::round(curve(time) * 100) / 100; };
    EXPECT_EQ(at(curves.moveUnitAnimationCurve, 0.3f), 0.3f);
    EXPECT_GT(at(curves.unitAttackAndMoveAnimationCurve, 0.5f), 0.6f);
    EXPECT_EQ(at(curves.unitAttackAndMoveAnimationCurve, 1), 1);
    EXPECT_EQ(at(curves.unitAttackAndReturnAnimationCurve, 1 / 3.0f), 1);
    EXPECT_EQ(at(curves.unitAttackAndReturnAnimationCurve, 1), 0);
    for (float time = 0; time < 1; time += 0.01f)
        for (const Curve* const curve : {&curves.unitAttackAndMoveAnimationCurve, &curves.unitAttackAndReturnAnimationCurve})
            EXPECT_TRUE((*curve)(time) >= 0 && (*curve)(time) <= 1.001f) << time;
}
