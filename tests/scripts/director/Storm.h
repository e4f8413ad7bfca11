#pragma once

#include "base/Clock.h"
#include "tests/support/FaultyLine.h"

#include <random>

/// Cuts, holds and slows a line at random, for up to five seconds each, with quiet spells between.
class Storm {
public:
    explicit Storm(uint32_t seed) : random(seed) {}

    /// As often as one likes.
    void Blow(FaultyLine& line)
    {
        if (Clock::Seconds() < nextChange) return;
        isQuiet = !isQuiet;
        nextChange = Clock::Seconds() + (isQuiet ? 4 + Below(8000) / 1000.0 : Below(5000) / 1000.0);
        if (isQuiet) return line.Mend();
        const uint32_t fault = Below(3);
        fault == 0 ? line.Cut() : fault == 1 ? line.Hold() : line.Delay(std::chrono::milliseconds(Below(700)));
    }

private:
    uint32_t Below(uint32_t limit) { return random() % limit; }

    std::mt19937 random;
    bool isQuiet = false;
    double nextChange = 0;
};
