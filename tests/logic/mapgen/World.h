/*
 * Turns the one-tile TestMatch into a match ready for the map generator, with players and a blank
 * square map. Settings can still be changed between construction and Make.
 */
#pragma once

#include "logic/mapgen/MapGenerator.h"
#include "tests/support/TestMatch.h"

/// A new match in the small world, with players and an empty map:
///
///     World world(MapPreset::Lakes, 14, 2);
///     world.Make(543210);
struct World : TestMatch {
    MapGeneratorSettings settings;

    World(MapPreset preset, uint16_t size, int32_t players, int32_t version = VersionManager::GAME_VERSION)
        : TestMatch({"w"}, version), settings(MapGeneratorSettings::CreateFromPreset(preset))
    {
        // The players of the one-tile match go first, so that ids run from 1 and nature comes
        // last.
        PlayerStates.clear();
        for (int32_t id = 1; id <= players; ++id) AddPlayer(static_cast<uint8_t>(id));
        AddPlayer(PlayerState::NATURE_PLAYER_ID).tribe = TribeData::Type::Nature;
        Map = MapData(size, size);
    }
    /// One attempt.
    void Make(int32_t seed) { MapGenerator().GenerateInternal(seed, *this, settings); }

    // A city with an owner counts as a capital; false gives the unowned ones.
    std::vector<WorldCoordinates> Cities(bool areCapitals) const
    {
        std::vector<WorldCoordinates> places;
        for (const TileData& tile : Map.tiles)
            if (tile.HasImprovement(ImprovementData::Type::City) && (tile.owner != 0) == areCapitals)
                places.push_back(tile.coordinates);
        return places;
    }
};
