#pragma once

#include "stage/core/Kind.h"

class Sound;

/// Plays sounds: one that can run on and be changed while it does, and as many others over it as one likes.
///
///     music.sound = co_await Sound::Load("Theme");
///     music.loop = true;
///     music.Play();
///     effects.PlayOnce(*coin, 1, 1.2f, -0.5f);
///
/// All of its fields may be changed at any time; fades are tweens of the volume. When it is switched off or goes, so does what it
/// plays. Time is real time, whatever speed the stage runs at.
class Voice : public Kind<Voice> {
public:
    const Sound* sound = nullptr;
    std::string bus;  // a group of the Mixer
    float volume = 1; // from 0 to 1, for all that it plays
    float pitch = 1;  // 2 is twice as fast and an octave higher
    float pan = 0;    // from −1, left, to 1, right; only for sounds with one channel
    bool loop = false;
    float time = 0; // how far it has come, in seconds of the sound; set before Play, it begins there
    FIELDS_OF(Voice, bus, volume, pitch, pan, loop)

    /// From the start again if it plays already. Without a sound, nothing happens.
    void Play();
    void Stop();
    bool IsPlaying() const;
    /// Each with a pitch and a place of its own, which may lie outside of −1 to 1. When one sound is started many times in a frame,
    /// only the first few are heard: more would only be louder.
    void PlayOnce(const Sound& sound, float volume = 1, float pitch = 1, float pan = 0);

    void OnDisabled() override;
};
