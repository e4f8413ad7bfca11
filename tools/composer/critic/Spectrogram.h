#pragma once

#include "tools/composer/band/Samples.h"

namespace Composer {

/// How strong a sound is from moment to moment, in bands that are evenly spaced for the ear.
struct Spectrogram {
    static constexpr float LOWEST = 80, HIGHEST = 12000; // hertz

    /// A moment for every `step` frames.
    Spectrogram(const Track& track, size_t step, size_t bands);
    double DistanceTo(const Spectrogram& other) const;

    std::vector<std::vector<float>> moments; // amplitudes, from the lowest band up
    double treble = 0;                       // decibels: what lies above 4 kHz against the whole
};

} // namespace Composer
