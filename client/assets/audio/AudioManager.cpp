/*
 * Plays effects, music and ambience through a few voices found by id, and turns the mixer as the
 * settings say. The static calls reach the voices through the current instance and start no sound
 * without one. The clips are static and outlive a scene, so they have to be in place before
 * OnCreated takes the theme and the climates from them. Effects pass through StartEffect, which
 * drops close repeats and varies some; longer sounds are blended by Fade and EndFade. What starts
 * is reported through OnSoundStarted.
 */
#include "client/assets/audio/AudioManager.h"

#include "base/Log.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/mapview/CameraController.h"
#include "client/platform/NativeHelpers.h"
#include "client/ui/kit/MapExtensions.h"
#include "stage/core/Frame.h"
#include "stage/draw/Window.h"
#include "stage/sound/Mixer.h"
#include "stage/sound/Sound.h"
#include "stage/system/Chance.h"
#include "stage/system/Files.h"

#include <algorithm>
#include <cmath>
#include <fstream>

// ---- Life

void AudioManager::OnCreated()
{
    // Comes first, because SetClip and VolumeChanged below work through the instance.
    instance = this;
    // maxVolumes is static and try_emplace keeps the first reading. A later manager finds the
    // mixer already turned down by VolumeChanged, and must not take that level for the authored
    // one.
    for (const char* const name :
         {"MasterVolume", "MusicVolume", "SFXVolume", "AmbienceVolume", "MenuMusicVolume", "AmbienceMasterVolume"})
        if (const std::optional<float> authored = Mixer::Get(name)) maxVolumes.try_emplace(name, *authored);
    for (const AudioSourceData& source : audioSourceData) audioSources[source.id].voice = source.audioSource;
    SetClip(AudioSourceTypes::ThemeMusic, musicData.Theme);
    MapClimates();
    VolumeChanged();
    settingStored = SettingsUtils::OnStored.Add(*this, [](const std::string&) { VolumeChanged(); });
    if (trackCameraMovement) zoomed = CameraController::OnZoomed.Add(*this, &SetZoomLevel);
}

void AudioManager::OnEnabled()
{
    SetZoomLevel(trackCameraMovement ? CameraController::NormalizedZoom() : 0); // where no map is, no land is far
}

void AudioManager::Update()
{
    UpdateAmbience();
    for (auto& [id, source] : audioSources) {
        Voice& voice = *source.voice;
        voice.pitch = pitch;
        const Sound* const playing = voice.IsPlaying() ? voice.sound : nullptr;
        // Reports a voice only when its playing sound differs from the one last told. A voice seen
        // silent resets told to null, so the same clip is reported again when it next starts.
        if (std::exchange(source.told, playing) != playing && playing) OnSoundStarted.Raise({*playing, voice.volume, pitch, 0});
    }
}

void AudioManager::OnDestroyed()
{
    // Finishes running fades, so that their completions are still called.
    for (auto& [id, source] : audioSources) EndFade(id);
}

// ---- Sounds

Task<> AudioManager::LoadClips()
{
    std::vector<Task<const Sound*>> loading;
    // The composer lists what it has played, so a file that has gone is noticed. Where it has never run, the game is silent.
    std::ifstream played(AssetFolder() / "sounds/digests.txt");
    for (std::string digest, name; played >> digest >> name;) loading.push_back(Sound::Load(name));
    std::vector<const Sound*> clips;
    for (Task<const Sound*>& task : loading) {
        // Awaited in the order of the list, so the clips keep that order whichever file is ready
        // first.
        const Sound* const clip = co_await task;
        if (clip) clips.push_back(clip);
    }
    UseClips(clips);
}

void AudioManager::UseClips(const std::vector<const Sound*>& clips)
{
    SfxData = {};
    musicData = {};
    for (const Sound* const clip : clips) {
        // "effects/Sword" splits at the first slash into "effects" and "Sword". Without a slash,
        // npos + 1 wraps to 0, so folder and name are both the whole text.
        const std::string_view path = clip->name, folder = path.substr(0, path.find('/')), name = path.substr(path.find('/') + 1);
        const bool isKnown = folder == "effects" ? SfxData.Add(name, *clip)
                             : folder == "music" ? musicData.AddMusic(name, *clip)
                                                 : folder == "lands" && musicData.AddLand(name, *clip);
        if (!isKnown) Log::Warning("Nothing in the game sounds like {0}", clip->name);
    }
    SfxData.Init();
}

// ---- Effects

/// Steps, weapons and blows are heard a thousand times, and never quite alike. Notes have to stay in tune.
static bool Varies(SFXTypes id)
{
    using enum SFXTypes;
    constexpr SFXTypes VARYING[]{MoveGrass, MoveForest, MoveWater, MoveAir,    MoveIce,  MoveWetland, MoveSneak, MoveStop, Creep,
                                 Flap,      Toad,       Arrow,     Club,       Sword,    Dagger,      Trident,   Claw,     Rock,
                                 Ram,       Gun,        Ice,       Water,      FireBlow, BurnHit,     Hit1,      Hit2,     Hit3,
                                 Kill,      Stomp,      Explode,   FireImpact, Burn,     BreakIce,    Press};
    return std::ranges::find(VARYING, id) != std::end(VARYING);
}

