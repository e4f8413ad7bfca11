#include "base/SubtractiveRandom.h"

#include "base/Clock.h"

#include <atomic>
#include <cstdlib>
#include <limits>
#include <random>

static constexpr int32_t LARGEST = std::numeric_limits<int32_t>::max();

/// On a frozen clock, as in scripted runs, chance is the same in every run: what failed once fails again.
static int32_t DrawSeed()
{
    static std::atomic<uint32_t> drawn = 0;
    static thread_local std::random_device source;
    constexpr uint32_t SPREAD = 2654435761; // seeds that lie close give sequences that are alike
    return static_cast<int32_t>(Clock::IsFrozen() ? ++drawn * SPREAD : source());
}

SubtractiveRandom::SubtractiveRandom() : SubtractiveRandom(DrawSeed()) {}

SubtractiveRandom::SubtractiveRandom(int32_t seed)
{
    int32_t last = 161803398 - (seed == std::numeric_limits<int32_t>::min() ? LARGEST : std::abs(seed));
    int32_t next = 1;
    table[55] = last;
    for (int i = 1; i < 55; ++i) {
        const int place = 21 * i % 55;
        table[place] = next;
        next = last - next;
        if (next < 0) next += LARGEST;
        last = table[place];
    }
    for (int pass = 0; pass < 4; ++pass) {
        for (int i = 1; i < 56; ++i) {
            // the difference may leave the 32 bits, and then comes back in at the other end
            table[i] = static_cast<int32_t>(static_cast<uint32_t>(table[i]) - static_cast<uint32_t>(table[1 + (i + 30) % 55]));
            if (table[i] < 0) table[i] += LARGEST;
        }
    }
}

int32_t SubtractiveRandom::Next()
{
    first = first == 55 ? 1 : first + 1;
    second = second == 55 ? 1 : second + 1;
    int32_t number = table[first] - table[second];
    if (number == LARGEST) --number;
    if (number < 0) number += LARGEST;
    return table[first] = number;
}

double SubtractiveRandom::NextDouble() { return Next() * (1.0 / LARGEST); }

int32_t SubtractiveRandom::Next(int32_t first, int32_t limit)
{
    const int64_t range = static_cast<int64_t>(limit) - first;
    return static_cast<int32_t>(first + static_cast<int64_t>(NextDouble() * static_cast<double>(range)));
}
