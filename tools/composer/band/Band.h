#pragma once

#include "tools/composer/band/Samples.h"

/// The instruments of the sound font. It is opened when the first note is played, which takes some seconds.
namespace Composer {

constexpr int DRUM_KIT = 128;

struct Note {
    double start = 0, length = 0; // seconds
    int key = 60, velocity = 88;
};

std::filesystem::path SoundFont();
/// One instrument by itself, dry. Programs count from 0. Any thread may call it.
Track PlayNotes(int program, const std::vector<Note>& notes, double seconds);
/// The one small room in which everything is played; its echo needs silence at the end to die in.
void AddRoom(Track& track, bool isRightSide = false);

} // namespace Composer
