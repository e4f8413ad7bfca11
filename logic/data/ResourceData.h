#pragma once

#include "logic/data/Definition.h"

struct TerrainData;

/// Something on a tile that a building makes use of, such as fish or metal.
struct ResourceData {
    NESTED_ENUMERATION(Type, int32_t, None = 0, Game = 1, Crop = 2, Fish = 3, Whale = 4, Metal = 5, Fruit = 6, Spores = 7,
                       Starfish = 8, AquaCrop = 9);

    int32_t idx = 0;
    std::vector<const TerrainData*> resourceTerrainRequirements; // where the map generator may lay it

    Type type() const { return static_cast<Type>(idx); }
    std::string displayName() const;

    FIELDS_OF(ResourceData, idx, resourceTerrainRequirements)
};
