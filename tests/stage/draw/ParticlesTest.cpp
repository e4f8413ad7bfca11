/*
 * Runs particle systems for set times and checks how many are alive, how far they reach and when
 * they are gone. Make creates each system and the tests advance it with Run. Most settings have
 * equal lower and upper limits, so the expected numbers can be worked out by hand.
 */
#include "stage/draw/Particles.h"
#include "tests/support/StageTest.h"

namespace {

class ParticlesTest : public StageTest {
protected:
    static Particles& Make(const std::function<void(Particles&)>& set)
    {
        Object& object = Object::Make("Sparks");
        // Inactive while the settings are made, so that the system starts with them: a burst is
        // counted right after Make, before any frame has run.
        object.SetActive(false);
        Particles& particles = object.Add<Particles>();
        set(particles);
        object.SetActive(true);
        return particles;
    }
};

} // namespace

TEST_F(ParticlesTest, AsManyFlyAtAnyFrameRate)
{
    for (const int framesPerSecond : {30, 60, 144}) {
        Particles& particles = Make([](Particles& p) {
            p.rate = 40;
            p.life = {0.5f, 0.5f};
            p.speed = {2, 2};
            p.spread = 0;
            p.gravity = {0, -4};
        });
        Run(2, framesPerSecond);
        // 40 a second, each living half a second, leave 40 * 0.5 = 20 in the air.
        EXPECT_NEAR(particles.Count(), 20, 1) << framesPerSecond;
        // After half a second the oldest has risen by 2 / 2 - 4 / 8, and stands highest.
        EXPECT_NEAR(particles.Extent().y + particles.Extent().height, 0.5f, 0.05f) << framesPerSecond;
        particles.Stop();
        // The last ones were born just before Stop and live 0.5 seconds: some are left after 0.4,
        // none after 0.6.
        Run(0.4, framesPerSecond);
        EXPECT_TRUE(particles.AnyAlive());
        Run(0.2, framesPerSecond);
        EXPECT_FALSE(particles.AnyAlive());
        particles.object.Destroy();
    }
}

TEST_F(ParticlesTest, ABurstComesOnceARound)
{
    const auto burst = [](bool loop) {
        return [loop](Particles& p) {
            p.rate = 0;
            p.burst = 5;
            p.duration = 1;
            p.loop = loop;
            p.life = {0.3f, 0.3f};
        };
    };
    Particles &once = Make(burst(false)), &again = Make(burst(true));
    EXPECT_EQ(once.Count(), 5u);
    Run(0.5);
    EXPECT_EQ(once.Count(), 0u);
    // Now 1.1 seconds have passed. The looping system began its second round at 1 and its new five
    // are 0.1 old, while the other has ended.
    Run(0.6);
    EXPECT_EQ(once.Count(), 0u);
    EXPECT_FALSE(once.IsPlaying());
    EXPECT_EQ(again.Count(), 5u);
    once.Play();
    EXPECT_EQ(once.Count(), 5u);
    again.object.SetActive(false);
    EXPECT_FALSE(again.AnyAlive());
}

TEST_F(ParticlesTest, ThoseInTheAirCanBeHurried)
{
    Particles& particles = Make([](Particles& p) { p.life = {2, 3}; });
    Run(2);
    // Lives of 2 to 3 seconds would go on well past the checks at 0.45 and 0.55 seconds.
    particles.StopWithin(0.5f);
    Run(0.45);
    EXPECT_TRUE(particles.AnyAlive());
    Run(0.1);
    EXPECT_FALSE(particles.AnyAlive());
}

TEST_F(ParticlesTest, ScrapsTumble)
{
    Sprite strip;
    strip.corners = {{-1, 0}, {1, 0}};
    Particles& particles = Make([&](Particles& p) {
        p.sprite = &strip;
        p.rate = 0;
        p.burst = 1;
        p.speed = {};
        // Half a second at 180 degrees a second is a quarter turn, which swaps the width of 2 and
        // the height of 0.
        p.spin = {180, 180};
    });
    const Rect before = particles.Extent();
    Run(0.5);
    EXPECT_NEAR(particles.Extent().height, before.width, 0.01f);
    EXPECT_NEAR(particles.Extent().width, before.height, 0.01f);
    // The particles point to the local strip, so they have to go before it does.
    particles.object.Destroy();
}
