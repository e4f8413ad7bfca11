#pragma once

#include "base/Event.h"
#include "client/assets/audio/AudioSFXData.h"
#include "client/assets/audio/MusicData.h"
#include "logic/model/map/WorldCoordinates.h"
#include "stage/motion/Tween.h"
#include "stage/sound/Voice.h"

/// Everything that the game lets people hear goes through here. Each scene has one (audio/AudioManager.stage); without one, or
/// without the sound, all is silent.
///
///     AudioManager::PlaySFX(SFXTypes::Press);
///     AudioManager::PlaySFXAtTile(SFXTypes::Capture, city);
///
///     using enum AudioManager::AudioSourceTypes;
///     AudioManager::Play(TribeMusic, AudioManager::GetTribeMusic(tribe, skin));
///     AudioManager::FadeAudioSource(TribeMusic, 1, 0.6f);
///
/// Over a map it plays by itself what the land under the camera sounds like (Ambience.cpp).
class AudioManager : public Kind<AudioManager> {
public:
    /// Ambience stands for whichever of the two is in front.
    NESTED_ENUMERATION(AudioSourceTypes, int32_t, None = 0, ThemeMusic = 1, TribeMusic = 2, Ambience = 3, Ambience_1 = 4,
                       Ambience_2 = 5, SFX = 6, UI = 7);
    struct AudioSourceData {
        AudioSourceTypes id = AudioSourceTypes::None;
        Ref<Voice> audioSource;
        FIELDS_OF(AudioSourceData, id, audioSource)
    };

    std::vector<AudioSourceData> audioSourceData;
    float ambienceFadeInTime = 2.6f, ambienceFadeOutTime = 0.6f;
    bool trackCameraMovement = false;
    FIELDS_OF(AudioManager, audioSourceData, ambienceFadeInTime, ambienceFadeOutTime, trackCameraMovement)

    /// Of all that is heard, also of the music that plays already.
    static inline float pitch = 1;

    // ---- Sounds

    /// Once, before the first scene: all that lies in effects/, music/ and lands/ below assets/sounds.
    static Task<> LoadClips();
    /// These in place of all that it had. Their names say what they are: "effects/Sword", "music/Ninja", "lands/Water".
    static void UseClips(const std::vector<const Sound*>& clips);
    static inline AudioSFXData SfxData;
    static inline MusicData musicData;

    static const Sound* GetTribeMusic(TribeData::Type tribe, SkinType skin) { return musicData.GetMusicAudioClip(tribe, skin); }
    static const Sound* GetNatureTribeAudio(TribeData::Type tribe, SkinType skin)
    {
        return musicData.GetNatureAudioClip(tribe, skin);
    }

    // ---- Effects

    /// Pan goes from −1, left, to 1, right. An effect that has only just begun does not begin again.
    static void PlaySFX(SFXTypes id, SkinType skinType = SkinType::Default, float volume = 1, float pitchMod = 1, float pan = 0);
    /// From the side of the screen on which the tile is seen.
    static void PlaySFXAtTile(SFXTypes id, WorldCoordinates coordinates, SkinType skinType = SkinType::Default, float volume = 1,
                              float pitchMod = 1);
    /// In the voice of the interface, exactly so, and however soon after the last one.
    static void PlayTick(SFXTypes id, float volume, float pitchMod);
    /// Also for those that do not begin again. NULL_COORDINATES for one without a place.
    static inline Event<SFXTypes, WorldCoordinates> OnEffectAsked;
    /// Of a place on the screen, in pixels.
    static float GetPanFromPosition(Vec2 screenPosition);

    // ---- Music

    /// Null without a manager. ThemeMusic has the theme from the start; TribeMusic begins at volume 0.
    static Voice* GetAudioSource(AudioSourceTypes id);
    /// Stops the voice if it had another one.
    static void SetClip(AudioSourceTypes id, const Sound* clip);
    /// Sets the clip and starts it, unless it plays already.
    static void Play(AudioSourceTypes id, const Sound* clip);
    /// A fade with a time takes the place of the one that runs, whose completion is dropped; one without finishes it first. Tribe
    /// music stops when it has come to 0. Without such a voice nothing happens, not the completion either.
    static void FadeAudioSource(AudioSourceTypes id, float to, float time, Ease easing = Ease::Linear,
                                std::function<void()> onComplete = {});

    // ---- Levels

    /// Turns the mixer as the settings say.
    static void VolumeChanged();
    /// The land is softer from afar: 0 is nearest, 1 farthest.
    static void SetZoomLevel(float zoom);
    static bool ShouldPlayTribeMusic();
    static bool ShouldPlaySoundEffects();
    static bool ShouldPlayAmbience();
    /// Decibels for a share of the volume, but no more than the mixer was made with.
    static float GetLogarithmicValue(float share, std::string_view mixerKey);
    /// −1 without a manager or such a value.
    static float GetMixerFloat(std::string_view name);

    // ---- For those who cannot listen

    struct Started {
        const Sound& sound;
        float volume, pitch, pan;
    };
    static inline Event<const Started&> OnSoundStarted;
    /// The music and the lands that can be heard now.
    static std::vector<const Sound*> Playing();

    /// −1 is silence, 0 the sea. Has to be asked again if the land before the last is still fading.
    void SetAmbienceClimate(int climate, SkinType skin);

    void OnCreated() override;
    void OnEnabled() override;
    void Update() override;
    void OnDestroyed() override;

private:
    static void StartEffect(SFXTypes id, SkinType skinType, float volume, float pitchMod, float pan);
    struct Source {
        Ref<Voice> voice;
        Tween fade;
        std::function<void()> onFaded;
        const Sound* told = nullptr; // to have started
    };

    Source* FindSource(AudioSourceTypes id);
    void Fade(AudioSourceTypes id, float to, float time, Ease easing, std::function<void()> onComplete);
    void EndFade(AudioSourceTypes id);
    void MapClimates();
    void UpdateAmbience();

    std::map<AudioSourceTypes, Source> audioSources;
    std::map<SFXTypes, double> effectStarts;
    std::map<int, TribeData::Type> climateTribeMap;
    AudioSourceTypes currentAmbienceSource = AudioSourceTypes::Ambience_1, fadeOutSource = AudioSourceTypes::None;
    int currentAmbienceClimate = -1;
    float ambienceUpdateDelay = 0;
    Subscription settingStored, zoomed;
    static inline std::map<std::string, float, std::less<>> maxVolumes;
    static inline Ref<AudioManager> instance;
};
