/*
 * Weighs fights, threats to cities and places to stand. RatePosition adds up the best attack from
 * a tile, the neighbours, the missions, what is built there and the tentacles, and puts
 * StupidFactor on top. RateBattle serves it both ways: for attacks made from the tile, and for
 * those of strangers beside it, whose gain counts as a loss. Units, cities and missions come from
 * the player's AIState and feelings from its opinions, so both must be up to date before a
 * position is rated.
 */
#include "logic/ai/Ratings.h"

#include "logic/ai/AI.h"
#include "logic/ai/OpinionManager.h"
#include "logic/commands/CommandValidation.h"
#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/BattleHelpers.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/TileDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"

namespace AI {

using PlayerDiplomacyExtensions::HasPeaceWith;
using UnitDataExtensions::HasAbility;

// The sums are added up one by one: floats remember the order, and so do the matches that depend on them.

// ---- Battles

/// Poisoned units leave spores behind when they die.
static void AddSpores(float& score, const GameState& gameState, const UnitState& attacker, bool isDeadly)
{
    const PlayerState* player = gameState.TryGetPlayer(attacker.owner);
    // For an owner who can't see spores as a resource, or who is not a player of the match, they
    // are worth nothing.
    if (!player || !gameState.GetGameLogicData().IsResourceVisibleToPlayer(ResourceData::Type::Spores, player)) return;
    score += 2;
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, attacker.coordinates);
    if (isDeadly && tile && (tile->owner == attacker.owner || tile->IsWater())) score += 5;
}

float RateBattle(const GameState& gameState, const UnitState& attacker, const TileData& target)
{
    using enum UnitAbility::Type;
    // Asked before the check for a unit, because a city without a defender can be infiltrated too.
    if (HasAbility(attacker, Infiltrate) && target.HasOpponentCity(attacker.owner)) return 1000;
    if (!target.unit) return 0;
    const UnitState& defender = *target.unit;
    const UnitData& attackerData = attacker.GetUnitData();
    const bool isPoisoned = defender.HasEffect(UnitEffect::Poisoned);
    const bool poisons = HasAbility(attacker, Poison);

    const BattleResults battle = BattleHelpers::GetDamage(gameState, attacker, defender);
    const bool isDeadly = battle.attackDamage >= defender.health;
    float score = 0;
    // Converting is rated by the price of the unit alone, with neither damage nor retaliation: a
    // cost of 3 gives 60, far more than a usual fight.
    if (HasAbility(attacker, Convert))
        score = static_cast<float>(defender.GetUnitData().cost * 20);
    else {
        // Damage is weighed by price on both sides. A defender worth 3 that loses 10 health,
        // against an attacker worth 2 that loses 5, gives (30 - 10) * 0.05 = 1. The bonus of 10
        // for a kill therefore decides most choices.
        score = static_cast<float>(defender.GetFullCost(gameState) * battle.attackDamage);
        if (battle.retaliationDamage >= 1)
            score -= static_cast<float>(attacker.GetFullCost(gameState) * battle.retaliationDamage);
        score *= 0.05f;
        if (isDeadly) {
            score += 10;
            if (HasAbility(attacker, Eat)) score += 5;
            // A dead unit has no more use for poison, so half of the 10 for the kill is taken
            // back.
            if (poisons && !isPoisoned) score -= 5;
            if (HasAbility(attacker, Persist)) score += 5;
        } else if (HasAbility(defender, Poison) && !attacker.HasEffect(UnitEffect::Poisoned))
            score -= 5;
        if (battle.retaliationDamage >= attackerData.health) score -= 2;
        const TileData* tile = MapDataExtensions::GetTile(gameState.Map, attacker.coordinates);
        if (!isDeadly && tile && tile->HasImprovement(ImprovementData::Type::City)) score -= 2;
        if (defender.HasFollower()) score -= 50;
    }
    // The tougher the unit, the more there is to gain from poisoning it. This stands outside the
    // branches above and so holds for converters as well.
    if (poisons && !isPoisoned) score += static_cast<float>(UnitDataExtensions::GetDefence(defender, gameState));
    if (isPoisoned) AddSpores(score, gameState, attacker, isDeadly);
    // A blow without damage is pointless unless it poisons or freezes.
    if (!poisons && !HasAbility(attacker, Freeze) && battle.attackDamage < 1) score -= 10;
    return score;
}

