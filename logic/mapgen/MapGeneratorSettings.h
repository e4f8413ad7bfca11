#pragma once

#include "backend/records/MapPreset.h"

#include <cstdint>
#include <string>

/// What kind of world is made.
struct MapGeneratorSettings {
    float wetness = 0.45f; // the part of it that is water
    float richness = 1;
    int32_t smoothIterations = 2;
    float preTerrainCityDensity = 0.3f;
    float postTerrainCityDensity = 1;
    int32_t minSuburbCount = 1; // villages near each capital
    int32_t maxSuburbCount = 2;
    float surroundingSpaceValue = 0.5f; // what lies beyond the edge: 0 is sea, 1 is land
    float shallowPercentOfWater = 0;
    int32_t equalityIterations = 15; // how many worlds are tried
    float equalityLimit = 1.15f;     // one that is as fair as this is taken at once
    MapPreset mapType = MapPreset::None;

    static MapGeneratorSettings CreateFromPreset(MapPreset preset);
    std::string ToString() const;
};
