#pragma once

#include "logic/data/Definition.h"
#include "logic/data/ImprovementAbility.h"
#include "logic/data/ResourceData.h"

struct UnitData;
struct Creates;
struct Rewards;
struct GrowthRewards;
struct TerrainRequirements;
struct AdjacencyRequirements;
struct AdjacencyImprovements;

/// Whatever can stand on a tile: buildings, but also cities, ruins and roads.
struct ImprovementData {
    NESTED_ENUMERATION(Type, int32_t, None = 0, City = 1, Ruin = 2, Road = 3, CustomsHouse = 4, Farm = 5, Windmill = 6,
                       Fishing = 7, Port = 8, Hunting = 9, ClearForest = 10, BurnForest = 11, LumberHut = 12, Sawmill = 13,
                       GrowForest = 14, HarvestFruit = 15, WhaleHunting = 16, Temple = 17, ForestTemple = 18, WaterTemple = 19,
                       MountainTemple = 20, Mine = 21, Forge = 22, Monument1 = 23, Monument2 = 24, Monument3 = 25, Monument4 = 26,
                       Monument5 = 27, Monument6 = 28, Monument7 = 29, EnchantAnimal = 30, EnchantWhale = 31, Sanctuary = 32,
                       Outpost = 33, IceBank = 34, IceTemple = 35, VazoravClimate = 36, Fungi = 37, Algae = 38, Mycelium = 39,
                       BurnSpores = 40, Clathrus = 41, HiddenSanctuary = 42, HarvestSpores = 43, NullBuilding = 44,
                       Cultivate = 45, StarFishing = 46, LightHouse = 47, Bridge = 48, Aquafarm = 49, Market = 50, Atoll = 51,
                       Canal = 52, Fertilize = 53, LandFill = 54, Jetty = 55);

    int32_t idx = 0;
    bool hidden = false; // never built by a player
    int32_t cost = 0;
    int32_t work = 0; // income a turn; for what grows by its neighbours, for each level
    int32_t borderSize = 0;
    int32_t maxLevel = 0;
    std::vector<ImprovementAbility::Type> improvementAbilities;
    std::vector<Creates> creates;
    std::vector<Rewards> rewards;
    std::vector<TerrainRequirements> terrainRequirements;
    std::vector<AdjacencyRequirements> adjacencyRequirements;
    std::vector<AdjacencyImprovements> adjacencyImprovements;
    std::vector<const TerrainData*> routes; // over which it opens trade routes
    int32_t range = 0;                      // of the routes, in tiles
    int32_t growthRate = 0;                 // turns from one step of growth to the next
    std::vector<GrowthRewards> growthRewards;

    Type type() const { return static_cast<Type>(idx); }
    std::string displayName() const;

    FIELDS_OF(ImprovementData, idx, hidden, cost, work, borderSize, maxLevel, improvementAbilities | ByName(), creates, rewards,
              terrainRequirements, adjacencyRequirements, adjacencyImprovements, routes, range, growthRate, growthRewards)
};

/// What the tile becomes or gets when the building stands.
struct Creates {
    const TerrainData* terrain = nullptr;
    const ResourceData* resource = nullptr;
    const UnitData* unit = nullptr;

    FIELDS_OF(Creates, terrain, resource, unit)
};

/// What building grants once.
struct Rewards {
    int32_t population = 0;
    int32_t currency = 0;
    int32_t score = 0;

    FIELDS_OF(Rewards, population, currency, score)
};

/// What every step of growth grants.
struct GrowthRewards {
    int32_t score = 0;
    int32_t population = 0;

    FIELDS_OF(GrowthRewards, score, population)
};

/// Ground or a resource on which it may stand.
struct TerrainRequirements {
    const TerrainData* terrain = nullptr;
    const ResourceData* resource = nullptr;

    FIELDS_OF(TerrainRequirements, terrain, resource)
};

/// One of the things of which a neighbouring tile has to have one.
struct AdjacencyRequirements {
    const TerrainData* terrain = nullptr;
    const ImprovementData* improvement = nullptr;
    const ResourceData* resource = nullptr;

    FIELDS_OF(AdjacencyRequirements, terrain, improvement, resource)
};

/// A neighbour that lifts the level of the building.
struct AdjacencyImprovements {
    const ImprovementData* improvement = nullptr;
    const ResourceData* resources = nullptr;

    bool HasType(ImprovementData::Type type) const { return improvement && improvement->type() == type; }
    bool HasType(ResourceData::Type type) const { return resources && resources->type() == type; }

    FIELDS_OF(AdjacencyImprovements, improvement, resources)
};

namespace Quennoria::Data::ImprovementDataExtensions {
/// Cities, ruins and lighthouses stay.
constexpr bool IsDestructable(ImprovementData::Type type)
{
    return type != ImprovementData::Type::City && type != ImprovementData::Type::Ruin &&
           type != ImprovementData::Type::LightHouse;
}
} // namespace Quennoria::Data::ImprovementDataExtensions
