/*
 * Judges single tiles for whoever is on the move: whether a tile can be entered, from which sides,
 * and at what cost. The constructor reads the abilities once, and the tile methods then combine
 * them with the tile and the version of the rules. Whatever depends on the tile one comes from is
 * not decided here but put into the result as flags or as two costs, which Entrance and Toll later
 * compare with a Footing. That is why a search can keep the results for each tile.
 */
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

// Without unit data there are no abilities, so trade routes and explorers get false for each of
// them.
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
    // Newer rules go by the ability alone, older ones by the effect that the unit carries at the
    // moment.
    const bool theAbilityIsEnough = settings.version >= VersionManager::DIPLOMACY_VERSION_5;
    if (theAbilityIsEnough) return Has(settings, UnitAbility::Type::Hide);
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
    // The ports of allies were opened later.
    return TileDataExtensions::HasEmbarkImprovement(tile, *settings.gameState) &&
           !(settings.unit && (settings.unit->HasFollower() || settings.unit->HasLeader())) && // it would tear off
           (tile.owner == player.Id || (settings.version >= VersionManager::NAVAL_1 && HasPeaceWith(player, tile.owner)));
}

// True as well when there is no unit or no player. IsHeldUpOn relies on this, as it reads the
// player without a check of its own.
bool PassesEnemies(const PathFinderSettings& settings)
{
    return settings.shouldAllowOccupiedTiles || !settings.unit || !settings.playerState ||
           settings.unit->HasEffect(UnitEffect::Invisible) || Has(settings, UnitAbility::Type::Sneak) ||
           Has(settings, UnitAbility::Type::Hide);
}

} // namespace

