/*
 * Plays effects, music and ambience without listening: the tests look at mixer levels, at the
 * voices that are playing and at the sounds reported as started. Wake makes the manager, whose
 * voices then move on with Run, so the times and volumes expected here follow from the seconds
 * that were run. Mixer, clips and pitch are reached without an object and last longer than a
 * manager, which some tests use and the fixture has to tidy up after. For ambience, LookAt lays
 * out tiles and the manager picks a land from them.
 */
#include "client/assets/audio/AudioManager.h"
#include "client/assets/audio/AudioUtils.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/ui/kit/MapExtensions.h"
#include "stage/sound/Sound.h"
#include "stage/system/Preferences.h"
#include "tests/client/mapview/MapTest.h"
#include "tests/support/LogRecorder.h"

namespace audio_test {

using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;
using Source = AudioManager::AudioSourceTypes;
using Tribe = TribeData::Type;

constexpr int OVARO_CLIMATE = 2, VAZORAV_CLIMATE = 15;

class Audio : public MapTest {
protected:
    Audio()
    {
        Preferences::Open({});
        SmallWorld::Install();
        std::vector<const Sound*> clips;
        for (const char* const name :
             {"effects/Sword", "effects/Sword_Ninja", "effects/Count", "effects/Tech", "music/Theme", "music/Ovaro",
              "music/Khadav", "music/Ninja", "lands/Water", "lands/Ovaro", "lands/Vazorav", "lands/Swamp"})
            clips.push_back(&Sound::Make(name, 100, 1, std::vector<int16_t>(3000)));
        // Only these names exist, so a test can rely on gaps: there is a Sword for Ninja but none
        // for Pirate, and no clip at all for Kill.
        AudioManager::UseClips(clips);
    }
    // The pitch is static, and a test that left it at 2 would speed up the sounds of the next.
    ~Audio() override { AudioManager::pitch = 1; }

    Object& Wake() { return Template::Get("audio/AudioManager").Make(); }
    static std::vector<std::string> Playing()
    {
        std::vector<std::string> names;
        for (const Sound* const sound : AudioManager::Playing()) names.push_back(sound->name);
        return names;
    }
    /// Five by five tiles around the camera: o is Ovaro's land, v Vazorav's, w water. What is in capitals lies in the clouds.
    void LookAt(const std::string& tiles)
    {
        local = 1;
        Show({"f1 f f f f", "f f f f f", "f f f f f", "f f f f f", "f f f f f"});
        CameraController::Instance()->SetPosition(MapExtensions::ToPosition({2, 2}) + Vec2{0, 0.1f});
        Change(tiles);
    }
    // Takes 25 letters, five for each x, so letter 7 is the tile at x 1, y 2. A capital differs
    // from its lower-case form and leaves the tile unexplored for player 1.
    void Change(const std::string& tiles)
    {
        for (size_t i = 0; i < tiles.size(); ++i) {
            TileData& tile = match->Tile(int(i / 5), int(i % 5));
            const int kind = std::tolower(tiles[i]);
            tile.terrain = kind == 'w' ? TerrainData::Type::Water : TerrainData::Type::Field;
            tile.climate = kind == 'v' ? VAZORAV_CLIMATE : OVARO_CLIMATE;
            tile.SetExplored(1, kind == tiles[i]);
        }
    }

