/*
 * Checks and carries out the attack of one unit on a tile. Validate only reads the state and
 * returns the first rule that is broken. Execute marks the attacker as moved or attacked and
 * adjusts the relations of the players at once, then pushes actions for damage, movement and side
 * effects. The static helpers either answer a question about the attacker or push a group of such
 * actions. Because the actions run in the reverse order of their pushing, the order of the
 * statements in Execute is itself a rule, and the comparisons with the version decide which set of
 * rules a match follows.
 */
#include "logic/commands/AttackCommand.h"

#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/model/support/ArrayExtensions.h"
#include "logic/queries/BattleHelpers.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/city/InfiltrateAction.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/unit/AttackAction.h"
#include "logic/rules/unit/ConvertAction.h"
#include "logic/rules/unit/EatAction.h"
#include "logic/rules/unit/FreezeUnitAction.h"
#include "logic/rules/unit/MoveAction.h"
#include "logic/rules/unit/PoisonUnitAction.h"
#include "logic/rules/unit/ReselectAction.h"
#include "logic/rules/unit/RevealAction.h"

using UnitDataExtensions::HasAbility;
using Ability = UnitAbility::Type;
using VersionManager::DIPLOMACY_VERSION;
using VersionManager::DIPLOMACY_VERSION_2;
using VersionManager::DIPLOMACY_VERSION_3;
using VersionManager::ZOVODAZU_REWORK;
using VersionManager::ZOVODAZU_REWORK_BALANCE;

AttackCommand::AttackCommand(uint8_t playerId, const UnitState& unit, WorldCoordinates target)
    : Command(playerId), UnitId(unit.id), Origin(unit.coordinates), Target(target)
{}

// The checks build on each other: the unit must be found on its tile before its owner, data and
// range can be read. An empty error at the end means that the attack is allowed.
CommandError AttackCommand::Validate(const GameState& gameState) const
{
    if (const CommandError error = CommandBase::Validate(gameState)) return error;
    if (!gameState.TryGetPlayer(PlayerId)) {
        Log::Error("Failed to load player {0}, won't perform attack action", PlayerId);
        return VALIDATION_ERROR_MISSING_PLAYER;
    }
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, Origin);
    // The id is compared too, so the command is refused when another unit stands on Origin by now.
    if (!tile || !tile->unit || tile->unit->id != UnitId) {
        Log::Error("Unit {0} is not on origin tile {1}", UnitId, Origin);
        return VALIDATION_ERROR_UNIT_MISSING;
    }
    const UnitState& unit = *tile->unit;
    if (unit.owner != PlayerId) return VALIDATION_ERROR_PLAYER_MISMATCH;
    if (!gameState.GetGameLogicData().TryGetData(unit.type)) {
        Log::Error("Invalid unit {0}", UnitId);
        return VALIDATION_ERROR_MISSING_UNIT_DATA;
    }
    if (!unit.CanAttack()) return VALIDATION_ERROR_CANT_ATTACK;
    // The options are computed from the present state, so a target that was picked earlier is
    // refused once it is no longer among them.
    if (!ArrayExtensions::Contains(UnitDataExtensions::GetAttackOptions(unit, gameState, unit.GetUnitData().range), Target)) {
        Log::Error("Invalid target {0}", Target);
        return VALIDATION_ERROR_INVALID_ATTACK_TARGET;
    }
    return {};
}

/// After the attack: those who escape may still walk, those who skate only on ice.
static bool HasMovedEnough(const GameState& gameState, const UnitState& attacker)
{
    const bool escapes = HasAbility(attacker, Ability::Escape);
    // At first every skater could go on over ice; now only one that can escape.
    const bool skates =
        HasAbility(attacker, Ability::Skate) && (escapes || gameState.Version < VersionManager::DIPLOMACY_VERSION_3);
    // Without skating only Escape counts: a unit that has it gets false and may walk on, the
    // others get true and are done.
    if (!skates) return !escapes;
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, attacker.coordinates);
    // A missing tile counts as not being ice.
    return !tile || tile->terrain != TerrainData::Type::Ice;
}

/// There is somebody else whom the unit can reach from the tile.
static bool HasFurtherTargets(const GameState& gameState, const UnitState& attacker, WorldCoordinates from,
                              WorldCoordinates target)
{
    const UnitData& data = attacker.GetUnitData();
    // Sight 2 and range 2 give true, sight 1 and range 2 give false.
    const bool seesAll = UnitDataExtensions::GetSightRange(data) >= data.range;
    const auto options = UnitDataExtensions::GetAttackOptionsAtPosition(
        gameState, attacker.owner, from, data.range, seesAll, gameState.Version < DIPLOMACY_VERSION_2 ? nullptr : &attacker);
    // The target has to be left out: its damage is not dealt yet when this is asked, so a defeated
    // defender still stands there.
    return std::any_of(options.begin(), options.end(), [&](WorldCoordinates option) { return option != target; });
}

