/*
 * Hands each call on to the Speaker together with the voice itself; starting a sound needs a voice
 * that is on, stopping does not.
 */
#include "stage/sound/Voice.h"

#include "stage/sound/Speaker.h"

void Voice::Play()
{
    if (sound && IsOn()) Speaker::Play(*this);
}

void Voice::Stop() { Speaker::Stop(*this); }

bool Voice::IsPlaying() const { return Speaker::IsPlaying(*this); }

void Voice::PlayOnce(const Sound& sound, float volume, float pitch, float pan)
{
    if (IsOn()) Speaker::PlayOnce(*this, sound, volume, pitch, pan);
}

void Voice::OnDisabled() { Speaker::StopAll(*this); }
