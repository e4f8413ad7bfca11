#include "stage/system/Chance.h"

#include "base/Clock.h"

#include <random>

/// A program that starts on a frozen clock asks here only after it has been frozen.
static std::mt19937& Source()
{
    static std::mt19937 source(Clock::IsFrozen() ? 1 : std::random_device()());
    return source;
}

float Chance::Float()
{
    constexpr int STEPS = (1 << 24) - 1; // as fine as a float can tell
    return static_cast<float>(Source()() >> 8) / STEPS;
}

int Chance::Below(int limit) { return limit > 1 ? std::uniform_int_distribution(0, limit - 1)(Source()) : 0; }
