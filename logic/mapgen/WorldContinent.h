#pragma once

#include "logic/data/ResourceData.h"
#include "logic/data/SkinData.h"
#include "logic/data/TerrainData.h"
#include "logic/model/map/WorldCoordinates.h"

struct PlayerState;

/// A part of the world: the land that grows around a seed, later the land that shares a tribe's climate. It says how likely each
/// ground and each resource is there. Only the map generator knows it, while it works.
struct WorldContinent {
    std::vector<WorldCoordinates> tiles;
    int32_t climate = 0;
    SkinType skinType = SkinType::Default;

    // The chance of each resource on a tile that it may lie on.
    float crop = 0.5f;
    float fish = 0.5f;
    float fruit = 0.5f;
    float game = 0.5f;
    float metal = 0.8f;
    float whale = 0;
    float spores = 0;
    float aquacrop = 0;

    // The share of each ground.
    float water = 0;
    float ocean = 0;
    float field = 0.5f;
    float mountain = 0.15f;
    float forest = 0.4f;
    float ice = 0.5f;

    bool hasAlienClimate = false; // only the capital has the tribe's climate
    int32_t LandTileCount = 0;    // without those that are built on
    int32_t NumberOfCapitals = 0;

    /// Binds it to the player's tribe, by the rules of the game version. Nothing happens when they don't have that tribe.
    void SetPlayer(const PlayerState& player, int32_t version, bool requiresFallbackClimate);
    void SetTerrainModifiers(const SmallMap<TerrainData::Type, float>& modifiers);
    void SetResourceModifiers(const SmallMap<ResourceData::Type, float>& modifiers);

    /// 0 for what has none.
    float GetModifier(TerrainData::Type type) const;
    float GetModifier(ResourceData::Type type) const;
    void SetModifier(TerrainData::Type type, float value);
    void SetModifier(ResourceData::Type type, float value);
};
