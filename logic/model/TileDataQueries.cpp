/*
 * Answers questions about one tile, partly from the view of a player and partly for the rules. The
 * two lookups, for the unit and for the resource, give a null pointer both when there is nothing
 * and when the player may not know of it, so a caller can't tell these cases apart. The capture
 * test looks at the tile's real contents instead, whatever a player has explored. The remaining
 * members throw NotBuilt with their own names before touching the tile or their parameters.
 */
#include "logic/NotBuilt.h"
#include "logic/data/GameLogicData.h"
#include "logic/engine/UnitDataExtensions.h"
#include "logic/model/GameState.h"

// What players see of a tile, and what the rules ask about it.

const UnitState* TileData::GetUnit(const GameState& state, uint8_t playerId, bool includeHidden) const
{
    // The order matters: unit is tested first because IsInvisible is called through it, and an
    // unexplored tile ends the test before that call. includeHidden lifts only the need to have
    // explored the tile; a unit that is invisible to the player stays hidden even then. An
    // exception from IsInvisible, such as NotBuilt, passes through to the caller.
    const bool isKnown = unit && (includeHidden || GetExplored(playerId)) && !unit->IsInvisible(state, playerId);
    return isKnown ? unit.TryGet() : nullptr;
}

const ResourceState* TileData::GetResource(const GameState& state, uint8_t playerId) const
{
    // An improvement on the tile hides the resource from every player, its owner included, even
    // though the resource is still stored.
    if (!resource || improvement || !GetExplored(playerId)) return nullptr;
    // An unknown player id gives null here, and the test below then answers with no resource
    // before the rules data is asked.
    const PlayerState* player = state.TryGetPlayer(playerId);
    const bool isKnown = player && state.GetGameLogicData().IsResourceVisibleToPlayer(resource->type, player);
    return isKnown ? resource.TryGet() : nullptr;
}

bool TileData::IsBeingCaptured(const GameState& state) const
{
    // Owner 0 counts as no owner, so a unit in an unowned city captures nothing by this test. With
    // owner 2, a unit of player 2 gives false, while for a unit of player 3 CanOccupy decides. The
    // unit is read directly and not through GetUnit, so one that some player can't see counts too.
    // CanOccupy comes last since it needs an existing unit.
    return HasImprovement(ImprovementData::Type::City) && unit && owner != 0 && unit->owner != owner &&
           UnitDataExtensions::CanOccupy(*unit, state, this);
}

// From here to the end each member throws NotBuilt, so callers must be ready for the exception and
// get no default such as false or 0.
bool TileData::IsFreezable(const GameState&, const PlayerState&, bool) const { throw NotBuilt("TileData::IsFreezable"); }
bool TileData::HasBreakableIce(const GameState&, uint8_t) const { throw NotBuilt("TileData::HasBreakableIce"); }
bool TileData::CanDestroy(const GameState&, const PlayerState&) const { throw NotBuilt("TileData::CanDestroy"); }
bool TileData::CanBeAccessedWithMovements(const GameState&, const std::vector<const TerrainData*>&) const
{
    throw NotBuilt("TileData::CanBeAccessedWithMovements");
}
bool TileData::CanBeAccessedByPlayer(const GameState&, const PlayerState&) const
{
    throw NotBuilt("TileData::CanBeAccessedByPlayer");
}
bool TileData::CanBeAccessedWithUnlockedTech(const GameState&, const std::vector<const TechData*>&) const
{
    throw NotBuilt("TileData::CanBeAccessedWithUnlockedTech");
}
bool TileData::CanBeReachedByPlayer(const GameState&, const PlayerState&, const MapData&) const
{
    throw NotBuilt("TileData::CanBeReachedByPlayer");
}
bool TileData::HasUnexploredNeighbours(uint8_t, const MapData&) const { throw NotBuilt("TileData::HasUnexploredNeighbours"); }
std::optional<int32_t> TileData::DistanceToUnexploredTile(const PlayerState&, const GameState&,
                                                          const std::vector<const TerrainData*>&, int32_t) const
{
    throw NotBuilt("TileData::DistanceToUnexploredTile");
}
bool TileData::IsConnectable(const GameState&) const { throw NotBuilt("TileData::IsConnectable"); }
bool TileData::HasMatchingTransportPath(const TileData&, const GameState&) const
{
    throw NotBuilt("TileData::HasMatchingTransportPath");
}
bool TileData::HasRoadTo(const TileData&, const GameState&, uint8_t) const { throw NotBuilt("TileData::HasRoadTo"); }
GridDirection TileData::GetPossibleBridgeDirection(const GameState&, const PlayerState&) const
{
    throw NotBuilt("TileData::GetPossibleBridgeDirection");
}
GridDirection TileData::GetNonAllowedBridgeDirection(const GameState&, const PlayerState&) const
{
    throw NotBuilt("TileData::GetNonAllowedBridgeDirection");
}
bool TileData::isValidBridgeAnchor(const TileData*, const PlayerState*, const GameState&)
{
    throw NotBuilt("TileData::isValidBridgeAnchor");
}
int32_t TileData::GetMovementCost(const MapData&, const TileData&, const PathFinderSettings&) const
{
    throw NotBuilt("TileData::GetMovementCost");
}
// Declared const, as is ClearUpgradeTech, so both can be called on a tile that is otherwise only
// read.
void TileData::AddUpgradeTech(TechData::Type, float) const { throw NotBuilt("TileData::AddUpgradeTech"); }
void TileData::ClearUpgradeTech() const { throw NotBuilt("TileData::ClearUpgradeTech"); }
bool TileData::CanTechUpgradeCity(TechData::Type) const { throw NotBuilt("TileData::CanTechUpgradeCity"); }
int32_t TileData::PopulationNeededToUpgradeCity() const { throw NotBuilt("TileData::PopulationNeededToUpgradeCity"); }
bool TileData::CanCityBeUpgraded(const GameState&) const { throw NotBuilt("TileData::CanCityBeUpgraded"); }