void AudioManager::PlaySFX(SFXTypes id, SkinType skinType, float volume, float pitchMod, float pan)
{
    OnEffectAsked.Raise(id, WorldCoordinates::NULL_COORDINATES);
    StartEffect(id, skinType, volume, pitchMod, pan);
}

// Does not consult effectStarts, so quick ticks are neither dropped nor varied.
void AudioManager::PlayTick(SFXTypes id, float volume, float pitchMod)
{
    OnEffectAsked.Raise(id, WorldCoordinates::NULL_COORDINATES);
    Voice* const voice = GetAudioSource(AudioSourceTypes::UI);
    const Sound* const clip = voice ? SfxData.GetClip(id, SkinType::Default) : nullptr;
    if (!clip) return;
    voice->PlayOnce(*clip, volume, pitch * pitchMod);
    OnSoundStarted.Raise({*clip, volume, pitch * pitchMod, 0});
}

void AudioManager::StartEffect(SFXTypes id, SkinType skinType, float volume, float pitchMod, float pan)
{
    constexpr double SHORTEST_GAP = 0.04;
    constexpr float WIDEST_PAN = 0.6f, PITCH_SPREAD = 0.04f, DECIBEL_SPREAD = 2;
    Voice* const voice = GetAudioSource(AudioSourceTypes::SFX);
    const Sound* const clip = voice ? SfxData.GetClip(id, skinType) : nullptr;
    if (!clip) return;
    // A new entry holds time 0, so isFirst has to skip the test, or an effect in the first 0.04
    // seconds would be lost.
    const auto [start, isFirst] = instance->effectStarts.try_emplace(id);
    // After a start at 10.00 a call at 10.03 is dropped and one at 10.05 is heard. A dropped call
    // leaves the stored time alone, so a fast series cannot silence itself.
    if (!isFirst && Frame::UnscaledTime() - start->second < SHORTEST_GAP) return;
    start->second = Frame::UnscaledTime();

    Started effect{*clip, std::min(volume, 1.0f), pitch * pitchMod, std::clamp(pan, -1.0f, 1.0f) * WIDEST_PAN};
    if (Varies(id)) {
        effect.pitch *= 1 + Chance::Between(-PITCH_SPREAD, PITCH_SPREAD);
        // Only ever softer: −2 decibels give 10^(−0.1), about 0.79 of the volume, and 0 leaves it
        // whole.
        effect.volume *= std::pow(10.0f, Chance::Between(-DECIBEL_SPREAD, 0) / 20);
    }
    voice->PlayOnce(*clip, effect.volume, effect.pitch, effect.pan);
    OnSoundStarted.Raise(effect);
}

void AudioManager::PlaySFXAtTile(SFXTypes id, WorldCoordinates coordinates, SkinType skinType, float volume, float pitchMod)
{
    const Camera* const camera = Camera::Main();
    const float pan = camera ? GetPanFromPosition(camera->ToScreen(MapExtensions::ToPosition(coordinates))) : 0;
    // Raised here and not by way of PlaySFX, so that listeners learn the tile.
    OnEffectAsked.Raise(id, coordinates);
    StartEffect(id, skinType, volume, pitchMod, pan);
}

// On a window 1920 wide, x = 1440 gives (0.75 − 0.5) * 2 = 0.5. Places off the screen go beyond 1;
// StartEffect clamps them.
float AudioManager::GetPanFromPosition(Vec2 screenPosition) { return (screenPosition.x / Window::Size().x - 0.5f) * 2; }

// ---- Music

AudioManager::Source* AudioManager::FindSource(AudioSourceTypes id)
{
    const auto found = audioSources.find(id);
    // A voice that has gone counts as not found, so callers may use source->voice without a test.
    return found == audioSources.end() || !found->second.voice ? nullptr : &found->second;
}

Voice* AudioManager::GetAudioSource(AudioSourceTypes id)
{
    if (!instance) return nullptr;
    const Source* const source = instance->FindSource(id);
    if (!source) return id == AudioSourceTypes::Ambience ? GetAudioSource(instance->currentAmbienceSource) : nullptr;
    source->voice->pitch = pitch;
    return source->voice.Get();
}

void AudioManager::SetClip(AudioSourceTypes id, const Sound* clip)
{
    Voice* const voice = GetAudioSource(id);
    // The same clip leaves the voice untouched, so Play does not begin running music anew.
    if (!voice || voice->sound == clip) return;
    voice->Stop();
    voice->sound = clip;
}

void AudioManager::Play(AudioSourceTypes id, const Sound* clip)
{
    SetClip(id, clip);
    if (Voice* const voice = GetAudioSource(id); voice && !voice->IsPlaying()) voice->Play();
}

