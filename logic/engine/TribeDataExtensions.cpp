/*
 * Both ability checks throw NotBuilt under their own names, so a caller gets neither true nor
 * false.
 */
#include "logic/engine/TribeDataExtensions.h"

#include "logic/NotBuilt.h"

namespace TribeDataExtensions {

bool HasAbility(const TribeData&, TribeAbility::Type) { throw NotBuilt("TribeDataExtensions::HasAbility"); }

bool HasUnitAbility(const TribeData&, UnitAbility::Type, const GameState&)
{
    throw NotBuilt("TribeDataExtensions::HasUnitAbility");
}

} // namespace TribeDataExtensions
