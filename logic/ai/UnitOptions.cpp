/*
 * Lists what one unit could do now, as commands with scores: attacks, moves along with staying,
 * and actions on the spot. The three functions add to the Options they are given and don't need
 * each other's results. currentScore stands for the place where the unit is, on the scale of
 * RatePosition, so that a change of place can be weighed. Attacks also draw on the hit list, and
 * actions on a table that pairs a type of command with its rating.
 */
#include "logic/ai/UnitOptions.h"

#include "logic/ai/AIState.h"
#include "logic/ai/EmpireOptions.h"
#include "logic/ai/Ratings.h"
#include "logic/ai/Situation.h"
#include "logic/commands/AttackCommand.h"
#include "logic/commands/CommandUtils.h"
#include "logic/commands/MoveCommand.h"
#include "logic/commands/UnitCommand.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/BattleHelpers.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/TileDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"

namespace AI {

using UnitDataExtensions::HasAbility;

void AddAttackOptions(const GameState& gameState, const PlayerState& player, const UnitState& unit, float currentScore,
                      Options& options)
{
    for (const WorldCoordinates place : UnitDataExtensions::GetAttackOptions(unit, gameState, unit.GetUnitData().range)) {
        const TileData& target = *MapDataExtensions::GetTile(gameState.Map, place);
        float score = RateBattle(gameState, unit, target);
        // Adds a share of the score itself: an aggression of 500 turns 40 into 60.
        const auto addHate = [&](uint8_t enemyId) {
            score += score * static_cast<float>(PlayerExtensions::GetAggression(player, enemyId, gameState)) * 0.001f;
        };
        if (target.unit) {
            // The hit list is only made once a battle needs it. Without this call the loop below
            // could find it still empty.
            StudyTargets(gameState, player);
            for (const UnitTarget& wanted : AIState::Of(player).hitList)
                if (wanted.unit == target.unit.TryGet()) score += wanted.score;
            // A winner that moves in counts 30 percent of the change of place: from 20 to 50 adds
            // 9, and a worse place takes points off.
            if (BattleHelpers::GetBattleResults(gameState, unit, *target.unit, true).shouldMoveToDefeatedEnemyTile)
                score += (RatePosition(gameState, player, unit, target, false) - currentScore) * 0.3f;
            // This comes after the other parts, so that it scales their whole sum.
            if (score > 0) addHate(target.unit->owner);
        } else if (HasAbility(unit, UnitAbility::Type::Infiltrate) && target.HasOpponentCity(player.Id))
            addHate(target.owner);
        else
            continue;
        if (score > 0) options.push_back({std::make_shared<AttackCommand>(player.Id, unit, place), score});
    }
}

void AddUnitMoveOptions(const GameState& gameState, const PlayerState& player, const UnitState& unit, float currentScore,
                        Options& options)
{
    // Staying counts at 0.8 and each move gets 5 more. Where both places are worth 50, the move
    // has 55 against 40.
    options.push_back({std::make_shared<StayCommand>(player.Id, unit.coordinates), currentScore * 0.8f});
    const bool canAttack = unit.CanAttack();
    const bool isAboard =
        HasAbility(unit, UnitAbility::Type::Carry) && MapDataExtensions::GetTile(gameState.Map, unit.coordinates)->IsWater();
    const int32_t movement = UnitDataExtensions::GetMovement(unit, gameState);
    for (const WorldCoordinates place : UnitDataExtensions::GetMovementOptions(unit, gameState, movement)) {
        const TileData& tile = *MapDataExtensions::GetTile(gameState.Map, place);
        float score = RatePosition(gameState, player, unit, tile, canAttack);
        // A cost of 5 takes off 50 points. That makes landing less attractive but doesn't rule it
        // out, as moves are offered at any score.
        if (isAboard && !tile.IsWater()) score += static_cast<float>(unit.GetUnitData().cost) * -10; // the ship would be lost
        options.push_back({std::make_shared<MoveCommand>(player.Id, unit, place), score + 5});
    }
}

// ---- Actions on the spot

namespace {

// What the ratings may look at. It holds references, so it must not outlive the call of
// AddUnitActionOptions that builds it.
struct Actor {
    const GameState& gameState;
    const PlayerState& player;
    const UnitState& unit;
    const TileData& tile;
    float currentScore;