/// The last part of a unit that covers several tiles is the one that grows.
static void PushEat(GameState& gameState, uint8_t playerId, const UnitState& attacker)
{
    // An attacker without a follower is its own last part. A link to a unit that cannot be found
    // ends the chain as well.
    const UnitState* last = &attacker;
    // The number of tiles limits the walk: on a map of 121 tiles it stops after 121 steps at the
    // latest.
    for (size_t left = gameState.Map.tiles.size(); left > 0;
         --left) { // in a match from outside they may follow each other in a ring
        const UnitState* follower = last->HasFollower() ? gameState.TryGetUnit(last->follower) : nullptr;
        if (!follower) break;
        last = follower;
    }
    PushAction<EatAction>(gameState, playerId, last->id);
}

// Strikes the units around the target; the target gets its own hit in Execute. A victim is either
// poisoned or damaged, not both.
static void PushSplash(GameState& gameState, const PlayerState& player, const UnitState& attacker, WorldCoordinates origin,
                       WorldCoordinates target)
{
    for (const TileData* tile : MapDataExtensions::GetTileNeighbors(gameState.Map, target)) {
        if (!tile->unit) continue;
        const UnitState& victim = *tile->unit;
        const bool isSpared =
            gameState.Version < DIPLOMACY_VERSION ? victim.owner == player.Id : victim.HasActivePeaceTreaty(gameState, player);
        if (isSpared) continue;
        if (HasAbility(attacker, Ability::Poison)) {
            PushAction<PoisonUnitAction>(gameState, player.Id, origin, tile->coordinates);
            continue;
        }
        // The battle is reckoned for each victim by itself, then halved with the fraction dropped:
        // 7 becomes 3, and 1 becomes 0.
        const int32_t damage = BattleHelpers::GetBattleResults(gameState, attacker, victim, true).attackDamage / 2;
        PushAction<AttackAction>(gameState, player.Id, origin, tile->coordinates, damage, false,
                                 AttackAction::AnimationType::Splash, 20);
    }
}

