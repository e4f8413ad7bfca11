#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"

// Who a unit is to others: protected, hidden, or in danger of being frozen.

bool UnitState::HasActivePeaceTreaty(const GameState& state, const PlayerState& player) const
{
    // Later, a peace that was just broken protects as well.
    return owner == player.Id || PlayerDiplomacyExtensions::HasPeaceWith(player, owner) ||
           (state.Version >= VersionManager::NAVAL_2 && PlayerDiplomacyExtensions::HasBrokenPeaceWith(player, owner));
}

bool UnitState::IsFreezable(const GameState& state, const PlayerState& player) const
{
    return !HasActivePeaceTreaty(state, player) && !HasEffect(UnitEffect::Frozen);
}

bool UnitState::IsInvisible(const GameState& state, uint8_t viewerId) const
{
    if (!HasEffect(UnitEffect::Invisible) || viewerId == owner) return false;
    const PlayerState* viewer = state.TryGetPlayer(viewerId);
    return !viewer || !PlayerDiplomacyExtensions::HasPeaceWith(*viewer, owner);
}

bool UnitState::IsDetectingHiddenUnits(const GameState& state) const
{
    return MapDataExtensions::AnyInArea(state.Map, coordinates, 1, false,
                                        [&](const TileData& tile) { return tile.unit && tile.unit->IsInvisible(state, owner); });
}
