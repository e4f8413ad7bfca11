#pragma once

#include <string_view>
#include <vector>

/// Which atlases there are, in the order in which the game numbers them, and what each one holds.
struct AtlasData {
    /// One row for each atlas: its name, then those of its sprites.
    static const std::vector<std::vector<std::string_view>> raw;
};

/// The names of the atlases.
struct ResourceSpriteAtlas {
    static constexpr const char* AVATAR = "Avatar";
    static constexpr const char* HEADS = "Heads";
    static constexpr const char* OVERLAYS = "Overlays";
    static constexpr const char* STARTSCENE = "StartScene";
    static constexpr const char* TERRAIN_BUILDINGS = "TerrainBuildings";
    static constexpr const char* TERRAIN_FEATURES = "TerrainFeatures";
    static constexpr const char* UNITS = "Units";
    static constexpr const char* UNITS_UNCOMMON = "Uncommon";
    static constexpr const char* UI = "UI";
};
