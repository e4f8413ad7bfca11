#pragma once

#include "logic/data/Definition.h"

/// A kind of ground. `Wetland` and `Mangrove` lie on no map: they name flooded land and flooded forest.
struct TerrainData {
    NESTED_ENUMERATION(Type, int32_t, None = 0, Water = 1, Ocean = 2, Field = 3, Mountain = 4, Forest = 5, Ice = 6, Wetland = 7,
                       Mangrove = 8);

    int32_t idx = 0;

    Type type() const { return static_cast<Type>(idx); }
    std::string displayName() const;

    FIELDS_OF(TerrainData, idx)
};

namespace TerrainDataExtensions {
std::string GetDisplayName(TerrainData::Type terrain);
constexpr bool IsWater(TerrainData::Type terrain)
{
    return terrain == TerrainData::Type::Water || terrain == TerrainData::Type::Ocean;
}
constexpr bool IsWaterOrIce(TerrainData::Type terrain) { return IsWater(terrain) || terrain == TerrainData::Type::Ice; }
} // namespace TerrainDataExtensions
