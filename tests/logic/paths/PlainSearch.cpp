/*
 * Searches the map for a single path and for all tiles a unit can move to, using simple lists.
 * Both searches get their next tiles from ValidNeighbors, which filters them with
 * IsTileAccessible, and price every step with GetMovementCost. PathFinderSettings carries the
 * player, the unit and the rule version through all of it; playerState and gameState must be set,
 * while unit may be null in the single steps and in GetPath. Costs are in tenths of a movement
 * point, so limits are multiplied by 10 before they are compared.
 */
#include "tests/logic/paths/PlainSearch.h"

#include "logic/data/DataExtensions.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/TileDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"

#include <list>
#include <map>

using PlayerDiplomacyExtensions::HasPeaceWith;
using TileDataExtensions::HasImprovementAbility;

namespace PlainSearch {

// Settings without unit data have no abilities, which lets the rules below run for searches
// without a unit.
static bool Has(const PathFinderSettings& s, UnitAbility::Type ability)
{
    return s.unitData && UnitDataExtensions::HasAbility(*s.unitData, ability);
}

// Tells whether one step from origin onto tile is allowed. Borders, fog and enemies are checked
// first and bind flying units too; bridges, ports and terrain come after them.
bool IsTileAccessible(const TileData& tile, const TileData& origin, const PathFinderSettings& s)
{
    const PlayerState& player = *s.playerState;
    const GameState& state = *s.gameState;
    // Owner 0 is nobody's land and open to everyone.
    if (tile.owner != 0 && tile.owner != player.Id && !s.shouldAllowEnemyTiles &&
        !(s.shouldAllowAlliesTiles && HasPeaceWith(player, tile.owner)))
        return false;
    if (!tile.GetExplored(player.Id)) return false;

    const UnitState* seen = tile.GetUnit(state, player.Id);
    // Own units and those of a peace partner do not block the way here. Before version 83 the
    // Invisible effect lets a unit through enemies, from 83 on the Hide ability does.
    if (seen && !s.shouldAllowOccupiedTiles && seen->owner != player.Id && !HasPeaceWith(player, seen->owner)) {
        if (s.version < 83 && !(s.unit && s.unit->HasEffect(UnitEffect::Invisible))) return false;
        if (s.version >= 83 && !Has(s, UnitAbility::Type::Hide)) return false;
    }
    if (Has(s, UnitAbility::Type::Fly)) return true;

    // This branch settles the matter alone, so the port and terrain rules below are not applied to
    // bridges.
    if (HasImprovementAbility(tile, ImprovementAbility::Type::Bridge, state)) {
        if (!tile.HasImprovement(ImprovementData::Type::Bridge)) return true;
        if (DataExtensions::Contains(s.allowedTerrain, tile.terrain)) return true;
        // The closed side and the one opposite are refused. If east is closed, a bridge at (1, 1)
        // cannot be entered from (2, 1) or (0, 1), but it can from (1, 0) and from the corners.
        const GridDirection side = WorldCoordinates::GetDirection(tile.coordinates, origin.coordinates);
        const GridDirection closed = tile.GetNonAllowedBridgeDirection(state, player);
        return side != closed && side != GridDirections::Opposite(closed);
    }

    if (tile.IsWater() && s.isRequiredToUsePortToGoIntoWater) {
        // With a unit, one of the two is true for any origin, so the port rule holds for every
        // step onto water. Without a unit it holds only when coming from dry land.
        const bool comesFromLand = origin.IsLand() && (s.unit || !origin.IsWetland());
        const bool comesFromWater = !origin.IsLand() && s.unit;
        if (comesFromLand || comesFromWater) {
            if (!TileDataExtensions::HasEmbarkImprovement(tile, state)) return false;
            // From version 99 on a peace partner's port will do as well.
            if (tile.owner != player.Id && !(s.version >= 99 && HasPeaceWith(player, tile.owner))) return false;
            if (s.unit && s.unit->HasFollower()) return false;
        }
    }
    // A city can be entered whatever ground it stands on.
    return tile.HasImprovement(ImprovementData::Type::City) || tile.matchesAnyTerrain(s.allowedTerrain);
}

// Returns the price of one step, and the first rule that fits decides. The order therefore
// matters: whatever stops a unit comes before terrain, and roads come before slow ground. 1000 is
// more than any limit below 100 points, so the unit may take that step but no further one.
int32_t GetMovementCost(const TileData& tile, const TileData& from, const PathFinderSettings& s)
{
    const GameState& state = *s.gameState;
    const UnitState* unit = s.unit;
    const auto has = [&](UnitAbility::Type ability) { return Has(s, ability); };
    const bool isPort = s.isRequiredToUsePortToGoIntoWater && TileDataExtensions::HasEmbarkImprovement(tile, state);
    // Going through a port ends the move, but when exactly depends on the version. From 95 to 104
    // it takes a unit and a port on water, from 84 to 94 any port, and before that a step between
    // water and land.
    if (s.version >= 105) {
        if (ActionUtils::WillUnitEmbark(unit, tile, state) != ActionUtils::EmbarkStatus::None) return 1000;
    } else if (s.version >= 95) {
        if (isPort && tile.IsWater() && unit) return 1000;
    } else if (s.version >= 84) {
        if (isPort) return 1000;
    } else if (isPort && from.IsWater() != tile.IsWater())
        return 1000;
    // A carrier that leaves the water ends its move. In states older than version 84 this needs a
    // step that really starts on water.
    if (s.version <= 104 && unit && !tile.IsWater() && has(UnitAbility::Type::Carry) && (state.Version >= 84 || from.IsWater()))
        return 1000;

    // Stepping next to an enemy ends the move, unless the unit sneaks, hides or is invisible.
    // Invisible enemies and peace partners stop nobody.
    if (!s.shouldAllowOccupiedTiles && unit && !has(UnitAbility::Type::Sneak) && !has(UnitAbility::Type::Hide) &&
        !unit->HasEffect(UnitEffect::Invisible))
        for (const TileData* neighbor : MapDataExtensions::GetTileNeighbors(state.Map, tile.coordinates))
            if (neighbor->unit && neighbor->unit->owner != s.playerState->Id &&
                !HasPeaceWith(*s.playerState, neighbor->unit->owner) && !neighbor->unit->HasEffect(UnitEffect::Invisible))
                return 1000;

    if (!unit) return s.shouldFollowTransportPaths && (tile.HasRoad() || tile.hasRoute) ? 5 : 10;
    // Placed after the enemy check: flying units ignore the ground but are still stopped by
    // enemies.
    if (has(UnitAbility::Type::Fly)) return 10;

    const bool isIce = tile.terrain == TerrainData::Type::Ice;
    // Ice is fast only when coming from ice or a road. Skating units pay 20 for everything else,
    // while units that merely have the technology go on to the ordinary rules.
    if (has(UnitAbility::Type::Skate) || PlayerExtensions::HasTech(*s.playerState, TechData::Type::Vazoravm))
        if (isIce && (from.terrain == TerrainData::Type::Ice || from.HasRoad())) return 5;
    if (has(UnitAbility::Type::Skate)) return 20;

    const bool isAshore = !tile.IsWater() && !tile.IsWetland();
    // The order is swapped on purpose of the version: a unit that both swims and creeps pays 30
    // ashore from 105 on, and 10 before.
    if (s.version >= 105) {
        if (isAshore && has(UnitAbility::Type::Swim)) return 30;
        if (has(UnitAbility::Type::Creep)) return 10;
    } else {
        if (has(UnitAbility::Type::Creep)) return 10;
        if (isAshore && has(UnitAbility::Type::Swim)) return 20;
    }
    // Roads do not help on ice, nor swimming units from state version 99 on.
    if (tile.HasRoadTo(from, state, unit->owner) && !isIce && !(state.Version >= 99 && has(UnitAbility::Type::Swim))) return 5;
    if (HasImprovementAbility(tile, ImprovementAbility::Type::Slow, state)) return 30;
    if (tile.terrain == TerrainData::Type::Mountain || tile.terrain == TerrainData::Type::Forest) return 30;
    // Reads unitData without a check, so it has to be set whenever a unit is.
    if (tile.IsWetland() && UnitDataExtensions::IsWaterBound(*s.unitData)) return 30;
    return 10;
}

// Keeps the order of GetTileNeighbors, on which the choice between equal ways depends. The place
// must lie on the map. Without any allowed terrain there are no neighbours, not even for flying
// units.
static std::vector<const TileData*> ValidNeighbors(const MapData& map, WorldCoordinates place, const PathFinderSettings& settings)
{
    std::vector<const TileData*> valid;
    if (settings.allowedTerrain.empty()) return valid;
    for (const TileData* tile : MapDataExtensions::GetTileNeighbors(map, place))
        if (IsTileAccessible(*tile, *MapDataExtensions::GetTile(map, place), settings)) valid.push_back(tile);
    return valid;
}

// Finds a way by always expanding the entry with the lowest sum of cost and distance. The result
// runs from destination back to start and is empty if there is none. Both places must be on the
// map, unless they are equal.
std::vector<WorldCoordinates> GetPath(const MapData& map, WorldCoordinates start, WorldCoordinates destination, int32_t maxCost,
                                      const PathFinderSettings& settings)
{
    if (start == destination) return {start};
    if (!PathFinder::IsAllowedToFinishOnTile(settings, *MapDataExtensions::GetTile(map, destination))) return {};

    std::list<std::pair<float, WorldCoordinates>> open;
    const auto push = [&](float cost, WorldCoordinates place) {
        // Goes in behind entries of equal cost, so ties are served first come, first served.
        auto next = open.begin();
        while (next != open.end() && next->first <= cost) ++next;
        open.insert(next, {cost, place});
    };
    // A cost of 0 marks a tile as not reached yet, which works because a step costs at least 5.
    // The start also has 0 and may be entered again, but the walk back stops there and never reads
    // its cameFrom.
    std::vector<int32_t> costs(map.tiles.size());
    std::vector<WorldCoordinates> cameFrom(map.tiles.size());
    push(static_cast<float>(MapDataExtensions::ManhattanDistance(start, destination)), start);
    // After 1000 expansions the search gives up and reports no path.
    for (int32_t steps = 0; steps < 1000 && !open.empty(); ++steps) {
        const WorldCoordinates current = open.front().second;
        open.pop_front();
        // Tested when taken out, not when pushed, so that a cheaper way found in the meantime
        // still counts.
        if (current == destination) {
            std::vector<WorldCoordinates> path{destination};
            while (path.back() != start) path.push_back(cameFrom[path.back().ToIndex(map.width)]);
            return path;
        }
        const int32_t spent = costs[current.ToIndex(map.width)];
        // The limit is checked before leaving a tile, not on entering it. With maxCost 1 the first
        // step may cost 30 for a forest, but nothing follows it.
        if (static_cast<float>(maxCost * 10) <= static_cast<float>(spent)) continue;
        for (const TileData* tile : ValidNeighbors(map, current, settings)) {
            const int32_t index = tile->coordinates.ToIndex(map.width);
            const int32_t cost = spent + GetMovementCost(*tile, *MapDataExtensions::GetTile(map, current), settings);
            if (costs[index] >= 1 && cost >= costs[index]) continue;
            costs[index] = cost;
            cameFrom[index] = current;
            // The distance is added unscaled, whereas a plain step adds 10, so it mainly decides
            // between ways of similar cost.
            push(WorldCoordinates::Distance(tile->coordinates, destination) + static_cast<float>(cost), tile->coordinates);
        }
    }
    return {};
}

// Collects the tiles where the unit may end its move, in the order they are first reached.
std::vector<WorldCoordinates> GetMoveOptions(const GameState& state, WorldCoordinates start, int32_t maxCost,
                                             const UnitState& unit)
{
    // A chain is no faster than the unit behind its head: with maxCost 3 and a follower that moves
    // 1, the limit becomes 1.
    if (const UnitState* follower = state.TryGetUnit(unit.follower))
        maxCost = std::min(maxCost, UnitDataExtensions::GetMovement(*follower, state));
    std::list<WorldCoordinates> queue{start};
    // Here a missing key means not reached, so the start with its 0 is known from the outset and
    // never offered.
    std::map<int32_t, int32_t> costs{{start.ToIndex(state.Map.width), 0}};
    std::vector<WorldCoordinates> options;
    if (unit.HasLeader()) return options;
    const PathFinderSettings settings = PathFinderSettings::CreateForUnit(unit, state);
    for (int32_t steps = 0; steps < 1000 && !queue.empty(); ++steps) {
        const WorldCoordinates current = queue.front();
        queue.pop_front();
        // Read on leaving the queue, so a tile that became cheaper while waiting continues with
        // the lower cost.
        const int32_t spent = costs.at(current.ToIndex(state.Map.width));
        for (const TileData* tile : ValidNeighbors(state.Map, current, settings)) {
            const int32_t index = tile->coordinates.ToIndex(state.Map.width);
            const int32_t cost = spent + GetMovementCost(*tile, *MapDataExtensions::GetTile(state.Map, current), settings);
            const auto known = costs.find(index);
            if (known != costs.end() && known->second <= cost) continue;
            const bool isNew = known == costs.end();
            costs[index] = cost;
            // Only the first visit adds an option, which keeps the list free of duplicates. A
            // cheaper second visit just queues the tile again, so that its neighbours profit from
            // the lower cost.
            if (isNew && PathFinder::IsAllowedToFinishOnTile(settings, *tile)) options.push_back(tile->coordinates);
            // A tile that uses up the limit is still offered, but the search does not go on from
            // it.
            if (cost < maxCost * 10) queue.push_back(tile->coordinates);
        }
    }
    return options;
}

} // namespace PlainSearch
