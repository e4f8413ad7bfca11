#pragma once

#include "logic/data/TribeAbility.h"
#include "logic/data/UnitAbility.h"

struct GameState;
struct TribeData;

namespace TribeDataExtensions {

bool HasAbility(const TribeData& tribe, TribeAbility::Type ability);
/// One of the units that the tribe can ever have has the ability.
bool HasUnitAbility(const TribeData& tribe, UnitAbility::Type ability, const GameState& gameState);

} // namespace TribeDataExtensions