// ---- Cities

float GetCityThreatLevel(const GameState& gameState, const TileData& tile)
{
    if (!tile.HasImprovement(ImprovementData::Type::City)) return 0;
    float threat = 0;
    MapDataExtensions::ForEachInArea(gameState.Map, tile.coordinates, 3, false, [&](const TileData& near) {
        // Peace is not looked at: each foreign unit counts that stands on a tile the city's owner
        // has explored.
        if (!near.unit || near.unit->owner == tile.owner || !near.GetExplored(tile.owner)) return;
        const UnitState& unit = *near.unit;
        // Dash counts as one more step, so a unit with movement 1 and Dash threatens from 2 tiles
        // away. The distance is a straight one, whatever terrain lies between.
        const int32_t reach = UnitDataExtensions::GetMovement(unit, gameState) + HasAbility(unit, UnitAbility::Type::Dash);
        if (reach < MapDataExtensions::ChebyshevDistance(near.coordinates, tile.coordinates)) return;
        // The attack is scaled by the health that is left: a unit at half health with an attack of
        // 200 adds 1.
        threat += static_cast<float>(unit.health) / static_cast<float>(UnitDataExtensions::GetMaxHealth(unit, gameState)) *
                  static_cast<float>(UnitDataExtensions::GetAttack(unit, gameState)) * 0.01f;
    });
    return threat;
}

static int32_t ThreatenedUnguardedCityCount(const GameState& gameState, const std::vector<const TileData*>& cities)
{
    return static_cast<int32_t>(std::count_if(cities.begin(), cities.end(), [&](const TileData* city) {
        return !city->unit && GetCityThreatLevel(gameState, *city) > 0;
    }));
}

/// The city waits for a defender: the more so when it can't have a new one.
static float RateThreatenedCity(const GameState& gameState, const PlayerState& player, const UnitState& unit,
                                const TileData& city)
{
    const PlayerMapData& own = AIState::Of(player).PlayerMapData;
    // What defenders for all threatened empty cities are taken to cost, plus a reserve of 2: two
    // such cities make 6. It is never below 2, so the division further down is sound.
    const int32_t price = ThreatenedUnguardedCityCount(gameState, own.cityTiles) * 2 + 2;
    const int32_t health = unit.health / std::max(1, UnitDataExtensions::GetMaxHealth(unit, gameState));
    const int32_t defence =
        UnitDataExtensions::GetDefence(unit, gameState) / UnitDataExtensions::GetDefenceBonus(unit, gameState);
    const float value = (static_cast<float>(health) - 5 + static_cast<float>(defence - 20)) * 0.2f;
    // The 300 lifts the city above nearly all else when only a unit that already exists can help.
    // Having exactly the price is not enough to avoid it.
    if (!CommandValidation::CanCitySupportUnit(gameState, city.coordinates) || price >= player.currency) return value + 300;
    const size_t unitsPerCity = own.units.size() / std::max<size_t>(1, own.cityTiles.size());
    // Here the player has more than the price, so at least 10 is taken off: 20 stars at a price of
    // 6 give 3 whole defenders and thus -30. The units per city add 5 at most.
    return value + (static_cast<float>(std::min<size_t>(unitsPerCity, 5)) + static_cast<float>(player.currency / price) * -10);
}

/// Another of the player's units stands nearer.
static bool CanAllyCapture(const GameState& gameState, const PlayerState& player, const TileData& tile)
{
    // The rated unit may be in this list itself, but it can't match: the caller asks only after
    // the same CanCapture has failed for it.
    const auto& units = AIState::Of(player).PlayerMapData.units;
    return std::any_of(units.begin(), units.end(), [&](const UnitState* unit) {
        return MapDataExtensions::ChebyshevDistance(unit->coordinates, tile.coordinates) <= 1 && unit->CanMove() &&
               UnitDataExtensions::CanCapture(*unit, gameState, tile, true, false);
    });
}

