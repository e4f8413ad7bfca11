/*
 * Offers the units that a player could train and the upgrades it could buy, each with a score.
 * What the army lacks becomes a set of wishes, a factor for each strength and a bonus for some
 * abilities, and each candidate is measured against them. The price then scales the result, and a
 * threat to the city raises it beforehand. The player's AIState is read throughout, so
 * AnalyzeSituation must have run.
 */
#include "logic/ai/EmpireOptions.h"
#include "logic/ai/Ratings.h"
#include "logic/ai/Situation.h"
#include "logic/commands/CommandUtils.h"
#include "logic/commands/UpgradeCommand.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/TribeDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"

namespace AI {

/// Tribes of the ice want somebody who freezes the land, but not two at one place.
static void AddFrostWishes(const GameState& gameState, const PlayerState& player, const TileData& center, UnitStats& wishes)
{
    const TribeData* tribe = gameState.GetGameLogicData().TryGetData(player.tribe);
    if (!tribe || !TribeDataExtensions::HasUnitAbility(*tribe, UnitAbility::Type::Freeze, gameState)) return;
    int32_t freezable = 0, ice = 0;
    MapDataExtensions::ForEachInArea(gameState.Map, center.coordinates, 3, true, [&](const TileData& tile) {
        if (!tile.GetExplored(player.Id)) return;
        // With 30 such tiles this makes 60. One freezing unit of the player in the area turns that
        // into -20, so the wish becomes a mark against a second one.
        if (tile.IsWater() || (tile.climate != PlayerExtensions::GetTribeClimate(player, gameState) && tile.owner == 0))
            freezable += 2;
        if (tile.unit && tile.unit->owner == player.Id &&
            UnitDataExtensions::HasAbility(*tile.unit, UnitAbility::Type::FreezeArea))
            freezable -= 80;
        ice += tile.terrain == TerrainData::Type::Ice;
    });
    wishes.abilities[UnitAbility::Type::FreezeArea] = static_cast<float>(freezable);
    wishes.abilities[UnitAbility::Type::Skate] = static_cast<float>(ice * 5);
}

UnitStats GetDesiredUnitStats(const GameState& gameState, const PlayerState& player, const TileData* tile)
{
    StudyArmies(gameState, player);
    const AIState& notes = AIState::Of(player);
    const MilitaryStats needs = notes.militaryNeeds.GetNormal();
    // These go by position, with defence before attack. A need below 0 here becomes a wish below
    // 0, and GetBuildUnitScore then takes points off for that strength.
    UnitStats wishes{needs.Defense * 20, needs.Attack * 20, needs.Movement * 20, needs.Range * 20, {}};
    if (tile) AddFrostWishes(gameState, player, *tile, wishes);
    // The bonuses follow from the wishes as they are now. When AddTraining raises the defence wish
    // for a threatened city later, Fortify and Tentacles stay as they were.
    wishes.abilities[UnitAbility::Type::Dash] = wishes.attack * 0.5f;
    wishes.abilities[UnitAbility::Type::Fortify] = wishes.defence * 0.5f;
    wishes.abilities[UnitAbility::Type::Escape] = wishes.range * 0.5f;
    wishes.abilities[UnitAbility::Type::Tentacles] = wishes.defence;
    const auto& units = notes.PlayerMapData.units;
    const auto spies = std::count_if(units.begin(), units.end(), [](const UnitState* unit) {
        return UnitDataExtensions::HasAbility(*unit, UnitAbility::Type::Infiltrate);
    });
    // Each infiltrator that the player has makes the next one less wanted: an enemyPopulation of
    // 10 gives 2 with none and 1 with one. The added 1 also keeps the divisor above 0.
    wishes.abilities[UnitAbility::Type::Infiltrate] =
        static_cast<float>(notes.enemyPopulation) * 0.2f / (static_cast<float>(spies) + 1);
    return wishes;
}

float GetBuildUnitScore(const GameState& gameState, const PlayerState& player, const UnitData& unitData, const UnitStats& wishes,
                        const TileData* tile)
{
    const auto tenth = [](int32_t value) { return static_cast<float>(value) * 0.1f; };
    // Attack and defence count by a tenth, so an attack of 20 under a wish of 12 gives 24 points.
    // Movement and range count in full.
    float score = wishes.attack * tenth(unitData.attack) + wishes.defence * tenth(unitData.defence);
    score += wishes.movement * static_cast<float>(unitData.movement);
    score += wishes.range * static_cast<float>(unitData.range);
    for (const auto& [ability, bonus] : wishes.abilities)
        if (UnitDataExtensions::HasAbility(unitData, ability)) score += bonus;
    if (tile) {
        const auto unit =
            UnitState::Create(gameState, player.Id, gameState.CurrentTurn, unitData, tile->coordinates, tile->coordinates);
        score += 0.5f * RatePosition(gameState, player, *unit, *tile, false);
    }
    // This part is the same for each kind of unit. It doesn't choose between them but lifts or
    // lowers all of them together.
    return score + AIState::Of(player).unitNeed * 20;
}

static void AddTraining(const GameState& gameState, const PlayerState& player, const TileData& city, Options& options)
{
    const auto commands = CommandUtils::GetTrainableUnits(gameState, player, city, false);
    if (commands.empty()) return;
    UnitStats wishes = GetDesiredUnitStats(gameState, player, &city);
    const float threat = GetCityThreatLevel(gameState, city);
    if (threat > 0) {
        if (enableLog) Log::Verbose("This tile is threathened by an enemy with attack power {0}", threat);
        wishes.defence += threat * 20;
    }
    for (const auto& command : commands) {
        const UnitData& unitData = gameState.GetGameLogicData().GetUnitData(command->Type);
        float score = GetBuildUnitScore(gameState, player, unitData, wishes, &city);
        // The 100 comes before the price factor and is scaled by it too. With a threat of 1.5 the
        // defence wish has also grown by 30.
        if (threat > 0) score += 100;
        score *= getPriceFactor(unitData.cost, player);
        if (score > 0) options.push_back({command, score});
    }
}

/// A command comes once for each kind that the unit could become.
static void AddUpgrades(const GameState& gameState, const PlayerState& player, const TileData& tile, Options& options)
{
    const auto upgrades = gameState.GetGameLogicData().GetUnlockedUpgradesForUnit(&player, gameState, &tile.unit->GetUnitData());
    if (upgrades.empty()) return;
    const UnitStats wishes = GetDesiredUnitStats(gameState, player, &tile);
    for (const auto& command : CommandUtils::GetUnitActions(gameState, player, tile, false)) {
        if (command->GetCommandType() != CommandType::Upgrade) continue;
        // Unlike in AddTraining, scores of 0 or less are handed on as well.
        for (const UnitData* unitData : upgrades)
            options.push_back({command, GetBuildUnitScore(gameState, player, *unitData, wishes, &tile) *
                                            getPriceFactor(unitData->cost, player)});
    }
}

void AddPossibleTrainUnitCommands(const GameState& gameState, const PlayerState& player, Options& options)
{
    for (const TileData* tile : AIState::Of(player).exploredTiles) {
        // A city trains only while it is empty. With the player's own unit in it just that unit's
        // upgrades are looked at, with a foreign one nothing is.
        if (tile->unit && tile->unit->owner == player.Id)
            AddUpgrades(gameState, player, *tile, options);
        else if (!tile->unit && tile->owner == player.Id && tile->HasImprovement(ImprovementData::Type::City))
            AddTraining(gameState, player, *tile, options);
    }
}

} // namespace AI
