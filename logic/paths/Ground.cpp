#include "logic/paths/Ground.h"

#include "logic/data/DataExtensions.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/paths/PathFinderSettings.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/TileDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"

using PlayerDiplomacyExtensions::HasPeaceWith;

namespace {

bool Has(const PathFinderSettings& settings, UnitAbility::Type ability)
{
    return settings.unitData && UnitDataExtensions::HasAbility(*settings.unitData, ability);
}

bool IsEnemy(const UnitState& unit, const PlayerState& player)
{
    return unit.owner != player.Id && !HasPeaceWith(player, unit.owner);
}

/// They slip past enemies whom they see.
bool PassesUnseen(const PathFinderSettings& settings)
{
    if (settings.version >= VersionManager::DIPLOMACY_VERSION_5) return Has(settings, UnitAbility::Type::Hide);
    return settings.unit && settings.unit->HasEffect(UnitEffect::Invisible);
}

bool MayUseLand(const TileData& tile, const PathFinderSettings& settings)
{
    const PlayerState& player = *settings.playerState;
    return !PlayerState::AreDifferentPlayers(tile.owner, player.Id) || settings.shouldAllowEnemyTiles ||
           (settings.shouldAllowAlliesTiles && HasPeaceWith(player, tile.owner));
}

bool MayUsePort(const TileData& tile, const PathFinderSettings& settings)
{
    const PlayerState& player = *settings.playerState;
    return TileDataExtensions::HasEmbarkImprovement(tile, *settings.gameState) &&
           !(settings.unit && settings.unit->HasFollower()) &&
           (tile.owner == player.Id || (settings.version >= VersionManager::NAVAL_1 && HasPeaceWith(player, tile.owner)));
}

/// Boarding and landing take the rest of the move.
bool ChangesShip(const TileData& tile, bool isFromWater, const PathFinderSettings& settings)
{
    const GameState& state = *settings.gameState;
    if (settings.version >= VersionManager::ZOVODAZU_REWORK)
        return ActionUtils::WillUnitEmbark(settings.unit, tile, state) != ActionUtils::EmbarkStatus::None;

    const bool isPort = settings.isRequiredToUsePortToGoIntoWater && TileDataExtensions::HasEmbarkImprovement(tile, state);
    if (settings.version >= VersionManager::REFACTOR_VERSION      ? isPort && tile.IsWater() && settings.unit
        : settings.version >= VersionManager::DIPLOMACY_VERSION_6 ? isPort
                                                                  : isPort && isFromWater != tile.IsWater())
        return true;
    return settings.unit && !tile.IsWater() && Has(settings, UnitAbility::Type::Carry) &&
           (state.Version >= VersionManager::DIPLOMACY_VERSION_6 || isFromWater);
}

/// Nobody walks past an enemy whom all can see.
bool IsHeldUp(const TileData& tile, const MapData& map, const PathFinderSettings& settings)
{
    if (settings.shouldAllowOccupiedTiles || !settings.unit || !settings.playerState ||
        settings.unit->HasEffect(UnitEffect::Invisible) || Has(settings, UnitAbility::Type::Sneak) ||
        Has(settings, UnitAbility::Type::Hide))
        return false;
    const auto neighbors = MapDataExtensions::GetTileNeighbors(map, tile.coordinates);
    return std::any_of(neighbors.begin(), neighbors.end(), [&](const TileData* neighbor) {
        return neighbor->unit && !neighbor->unit->HasEffect(UnitEffect::Invisible) &&
               IsEnemy(*neighbor->unit, *settings.playerState);
    });
}

} // namespace

Ground::Ground(const TileData& tile, const PathFinderSettings& settings)
    : isWater(tile.IsWater()), isDryLand(tile.IsLand() && !tile.IsWetland()),
      isSmooth(tile.terrain == TerrainData::Type::Ice || tile.HasRoad()),
      isRoad(settings.unit && tile.HasRoadTo(tile, *settings.gameState, settings.unit->owner))
{
    FindWayIn(tile, settings);
}

void Ground::FindWayIn(const TileData& tile, const PathFinderSettings& settings)
{
    const PlayerState* player = settings.playerState;
    const GameState& state = *settings.gameState;
    if (!player || !tile.GetExplored(player->Id) || !MayUseLand(tile, settings)) return;
    if (!settings.shouldAllowOccupiedTiles) {
        const UnitState* unit = tile.GetUnit(state, player->Id);
        if (unit && IsEnemy(*unit, *player) && !PassesUnseen(settings)) return;
    }
    if (Has(settings, UnitAbility::Type::Fly)) {
        isOpen = isOpenToLand = true;
    } else if (TileDataExtensions::HasImprovementAbility(tile, ImprovementAbility::Type::Bridge, state)) {
        isOpen = isOpenToLand = true;
        if (tile.HasImprovement(ImprovementData::Type::Bridge) &&
            !DataExtensions::Contains(settings.allowedTerrain, tile.terrain)) {
            const GridDirection across = tile.GetNonAllowedBridgeDirection(state, *player);
            closedSides = GridDirections::ToFlag(across) | GridDirections::ToFlag(GridDirections::Opposite(across));
        }
    } else {
        isOpen = isOpenToLand =
            tile.HasImprovement(ImprovementData::Type::City) || tile.matchesAnyTerrain(settings.allowedTerrain);
        if (isOpen && isWater && settings.isRequiredToUsePortToGoIntoWater && !MayUsePort(tile, settings)) {
            isOpenToLand = false;
            isOpen = !settings.unit; // a trade route may go on over water
        }
    }
}

void Ground::FindCost(const TileData& tile, const MapData& map, const PathFinderSettings& settings)
{
    const auto has = [&](UnitAbility::Type ability) { return Has(settings, ability); };
    const auto findUsualCost = [&] {
        if (!settings.unit) return settings.shouldFollowTransportPaths && (tile.hasRoute || tile.HasRoad()) ? QUICK_STEP : STEP;
        if (has(UnitAbility::Type::Fly)) return STEP;

        const bool isIce = tile.terrain == TerrainData::Type::Ice;
        isQuickOverIce =
            isIce && (has(UnitAbility::Type::Skate) ||
                      (settings.playerState && PlayerExtensions::HasTech(*settings.playerState, TechData::Type::Vazoravm)));
        if (has(UnitAbility::Type::Skate)) return SLOW_STEP;

        const bool isAshore = !isWater && !tile.IsWetland() && has(UnitAbility::Type::Swim);
        const bool isNew = settings.version >= VersionManager::ZOVODAZU_REWORK;
        if (isAshore && isNew) return SLOWEST_STEP;
        if (has(UnitAbility::Type::Creep)) return STEP;
        if (isAshore) return SLOW_STEP;

        isQuickByRoad =
            isRoad && !isIce && !(settings.gameState->Version >= VersionManager::NAVAL_1 && has(UnitAbility::Type::Swim));
        const bool isRough = tile.terrain == TerrainData::Type::Mountain || tile.terrain == TerrainData::Type::Forest ||
                             (tile.IsWetland() && UnitDataExtensions::IsWaterBound(*settings.unitData)) ||
                             TileDataExtensions::HasImprovementAbility(tile, ImprovementAbility::Type::Slow, *settings.gameState);
        return isRough ? SLOWEST_STEP : STEP;
    };
    if (IsHeldUp(tile, map, settings)) {
        cost = costFromWater = END_OF_MOVE;
        return;
    }
    const int32_t usual = findUsualCost();
    cost = ChangesShip(tile, false, settings) ? END_OF_MOVE : usual;
    costFromWater = ChangesShip(tile, true, settings) ? END_OF_MOVE : usual;
}