// What changes the attacker and the relations of the players happens at once; the rest is pushed, and what is pushed last runs first.
void AttackCommand::Execute(GameState& gameState) const
{
    CommandBase::Execute(gameState);
    const int32_t version = gameState.Version;
    PlayerState* player = gameState.TryGetPlayer(PlayerId);
    UnitState* attacker = gameState.TryGetUnit(UnitId);
    const TileData* target = MapDataExtensions::GetTile(gameState.Map, Target);
    if (!player || !attacker || !target) return;

    // A carrier counts as a spy as well if its passenger can infiltrate.
    const bool isSpy = HasAbility(*attacker, Ability::Infiltrate) ||
                       (attacker->passengerUnit && HasAbility(*attacker->passengerUnit, Ability::Infiltrate));
    // Infiltration replaces the battle: no damage is reckoned, and the unit has neither a move nor
    // an attack left. In the versions that also reveal it here, the reveal is pushed second and so
    // runs before the infiltration.
    if (isSpy && version >= DIPLOMACY_VERSION) {
        PushAction<InfiltrateAction>(gameState, PlayerId, attacker->coordinates, Target);
        if (version < DIPLOMACY_VERSION_3) PushAction<RevealAction>(gameState, PlayerId, attacker->coordinates, false);
        attacker->moved = attacker->attacked = true;
        PlayerDiplomacyExtensions::ModifyDiplomacyRelationsFromAttack(*player, target->owner, gameState);
        return;
    }

    const UnitState* defender = target->unit.TryGet();
    // Older matches need a defender. Since ZOVODAZU_REWORK a tile without one can be attacked too,
    // and the code goes on with the values below.
    if (version < ZOVODAZU_REWORK) {
        if (!defender) return;
    } else if (defender && defender->HasActivePeaceTreaty(gameState, *player))
        defender = nullptr; // only the tile is meant

    // Without a defender these values stay: no damage to either side, and a target that counts as
    // defeated, which lets a unit with Persist look for further targets.
    BattleResults results{.attackDamage = 0, .retaliationDamage = 0};
    bool isDefeated = true;
    bool eats = false;
    if (defender) {
        const bool isWild = defender->owner == PlayerState::NATURE_PLAYER_ID;
        if (PlayerState* opponent = gameState.TryGetPlayer(defender->owner))
            PlayerExtensions::ModifyAggressionsFromAttack(*player, *opponent, *target, gameState);
        PlayerDiplomacyExtensions::ModifyDiplomacyRelationsFromAttack(*player, defender->owner, gameState);
        results = BattleHelpers::GetBattleResults(gameState, *attacker, *defender, true);
        // Equal is enough: 10 damage defeats a defender with 10 health, 9 does not.
        isDefeated = results.attackDamage >= defender->health;
        // Wild units are not converted. Units with a leader resist only from DIPLOMACY_VERSION up
        // to, but not including, DIPLOMACY_VERSION_2.
        const bool resists = isWild || (version >= DIPLOMACY_VERSION && version < DIPLOMACY_VERSION_2 && defender->HasLeader());
        if (!isDefeated && !resists && HasAbility(*attacker, Ability::Convert))
            PushAction<ConvertAction>(gameState, PlayerId, Origin, Target);
        eats = isDefeated && !isWild && HasAbility(*attacker, Ability::Eat);
        // Pushed before the reselection and the hits, so it runs after both. Older versions push
        // it further down.
        if (eats && version >= ZOVODAZU_REWORK) PushEat(gameState, PlayerId, *attacker);
    }
    // The attacker is selected again only if it survives: with 10 health it passes at 9
    // retaliation damage, not at 10. The hits are pushed later and so come first.
    if (results.retaliationDamage < attacker->health) PushAction<ReselectAction>(gameState, PlayerId, UnitId);
    if (version >= DIPLOMACY_VERSION) Log::Verbose("battleResults: {0}", results);

    // This replaces the old value: a unit that walked before it attacked gets its move back if it
    // escapes.
    attacker->moved = HasMovedEnough(gameState, *attacker);
    // A unit may attack again only if it has won, has Persist and finds somebody else to attack.
    // The search starts from the tile where it will stand, since the move to Target is only pushed
    // further down.
    attacker->attacked =
        !(isDefeated && HasAbility(*attacker, Ability::Persist) &&
          HasFurtherTargets(gameState, *attacker, results.shouldMoveToDefeatedEnemyTile ? Target : Origin, Target));
    // Freezing takes the place of the normal hit: the damage goes into this action, and no move,
    // retaliation or splash follows.
    if (HasAbility(*attacker, Ability::Freeze)) {
        PushAction<FreezeUnitAction>(gameState, PlayerId, Origin, Target, results.attackDamage);
        return;
    }
    // Pushed after the reselection here, so in older matches the eating runs before it.
    if (eats && version < ZOVODAZU_REWORK) PushEat(gameState, PlayerId, *attacker);

    const auto pushHit = [&](WorldCoordinates from, WorldCoordinates to, int32_t damage, bool shouldMove, uint16_t delay) {
        PushAction<AttackAction>(gameState, PlayerId, from, to, damage, shouldMove, AttackAction::AnimationType::Normal, delay);
    };
    // For a while, defenders who intercept struck before they were hit.
    const bool strikesFirst =
        defender && HasAbility(*defender, Ability::Intercept) && version >= DIPLOMACY_VERSION_3 && version < ZOVODAZU_REWORK;
    // The delay of the attacker's own hit: 100, or 250 when a retaliation is to follow it.
    uint16_t delay = 100;
    // Move and retaliation are both pushed before the attacker's hit, so whichever is chosen runs
    // after it.
    if (results.shouldMoveToDefeatedEnemyTile)
        PushAction<MoveAction>(gameState, PlayerId, UnitId, std::vector{Target, Origin}, MoveAction::MoveReason::Attack);
    else if (results.retaliationDamage >= 1 && !strikesFirst) {
        pushHit(Target, Origin, results.retaliationDamage, false, 100);
        delay = 250;
    }
    // Only attackers with a range above 1 splash. The amounts are fixed now, from the health that
    // the victims have before the main hit, though the splash runs after that hit.
    if (HasAbility(*attacker, Ability::Splash) && attacker->GetUnitData().range > 1)
        PushSplash(gameState, *player, *attacker, Origin, Target);
    pushHit(Origin, Target, results.attackDamage, results.shouldMoveToDefeatedEnemyTile, delay);
    // Pushed after the attacker's hit, so here the defender's blow lands first.
    if (strikesFirst && results.retaliationDamage > 0) pushHit(Target, Origin, results.retaliationDamage, false, 100);
    if (version >= DIPLOMACY_VERSION_3 && attacker->HasEffect(UnitEffect::Invisible))
        PushAction<RevealAction>(gameState, PlayerId, attacker->coordinates, false);

    // In older versions each attack that gets this far resets the task; later the results of the
    // battle decide.
    const bool everyAttackCounts = version < ZOVODAZU_REWORK_BALANCE;
    if (everyAttackCounts || results.shouldResetPacifistTask) ActionUtils::ResetPacifistTask(*player);
}

std::string AttackCommand::ToString() const
{
    // The arguments given here fill the places from {2} on; {0} and {1} are left to Text.
    return Text("{0} (PlayerId: {1}, UnitId: {2}, Origin: {3}, Target {4})", UnitId, Origin, Target);
}
