#include "logic/NotBuilt.h"
#include "logic/model/UnitState.h"

// Who a unit is to others: protected, hidden, or in danger of being frozen.

bool UnitState::HasActivePeaceTreaty(const GameState&, const PlayerState&) const
{
    throw NotBuilt("UnitState::HasActivePeaceTreaty");
}
bool UnitState::IsFreezable(const GameState&, const PlayerState&) const { throw NotBuilt("UnitState::IsFreezable"); }
bool UnitState::IsInvisible(const GameState&, uint8_t) const { throw NotBuilt("UnitState::IsInvisible"); }
bool UnitState::IsDetectingHiddenUnits(const GameState&) const { throw NotBuilt("UnitState::IsDetectingHiddenUnits"); }
