/*
 * Plays a clip of one second through a ClipPlayer and counts how often its end is reported. The
 * fixture defines the clip as a template under "clips/", the player loads it by its bare name in a
 * coroutine, and the tests then let time pass in steps around the one second.
 */
#include "stage/clips/ClipPlayer.h"
#include "stage/canvas/Classes.h"
#include "stage/clips/Classes.h"
#include "stage/draw/Camera.h"
#include "stage/sound/Sound.h"
#include "tests/support/StageTest.h"

class ClipPlayerTest : public StageTest {
protected:
    ClipPlayerTest() : player(Object::Make("Player").Add<ClipPlayer>()), camera(Object::Make("Camera").Add<Camera>())
    {
        KnowCanvas();
        KnowClips();
        Template::Define("clips/Short", "Short:\n  Canvas\n  Film length=1\n  Sheet:\n    Box\n    Entrance from=(100 0)\n");
        heard = player.OnEnd.Add(player, [this] { ++ends; });
    }
    bool Load(const char* name)
    {
        bool isThere = false;
        // Captures nothing and takes the name by value, so what the coroutine needs lives in its
        // own frame. The result goes to isThere, which is declared before the task and so outlives
        // it.
        const auto load = [](ClipPlayer& player, std::string name, bool& isThere) -> Task<> {
            isThere = co_await player.Load(name);
        };
        const Task<> loading = load(player, name, isThere);
        // A load that has not ended by then counts as failed.
        Run(0.1);
        return isThere;
    }

    ClipPlayer& player;
    Camera& camera;
    int ends = 0;
    Subscription heard;
};

TEST_F(ClipPlayerTest, EndsOnceForEachPlay)
{
    player.Play(camera);
    EXPECT_FALSE(player.IsPlaying()) << "nothing is loaded";
    ASSERT_TRUE(Load("Short"));
    player.Play(camera);
    Run(0.9);
    EXPECT_TRUE(player.IsPlaying());
    EXPECT_TRUE(Stage::Root().Find("Short"));
    player.Play(camera); // from the start again
    // 1.8 s after the first Play, but only 0.9 s after the second.
    Run(0.9);
    EXPECT_TRUE(player.IsPlaying());
    EXPECT_EQ(ends, 0);
    Run(0.2);
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_FALSE(Stage::Root().Find("Short"));
    EXPECT_EQ(ends, 1);

    player.Play(camera);
    player.Stop();
    player.Play(camera);
    // From here on the reference camera must not be used.
    camera.object.Destroy();
    Run(2);
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_EQ(ends, 1) << "nobody saw those to the end";
}

TEST_F(ClipPlayerTest, SaysWhatCannotBePlayed)
{
    Template::Define("clips/NoFilm", "NoFilm:\n  Canvas\n");
    EXPECT_FALSE(Load("NoFilm"));
    EXPECT_FALSE(Load("Missing"));
    // Exactly one entry: the clip without a film is refused without a word.
    EXPECT_THAT(journal.entries, testing::ElementsAre(testing::HasSubstr("Missing")));
    Sound::Make("effects/Theme", 44100, 1, std::vector<int16_t>(100));
    EXPECT_TRUE(Load("OstrevelSplash"));
}
