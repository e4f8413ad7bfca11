/*
 * Checks that coasting and springs land in the same place however finely the time is cut, and that
 * Unstretch undoes Stretch.
 */
#include "stage/motion/Spring.h"

TEST(Spring, MovesAsFarInOneStepAsInMany)
{
    EXPECT_NEAR(Stretch(100, 400), 48.35f, 0.01f);
    EXPECT_NEAR(Unstretch(Stretch(-100, 400), 400), -100, 0.01f);
    for (const int steps : {1, 7, 100}) {
        Motion coasting{0, 1000}, back{1, 0};
        for (int i = 0; i < steps; ++i) {
            coasting = coasting.Coast(0.135f, 2.0f / steps);
            back = back.SpringTo(0, 0.1f, 0.1f / steps);
        }
        EXPECT_NEAR(coasting.place, 490.3f, 0.1f) << steps;
        EXPECT_NEAR(back.place, 0.4060f, 1e-4f) << steps;
    }
    EXPECT_NEAR((Motion{0, 1000}.Coast(0.135f, 100).place), 499.4f, 0.1f);
    const Motion motion{0, 1000};
    EXPECT_NEAR(motion.Coast(0.135f, motion.TimeTo(300, 0.135f)).place, 300, 0.01f);
    // Coasting from 0 at 1000 comes to rest near 499.4, so 500 is never reached; -1 lies behind
    // the motion.
    EXPECT_EQ(motion.TimeTo(500, 0.135f), INFINITY);
    EXPECT_EQ(motion.TimeTo(-1, 0.135f), INFINITY);
}
