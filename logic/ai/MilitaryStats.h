#pragma once

#include <string>

/// The strength of an army, or what it lacks.
struct MilitaryStats {
    float Defense = 0;
    float Attack = 0;
    float Movement = 0;
    float Range = 0;

    float GetTotal() const;
    float GetMax() const;
    float GetWeightedTotal() const;
    /// Each value as a part of the largest.
    MilitaryStats GetNormal() const;
    std::string ToString() const;
};
