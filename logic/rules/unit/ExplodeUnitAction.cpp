/*
 * Blows up a unit, hits the units next to it, leaves spores and clears the tile. HitNeighbor works
 * out each hit from the state before the blast and pushes it, so no neighbor is harmed until the
 * pushed actions run. Relations between the players change at once. A long unit explodes part by
 * part, each pushing the action for its follower.
 */
#include "logic/rules/unit/ExplodeUnitAction.h"

#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/BattleHelpers.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/unit/AttackAction.h"
#include "logic/rules/unit/PoisonUnitAction.h"
#include "logic/score/DecreaseScoreAction.h"
#include "logic/score/ScoreSheet.h"

static void HitNeighbor(GameState& gameState, PlayerState& player, const UnitState& bomb, const TileData& tile)
{
    const UnitState& victim = *tile.unit;
    int32_t damage = BattleHelpers::GetBattleResults(gameState, bomb, victim, true).attackDamage;
    // Since then explosions do half the damage.
    if (gameState.Version >= VersionManager::DIPLOMACY_VERSION_5) damage /= 2;
    // Poison is for survivors only. From an attackDamage of 9, halved to 4, a victim with 5 health
    // lives on and is poisoned; with 4 health it gets just the hit. Pushed before the hit, the
    // poison comes after it, as what is pushed last runs first.
    if (damage < victim.health) PushAction<PoisonUnitAction>(gameState, player.Id, tile.coordinates, tile.coordinates);
    PushAction<AttackAction>(gameState, player.Id, tile.coordinates, tile.coordinates, damage, false,
                             AttackAction::AnimationType::Splash, 100);
    // The owner may be missing, and then no aggression is noted; the relations below need no more
    // than the id.
    if (PlayerState* owner = gameState.TryGetPlayer(victim.owner))
        PlayerExtensions::ModifyAggressionsFromAttack(player, *owner, tile, gameState);
    PlayerDiplomacyExtensions::ModifyDiplomacyRelationsFromAttack(player, victim.owner, gameState);
    ActionUtils::ResetPacifistTask(player);
}

void ExplodeUnitAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    PlayerState* player = gameState.TryGetPlayer(PlayerId);
    if (!tile || !tile->unit || !player) return;
    HomeCoordinates = tile->unit->home;
    const bool isShip = UnitDataExtensions::IsVehicle(tile->unit->GetUnitData());
    // On a ship it is the passenger that explodes, and the ship goes with it when the tile is
    // cleared. A ship without a passenger does nothing.
    const Held<UnitState> bomb = isShip ? tile->unit->passengerUnit : tile->unit;
    if (!bomb) return;

    if (const UnitState* follower = bomb->HasFollower() ? gameState.TryGetUnit(bomb->follower) : nullptr)
        PushAction<ExplodeUnitAction>(gameState, PlayerId, follower->coordinates);
    // The part in front lives on as the new end, so its link to this one is cut.
    if (UnitState* leader = bomb->HasLeader() ? gameState.TryGetUnit(bomb->leader) : nullptr) leader->follower = 0;

    const bool hasEarlySpores = gameState.Version < VersionManager::REFACTOR_VERSION; // pushed last, there before the hits
    if (!hasEarlySpores) ActionUtils::SpawnSporeResource(gameState, *tile);
    // Units whose owner has an active peace treaty with the player are spared.
    for (const TileData* near : MapDataExtensions::GetAreaSorted(gameState.Map, Coordinates, 1, true, true))
        if (near->unit && !near->unit->HasActivePeaceTreaty(gameState, *player)) HitNeighbor(gameState, *player, *bomb, *near);
    // A unit that belongs to someone else costs the acting player no score.
    if (bomb->owner == PlayerId) PushAction<DecreaseScoreAction>(gameState, PlayerId, ScoreSheet::GetUnitScore(*bomb, gameState));
    if (hasEarlySpores) ActionUtils::SpawnSporeResource(gameState, *tile);
    // Cleared last, but still before the pushed hits run. The bomb remains valid until the end
    // because it is held above.
    tile->unit = nullptr;
}