static float GetPositionScoreForImprovement(const GameState& gameState, const PlayerState& player, const UnitState& unit,
                                            const TileData& tile, float hate)
{
    float score = 0;
    // An own city draws units while it is threatened and repels them otherwise. A foreign one gets
    // -50 when this unit can't take it but another within one step can, as it would only block the
    // way; else a tenth of the hate counts.
    if (tile.HasImprovement(ImprovementData::Type::City)) {
        if (tile.owner == player.Id)
            score = GetCityThreatLevel(gameState, tile) > 0 ? RateThreatenedCity(gameState, player, unit, tile) : -10;
        else
            score = !UnitDataExtensions::CanCapture(unit, gameState, tile, true, false) && CanAllyCapture(gameState, player, tile)
                        ? -50
                        : hate * 0.1f;
    }
    if (TileDataExtensions::HasImprovementAbility(tile, ImprovementAbility::Type::Poison, gameState) &&
        !PlayerExtensions::HasTribeAbility(&player, TribeAbility::Type::PoisonResist, gameState)) {
        // The three deductions add up: a healthy newcomer is put off by 70, and one with 20 health
        // that is not yet poisoned by 170.
        score -= 20;
        if (!unit.HasEffect(UnitEffect::Poisoned)) score -= 50;
        if (unit.health < 21) score -= 100;
    }
    return score;
}

// ---- Positions

/// By the feelings for whoever owns the ground that it is fought from: nobody's land gives no reason to fight.
static float GetBestAttackForPosition(const GameState& gameState, const PlayerState& player, const UnitState& unit,
                                      const TileData& tile)
{
    // Counted in thousandths: at 1000 the best fight counts in full, at 500 by half.
    const auto aggression = static_cast<float>(PlayerExtensions::GetAggression(player, tile.owner, gameState));
    if (aggression == 0) return 0;
    // Starts at 0 because the unit may leave a bad fight alone; a place is not worse for offering
    // one.
    float best = 0;
    for (const WorldCoordinates place : UnitDataExtensions::GetAttackOptionsAtPosition(gameState, player.Id, tile.coordinates,
                                                                                       unit.GetUnitData().range, false, &unit)) {
        const TileData& target = *MapDataExtensions::GetTile(gameState.Map, place);
        if (target.unit) best = std::max(best, RateBattle(gameState, unit, target) * aggression * 0.001f);
    }
    return best;
}

static float GetPositionScoreForMissions(const UnitState& unit, const TileData& tile, std::span<const Mission> missions)
{
    // Only cities that the player may take are a mission, so this hangs on the unit alone.
    const bool captures = unit.owner != PlayerState::NATURE_PLAYER_ID && !unit.HasLeader();
    float total = 0;
    for (const Mission& mission : missions) {
        if (mission.type == MissionType::Capture && !captures) continue;
        const int32_t distance = MapDataExtensions::ManhattanDistance(tile.coordinates, mission.tile->coordinates);
        // Nearness pays: a score of 30 gives 10 from three steps away and 30 from the next tile.
        // On the spot itself the distance is raised to 1 and the score is added once more, which
        // makes 60.
        total += mission.score / static_cast<float>(std::max(1, distance));
        // Compares addresses, so the tile must be the one in the map and not a copy.
        if (mission.tile == &tile) total = mission.score + total;
    }
    return total;
}

