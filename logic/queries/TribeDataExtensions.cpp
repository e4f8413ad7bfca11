/*
 * Answers what a tribe can do, either by its own abilities or by those of the units its
 * technologies unlock.
 */
#include "logic/queries/TribeDataExtensions.h"

#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/support/ArrayExtensions.h"
#include "logic/queries/UnitDataExtensions.h"

namespace TribeDataExtensions {

bool HasAbility(const TribeData& tribe, TribeAbility::Type ability)
{
    return ArrayExtensions::Contains(tribe.tribeAbilities, ability);
}

// Walks the unlocks of all the tribe's technologies, researched or not, and stops at the first
// match. GetOverride comes before the test because the tribe may have its own variant of a unit; a
// null result is skipped.
bool HasUnitAbility(const TribeData& tribe, UnitAbility::Type ability, const GameState& gameState)
{
    const GameLogicData& data = gameState.GetGameLogicData();
    for (const TechData* tech : data.GetAllTechForTribe(&tribe))
        for (const UnitData* unlocked : tech->unitUnlocks)
            if (const UnitData* unit = data.GetOverride(unlocked, &tribe); unit && UnitDataExtensions::HasAbility(*unit, ability))
                return true;
    return false;
}

} // namespace TribeDataExtensions
