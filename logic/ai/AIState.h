#pragma once

#include "logic/ai/MilitaryStats.h"
#include "logic/data/ResourceData.h"
#include "logic/data/UnitAbility.h"
#include "logic/model/map/WorldCoordinates.h"

#include <vector>

struct PlayerState;
struct UnitState;

namespace AI {

ENUMERATION(MissionType, int32_t, None = 0, Capture = 1);

/// A place worth going to, or a city worth capturing.
struct Mission {
    MissionType type = MissionType::None;
    const TileData* tile = nullptr;
    float score = 0;
};

/// A unit of somebody else that is worth attacking.
struct UnitTarget {
    const UnitState* unit = nullptr;
    float score = 0;
};

/// What the next unit should be good at.
struct UnitStats {
    float defence = 0;
    float attack = 0;
    float movement = 0;
    float range = 0;
    SmallMap<UnitAbility::Type, float> abilities; // what each is worth

    std::string ToString() const;
};

/// What the player has, in the order of the map.
struct PlayerMapData {
    std::vector<const UnitState*> units;
    std::vector<const TileData*> empireTiles;
    std::vector<const TileData*> cityTiles;
};

} // namespace AI

/// What the computer player notes about a player while it thinks. It is made anew for every move and never saved, and it may point
/// at tiles and units that are gone by the next one.
///
/// It hangs on a const player because thinking changes nothing of the match. AnalyzeSituation clears it and fills the first group;
/// each later group is empty until the function of Situation.h that its heading names has been called after that.
struct AIState {
    // ---- By AnalyzeSituation

    AI::PlayerMapData PlayerMapData;
    std::vector<const TileData*> exploredTiles;
    std::vector<const TileData*> openCities; // that somebody else might want: the player's own, and all villages
    std::vector<AI::Mission> missions;       // the best first
    std::vector<AI::Mission> foundMissions;  // in the order of the map, and without errors of judgement
    int32_t enemyPopulation = 0;             // of cities of players whom it dislikes

    /// The units that the player sees, in the order of the map, each with the missions that had been found by then.
    struct Sighting {
        const TileData* tile;
        size_t missionCount; // of foundMissions
    };
    std::vector<Sighting> sightings;

    // ---- By StudyTargets, once somebody wants to know

    bool knowsTargets = false;
    std::vector<AI::UnitTarget> hitList; // the best first

    // ---- By StudyArmies, likewise

    bool knowsArmies = false;
    MilitaryStatsMap playerMilitaryStats; // of the units that the player sees
    MilitaryStats militaryNeeds;          // what the army lacks against its neighbours

    // ---- When the units are done: by StudyEmpire, and the two numbers by GetMove itself

    float unitNeed = 0;                              // so many more units are wanted
    int32_t frozenTileCount = 0;                     // in the player's land
    std::vector<WorldCoordinates> upgradeableCities; // what can be built there would lift them by a level

    // ---- As far as RateBlockedTile and IsResourceVisible have been asked

    SmallMap<WorldCoordinates, float> blockedTiles; // what a port or a bridge there is worth to the units beside it
    SmallMap<ResourceData::Type, bool> visibleResources;

    void Clear();

    /// That of the player, made when it is needed.
    static AIState& Of(const PlayerState& player);
};
