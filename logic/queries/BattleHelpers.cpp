/*
 * Works out the outcome of an attack from plain numbers, without changing the game state. The
 * public functions pass through Foresee, which turns attack, defence and remaining health into two
 * forces, splits the damage by each side's share of their sum, and then settles who strikes first
 * and who survives. CanDefenderRetaliate decides whether there is a counterblow, and CanMoveOnto
 * whether the winner can take the tile. Steps within Foresee build on one another, so their order
 * matters.
 */
#include "logic/queries/BattleHelpers.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/model/support/ArrayExtensions.h"
#include "logic/paths/PathFinder.h"
#include "logic/queries/UnitDataExtensions.h"

std::string BattleResults::ToString() const
{
    return Format("BattleResults: attackDamage {0}, retaliationDamage {1}, shouldMoveToDefeatedEnemyTile {2}, "
                  "shouldResetPacifistTask {3}",
                  attackDamage, retaliationDamage, shouldMoveToDefeatedEnemyTile, shouldResetPacifistTask);
}

namespace BattleHelpers {

/// What a unit brings into the fight: the less health it has left, the less it is. The product wraps at 32 bits.
static int64_t GetForce(int32_t value, const UnitState& unit, int32_t maxHealth)
{
    // The multiplication is unsigned, where overflow is well defined. The cast back to signed
    // comes before the division, so a wrapped product can give a negative force. A value of 200 at
    // 50 of 100 health gives 200 * 50 * 100 / 100 = 10000, half the force of full health.
    const uint32_t product = static_cast<uint32_t>(value) * unit.health * 100u;
    return int64_t{static_cast<int32_t>(product)} / maxHealth;
}

static bool CanMoveOnto(const GameState& gameState, const UnitState& attacker, WorldCoordinates target)
{
    const int32_t movement = UnitDataExtensions::GetMovement(attacker, gameState);
    // Only units with a range of exactly 1 advance, and the reach test spares the others the path
    // search below.
    if (attacker.GetUnitData().range != 1 || !PathFinder::IsWithinReach(attacker.coordinates, target, movement)) return false;
    PathFinderSettings settings = PathFinderSettings::CreateForUnit(attacker, gameState);
    // The defender's tile counts as occupied while the fight is only foreseen, so without this
    // setting the target itself could block the way.
    settings.shouldAllowOccupiedTiles = true;
    // Mostly it is one step, and computer players ask for thousands of fights.
    const TileData* from = MapDataExtensions::GetTile(gameState.Map, attacker.coordinates);
    const TileData* to = MapDataExtensions::GetTile(gameState.Map, target);
    // This shortcut can only answer yes. When it fails, the full search still decides, since a
    // detour may exist.
    if (from && to && movement > 0 && WorldCoordinates::IsAdjacent(attacker.coordinates, target) &&
        PathFinder::IsTileAccessible(*to, *from, settings) && PathFinder::IsAllowedToFinishOnTile(settings, *to))
        return true;
    return !PathFinder::GetPath(gameState.Map, attacker.coordinates, target, movement, settings).empty();
}

static BattleResults Foresee(const GameState& gameState, const UnitState& attacker, const UnitState& defender,
                             bool accountForPeace, bool looksForWay)
{
    const PlayerState* player = gameState.TryGetPlayer(attacker.owner);
    // An empty result means 0 damage and a retaliation of -1, as if nothing happened.
    if (accountForPeace && player && defender.HasActivePeaceTreaty(gameState, *player)) return {};
    const int32_t attackerMaxHealth = UnitDataExtensions::GetMaxHealth(attacker, gameState);
    const int32_t defenderMaxHealth = UnitDataExtensions::GetMaxHealth(defender, gameState);
    // Both maximum healths are divisors in GetForce, so they are checked before any force is
    // computed.
    if (attackerMaxHealth < 1) {
        Log::Error("Attacker of type {1} max health is {0}", attackerMaxHealth, attacker.type);
        return {};
    }
    if (defenderMaxHealth < 1) {
        Log::Error("Defender of type {1} max health is {0}", defenderMaxHealth, defender.type);
        return {};
    }

    // Units with Tentacles strike with the defence from their unit data, times 10, in place of
    // their attack.
    const int64_t attack = UnitDataExtensions::HasAbility(attacker, UnitAbility::Type::Tentacles)
                               ? attacker.GetUnitData().defence * 10
                               : UnitDataExtensions::GetAttack(attacker, gameState);
    const int64_t defence = UnitDataExtensions::GetDefence(defender, gameState);
    const int64_t attackForce = GetForce(static_cast<int32_t>(attack), attacker, attackerMaxHealth);
    const int64_t defenceForce = GetForce(static_cast<int32_t>(defence), defender, defenderMaxHealth);
    const int64_t total = attackForce + defenceForce;
    // The total is the divisor of both damage formulas. It is 0 when both forces are 0, for
    // example.
    if (total < 1) {
        Log::Warning(
            "Total damage is {0}, attacking unit of type {1} and force {2}, defending unit of type {3} and defence force "
            "{4}",
            total, attacker.type, attackForce, defender.type, defenceForce);
        return {};
    }

    BattleResults results;
    // Attack 200 against defence 200, both at full health, gives forces of 20000 and a total of
    // 40000. The damage is 200 * 20000 * 450 / 40000000 = 45, rounded to 50. The intermediate
    // products need 64 bits.
    results.attackDamage = Round(static_cast<int32_t>(attack * attackForce * 450 / (total * 1000)));
    if (CanDefenderRetaliate(gameState, attacker, defender)) {
        const int64_t bonus = UnitDataExtensions::GetDefenceBonus(defender, gameState);
        // With the same numbers and a bonus of 10 this is 20000 * 200 * 4500 / 400000000 = 45, so
        // again 50. Without a counterblow the field keeps its -1.
        results.retaliationDamage = Round(static_cast<int32_t>(defenceForce * defence * 4500 / (total * 1000 * bonus)));
    }
    const bool strikesFirst = UnitDataExtensions::HasAbility(defender, UnitAbility::Type::Intercept);
    // An interceptor that kills the attacker first takes no damage. This has to come before
    // isDeadly, which must see the final attack damage.
    if (strikesFirst && results.retaliationDamage >= attacker.health) results.attackDamage = 0;

    const bool isDeadly = results.attackDamage >= defender.health;
    // A defender killed by the first blow cannot answer. The value becomes 0 here even if it was
    // -1.
    if (isDeadly && !strikesFirst) results.retaliationDamage = 0;
    // The path search comes last, so it runs only for a deadly blow and only when the caller asked
    // for it.
    results.shouldMoveToDefeatedEnemyTile = looksForWay && isDeadly && CanMoveOnto(gameState, attacker, defender.coordinates);
    results.shouldResetPacifistTask = results.attackDamage >= 1 && !defender.HasEffect(UnitEffect::Invisible);
    return results;
}

BattleResults GetBattleResults(const GameState& gameState, const UnitState& attacker, const UnitState& defender,
                               bool accountForPeace)
{
    return Foresee(gameState, attacker, defender, accountForPeace, true);
}

BattleResults GetDamage(const GameState& gameState, const UnitState& attacker, const UnitState& defender)
{
    return Foresee(gameState, attacker, defender, true, false);
}

BattleResults GetForecast(const GameState& gameState, const UnitState& attacker, const UnitState& defender, bool accountForPeace)
{
    BattleResults results = GetBattleResults(gameState, attacker, defender, accountForPeace);
    if (UnitDataExtensions::HasAbility(attacker, UnitAbility::Type::Freeze)) results.retaliationDamage = -1;
    return results;
}

bool CanDefenderRetaliate(const GameState& gameState, const UnitState& attacker, const UnitState& defender)
{
    using enum UnitAbility::Type;
    using UnitDataExtensions::HasAbility;
    if (UnitDataExtensions::GetAttack(defender, gameState) == 0) return false;
    if (HasAbility(defender, Stiff) || HasAbility(attacker, Convert) || HasAbility(attacker, Surprise)) return false;
    if (defender.HasEffect(UnitEffect::Frozen)) return false;
    const UnitData& defenderData = defender.GetUnitData();
    if (defenderData.weapon == UnitData::WeaponEnum::IceArrow) return false;
    // The defender's own range counts, not the attacker's: a shot from 2 tiles away gets no answer
    // from a unit with range 1.
    if (MapDataExtensions::ChebyshevDistance(attacker.coordinates, defender.coordinates) > defenderData.range) return false;
    return ArrayExtensions::Contains(UnitDataExtensions::GetAttackOptions(defender, gameState, defenderData.range, true),
                                     attacker.coordinates);
}

int32_t Round(int32_t number)
{
    // For 45 the rest is 5, and 5 < 5 fails, so the result is 50. For 44 the rest is 4, and 4 < 6
    // gives 40.
    const int32_t rest = number % 10;
    return number - rest + (rest < 10 - rest ? 0 : 10);
}

} // namespace BattleHelpers
