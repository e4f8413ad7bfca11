/*
 * Checks mixing, playback and loading of sounds with measured loudness instead of ears. Voices run
 * by the frame clock even with no speaker; after Listen, the mixed samples also arrive at the
 * fixture, which adds up their squares. Hear clears the sums, runs the stage and returns the
 * average for each side. Mixer, Speaker and the asset folder are shared by the whole program and
 * are set up or put back around the tests.
 */
#include "stage/sound/Sound.h"
#include "stage/core/Options.h"
#include "stage/sound/Mixer.h"
#include "stage/sound/Speaker.h"
#include "stage/sound/Voice.h"
#include "stage/system/Files.h"
#include "tests/support/StageTest.h"

#include <sndfile.h>
#include <unistd.h>

#include <cmath>
#include <fstream>

namespace {

constexpr int RATE = 8000;

/// An even tone.
std::vector<int16_t> Tone(double seconds, double height = 500, int channels = 1)
{
    // The values of the channels follow one another within each step, as in a WAV file. 20000
    // stays below 32767, the limit of int16_t. At 500 per second a wave takes 8000 / 500 = 16
    // steps.
    std::vector<int16_t> samples;
    for (int i = 0; i < std::lround(seconds * RATE); ++i)
        for (int channel = 0; channel < channels; ++channel)
            samples.push_back(static_cast<int16_t>(std::lround(20000 * std::sin(i * 2 * M_PI * height / RATE))));
    return samples;
}

void WriteOgg(const std::filesystem::path& file, const std::vector<int16_t>& samples)
{
    // libsndfile does not make folders, so they must exist before sf_open.
    std::filesystem::create_directories(file.parent_path());
    SF_INFO info{};
    info.samplerate = RATE;
    info.channels = 1;
    info.format = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
    SNDFILE* const handle = sf_open(file.c_str(), SFM_WRITE, &info);
    sf_write_short(handle, samples.data(), static_cast<sf_count_t>(samples.size()));
    // Closing writes what the encoder still holds back; without it the file would lack its end.
    sf_close(handle);
}

} // namespace

/// Hears by the frame clock what would come out of the machine.
class SoundTest : public StageTest {
protected:
    SoundTest() : voice(Object::Make("Voice").Add<Voice>())
    {
        // A bus has its parent, the name of its volume and the decibels to begin with. Setting the
        // table anew for each test undoes what an earlier one has changed.
        Mixer::Use({{{"Master", {"", "MasterVolume", 0}}, {"Effects", {"Master", "EffectsVolume", -6}}}});
    }
    ~SoundTest() override
    {
        // The objects go first, then the speaker closes, and only then is its file removed.
        Stage::Clear();
        Speaker::Close();
        std::filesystem::remove(file);
    }

    void Listen()
    {
        Options options;
        options.listen = file;
        Speaker::Open(options);
        ear = Speaker::OnHeard.Add(journal, [this](std::span<const float> samples) {
            // Left and right take turns, so even places are left and odd ones right, and count
            // grows by one for each pair.
            for (size_t i = 0; i < samples.size(); ++i)
                sum[i % 2] += static_cast<double>(samples[i]) * static_cast<double>(samples[i]);
            count += samples.size() / 2;
        });
    }
    struct Loudness {
        double left, right;
    };
    /// On average over so many seconds.
    Loudness Hear(double seconds)
    {
        // This is the root of the mean square. Listen must have been called before: with no
        // samples count stays 0 and the result is not a number.
        sum = {};
        count = 0;
        Run(seconds);
        return {std::sqrt(sum[0] / static_cast<double>(count)), std::sqrt(sum[1] / static_cast<double>(count))};
    }

    const std::string file = testing::TempDir() + std::to_string(getpid()) + ".wav";
    Voice& voice;
    Subscription ear;
    std::array<double, 2> sum{};
    size_t count = 0;
};

