/*
 * Answers questions about a single tile for the rules and for what a player may know, from the
 * tile, the match state and the player asking. GetUnit and GetResource hold back what that player
 * can't see, and some of the rule checks go through GetUnit so that a hidden unit doesn't alter
 * the answer. Many answers turn on state.Version: an older match is judged by older rules, so the
 * older branches must keep their results. The methods are const, yet the upgrade tally is filled
 * and cleared through them. CanCityBeUpgraded leaves that tally alone and adds up its own sum.
 */
#include "logic/data/DataExtensions.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/paths/Ground.h"
#include "logic/paths/PathFinder.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/TileDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"

// What players see of a tile, and what the rules ask about it.

const UnitState* TileData::GetUnit(const GameState& state, uint8_t playerId, bool includeHidden) const
{
    // includeHidden lifts only the need for an explored tile. A unit that is invisible to this
    // player gives nullptr either way.
    const bool isKnown = unit && (includeHidden || GetExplored(playerId)) && !unit->IsInvisible(state, playerId);
    return isKnown ? unit.TryGet() : nullptr;
}

const ResourceState* TileData::GetResource(const GameState& state, uint8_t playerId) const
{
    // An improvement covers the resource, so a tile that has both reports none.
    if (!resource || improvement || !GetExplored(playerId)) return nullptr;
    const PlayerState* player = state.TryGetPlayer(playerId);
    const bool isKnown = player && state.GetGameLogicData().IsResourceVisibleToPlayer(resource->type, player);
    return isKnown ? resource.TryGet() : nullptr;
}

bool TileData::IsBeingCaptured(const GameState& state) const
{
    // A city with owner 0 is never being captured, whoever stands on it. The unit is taken as it
    // is, whether or not anybody sees it.
    return HasImprovement(ImprovementData::Type::City) && unit && owner != 0 && unit->owner != owner &&
           UnitDataExtensions::CanOccupy(*unit, state, this);
}

// ---- What the rules ask

bool TileData::IsFreezable(const GameState& state, const PlayerState& player, bool onlyOwnedTiles) const
{
    if ((onlyOwnedTiles && owner != player.Id) || !GetExplored(player.Id)) return false;
    const UnitState* seen = unit.TryGet();
    // Since then water always freezes, and only units that are seen count.
    if (state.Version >= VersionManager::DIPLOMACY_VERSION_2) {
        if (IsWater() || IsWetland()) return true;
        // From here on an invisible unit counts as absent, so the answer can't give it away.
        seen = GetUnit(state, player.Id);
    } else if (IsWater())
        return !unit;
    // Land freezes for its climate only if it is the player's own or nobody's. Other land can
    // still pass through the unit on it: a foreign tile with a visible, unfrozen enemy is
    // freezable, the same tile when empty is not.
    const bool isFree = owner == PlayerState::NO_PLAYER_ID || owner == player.Id;
    if (isFree && climate != PlayerExtensions::GetTribeClimate(player, state)) return true;
    return seen && seen->IsFreezable(state, player);
}

bool TileData::HasBreakableIce(const GameState& state, uint8_t playerId) const
{
    if (terrain != TerrainData::Type::Ice) return false;
    // Empty ice breaks in every version; the version checks matter only once a unit stands on it.
    if (!unit) return true;
    // At first any unit kept the ice whole; then swimmers no longer did, then neither those that are not seen.
    return (state.Version >= VersionManager::NAVAL_1 && UnitDataExtensions::HasAbility(*unit, UnitAbility::Type::Swim)) ||
           (state.Version >= VersionManager::SUMMER24_BUG_CLEANUP && unit->IsInvisible(state, playerId));
}

bool TileData::CanDestroy(const GameState& state, const PlayerState& player) const
{
    // Nature may destroy on anybody's land, but the checks on the unit below hold for it too.
    const bool isNature = player.Id == PlayerState::NATURE_PLAYER_ID;
    if (!improvement || !Quennoria::Data::ImprovementDataExtensions::IsDestructable(improvement->type)) return false;
    if (!isNature && owner != player.Id) return false;
    if (!unit) return true;
    // A unit that the player can't see doesn't stand in the way, since a refusal would reveal it.
    // GetUnit also gives nullptr on an unexplored tile, so a unit there counts as hidden as well.
    const bool isHidden = state.Version >= VersionManager::DIPLOMACY_VERSION_6 && !GetUnit(state, player.Id);
    // Allies came to count later.
    const bool isFriend =
        state.Version >= VersionManager::SUMMER24_BUG_CLEANUP && PlayerDiplomacyExtensions::HasPeaceWith(player, unit->owner);
    // An empty tile has already returned true, so the bridge check applies only under a unit: even
    // the player's own unit keeps its bridge from being destroyed.
    return (unit->owner == player.Id || isHidden || isFriend) &&
           !TileDataExtensions::HasImprovementAbility(*this, ImprovementAbility::Type::Bridge, state);
}

