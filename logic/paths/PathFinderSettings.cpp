/*
 * Fills the settings for each kind of traveller: roads, trade routes, units and explorers. Fields
 * that a function does not name keep the defaults of the struct, so a new field needs a default
 * that suits all of them. The results point to the player, unit and game state passed in, which
 * have to outlive them.
 */
#include "logic/paths/PathFinderSettings.h"

#include "logic/model/GameState.h"
#include "logic/queries/UnitDataExtensions.h"

PathFinderSettings PathFinderSettings::CreateDefault(const PlayerState& player, std::vector<const TerrainData*> allowedTerrain,
                                                     int32_t version, const GameState& gameState)
{
    // Without a unit, tolls do not depend on terrain, and foreign land stays closed because
    // shouldAllowEnemyTiles is left false.
    return {.allowedTerrain = std::move(allowedTerrain),
            .playerState = &player,
            .gameState = &gameState,
            .isRequiredToUsePortToGoIntoWater = true,
            .shouldAllowOccupiedTiles = true,
            .shouldFollowTransportPaths = true,
            .version = version};
}

PathFinderSettings PathFinderSettings::CreateRouterSettings(const PlayerState& player,
                                                            std::vector<const TerrainData*> allowedTerrain, int32_t version,
                                                            const GameState& gameState)
{
    PathFinderSettings settings = CreateDefault(player, std::move(allowedTerrain), version, gameState);
    // There were no allies before.
    settings.shouldAllowAlliesTiles = version >= VersionManager::DIPLOMACY_VERSION;
    return settings;
}

PathFinderSettings PathFinderSettings::CreateForUnit(const UnitState& unit, const GameState& gameState)
{
    const UnitData& data = unit.GetUnitData();
    // If no player is found for the owner, playerState is null and the path finder then treats
    // every tile as closed. Occupied tiles stay forbidden as the end of a move.
    return {.allowedTerrain = UnitDataExtensions::GetAllowedTerrain(unit, gameState),
            .unit = &unit,
            .unitData = &data,
            .playerState = gameState.TryGetPlayer(unit.owner),
            .gameState = &gameState,
            .isRequiredToUsePortToGoIntoWater =
                !UnitDataExtensions::IsAquatic(data) && !UnitDataExtensions::HasAbility(data, UnitAbility::Type::Fly),
            .shouldAllowEnemyTiles = true,
            .version = gameState.Version};
}

PathFinderSettings PathFinderSettings::CreateForScout(const PlayerState& player, std::vector<const TerrainData*> allowedTerrain,
                                                      const GameState& gameState)
{
    // No port is asked for, so water is open to explorers wherever the allowed terrain includes
    // it.
    return {.allowedTerrain = std::move(allowedTerrain),
            .playerState = &player,
            .gameState = &gameState,
            .shouldAllowOccupiedTiles = true,
            .shouldAllowEnemyTiles = true,
            .version = gameState.Version};
}
