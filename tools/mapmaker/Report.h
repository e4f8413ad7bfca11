#pragma once

#include "tools/mapmaker/World.h"

/// All that can be said about one world.
void PrintWorld(const World& world);

/// What many worlds of the same kind have in common: a line of a table.
class Summary {
public:
    static void PrintHead();

    void Add(const World& world);
    void Print() const;

private:
    WorldOptions options;
    int32_t maps = 0, failedAttempts = 0, lockedMaps = 0;
    double land = 0, villages = 0, seconds = 0;
    std::vector<int32_t> distances; // of the nearest two capitals
    std::vector<float> inequalities;
};