void AudioManager::FadeAudioSource(AudioSourceTypes id, float to, float time, Ease easing, std::function<void()> onComplete)
{
    if (!instance) return;
    if (instance->FindSource(id))
        instance->Fade(id, to, time, std::move(easing), std::move(onComplete));
    else if (id == AudioSourceTypes::Ambience)
        FadeAudioSource(instance->currentAmbienceSource, to, time);
}

void AudioManager::Fade(AudioSourceTypes id, float to, float time, Ease easing, std::function<void()> onComplete)
{
    // A jump first lets the running fade reach its end and call its completion; a timed fade skips
    // this, and overwriting onFaded below drops the old one.
    if (time <= 0) EndFade(id);
    // at() throws for an unknown id; FadeAudioSource has looked for the source before.
    Source& source = audioSources.at(id);
    source.fade.Stop();
    // Kept with the source, so that the tween's end, a jump and OnDestroyed all finish a fade in
    // the same way.
    source.onFaded = [id, to, voice = source.voice, onComplete = std::move(onComplete)] {
        if (voice) voice->volume = to;
        if (voice && id == AudioSourceTypes::TribeMusic && to <= 0) voice->Stop(); // the next greeting begins with the motto
        if (onComplete) onComplete();
    };
    if (time <= 0) return EndFade(id);
    Voice& voice = *source.voice;
    source.fade = Animate(
        voice, voice.volume, to, time, [&voice](float volume) { voice.volume = volume; }, std::move(easing));
    source.fade.Then([this, id] { EndFade(id); });
}

void AudioManager::EndFade(AudioSourceTypes id)
{
    Source& source = audioSources.at(id);
    source.fade.Stop();
    // Taken out before it is called, because a completion may start another fade on this source;
    // its new onFaded must not be erased, nor the old one run twice.
    if (const std::function<void()> onFaded = std::exchange(source.onFaded, nullptr)) onFaded();
}

std::vector<const Sound*> AudioManager::Playing()
{
    constexpr float AUDIBLE = 0.001f;
    std::vector<const Sound*> playing;
    if (!instance) return playing;
    for (const auto& [id, source] : instance->audioSources) {
        const Voice& voice = *source.voice;
        // A voice faded to 0 may still be playing, so playing alone does not mean heard; the gain
        // of its bus counts too.
        if (voice.sound && voice.IsPlaying() && voice.volume * Mixer::Gain(voice.bus) > AUDIBLE) playing.push_back(voice.sound);
    }
    return playing;
}

// ---- Levels

static void SetMixerShare(std::string_view name, float share)
{
    Mixer::Set(name, AudioManager::GetLogarithmicValue(share, name));
}

void AudioManager::VolumeChanged()
{
    if (!instance) return;
    SetMixerShare("MasterVolume", SettingsUtils::Volume.Get());
    // The switch becomes a share of 1 or 0. 1 gives 0 decibels, while 0 is raised to 0.0001 and
    // gives about −184.
    SetMixerShare("MusicVolume", ShouldPlayTribeMusic());
    SetMixerShare("SFXVolume", ShouldPlaySoundEffects());
    SetMixerShare("AmbienceVolume", ShouldPlayAmbience());
    SetMixerShare("MenuMusicVolume", ShouldPlayAmbience());
}

void AudioManager::SetZoomLevel(float zoom)
{
    // Farthest out the share is 0.5, about −13.9 decibels.
    if (instance) SetMixerShare("AmbienceMasterVolume", 1 - 0.5f * std::clamp(zoom, 0.0f, 1.0f));
}

// Relies on the states being ordered by how much they mute.
static bool IsMuted(PlatformAudioState from) { return NativeHelpers::GetPlatformAudioState() >= from; }

bool AudioManager::ShouldPlayTribeMusic() { return SettingsUtils::TribeMusic.Get() && !IsMuted(PlatformAudioState::MuteMusic); }

bool AudioManager::ShouldPlaySoundEffects() { return SettingsUtils::SoundEffects.Get() && !IsMuted(PlatformAudioState::MuteAll); }

bool AudioManager::ShouldPlayAmbience() { return SettingsUtils::Ambience.Get() && !IsMuted(PlatformAudioState::MuteAll); }

float AudioManager::GetLogarithmicValue(float share, std::string_view mixerKey)
{
    // The authored level is a ceiling and not an offset: with −6, a share of 0.5 still gives
    // −13.9, but everything above about 0.74 stays at −6.
    const auto authored = maxVolumes.find(mixerKey);
    // The natural logarithm is meant: half of the slider is a fifth of the amplitude.
    return std::min(20 * std::log(std::max(share, 0.0001f)), authored == maxVolumes.end() ? 0 : authored->second);
}

float AudioManager::GetMixerFloat(std::string_view name) { return instance ? Mixer::Get(name).value_or(-1) : -1; }
