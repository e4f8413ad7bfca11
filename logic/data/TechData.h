/*
 * Describes a technology by its price and by what it opens up, with links to further technologies
 * that together form the tree. Definitions refer to each other by plain pointers, which this
 * struct does not free.
 */
#pragma once

#include "logic/data/Definition.h"
#include "logic/data/PlayerAbility.h"
#include "logic/data/TerrainData.h"

// Declared but not included: the lists below hold only pointers to these.
struct ImprovementData;
struct TaskData;
struct UnitData;

/// A technology. All of a tribe's technologies are reached from `Basic` along techUnlocks.
struct TechData {
    // The numbers are what idx holds, so they must stay as they are. 34 is not taken, so counting
    // up from 0 does not meet only named values.
    NESTED_ENUMERATION(Type, int32_t, Basic = 0, Riding = 1, FreeSpirit = 2, Chivalry = 3, Roads = 4, Trade = 5, Organization = 6,
                       Shields = 7, Farming = 8, Construction = 9, Fishing = 10, Whaling = 11, Aquatism = 12, Sailing = 13,
                       Navigation = 14, Hunting = 15, Forestry = 16, Mathematics = 17, Archery = 18, Spiritualism = 19,
                       Climbing = 20, Meditation = 21, Philosophy = 22, Mining = 23, Smithery = 24, FreeDiving = 25,
                       Spearing = 26, Riding2 = 27, ForestMagic = 28, WaterMagic = 29, Frostwork = 30, PolarWarfare = 31,
                       Vazoravm = 32, Oceanology = 33, Shock = 35, Recycling = 36, Hydrology = 37, Diplomacy = 38,
                       Aquaculture = 39, FishingSimple = 40, Sledding = 41, IceFishing = 42, Pescetism = 43, Ramming = 44,
                       AquaBase = 45, MarineLife = 46, AquaFishing = 47, Waterways = 48);

    int32_t idx = 0;
    int32_t cost = 0; // 0 is free; everything else costs more the more cities a player has
    std::vector<const TechData*> techUnlocks;
    std::vector<const ImprovementData*> improvementUnlocks;
    std::vector<const UnitData*> unitUnlocks;
    std::vector<PlayerAbility::Type> abilityUnlocks;
    std::vector<const TaskData*> taskUnlocks;
    SmallMap<TerrainData::Type, int32_t> movementUnlocks; // the land that units may enter; only the keys count
    SmallMap<TerrainData::Type, int32_t> defenceBonusUnlocks;

    // A bare cast: an idx without a name gives a value that equals no enumerator.
    Type type() const { return static_cast<Type>(idx); }
    std::string displayName() const;

    // Repeats the members by hand; a new one has to be named here too to count among the fields.
    FIELDS_OF(TechData, idx, cost, techUnlocks, improvementUnlocks, unitUnlocks, abilityUnlocks | ByName(), taskUnlocks,
              movementUnlocks, defenceBonusUnlocks)
};