bool TileData::CanBeAccessedWithMovements(const GameState& state, const std::vector<const TerrainData*>& movements) const
{
    // A bridge opens the tile to everyone, even when movements is empty or lacks the terrain below
    // it.
    return DataExtensions::Contains(movements, terrain) ||
           TileDataExtensions::HasImprovementAbility(*this, ImprovementAbility::Type::Bridge, state);
}

bool TileData::CanBeAccessedByPlayer(const GameState& state, const PlayerState& player) const
{
    return CanBeAccessedWithMovements(state, state.GetGameLogicData().GetUnlockedMovements(&player));
}

bool TileData::CanBeAccessedWithUnlockedTech(const GameState& state, const std::vector<const TechData*>& tech) const
{
    return CanBeAccessedWithMovements(state, state.GetGameLogicData().GetMovementsWithUnlockedTeck(tech));
}

bool TileData::CanBeReachedByPlayer(const GameState& state, const PlayerState& player, const MapData& map) const
{
    // Exploring is enough here, whatever the terrain or the owner. The neighbours matter only for
    // tiles still in the dark.
    if (GetExplored(player.Id)) return true;
    const auto neighbors = MapDataExtensions::GetTileNeighbors(map, coordinates);
    return std::any_of(neighbors.begin(), neighbors.end(), [&](const TileData* tile) {
        // There are two ways in: from a free or own neighbour that is explored and can be entered,
        // or from any neighbour where a unit of the player stands, whoever owns it.
        const bool isFree = tile->owner == PlayerState::NO_PLAYER_ID || tile->owner == player.Id;
        return (isFree && tile->GetExplored(player.Id) && tile->CanBeAccessedByPlayer(state, player)) ||
               (tile->unit && tile->unit->owner == player.Id);
    });
}

bool TileData::HasUnexploredNeighbours(uint8_t playerId, const MapData& map) const
{
    const auto area = MapDataExtensions::GetArea(map, coordinates, 1, true, true);
    return std::any_of(area.begin(), area.end(), [&](const TileData* tile) { return !tile->GetExplored(playerId); });
}

std::optional<int32_t> TileData::DistanceToUnexploredTile(const PlayerState& player, const GameState& state,
                                                          const std::vector<const TerrainData*>& allowedTerrain,
                                                          int32_t maxDistance) const
{
    const MapData& map = state.Map;
    // The unexplored tile lies right beside this one, so one step is enough and no path is needed.
    if (HasUnexploredNeighbours(player.Id, map)) return 1;
    const PathFinderSettings scout = PathFinderSettings::CreateForScout(player, allowedTerrain, state);
    std::optional<int32_t> nearest;
    // The search goes for explored ground next to the unexplored, so one step of maxDistance is
    // kept back for the last move. Nearer tiles have to come first, or the early stop below could
    // miss a shorter way.
    for (const TileData* tile : MapDataExtensions::GetAreaSorted(map, coordinates, maxDistance - 1, true, false)) {
        if (!tile->HasUnexploredNeighbours(player.Id, map)) continue;
        const auto path = PathFinder::GetPath(map, coordinates, tile->coordinates, maxDistance - 1, scout);
        if (path.empty()) continue;
        // Each find lowers maxDistance, so later searches get a tighter limit and the result can
        // only shrink. With a limit of 6, a path of 4 entries makes both values 4, and the next
        // search may use 3. If no path is found, the result stays empty.
        nearest = maxDistance = std::min(maxDistance, static_cast<int32_t>(path.size()));
        if (maxDistance == MapDataExtensions::ChebyshevDistance(coordinates, tile->coordinates) + 1) break; // no way is shorter
    }
    return nearest;
}

// ---- Trade, roads and bridges

bool TileData::IsConnectable(const GameState& state) const { return HasRoad() || IsRouteOpener(state); }

bool TileData::HasMatchingTransportPath(const TileData& otherTile, const GameState& state) const
{
    // Peace is asked from the side of this tile's owner. If that owner has no PlayerState, as on
    // unowned land, the check is passed over.
    if (IsOwnedByDifferentPlayers(otherTile)) {
        const PlayerState* player = state.TryGetPlayer(owner);
        if (player && !PlayerDiplomacyExtensions::HasPeaceWith(*player, otherTile.owner)) return false;
    }
    // A plain road doesn't match a plain route. Trade changes from one to the other on a tile that
    // counts as both, such as a route opener with hasRoute set.
    return (hasRoute && otherTile.hasRoute) || (IsConnectable(state) && otherTile.IsConnectable(state));
}

bool TileData::HasRoadTo(const TileData& fromTile, const GameState& state, uint8_t unitOwnerId) const
{
    // Both ends must pass, so a road gives nothing on the step onto or off it. Unowned roads are
    // open to all; those of others need peace with the unit's owner.
    const auto isOpen = [&](const TileData& tile) {
        if (!tile.HasRoad()) return false;
        if (tile.owner == PlayerState::NO_PLAYER_ID || tile.owner == unitOwnerId) return true;
        const PlayerState* player = state.TryGetPlayer(tile.owner);
        return player && PlayerDiplomacyExtensions::HasPeaceWith(*player, unitOwnerId);
    };
    return isOpen(fromTile) && isOpen(*this);
}

