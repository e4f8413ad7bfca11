#pragma once

#include "logic/data/SkinData.h"
#include "logic/data/TechData.h"
#include "logic/model/map/ImprovementState.h"
#include "logic/model/map/ResourceState.h"
#include "logic/model/map/UnitState.h"
#include "logic/model/support/ArrayExtensions.h"

struct MapData;
struct PathFinderSettings;
struct WorldContinent;

/// One square of the map and all that is on it. Tiles stay where they are as long as their map lives, and so do pointers to them;
/// who remembers a tile for longer keeps its coordinates. A tile can't be copied: there is no second one.
struct TileData {
    NESTED_ENUMERATION(EffectType, uint8_t, None = 0, Flooded = 1, Swamped = 2, Tentacle = 3);

    /// How an edge towards land is drawn.
    struct Shoreline {
        static constexpr std::string_view SPRITE_EXT_DEFAULT = "";
        static constexpr std::string_view SPRITE_EXT_SWAMP = "_swamp";

        bool visible = false;
        bool isSwamp = false;

        std::string_view spriteExt() const { return isSwamp ? SPRITE_EXT_SWAMP : SPRITE_EXT_DEFAULT; }
    };
    struct Shorelines {
        bool any = false;
        Shoreline N, S, E, W;
    };

    WorldCoordinates coordinates;
    TerrainData::Type terrain = TerrainData::Type::Water;
    int32_t climate = 0; // of the tribe that has the same number
    SkinType skin = SkinType::Default;
    int32_t altitude = -1;
    uint8_t owner = 0;     // whose land it is; 0 is nobody's
    uint8_t capitalOf = 0; // whose first city stands here
    bool hasRoad = false;  // built; HasRoad() also knows cities and bridges
    bool hasRoute = false; // a trade route goes over it
    WorldCoordinates rulingCityCoordinates = WorldCoordinates::NULL_COORDINATES;
    Held<UnitState> unit;
    Held<ImprovementState> improvement;
    Held<ResourceState> resource;
    ShortList<uint8_t, 16> explorers; // the players who have seen it, in that order
    ShortList<EffectType, 4> effects;

    // Not saved
    Shorelines shorelines;
    bool hadRoute = false;                               // while routes are worked out anew
    WorldContinent* continent = nullptr;                 // while the map is made
    mutable SmallMap<TechData::Type, float> upgradeTech; // what a computer player expects of technologies for this city

    TileData() = default;
    TileData(TileData&&) = default;
    TileData& operator=(TileData&&) = default;

    // ---- Changes

    void SetExplored(uint8_t playerId, bool explored);
    void AddEffect(EffectType effect);
    void RemoveEffect(EffectType effect);
    void Flood(const PlayerState& player);
    void Drain();

    // ---- Plain questions

    bool IsWater() const { return TerrainDataExtensions::IsWater(terrain); }
    /// Flooded land is still land.
    bool IsLand() const;
    bool HasEffect(EffectType effect) const;
    bool IsWetland() const { return HasEffect(EffectType::Flooded); }
    bool isFloodable() const;
    bool IsFrozen() const;
    bool IsSpreadingClimate(const GameState& state) const;
    bool matchesAnyTerrain(const std::vector<const TerrainData*>& terrains) const;
    /// Nature sees everything.
    static constexpr uint8_t SEES_ALL = 255; // the id of nature
    bool GetExplored(uint8_t playerId) const { return playerId == SEES_ALL || ArrayExtensions::Contains(explorers, playerId); }
    bool HasRoad() const;
    bool HasImprovement(ImprovementData::Type type) const
    {
        return improvement && improvement->type == type && type != ImprovementData::Type::None;
    }
    bool HasResource(ResourceData::Type type) const
    {
        return resource && resource->type == type && type != ResourceData::Type::None;
    }
    bool HasOpponentCity(uint8_t playerId) const;
    /// Nature's units are nobody's opponents.
    bool HasOpponentUnit(uint8_t playerId) const;
    bool IsOwnedByDifferentPlayers(const TileData& otherTile) const;
    bool IsRouteOpener(const GameState& state) const;
    /// Of a city: it is its owner's capital or connected to it.
    bool IsConnected() const;

    // ---- What a player sees (TileDataQueries.cpp)

    /// The unit, or null when the player does not know of it. includeHidden: also on tiles that the player has not explored.
    const UnitState* GetUnit(const GameState& state, uint8_t playerId, bool includeHidden = false) const;
    UnitState* GetUnit(const GameState& state, uint8_t playerId, bool includeHidden = false)
    {
        return const_cast<UnitState*>(std::as_const(*this).GetUnit(state, playerId, includeHidden));
    }
    /// The resource, or null when the player does not know of it.
    const ResourceState* GetResource(const GameState& state, uint8_t playerId) const;
    bool IsBeingCaptured(const GameState& state) const;

    // ---- What the rules ask (TileDataQueries.cpp)

    bool IsFreezable(const GameState& state, const PlayerState& player, bool onlyOwnedTiles) const;
    bool HasBreakableIce(const GameState& state, uint8_t playerId) const;
    bool CanDestroy(const GameState& state, const PlayerState& player) const;
    bool CanBeAccessedWithMovements(const GameState& state, const std::vector<const TerrainData*>& movements) const;
    bool CanBeAccessedByPlayer(const GameState& state, const PlayerState& player) const;
    bool CanBeAccessedWithUnlockedTech(const GameState& state, const std::vector<const TechData*>& tech) const;
    bool CanBeReachedByPlayer(const GameState& state, const PlayerState& player, const MapData& map) const;
    bool HasUnexploredNeighbours(uint8_t playerId, const MapData& map) const;
    /// In steps of a scout, up to a limit; none when there is no such tile.
    std::optional<int32_t> DistanceToUnexploredTile(const PlayerState& player, const GameState& state,
                                                    const std::vector<const TerrainData*>& allowedTerrain,
                                                    int32_t maxDistance) const;
    bool IsConnectable(const GameState& state) const;
    /// Trade goes from one tile to the other.
    bool HasMatchingTransportPath(const TileData& otherTile, const GameState& state) const;
    bool HasRoadTo(const TileData& fromTile, const GameState& state, uint8_t unitOwnerId) const;
    /// The way a bridge would run here: N, E, or NONE when it has nothing to rest on.
    GridDirection GetPossibleBridgeDirection(const GameState& state, const PlayerState& player) const;
    GridDirection GetNonAllowedBridgeDirection(const GameState& state, const PlayerState& player) const;
    static bool isValidBridgeAnchor(const TileData* tile, const PlayerState* player, const GameState& state);

    /// Of a step onto this tile, in tenths of a movement point; 1000 ends the move.
    int32_t GetMovementCost(const MapData& map, const TileData& fromTile, const PathFinderSettings& settings) const;

    // ---- What a city could still become, for computer players (TileDataQueries.cpp)

    void AddUpgradeTech(TechData::Type tech, float population) const;
    void ClearUpgradeTech() const;
    bool CanTechUpgradeCity(TechData::Type tech) const;
    int32_t PopulationNeededToUpgradeCity() const;
    bool CanCityBeUpgraded(const GameState& state) const;

    FIELDS_OF(TileData, coordinates, terrain | As<uint16_t>(), climate | As<int16_t>(), altitude | As<int16_t>(), owner,
              capitalOf, rulingCityCoordinates, resource, improvement, unit, explorers | Counted<uint8_t>(), hasRoad, hasRoute,
              skin | Since{VersionManager::TRIBE_SKINS_VERSION},
              effects | As<int32_t>() | Counted<uint8_t>() | Since{VersionManager::ZOVODAZU_REWORK})
};
