#pragma once

#include <array>
#include <cstdint>

/// The seeded random numbers of the game logic: the same seed gives the same numbers on every machine, for ever. City names and
/// towns are made of them.
class SubtractiveRandom {
public:
    /// A sequence that nobody can foretell.
    SubtractiveRandom();
    explicit SubtractiveRandom(int32_t seed);

    /// From 0 to 2147483646.
    int32_t Next();
    /// From 0 to below the limit.
    int32_t Next(int32_t limit) { return Next(0, limit); }
    /// From the first number to below the limit.
    int32_t Next(int32_t first, int32_t limit);
    /// From 0 to below 1.
    double NextDouble();

private:
    std::array<int32_t, 56> table{};
    int first = 0;
    int second = 21;
};