TEST_F(SoundTest, MixesInDecibels)
{
    EXPECT_EQ(Mixer::Get("EffectsVolume"), -6);
    EXPECT_EQ(Mixer::Get("Nobody"), std::nullopt);
    // Decibels become a factor by 10^(dB / 20): -13.86 gives 0.203. With the same on Master the
    // factors multiply to 0.041.
    Mixer::Set("EffectsVolume", -13.86f);
    EXPECT_NEAR(Mixer::Gain("Effects"), 0.203, 0.001);
    Mixer::Set("MasterVolume", -13.86f);
    EXPECT_NEAR(Mixer::Gain("Effects"), 0.203 * 0.203, 0.001) << "up the tree";
    EXPECT_NEAR(Mixer::Gain("Master"), 0.203, 0.001);
    Mixer::Set("MasterVolume", -184.2f);
    EXPECT_LT(Mixer::Gain("Effects"), 1e-9f);
    EXPECT_EQ(Mixer::Gain(""), 1);
}

TEST_F(SoundTest, RunsByTheClockWithoutAnySpeaker)
{
    voice.sound = &Sound::Make("Tone", RATE, 1, Tone(1));
    voice.Play();
    Run(0.5);
    EXPECT_TRUE(voice.IsPlaying());
    EXPECT_NEAR(voice.time, 0.5, 0.001);
    Run(0.6);
    EXPECT_FALSE(voice.IsPlaying());
    EXPECT_EQ(voice.time, 0);

    // Play begins at the time set here. In 0.25 seconds at double pitch it passes 0.5 seconds of
    // sound: 0.7 + 0.5 = 1.2, which is 0.2 after going round.
    voice.time = 0.7f;
    voice.pitch = 2;
    voice.loop = true;
    voice.Play();
    Run(0.25);
    EXPECT_NEAR(voice.time, 0.2, 0.001) << "twice as fast, and round";
    voice.Play();
    EXPECT_EQ(voice.time, 0) << "from the start again";
    // Disabling stops the voice, and Play does nothing until it is enabled again.
    voice.SetEnabled(false);
    EXPECT_FALSE(voice.IsPlaying());
    voice.Play();
    EXPECT_FALSE(voice.IsPlaying());
}

TEST_F(SoundTest, ComesFromWhereItIs)
{
    const Sound& tone = Sound::Make("Tone", RATE, 1, Tone(0.2));
    Listen();
    // The 0.1 seconds after the measurement let the tone die away, so that it does not count in
    // the next one.
    const auto play = [&](float volume, float pan) {
        voice.PlayOnce(tone, volume, 1, pan);
        const Loudness heard = Hear(0.2);
        Run(0.1);
        return heard;
    };
    // The declarators are evaluated from left to right, so the tones sound one after another. A
    // pan of 1.2 counts as 1.
    const Loudness left = play(1, -1), middle = play(1, 0), right = play(1, 1), outside = play(1, 1.2f), half = play(0.5f, 0);
    EXPECT_GT(left.left, 10 * left.right);
    EXPECT_GT(right.right, 10 * right.left);
    EXPECT_NEAR(middle.left, middle.right, 0.001);
    EXPECT_GT(middle.left, 0.1);
    EXPECT_NEAR(outside.right, right.right, 0.001);
    EXPECT_NEAR(half.left, middle.left / 2, 0.01);

    voice.PlayOnce(tone, 1, 1, -1);
    voice.PlayOnce(tone, 1, 0.5f, 1); // an octave lower, and twice as long
    EXPECT_GT(Hear(0.2).left, 0.1) << "a later one does not bend an earlier one";
    // The first tone is over after 0.2 seconds, but the slower one lasts 0.4, so the right side
    // must still sound here.
    EXPECT_GT(Hear(0.15).right, 0.1);

    Mixer::Set("MasterVolume", -184.2f);
    voice.bus = "Effects";
    EXPECT_LT(play(1, 0).left, 1e-6);
}

TEST_F(SoundTest, GoesOnWhenTheSpeakersComeBack)
{
    // The voice has played for 0.4 seconds when the speaker opens and must join in there: silent
    // until 0.5, loud until 1. Starting from the beginning instead, it would still be silent at
    // 0.53, where the loud part is measured.
    voice.sound = &Sound::Make("Half", RATE, 1, [] {
        std::vector<int16_t> samples = Tone(1);
        std::fill(samples.begin(), samples.begin() + RATE / 2, int16_t(0)); // silent at first
        return samples;
    }());
    voice.Play();
    Run(0.4);
    Listen();
    EXPECT_LT(Hear(0.08).left, 0.001);
    Run(0.05);
    EXPECT_GT(Hear(0.4).left, 0.1);
    Run(0.1);
    EXPECT_LT(Hear(0.2).left, 0.001);
}

