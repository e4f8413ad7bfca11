#pragma once

#include "tools/composer/band/Band.h"

#include <array>

namespace Composer {

/// A tune, from a file in ABC. Its first voice is the lead, whose chord names make bass and chords; the other is the second.
struct Score {
    enum Role { Lead, Bass, Chords, Second, Drums, ROLES };
    struct Part {
        int program = 0;
        std::vector<Note> notes;
    };

    /// Throws, with file and line, at whatever abc2midi finds fault with.
    static Score Read(const std::filesystem::path& file);
    double Length() const { return bars * bar; }

    std::array<Part, ROLES> parts;
    int bars = 0;
    double bar = 0, beat = 0; // seconds
};

/// A score that has been played but for its lead, which a skin gives to another instrument.
class Tune {
public:
    static constexpr double LOUDNESS = -20, PEAK = -3;

    Tune(const Score& score, bool loops);
    Samples WithLead(int program) const;

private:
    void Join(Samples& band, Score::Role role, int program) const;

    Score score;
    bool loops;
    Samples others{2};
};

} // namespace Composer
