/*
 * Carries the rules of one search from whoever starts it to the path finder, which only reads
 * them. The functions below create the usual combinations.
 */
#pragma once

#include <cstdint>
#include <vector>

// Declarations are enough, as the struct holds only pointers to these types.
struct GameState;
struct PlayerState;
struct TerrainData;
struct UnitData;
struct UnitState;

/// Who looks for a path, and what may lie on it.
struct PathFinderSettings {
    // Designated initializers have to follow the order of these fields, so moving one breaks the
    // functions that fill them.
    std::vector<const TerrainData*> allowedTerrain;
    const UnitState* unit = nullptr; // none for roads and explorers
    const UnitData* unitData = nullptr;
    // Without a player no tile can be entered.
    const PlayerState* playerState = nullptr;
    const GameState* gameState = nullptr;
    bool isRequiredToUsePortToGoIntoWater = false;
    bool shouldAllowOccupiedTiles = false;
    bool shouldAllowEnemyTiles = false;
    bool shouldAllowAlliesTiles = false;
    bool shouldFollowTransportPaths = false; // prefers roads
    // Passed separately for roads and trade routes, so it can differ from the version in the game
    // state.
    int32_t version = 0;                     // whose rules hold

    static PathFinderSettings CreateDefault(const PlayerState& player, std::vector<const TerrainData*> allowedTerrain,
                                            int32_t version, const GameState& gameState);
    /// For trade routes.
    static PathFinderSettings CreateRouterSettings(const PlayerState& player, std::vector<const TerrainData*> allowedTerrain,
                                                   int32_t version, const GameState& gameState);
    static PathFinderSettings CreateForUnit(const UnitState& unit, const GameState& gameState);
    static PathFinderSettings CreateForScout(const PlayerState& player, std::vector<const TerrainData*> allowedTerrain,
                                             const GameState& gameState);
};