TEST_F(SoundTest, ReadsFilesOnceAndLongOnesInPieces)
{
    const std::filesystem::path assets = AssetFolder(),
                                folder = std::filesystem::path(testing::TempDir()) / ("SoundTest" + std::to_string(getpid()));
    WriteOgg(folder / "sounds" / "Coin.ogg", Tone(0.5));
    WriteOgg(folder / "sounds" / "Theme.ogg", Tone(12.25));
    std::ofstream(folder / "sounds" / "Broken.ogg") << "no sound";
    SetAssetFolder(folder);
    struct Heard {
        // Broken and missing begin with a real sound, so that nullptr later proves that loading
        // has ended and failed, not that it is still under way.
        const Sound *coin = nullptr, *again = nullptr, *theme = nullptr, *broken = &Sound::Make("x", 1, 1, {0}),
                    *missing = broken;
    } heard;
    [](Heard& heard) -> Task<> {
        // Both loads are asked for before either is awaited, and both must give the same Sound.
        const Task<const Sound*> first = Sound::Load("Coin"), second = Sound::Load("Coin");
        heard.coin = co_await first;
        heard.again = co_await second;
        heard.theme = co_await Sound::Load("Theme");
        heard.broken = co_await Sound::Load("Broken");
        heard.missing = co_await Sound::Load("Missing");
    }(heard);
    Run(0.2);
    ASSERT_TRUE(heard.coin && heard.theme);
    EXPECT_EQ(heard.again, heard.coin);
    EXPECT_NEAR(heard.coin->Length(), 0.5, 0.001);
    EXPECT_EQ(heard.broken, nullptr);
    EXPECT_EQ(heard.missing, nullptr);
    EXPECT_THAT(journal.entries, testing::ElementsAre(testing::HasSubstr("Broken"), testing::HasSubstr("Missing")));
    // A long sound keeps no samples in memory; it is read in pieces while it plays.
    EXPECT_TRUE(heard.theme->samples.empty());

    Listen();
    voice.sound = heard.theme;
    voice.loop = true;
    voice.time = 11.5f;
    voice.Play();
    Run(0.1);
    const double loudness = Hear(0.2).left;
    EXPECT_GT(loudness, 0.1);
    // From 11.5 the end at 12.25 is passed during these steps. The tone has 6125 whole waves, so
    // the seam itself makes no jump, and a change in loudness means a gap. In all 4.3 seconds are
    // played: 11.5 + 4.3 - 12.25 = 3.55.
    for (int i = 0; i < 20; ++i) EXPECT_NEAR(Hear(0.2).left, loudness, loudness / 50) << "there is a gap at " << voice.time;
    EXPECT_NEAR(voice.time, 3.55, 0.01);
    voice.loop = false;
    // Without the loop 8.7 seconds remain, so 9 are enough to reach the end.
    Run(9);
    EXPECT_FALSE(voice.IsPlaying());
    EXPECT_LT(Hear(0.2).left, 0.001);
    SetAssetFolder(assets);
    std::filesystem::remove_all(folder);
}

TEST_F(SoundTest, KeepsItsMusicInARainOfCoins)
{
    const Sound& coin = Sound::Make("Coin", RATE, 1, Tone(3));
    voice.sound = &Sound::Make("Music", RATE, 1, Tone(1));
    voice.loop = true;
    Listen();
    voice.Play();
    for (int frame = 0; frame < 60; ++frame) {
        // Each coin lasts 3 seconds, so none of the 60000 ends within this one second. However
        // many of them find no room, the looping music must not be pushed out.
        for (int i = 0; i < 1000; ++i) voice.PlayOnce(coin, 0.01f);
        Run(1 / 60.0);
    }
    EXPECT_TRUE(voice.IsPlaying());
    voice.object.Destroy(); // while it sounds
    Run(1 / 60.0);          // OpenAL Soft may let it fade for a moment
    EXPECT_LT(Hear(0.2).left, 0.001);
}
