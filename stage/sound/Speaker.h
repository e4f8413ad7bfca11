#pragma once

#include "base/Event.h"

#include <span>

class Sound;
class Voice;
struct Options;

/// Where everything comes out that a Voice plays: of the machine, of nowhere, or into a file that holds what would be heard. Nobody
/// can tell the difference: sounds run by the clock, also while somebody pulls out the headphones and plugs them in again.
///
/// At most 64 sounds play at a time. Then the oldest ends; what a voice plays without PlayOnce, such as music, ends last.
class Speaker {
public:
    /// With --listen into the file, silently on a machine without a screen, else as people hear it. Without a call all is silent.
    static void Open(const Options& options);
    static void Close();

    /// What goes into the file, bit by bit: left, right, left, and so on, from −1 to 1.
    static inline Event<std::span<const float>> OnHeard;

    // What voices say.
    static void Play(Voice& voice);
    static void Stop(Voice& voice);
    static bool IsPlaying(const Voice& voice);
    static void PlayOnce(Voice& voice, const Sound& sound, float volume, float pitch, float pan);
    static void StopAll(const Voice& voice);
};