    auto Area(bool includeCenter) const
    {
        return MapDataExtensions::GetArea(gameState.Map, unit.coordinates, 1, true, includeCenter);
    }
    template<class F> float Count(bool includeCenter, F&& isCounted) const
    {
        const auto area = Area(includeCenter);
        return static_cast<float>(std::count_if(area.begin(), area.end(), isCounted));
    }
};

float RateCapture(const Actor& actor, const CommandBase&)
{
    // The base is 400, and half of the aggression against the owner comes on top: 300 gives 550.
    return static_cast<float>(PlayerExtensions::GetAggression(actor.player, actor.tile.owner, actor.gameState) / 2 + 400);
}

float RateHealing(const GameState& gameState, const TileData& tile)
{
    return static_cast<float>(ActionUtils::GetHealAmount(gameState, tile)) * 0.1f;
}

float RateRecovering(const Actor& actor, const CommandBase&)
{
    // The unit stays where it is, so the place counts too, and in full, unlike the 0.8 for merely
    // staying. Healing 40 at a place worth 50 gives 54 against 40.
    return RateHealing(actor.gameState, actor.tile) + actor.currentScore;
}

float RateHealingOthers(const Actor& actor, const CommandBase&)
{
    float sum = 0;
    for (const TileData* tile : TileDataExtensions::GetHealOptions(actor.tile, actor.unit.owner, actor.gameState, false))
        sum += RateHealing(actor.gameState, *tile);
    // Healing 40 on each of two tiles gives (4 + 4) * 50 = 400.
    return sum * 50;
}

float RateFreezing(const Actor& actor, const CommandBase&)
{
    // The tile under the unit counts here, but not in RateBreakingIce.
    return 50 * actor.Count(true, [&](const TileData* tile) { return tile->IsFreezable(actor.gameState, actor.player, false); });
}

float RateBreakingIce(const Actor& actor, const CommandBase&)
{
    return 50 * actor.Count(false, [&](const TileData* tile) { return tile->HasBreakableIce(actor.gameState, actor.player.Id); });
}

float RateBoosting(const Actor& actor, const CommandBase&)
{
    return 50 * static_cast<float>(UnitDataExtensions::GetBoostOptions(actor.unit, actor.gameState).size());
}

/// The damage in stars, less what is left of the unit.
float RateExplosion(const Actor& actor, const CommandBase&)
{
    const GameState& gameState = actor.gameState;
    // The cost is spread evenly over the full health, so 5 of 10 health at a cost of 4 are worth 2
    // stars.
    const auto price = [&](const UnitState& unit, int32_t health) {
        return static_cast<float>(health) / static_cast<float>(UnitDataExtensions::GetMaxHealth(unit, gameState)) *
               static_cast<float>(unit.GetUnitData().cost);
    };
    float sum = 0;
    for (const TileData* tile : actor.Area(false)) {
        if (!tile->unit || tile->unit->owner == actor.unit.owner) continue;
        const float damage = price(*tile->unit, BattleHelpers::GetDamage(gameState, actor.unit, *tile->unit).attackDamage);
        Log::Verbose("\texplo +{0}", damage);
        sum += damage;
    }
    if (sum <= 0) return 0;
    const float loss = price(actor.unit, actor.unit.health);
    Log::Verbose("\treduce explo -{0}", loss);
    Log::Verbose("Total explo = {0}", sum - loss);
    // Damage of 4 stars for a loss of 3 gives 100. The reverse gives -100, and the table keeps
    // such an explosion from being offered.
    return (sum - loss) * 100;
}

float RateBuilding(const Actor& actor, const CommandBase& command)
{
    const GameLogicData& data = actor.gameState.GetGameLogicData();
    // The cast holds only because the table pairs this rating with CommandType::Build alone.
    const ImprovementData* improvement = data.TryGetData(static_cast<const BuildCommand&>(command).Type);
    return GetImprovementScore(actor.gameState, actor.player, improvement, actor.tile) * 10;
}

/// What is not listed, computer players don't do.
struct ActionRating {
    CommandType type;
    // With true the command is offered even below 0, as can happen to Recover at a place with a
    // negative score.
    bool isOfferedAtZero; // else only with a score above 0
    // These are plain function pointers, so a lambda in the table must not capture anything.
    float (*rate)(const Actor&, const CommandBase&);
};
constexpr ActionRating RATINGS[] = {
    {CommandType::Capture, true, RateCapture},
    {CommandType::ExamineRuins, true, [](const Actor&, const CommandBase&) { return 500.0f; }},
    {CommandType::Recover, true, RateRecovering},
    {CommandType::HealOthers, false, RateHealingOthers},
    {CommandType::Promote, true, [](const Actor&, const CommandBase&) { return 5000.0f; }},
    {CommandType::FreezeArea, true, RateFreezing},
    {CommandType::BreakIce, true, RateBreakingIce},
    {CommandType::Explode, false, RateExplosion},
    {CommandType::Boost, false, RateBoosting},
    {CommandType::Build, false, RateBuilding},
};

} // namespace

void AddUnitActionOptions(const GameState& gameState, const PlayerState& player, const UnitState& unit, float currentScore,
                          Options& options)
{
    const TileData& tile = *MapDataExtensions::GetTile(gameState.Map, unit.coordinates);
    const Actor actor{gameState, player, unit, tile, currentScore};
    for (const auto& command : CommandUtils::GetUnitActions(gameState, player, tile, false)) {
        const CommandType type = command->GetCommandType();
        // The first row of a type is taken, so a second row for the same type would never be
        // reached.
        const auto rating = std::find_if(std::begin(RATINGS), std::end(RATINGS), [&](const auto& r) { return r.type == type; });
        if (rating == std::end(RATINGS)) continue;
        if (type == CommandType::BreakIce && player.tribe == TribeData::Type::Vazorav) continue; // it lives on the ice
        const float score = rating->rate(actor, *command);
        if (score > 0 || rating->isOfferedAtZero) options.push_back({command, score});
    }
}

} // namespace AI
