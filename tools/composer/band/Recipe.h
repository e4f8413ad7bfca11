#pragma once

#include "base/Fields.h"
#include "tools/composer/band/Samples.h"

#include <string>

/// Effects and lands are written down as a few layers each (docs/style/sound.md):
///
///     Family shortest=0.15 longest=0.8 loudness=-23
///     Hit3:
///       Glide from=240 to=110 length=0.2
///       Noise from=700 to=300 length=0.1 level=-6
namespace Composer {

struct Layer {
    enum class Kind { Notes, Noise, Glide };

    Kind kind = Kind::Notes;
    float start = 0, length = 0.2f; // seconds; for notes, the length of the last
    float level = 0;                // LU: every layer is measured and made as loud as the others first
    int times = 1;                  // noise and glides are repeated
    float spacing = 0.1f;           // from one note or repetition to the next

    int program = 0;
    std::string keys; // "C5 E5 - G4+C5": a dash holds on, a plus joins; drums have numbers

    float from = 440, to = 440; // hertz: the tone, or the middle of the band
    float attack = 0.003f;
    float width = 1;  // of the band, as a share of its middle
    float grains = 0; // a second; none is smooth

    float swell = 0; // makes noise the bed of a land: about so many seconds from crest to crest; all else is a call
    float depth = 8; // decibels from crest to trough
    FIELDS_OF(Layer, start, length, level, times, spacing, program, keys, from, to, attack, width, grains, swell, depth)
};

/// What holds for all sounds of a file.
struct Family {
    float shortest = 0, longest = 0; // seconds
    float loudness = 0;              // LUFS
    bool dull = false;               // heard so often that it has little above 4 kHz
    bool room = false;
    FIELDS_OF(Family, shortest, longest, loudness, dull, room)
};

struct Recipe {
    static constexpr double PEAK = -6;

    /// Throws a NotationError.
    static std::vector<Recipe> Read(std::string_view text, const std::string& file);

    Samples PlayEffect() const;
    /// A loop, in which the calls are scattered over the beds.
    Samples PlayLand() const;

    std::string name;
    Family family;
    std::vector<Layer> layers;
    std::string source; // all that it was read from, without remarks
};

} // namespace Composer