static void AddNeighbors(float& score, const GameState& gameState, const PlayerState& player, const UnitState& unit,
                         const TileData& tile, bool canAttack)
{
    using enum UnitAbility::Type;
    constexpr float ESCAPING = 0.099999964f; // a little less than a tenth, and matches depend on it
    // How much the strangers' attacks count: in full for a unit that can't strike first, 0.7 for
    // one that can, and hardly at all with Escape.
    const float weight = !canAttack ? 1 : HasAbility(unit, Escape) ? ESCAPING : 0.7f;
    const bool freezes = HasAbility(unit, AutoFreeze) || HasAbility(unit, FreezeArea);
    const bool isInvisible = unit.HasEffect(UnitEffect::Invisible);
    float threat = 0;
    int32_t strangers = 0;
    MapDataExtensions::ForEachInArea(gameState.Map, tile.coordinates, 1, false, [&](const TileData& near) {
        // Unexplored ground attracts, and whatever stands on it must not show in the score, so
        // nothing more is asked about it.
        if (!near.GetExplored(player.Id)) {
            score += 2;
            return;
        }
        const UnitState* other = near.GetUnit(gameState, player.Id);
        if (!other) return;
        if (other->owner == player.Id) {
            if (other->IsDetectingHiddenUnits(gameState)) score += 20;
            return;
        }
        // Everybody who is not the player's own counts as a stranger, at peace or not.
        ++strangers;
        // What is good for the stranger is bad here: a rating of 10 at a weight of 0.7 adds -7. A
        // fight that the stranger would lose raises the score.
        threat += -weight * RateBattle(gameState, *other, tile);
        if (HasAbility(*other, FreezeArea) && !HasAbility(unit, Dash) && !isInvisible) score -= 30;
        if (freezes && near.IsFreezable(gameState, player, false)) score += 5;
    });
    // An invisible unit pays a flat 3 for each stranger. For others the threat is averaged, so
    // three neighbours at -7 cost 7 and not 21; the check for at least one keeps the divisor above
    // 0.
    if (isInvisible)
        score -= static_cast<float>(3 * strangers);
    else if (strangers >= 1)
        score += threat / static_cast<float>(strangers);
}

/// Whoever is held by tentacles is hurt by them.
static void AddTentacles(float& score, const GameState& gameState, const PlayerState& player, const UnitState& unit,
                         const TileData& tile)
{
    if (!tile.HasEffect(TileData::EffectType::Tentacle)) return;
    const TileData* holder = ActionUtils::getTentacleOwner(gameState, tile, player);
    if (!holder) return;
    const int32_t damage = BattleHelpers::GetDamage(gameState, *holder->unit, unit).attackDamage;
    // Damage of 6 costs 12 for a unit with 10 health, and 112 for one with 5.
    score -= static_cast<float>(2 * damage);
    if (damage > unit.health) score -= 100;
}

float RatePosition(const GameState& gameState, const PlayerState& player, const UnitState& unit, const TileData& tile,
                   bool canAttack)
{
    return RatePosition(gameState, player, unit, tile, canAttack, AIState::Of(player).missions);
}

float RatePosition(const GameState& gameState, const PlayerState& player, const UnitState& unit, const TileData& tile,
                   bool canAttack, std::span<const Mission> missions)
{
    const bool isOthers = tile.owner != PlayerState::NO_PLAYER_ID && tile.owner != player.Id;
    const bool isFriends = isOthers && HasPeaceWith(player, tile.owner);
    // Land of a friend the player secretly dislikes is ruled out before anything else is weighed.
    // Needs player.opinions to be set.
    if (isFriends && player.opinions->GetOpinion(tile.owner) < 0) return -1000;
    float score = canAttack ? GetBestAttackForPosition(gameState, player, unit, tile) : 0;
    AddNeighbors(score, gameState, player, unit, tile, canAttack);
    score += GetPositionScoreForMissions(unit, tile, missions);
    // Own land, nobody's land and that of friends give 0, so feelings count only for players with
    // whom there is no peace.
    const int32_t hate = isOthers && !isFriends ? PlayerExtensions::GetAggression(player, tile.owner, gameState) : 0;
    if (tile.improvement) score += GetPositionScoreForImprovement(gameState, player, unit, tile, static_cast<float>(hate));
    AddTentacles(score, gameState, player, unit, tile);
    if (hate < 0) score += score * static_cast<float>(hate / 1000); // it is not nice to stand on the land of those it likes
    return score + StupidFactor(gameState, player, tile.coordinates.x, tile.coordinates.y);
}

} // namespace AI