    LogRecorder log{Logger::LoggingLevel::Warning};
    std::vector<AudioManager::Started> started;
    // Declared after the list it writes to, and so destroyed before it.
    Subscription hearing =
        AudioManager::OnSoundStarted.Add(journal, [this](const AudioManager::Started& sound) { started.push_back(sound); });
};

TEST_F(Audio, TurnsTheMixerAsTheSettingsSay)
{
    // Levels follow 20 · ln(volume): half volume gives -13.86, and -184.21 is the level of 0.0001,
    // which stands for silence because zero has no logarithm.
    constexpr float OFF = -184.21f;
    struct Row {
        float volume;
        bool music, effects, ambience;
        std::array<float, 5> levels;
    };
    const char* const NAMES[]{"MasterVolume", "MusicVolume", "SFXVolume", "AmbienceVolume", "MenuMusicVolume"};
    EXPECT_EQ(AudioManager::GetMixerFloat("MasterVolume"), -1);
    // Each switch turns off its own channel, but ambience takes the menu music with it, while the
    // switch for music leaves the menu music at -4.
    for (const Row& row :
         {Row{0.5f, false, true, true, {-13.86f, OFF, 0, -8, -4}}, Row{0, true, false, true, {OFF, -4, OFF, -8, -4}},
          Row{1, true, true, false, {0, -4, 0, OFF, OFF}}, Row{1, true, true, true, {0, -4, 0, -8, -4}}}) {
        Object& manager = Wake(); // finds the levels of the row before, and must not take them for the highest
        SettingsUtils::Volume.Set(row.volume);
        SettingsUtils::TribeMusic.Set(row.music);
        SettingsUtils::SoundEffects.Set(row.effects);
        SettingsUtils::Ambience.Set(row.ambience);
        for (size_t i = 0; i < row.levels.size(); ++i)
            EXPECT_NEAR(AudioManager::GetMixerFloat(NAMES[i]), row.levels[i], 0.01) << NAMES[i];
        manager.Destroy();
    }
    Show({"f"});
    // The levels fit 20 · ln(1 - zoom / 2) with the zoom kept between 0 and 1: 0.5 gives 20 ·
    // ln(0.75) = -5.75, 2 counts as 1, and -1 counts as 0.
    for (const auto& [zoom, level] : {std::pair(0.5f, -5.75), {1, -13.86}, {2, -13.86}, {-1, 0}}) {
        CameraController::Instance()->SetCameraZoom(zoom);
        EXPECT_NEAR(AudioManager::GetMixerFloat("AmbienceMasterVolume"), level, 0.01) << zoom;
    }
    CameraController::Instance()->SetCameraZoom(1);
    Wake(); // as the menu's does after a match
    EXPECT_NEAR(AudioManager::GetMixerFloat("AmbienceMasterVolume"), 0, 0.01);
}

TEST_F(Audio, FadesAreReplacedCompletedAtOnceAndEndWithTheManager)
{
    std::vector<std::string> done;
    const auto fade = [&](Source id, float to, float time, const char* name) {
        AudioManager::FadeAudioSource(id, to, time, Ease::Linear, [&done, name] { done.push_back(name); });
    };
    // With no manager or no voice there is nothing to fade, and the completion is not called
    // either.
    fade(Source::ThemeMusic, 0, 0, "without a manager");
    Object& manager = Wake();
    const Voice& theme = *AudioManager::GetAudioSource(Source::ThemeMusic);
    fade(Source::None, 0, 0, "without a voice");
    fade(Source::ThemeMusic, 0, 1, "replaced");
    Run(0.5);
    EXPECT_NEAR(theme.volume, 0.5, 0.03);
    // Starts from where the replaced fade had got to: half of the way from 0.5 to 1 is 0.75. The
    // replaced one never reports its end.
    fade(Source::ThemeMusic, 1, 1, "ran");
    Run(0.5);
    EXPECT_NEAR(theme.volume, 0.75, 0.03);
    Run(0.6);
    fade(Source::ThemeMusic, 0, 1, "hurried");
    // A fade without duration first completes the one that is running and then sets its own
    // volume, hence "hurried" before "at once". The run after it makes sure that the old fade does
    // not go on.
    fade(Source::ThemeMusic, 0.3f, 0, "at once");
    Run(1.1);
    EXPECT_EQ(theme.volume, 0.3f);
    fade(Source::ThemeMusic, 1, 5, "ended");
    // A manager that goes away completes its running fades, so nobody waits for them in vain.
    manager.Destroy();
    EXPECT_THAT(done, ElementsAre("ran", "hurried", "at once", "ended"));
}

TEST_F(Audio, ASecondTribeTakesOverAndTheNextGreetingBeginsAnew)
{
    Wake();
    const Voice& voice = *AudioManager::GetAudioSource(Source::TribeMusic);
    const auto greet = [&](Tribe tribe, SkinType skin) {
        AudioManager::Play(Source::TribeMusic, AudioManager::GetTribeMusic(tribe, skin));
        AudioManager::FadeAudioSource(Source::TribeMusic, 1, 0.6f);
        Run(1);
    };
    greet(Tribe::Ovaro, SkinType::Default);
    // Falls back to Ovaro's tune, which is already playing. Playing it again must not start it
    // over, so after two greetings of one second each it stands at 2.
    greet(Tribe::Ovaro, SkinType::Scholar); // has no tune of its own
    EXPECT_NEAR(voice.time, 2, 0.1);
    // The skin's tune goes before the tribe's, though Khadav has one, and a different clip begins
    // at zero.
    greet(Tribe::Khadav, SkinType::Ninja);
    EXPECT_THAT(Playing(), ElementsAre("music/Ninja"));
    EXPECT_NEAR(voice.time, 1, 0.1);
    AudioManager::pitch = 2;
    Run(1);
    EXPECT_NEAR(voice.time, 3, 0.1);
    // Fading to zero also stops the voice, and does so before the completion is called.
    AudioManager::FadeAudioSource(Source::TribeMusic, 0, 0.6f, Ease::Linear, [&] { EXPECT_FALSE(voice.IsPlaying()); });
    Run(1);
    EXPECT_FALSE(voice.IsPlaying());
    EXPECT_EQ(started.size(), 2u);
}

TEST_F(Audio, EffectsHaveTheirSkinPitchAndSideAndDoNotPileUp)
{
    Wake();
    AudioManager::PlaySFX(SFXTypes::Sword, SkinType::Ninja);
    // As long as the gap that the last part of this test finds between two starts of one effect:
    // 60 calls in a second give 20 sounds, one every 0.05 seconds.
    Run(0.05);
    AudioManager::PlaySFX(SFXTypes::Sword, SkinType::Pirate);
    AudioManager::pitch = 2;
    AudioManager::PlaySFX(SFXTypes::Tech, SkinType::None, 3, 0.7f, -5);
    ASSERT_EQ(started.size(), 3u);
    EXPECT_EQ(started[0].sound.name, "effects/Sword_Ninja");
    EXPECT_EQ(started[1].sound.name, "effects/Sword");
    // The pitch of the manager was still 1 for both, so the difference comes from the effect
    // itself.
    EXPECT_NE(started[0].pitch, started[1].pitch);
    // The volume 3 is cut to 1, the pitch is 0.7 · 2 = 1.4, and the side -5 is held at -0.6.
    EXPECT_EQ(std::tuple(started[2].volume, started[2].pitch, started[2].pan), std::tuple(1.0f, 1.4f, -0.6f));

    started.clear();
    for (int frame = 0; frame < 60; ++frame, Run(1 / 60.0)) AudioManager::PlaySFX(SFXTypes::Count);
    EXPECT_EQ(started.size(), 20u);
}

TEST_F(Audio, OnlyAGapAmongTheEffectsIsAnError)
{
    Wake();
    AudioManager::PlaySFX(SFXTypes::Silence);
    AudioManager::PlaySFX(SFXTypes::Kill);
    AudioManager::PlaySFX(SFXTypes::Kill);
    // With no clips at all a missing effect is not reported. Silence is not either, and Kill only
    // once for its two calls.
    AudioManager::UseClips({});
    AudioManager::PlaySFX(SFXTypes::Sword);
    EXPECT_THAT(log.lines, ElementsAre(HasSubstr("Couldn't find clip with id : Kill")));
    EXPECT_THAT(started, IsEmpty());
}

TEST_F(Audio, TheTilesAroundTheCameraVoteForTheirLand)
{
    // Thirteen tiles of water lose to twelve of land, while seventeen win against eight. At two
    // against two the land that is met first wins. Tiles in the clouds have no vote, and if all
    // are hidden nothing is heard.
    const std::pair<std::string, std::vector<std::string>> VOTES[]{{"wwwwwwwwwwwwwoooooooooooo", {"lands/Ovaro"}},
                                                                   {"wwwwwwwwwwwwwwwwwoooooooo", {"lands/Water"}},
                                                                   {"vvooOOOOOOOOOOOOOOOOOOOOO", {"lands/Vazorav"}},
                                                                   {"oovvOOOOOOOOOOOOOOOOOOOOO", {"lands/Ovaro"}},
                                                                   {"OOOOOOOOOOOOOOOOOOOOOOOOO", {}}};
    for (const auto& [tiles, heard] : VOTES) {
        LookAt(tiles);
        Run(3);
        EXPECT_EQ(Playing(), heard) << tiles;
        Stage::Clear();
    }
}

TEST_F(Audio, ALandWaitsForTheFadeBeforeItButNotForOneThatWasReplaced)
{
    AudioManager& manager = *Wake().Get<AudioManager>();
    manager.SetAmbienceClimate(OVARO_CLIMATE, SkinType::Swamp);
    Run(3);
    manager.SetAmbienceClimate(0, SkinType::Default);
    Run(0.3);
    // Swamp and water are still crossing over, so both voices are taken and the new land has to
    // wait.
    manager.SetAmbienceClimate(VAZORAV_CLIMATE, SkinType::Default);
    Run(0.1);
    EXPECT_THAT(Playing(), testing::UnorderedElementsAre("lands/Swamp", "lands/Water"));
    // Replaces the manager's own fade, whose end will now never be told. A manager that waited for
    // that end would stay with the old land, and the next call shows that it does not.
    AudioManager::FadeAudioSource(Source::Ambience_2, 0, 0.1f);
    Run(0.2);
    manager.SetAmbienceClimate(VAZORAV_CLIMATE, SkinType::Default);
    Run(3);
    EXPECT_THAT(Playing(), ElementsAre("lands/Vazorav"));
}

TEST(AudioUtils, ACloudKeepsItsSound)
{
    using enum SFXTypes;
    // Splits the sum over both coordinates, 3 into {1, 2}, for instance. The cloud depends on the
    // tile alone, so asking again gives the same sound.
    for (const auto& [sum, cloud] : {std::pair(0, Cloud4), {1, Cloud4}, {3, Cloud1}, {6, Cloud2}, {10, Cloud3}})
        EXPECT_EQ(AudioUtils::GetCloudForCoordinate({sum / 2, sum - sum / 2}), cloud) << sum;
}

} // namespace audio_test