namespace Ground {

// Map and settings are kept as references, so both must outlive the traveller. The abilities are
// copies and do not follow later changes to the settings.
Traveller::Traveller(const MapData& map, const PathFinderSettings& settings)
    : map(map), settings(settings), flies(Has(settings, UnitAbility::Type::Fly)), skates(Has(settings, UnitAbility::Type::Skate)),
      swims(Has(settings, UnitAbility::Type::Swim)), creeps(Has(settings, UnitAbility::Type::Creep)),
      passesUnseen(PassesUnseen(settings)), passesEnemies(PassesEnemies(settings))
{}

bool Traveller::MayUseRoad(const TileData& tile) const
{
    // The tile is asked about a road to itself, which keeps the answer free of the other tile. A
    // step is quick by road only if both ends say yes: one through Footing, the other through
    // Toll.
    return settings.unit && tile.HasRoadTo(tile, *settings.gameState, settings.unit->owner);
}

Footing Traveller::FootingOn(const TileData& tile) const
{
    return {.isWater = tile.IsWater(),
            .isDryLand = tile.IsLand() && !tile.IsWetland(),
            .isSmooth = tile.terrain == TerrainData::Type::Ice || tile.HasRoad(),
            .isRoad = MayUseRoad(tile)};
}

// ---- The way in

Entrance Traveller::EntranceOf(const TileData& tile) const
{
    constexpr Entrance CLOSED, OPEN{true, true};
    const PlayerState* player = settings.playerState;
    const GameState& state = *settings.gameState;
    // The player has to be checked first, since MayUseLand dereferences it.
    if (!player || !tile.GetExplored(player->Id) || !MayUseLand(tile, settings)) return CLOSED;
    if (tile.unit && !settings.shouldAllowOccupiedTiles) {
        // A unit that GetUnit does not return for this player leaves the tile open. So does a
        // friendly one: passing it is allowed here, and PathFinder::IsAllowedToFinishOnTile rules
        // out stopping there.
        const UnitState* unit = tile.GetUnit(state, player->Id);
        if (unit && IsEnemy(*unit, *player) && !passesUnseen) return CLOSED;
    }
    // Fliers skip the questions of bridge, terrain and port, but not those of exploration, borders
    // and enemies above.
    if (flies) return OPEN;
    if (tile.improvement && TileDataExtensions::HasImprovementAbility(tile, ImprovementAbility::Type::Bridge, state)) {
        if (!tile.HasImprovement(ImprovementData::Type::Bridge) ||
            DataExtensions::Contains(settings.allowedTerrain, tile.terrain))
            return OPEN;
        // Where the terrain itself is not allowed, the bridge can be entered along its way only.
        // If the direction is N, steps from N and from S are refused. Returning here also means
        // that no port is needed under a bridge.
        const GridDirection across = tile.GetNonAllowedBridgeDirection(state, *player);
        return {true, true, GridDirections::ToFlag(across) | GridDirections::ToFlag(GridDirections::Opposite(across))};
    }
    if (!tile.HasImprovement(ImprovementData::Type::City) && !tile.matchesAnyTerrain(settings.allowedTerrain)) return CLOSED;
    // Water without a usable port is closed to a unit from everywhere. Without a unit it stays
    // closed from dry land, because isOpenToLand keeps its default of false.
    if (tile.IsWater() && settings.isRequiredToUsePortToGoIntoWater && !MayUsePort(tile, settings))
        return {.isOpen = !settings.unit}; // a trade route may go on over water
    return OPEN;
}

// ---- What it costs

/// Nobody walks past an enemy whom all can see.
bool Traveller::IsHeldUpOn(const TileData& tile) const
{
    // The unit is read straight from the tile, not through GetUnit, so what the player can see
    // plays no part here.
    return !passesEnemies && MapDataExtensions::AnyInArea(map, tile.coordinates, 1, false, [&](const TileData& neighbor) {
        return neighbor.unit && IsEnemy(*neighbor.unit, *settings.playerState) &&
               !neighbor.unit->HasEffect(UnitEffect::Invisible);
    });
}

/// Boarding and landing take the rest of the move. Only old rules ask where one comes from.
bool Traveller::ChangesShipOn(const TileData& tile, bool isFromWater) const
{
    const GameState& state = *settings.gameState;
    const bool isPort = settings.isRequiredToUsePortToGoIntoWater && TileDataExtensions::HasEmbarkImprovement(tile, state);
    const bool onlyUnitsBoard = settings.version >= VersionManager::REFACTOR_VERSION;
    const bool everyPortStops = settings.version >= VersionManager::DIPLOMACY_VERSION_6;
    const bool everyShoreStops = state.Version >= VersionManager::DIPLOMACY_VERSION_6;
    // Under the oldest rules a port stops only those who change between land and water: a port on
    // water stops somebody from land (false != true) but not somebody already afloat.
    const bool boards =
        isPort && (onlyUnitsBoard ? tile.IsWater() && settings.unit : everyPortStops || isFromWater != tile.IsWater());
    const bool lands =
        settings.unit && !tile.IsWater() && Has(settings, UnitAbility::Type::Carry) && (everyShoreStops || isFromWater);
    return boards || lands;
}

/// As if there were neither enemies nor ships.
Toll Traveller::TollOfLand(const TileData& tile) const
{
    if (!settings.unit) {
        const int32_t cost = settings.shouldFollowTransportPaths && (tile.hasRoute || tile.HasRoad()) ? QUICK_STEP : STEP;
        return {cost, cost};
    }
    if (flies) return {STEP, STEP};

    const bool isIce = tile.terrain == TerrainData::Type::Ice;
    // This only makes the quick step possible. Toll::From grants it when the tile one comes from
    // is smooth too, so a skater pays 5 from ice to ice, but 20 from a field onto ice.
    const bool glides =
        isIce && (skates || (settings.playerState && PlayerExtensions::HasTech(*settings.playerState, TechData::Type::Vazoravm)));
    const auto toll = [glides](int32_t cost, bool isQuickByRoad = false) { return Toll{cost, cost, glides, isQuickByRoad}; };
    if (skates) return toll(SLOW_STEP);

    const bool isAshore = swims && !tile.IsWater() && !tile.IsWetland();
    const bool swimmersCrawl = settings.version >= VersionManager::ZOVODAZU_REWORK;
    // Has to come before the question about creeping. Under the newer rules a creeping swimmer
    // pays 30 ashore; under the older ones the next line lets it off with 10, and other swimmers
    // pay 20.
    if (isAshore && swimmersCrawl) return toll(SLOWEST_STEP);
    if (creeps) return toll(STEP);
    if (isAshore) return toll(SLOW_STEP);

    const bool shunsRoads = swims && settings.gameState->Version >= VersionManager::NAVAL_1;
    const bool isRough = tile.terrain == TerrainData::Type::Mountain || tile.terrain == TerrainData::Type::Forest ||
                         (swims && tile.IsWetland() && UnitDataExtensions::IsWaterBound(*settings.unitData)) ||
                         TileDataExtensions::HasImprovementAbility(tile, ImprovementAbility::Type::Slow, *settings.gameState);
    // A road beats rough ground: a forest with a usable road costs 5 from another road tile, but
    // 30 from a field.
    return toll(isRough ? SLOWEST_STEP : STEP, !isIce && !shunsRoads && MayUseRoad(tile));
}

Toll Traveller::TollOf(const TileData& tile) const
{
    // Far more than a usual budget. A unit with a movement of 3 has 30 to spend, so it can still
    // enter such a tile as its last step but not go on from it. Toll::From never shortens this
    // cost, not even by road.
    constexpr Toll STOP{END_OF_MOVE, END_OF_MOVE};
    if (IsHeldUpOn(tile)) return STOP;
    const bool embarkingDecides = settings.version >= VersionManager::ZOVODAZU_REWORK;
    if (embarkingDecides)
        return ActionUtils::WillUnitEmbark(settings.unit, tile, *settings.gameState) == ActionUtils::EmbarkStatus::None
                   ? TollOfLand(tile)
                   : STOP;
    Toll toll = TollOfLand(tile);
    // Both origins are worked out at once, so that the toll can be kept for the tile whichever
    // side a search comes from.
    if (ChangesShipOn(tile, false)) toll.fromLand = END_OF_MOVE;
    if (ChangesShipOn(tile, true)) toll.fromWater = END_OF_MOVE;
    return toll;
}

} // namespace Ground
