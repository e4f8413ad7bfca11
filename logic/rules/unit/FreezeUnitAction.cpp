/*
 * Freezes the unit on the target tile, with a hit first if there is an origin, and treats this as
 * an attack on its owner. Aggression and diplomacy are settled before the hit. The unit loses its
 * turn and gets the Frozen effect in the same step.
 */
#include "logic/rules/unit/FreezeUnitAction.h"

#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"

void FreezeUnitAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Target);
    PlayerState* player = gameState.TryGetPlayer(PlayerId);
    PlayerState* owner = tile && tile->unit ? gameState.TryGetPlayer(tile->unit->owner) : nullptr;
    // A unit whose owner cannot be found is not frozen, since there is nobody to hold it against
    // the player.
    if (!player || !owner) return;

    PlayerExtensions::ModifyAggressionsFromAttack(*player, *owner, *tile, gameState);
    PlayerDiplomacyExtensions::ModifyDiplomacyRelationsFromAttack(*player, owner->Id, gameState);
    if (Origin != WorldCoordinates::NULL_COORDINATES) ActionUtils::PerformAttack(gameState, PlayerId, Origin, Target, Damage);
    UnitState& unit = *tile->unit; // if it dies of the hit, it does so later
    unit.moved = unit.attacked = true;
    unit.AddEffect(UnitEffect::Frozen);

    // Before, freezing did not count as a fight.
    if (gameState.Version < VersionManager::DIPLOMACY_VERSION_4) return;
    ActionUtils::ResetPacifistTask(*player);
    // The tentacles are updated after the effect is set, so that the update sees the unit as
    // frozen.
    if (UnitDataExtensions::HasAbility(unit, UnitAbility::Type::Tentacles)) ActionUtils::UpdateTentacles(gameState);
}

std::string FreezeUnitAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Origin: {2}, Target: {3}, Damage: {4})", Origin, Target, Damage);
}
