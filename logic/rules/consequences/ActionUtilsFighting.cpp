/*
 * Carries out blows, splash damage, deaths and healing. PerformAttack takes the health away at
 * once, but at zero it only counts the kill and pushes the action for the death. KillUnit takes
 * the unit off its tile, repairs the chain it was part of and pushes the loss of score. AreaDamage
 * wounds nobody itself: it works out the damage for each neighbour and pushes an attack. Many
 * branches ask for gameState.Version, so that older matches keep the rules they were played by.
 */
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/BattleHelpers.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/tile/BuildAction.h"
#include "logic/rules/tile/CreateResourceAction.h"
#include "logic/rules/tile/FloodTileAction.h"
#include "logic/rules/unit/AttackAction.h"
#include "logic/rules/unit/KillUnitAction.h"
#include "logic/rules/unit/PoisonUnitAction.h"
#include "logic/rules/unit/UpgradeAction.h"
#include "logic/score/DecreaseScoreAction.h"
#include "logic/score/ScoreSheet.h"

namespace ActionUtils {

/// The attacker learns by it, and the player has one more kill. Wild units don't count.
static void CreditKill(GameState& gameState, PlayerState& player, UnitState* attacker)
{
    // Counts even when there is no attacker to learn from it.
    ++player.kills;
    if (attacker) {
        const UnitData& unitData = attacker->GetUnitData();
        const bool isStatic = gameState.Version >= VersionManager::ZOVODAZU_REWORK &&
                              UnitDataExtensions::HasAbility(unitData, UnitAbility::Type::Static);
        // Vehicles, hidden units and, since ZOVODAZU_REWORK, static ones gain no experience,
        // though their kills count for the player like others.
        if (!UnitDataExtensions::IsVehicle(unitData) && !unitData.hidden && !isStatic) ++attacker->xp;
    }
    EnableTask(gameState, player, TaskData::Type::Killer);
    if (TaskBase* task = GameState::TryGetTask(player, TaskData::Type::Killer); task && task->Bump(gameState, 1))
        gameState.CheckTask(player, *task);
}

void PerformAttack(GameState& gameState, uint8_t playerId, WorldCoordinates origin, WorldCoordinates target, int32_t damage)
{
    const bool isReworked = gameState.Version >= VersionManager::ZOVODAZU_REWORK;
    const TileData* originTile = MapDataExtensions::GetTile(gameState.Map, origin);
    const TileData* targetTile = MapDataExtensions::GetTile(gameState.Map, target);
    Held<UnitState> attacker = originTile ? originTile->unit : nullptr;
    Held<UnitState> defender = targetTile ? targetTile->unit : nullptr;
    // Since ZOVODAZU_REWORK a blow at an empty tile goes on, because it may still flood the ground
    // at the end.
    if (!defender && !isReworked) return;
    // Before, there was no blow without somebody who deals it.
    if (!attacker && gameState.Version < VersionManager::REFACTOR_VERSION) return;

    if (attacker) {
        UnitDataExtensions::SetUnitDirection(*attacker, origin, target);
        // The boost is used up by the blow, even if nobody stands on the target.
        attacker->RemoveEffect(UnitEffect::Boosted);
    }
    if (defender) {
        UnitDataExtensions::SetUnitDirection(*defender, target, origin);
        defender->RemoveEffect(UnitEffect::Boosted);
        if (isReworked) RemoveBubble(*defender, gameState);
        // No more is taken than is left, as the unsigned health would otherwise wrap round to a
        // huge number: 5 health and 8 damage take 5 and leave 0.
        defender->health = static_cast<uint16_t>(defender->health - std::min<int32_t>(damage, defender->health));
        if (defender->health == 0) {
            // Without an attacker, or when origin and target are one tile, the kill goes to the
            // player who was passed in. Otherwise it goes to the owner of the attacker.
            PlayerState* killer = gameState.TryGetPlayer(!attacker || origin == target ? playerId : attacker->owner);
            if (killer && defender->owner != PlayerState::NATURE_PLAYER_ID) CreditKill(gameState, *killer, attacker.TryGet());
            // Counted apart from the credit above, so a loss is noted even when no killer is
            // found.
            if (PlayerState* loser = gameState.TryGetPlayer(defender->owner)) ++loser->casualities;
            // The unit stays on its tile with no health until this action runs. Poison below is
            // only for those who survive the blow.
            PushAction<KillUnitAction>(gameState, playerId, target);
        } else if (attacker && UnitDataExtensions::HasAbility(*attacker, UnitAbility::Type::Poison))
            PushAction<PoisonUnitAction>(gameState, playerId, origin, target);
    }
    // Doesn't ask about the defender, so the tile is flooded whether somebody stood there, died or
    // survived.
    if (isReworked && attacker && UnitDataExtensions::HasAbility(*attacker, UnitAbility::Type::Drench) && targetTile &&
        targetTile->isFloodable())
        PushAction<FloodTileAction>(gameState, playerId, target);
}

/// Whether a hit in passing goes on record as an attack.
static bool IsHostileAct(const GameState& gameState, const UnitState& victim, const PlayerState& attacker,
                         const BattleResults& results)
{
    // Now what a fight would; before that every blow at somebody seen, every blow, and at first none.
    if (gameState.Version >= VersionManager::ZOVODAZU_REWORK_BALANCE) return results.shouldResetPacifistTask;
    if (gameState.Version == VersionManager::SUMMER24_BUG_CLEANUP) return !victim.IsInvisible(gameState, attacker.Id);
    return gameState.Version == VersionManager::ZOVODAZU_REWORK;
}

void AreaDamage(GameState& gameState, const UnitState& attacker, WorldCoordinates target)
{
    PlayerState* player = gameState.TryGetPlayer(attacker.owner);
    if (!player) return;
    const bool hasTentacles = UnitDataExtensions::HasAbility(attacker, UnitAbility::Type::Tentacles);
    for (const TileData* tile : MapDataExtensions::GetTileNeighbors(gameState.Map, target)) {
        if (!tile->unit || tile->unit->HasActivePeaceTreaty(gameState, *player)) continue;
        // Worked out anew for each neighbour, since the damage depends on who is hit.
        const BattleResults results = BattleHelpers::GetBattleResults(gameState, attacker, *tile->unit, true);
        if (IsHostileAct(gameState, *tile->unit, *player, results)) {
            ResetPacifistTask(*player);
            PlayerDiplomacyExtensions::ModifyDiplomacyRelationsFromAttack(*player, tile->unit->owner, gameState);
        }
        // Tentacles deal the full damage and a splash half of it without the fraction, so 7
        // becomes 3. The blow starts from the target tile, not from where the attacker stands.
        PushAction<AttackAction>(gameState, player->Id, target, tile->coordinates,
                                 hasTentacles ? results.attackDamage : results.attackDamage / 2, false,
                                 hasTentacles ? AttackAction::AnimationType::Passive : AttackAction::AnimationType::Splash, 20);
    }
}

void KillUnit(GameState& gameState, TileData& tile)
{
    Log::Verbose("Kill unit at {0}", tile.coordinates);
    Held<UnitState> unit = tile.unit; // it is still priced and spoken of when it has left its tile
    // Set here too, because a unit may be killed without having lost its health in a fight.
    unit->health = 0;
    // The next in the chain takes over what the dead unit has done this turn, so that the new head
    // doesn't get a fresh move or attack.
    if (UnitState* follower = unit->HasFollower() ? gameState.TryGetUnit(unit->follower) : nullptr) {
        follower->moved = unit->moved;
        follower->attacked = unit->attacked;
        PushAction<UpgradeAction>(gameState, unit->owner, UnitData::Type::Centipede, follower->coordinates, 0); // a new head
    }
    // 0 stands for no follower. When a middle link dies, the part in front ends here and the part
    // behind gets its own head.
    if (UnitState* leader = unit->HasLeader() ? gameState.TryGetUnit(unit->leader) : nullptr) leader->follower = 0;
    // Has to come before the unit leaves the tile: on land without an owner the spores are created
    // in the name of the unit's owner, who is read from the tile.
    if (unit->HasEffect(UnitEffect::Poisoned)) SpawnSporeResource(gameState, tile);
    tile.unit = nullptr;
    PushAction<DecreaseScoreAction>(gameState, unit->owner, ScoreSheet::GetUnitScore(*unit, gameState));
    // Comes after the tile is emptied, or the dead unit would still mark its neighbours as held.
    if (UnitDataExtensions::HasAbility(*unit, UnitAbility::Type::Tentacles)) UpdateTentacles(gameState);
}

void SpawnSporeResource(GameState& gameState, const TileData& tile)
{
    // Whatever is built on the tile stays, and no spores appear.
    if (tile.improvement) return;
    // The owner of the land comes first. Only on land without an owner is the unit asked, so it
    // must still stand on the tile then.
    const uint8_t playerId = tile.owner != 0 ? tile.owner : tile.unit->owner;
    if (tile.IsWater())
        PushAction<BuildAction>(gameState, playerId, ImprovementData::Type::Algae, tile.coordinates, false);
    else
        PushAction<CreateResourceAction>(gameState, playerId, ResourceData::Type::Spores, tile.coordinates,
                                         CreateResourceAction::CreateReason::None);
}

uint16_t GetHealAmount(const GameState& gameState, const TileData& tile)
{
    // The caller must make sure that a unit stands on the tile.
    const UnitState& unit = *tile.unit;
    const PlayerState* owner = gameState.TryGetPlayer(unit.owner);
    const bool isOwnLand = tile.owner == unit.owner;
    // Asked in every version, since the question leaves a relation behind that is saved.
    const bool isAlliedLand = owner && !isOwnLand && PlayerDiplomacyExtensions::HasPeaceWith(*owner, tile.owner);
    // The land of allies came to count later.
    const bool isFriendly =
        gameState.Version >= VersionManager::DIPLOMACY_VERSION_5 ? owner && (isOwnLand || isAlliedLand) : isOwnLand;
    // The rest never lifts a unit above its maximum. With 75 of 100 health, friendly land gives 25
    // instead of 40, and other land gives the full 20.
    return static_cast<uint16_t>(std::min(isFriendly ? 40 : 20, UnitDataExtensions::GetMaxHealth(unit, gameState) - unit.health));
}

} // namespace ActionUtils