GridDirection TileData::GetPossibleBridgeDirection(const GameState& state, const PlayerState& player) const
{
    // A bridge needs a shore on both opposite sides. A side without a tile fails in
    // isValidBridgeAnchor, so nullptr needs no check here.
    const auto isAnchored = [&](GridDirection direction) {
        const WorldCoordinates step = GridDirections::ToCoordinates(direction);
        return isValidBridgeAnchor(MapDataExtensions::GetTile(state.Map, coordinates - step), &player, state) &&
               isValidBridgeAnchor(MapDataExtensions::GetTile(state.Map, coordinates + step), &player, state);
    };
    // N is tried first and wins when both axes have shores, so the same shores always give the
    // same direction.
    if (isAnchored(GridDirection::N)) return GridDirection::N;
    return isAnchored(GridDirection::E) ? GridDirection::E : GridDirection::NONE;
}

GridDirection TileData::GetNonAllowedBridgeDirection(const GameState& state, const PlayerState& player) const
{
    // One that stands never turns, whatever becomes of the shores.
    if (HasImprovement(ImprovementData::Type::Bridge))
        return improvement->GetIsBridgeHorizontal() ? GridDirection::N : GridDirection::E;
    // The answer is the axis across the bridge: one that would run N rules out E. NONE means that
    // no bridge fits here, not that both axes are open.
    switch (GetPossibleBridgeDirection(state, player)) {
    case GridDirection::N:
        return GridDirection::E;
    case GridDirection::E:
        return GridDirection::N;
    default:
        return GridDirection::NONE;
    }
}

bool TileData::isValidBridgeAnchor(const TileData* tile, const PlayerState* player, const GameState& state)
{
    // Before, the shore had to be explored.
    return tile && player && !tile->IsWater() && (state.Version >= VersionManager::NAVAL_5 || tile->GetExplored(player->Id));
}

int32_t TileData::GetMovementCost(const MapData& map, const TileData& fromTile, const PathFinderSettings& settings) const
{
    // The toll is for stepping onto this tile from fromTile, so the two can't be swapped.
    const Ground::Traveller traveller(map, settings);
    return traveller.TollOf(*this).From(traveller.FootingOn(fromTile));
}

// ---- What a city could still become

void TileData::AddUpgradeTech(TechData::Type tech, float population) const { upgradeTech[tech] += population; }

// AddUpgradeTech adds to what is already there, so a new count must start from here or the old
// population is counted again.
void TileData::ClearUpgradeTech() const { upgradeTech.Clear(); }

bool TileData::CanTechUpgradeCity(TechData::Type tech) const
{
    // A tech for which nothing was added has no entry and can't upgrade the city.
    const float* population = upgradeTech.Find(tech);
    return population && *population > static_cast<float>(PopulationNeededToUpgradeCity());
}

// Reads improvement without a check, so the tile must hold one. At level 2 with xp 1 it gives 2.
int32_t TileData::PopulationNeededToUpgradeCity() const { return improvement->level - improvement->xp + 1; }

bool TileData::CanCityBeUpgraded(const GameState& state) const
{
    if (!HasImprovement(ImprovementData::Type::City)) return false;
    const PlayerState* player = owner == PlayerState::NO_PLAYER_ID ? nullptr : state.TryGetPlayer(owner);
    const GameLogicData& data = state.GetGameLogicData();
    const std::vector<const ImprovementData*> improvements = data.GetUnlockedImprovements(player);
    int32_t population = 0;
    SmallMap<const ImprovementData*, int32_t> best; // of those that a city can have only once
    for (const TileData* tile : MapDataExtensions::GetArea(state.Map, coordinates, improvement->borderSize, true, false)) {
        // Only empty tiles ruled by this very city can add population; the area may also reach
        // into land of other cities.
        if (tile->improvement || tile->rulingCityCoordinates != coordinates) continue;
        for (const ImprovementData* building : improvements) {
            if (!data.CanBuild(state, *tile, player, building)) continue;
            const int32_t gain = ActionUtils::GetPopulationAt(state, *tile, *building);
            // For these only the best place counts: gains of 1 and 3 on two tiles add 3, not 4.
            // Other buildings add their gain on each tile where they can be built.
            if (ImprovementDataExtensions::HasAbility(building, ImprovementAbility::Type::Limited) ||
                ImprovementDataExtensions::HasAbility(building, ImprovementAbility::Type::Unique))
                best[building] = std::max(best[building], gain);
            else
                population += gain;
        }
    }
    // Added only now, because a later tile could still have raised the best gain.
    for (const auto& [building, gain] : best) population += gain;
    return population >= PopulationNeededToUpgradeCity();
}
