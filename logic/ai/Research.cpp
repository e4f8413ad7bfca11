/*
 * Offers a research command with a score for each technology that the player can unlock now. The
 * needs of the land are counted once for all of them; each technology then adds up its need,
 * units, buildings, abilities and the cities it could help to grow, and its price scales the sum.
 * RateImprovement leaves notes on the city tiles while it rates buildings. They are cleared at the
 * start and read after the buildings of a technology have been rated, so this order must be kept.
 */
#include "logic/ai/EmpireOptions.h"
#include "logic/ai/Situation.h"
#include "logic/commands/ResearchCommand.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"

namespace AI {

namespace {

using TechNeeds = SmallMap<TechData::Type, int32_t>;

/// Which technologies would open land that is closed, resources that lie idle, and ways between the cities.
TechNeeds CheckForTechNeeds(const GameState& gameState, const PlayerState& player)
{
    const GameLogicData& data = gameState.GetGameLogicData();
    const std::vector<const TerrainData*> movements = data.GetUnlockedMovements(&player);
    SmallMap<TerrainData::Type, int32_t> closedTiles;
    SmallMap<ResourceData::Type, int32_t> resources;
    int32_t unconnected = 0, roadLand = 0;
    for (const TileData* explored : AIState::Of(player).exploredTiles) {
        const TileData& tile = *explored;
        if (tile.owner == player.Id) {
            // A truth value counts as 1 here, so this is the number of own cities without a
            // connection.
            unconnected += tile.HasImprovement(ImprovementData::Type::City) && !tile.IsConnected();
            roadLand += tile.terrain == TerrainData::Type::Field || tile.terrain == TerrainData::Type::Forest;
        }
        if (!tile.CanBeAccessedWithMovements(gameState, movements)) ++closedTiles[tile.terrain];
        if (const ResourceState* resource = GetResource(gameState, player, tile)) ++resources[resource->type];
    }

    TechNeeds needs;
    const auto addNeed = [&](const TechData* tech, int32_t amount) {
        // Terrain or a building that no technology unlocks gives null and raises no need.
        if (tech) needs[tech->type()] += amount;
    };
    for (const auto& [terrain, count] : closedTiles) addNeed(data.GetTechThatUnlocks(terrain), count);
    // Each tile with the resource counts 5, for every Freelance improvement that is still locked.
    // Three tiles make a need of 15, which becomes 45 in the score.
    for (const auto& [resource, count] : resources)
        for (const ImprovementData* improvement : data.GetImprovementForResource(resource))
            if (ImprovementDataExtensions::HasAbility(improvement, ImprovementAbility::Type::Freelance) &&
                !data.IsUnlocked(improvement->type(), &player))
                addNeed(data.GetTechThatUnlocks(improvement, data.TryGetData(player.tribe)), 5 * count);
    // Ten tiles of field or forest and two unconnected cities give 10 * 3 = 30. The added 1 keeps
    // roads worth something when all cities are connected. It does no harm once Roads is known, as
    // needs are read only for technologies that can be unlocked.
    if (roadLand > 0) needs[TechData::Type::Roads] += roadLand * (unconnected + 1);
    return needs;
}

/// What the building would be worth wherever it could stand. Notes on the cities how much they would grow by it.
float RateImprovement(const GameState& gameState, const PlayerState& player, const ImprovementData& improvement,
                      TechData::Type tech)
{
    constexpr float TOO_DEAR = 5; // stars for each of the people
    const PlayerMapData& own = AIState::Of(player).PlayerMapData;
    if (improvement.hidden) return 0;
    float total = 0;
    for (const TileData* tile : own.empireTiles) {
        const float score = GetImprovementScore(gameState, player, &improvement, *tile);
        // A tile where the building is worth nothing must not leave a note on its city either.
        if (score == 0) continue;
        total += score;
        const auto population = static_cast<float>(ActionUtils::GetPopulationAt(gameState, *tile, improvement));
        const TileData* city = MapDataExtensions::GetTile(gameState.Map, tile->rulingCityCoordinates);
        // Cheap growth only: at a cost of 10, a population of 3 is noted, while 2 costs exactly 5
        // stars each and is not.
        if (city && static_cast<float>(improvement.cost) / population < TOO_DEAR) city->AddUpgradeTech(tech, population);
    }
    if (ImprovementDataExtensions::HasAbility(&improvement, ImprovementAbility::Type::Limited))
        total *= static_cast<float>(own.cityTiles.size());
    return total;
}

} // namespace

void AddPossibleResearchCommands(const GameState& gameState, const PlayerState& player, Options& options)
{
    const GameLogicData& data = gameState.GetGameLogicData();
    const PlayerMapData& own = AIState::Of(player).PlayerMapData;
    const TechNeeds needs = CheckForTechNeeds(gameState, player);
    // Notes of an earlier call would otherwise still promise growth that may no longer be
    // possible.
    for (const TileData* tile : own.empireTiles) tile->ClearUpgradeTech();
    // Asked once, since the wishes are the same for all technologies.
    const UnitStats wishes = GetDesiredUnitStats(gameState, player, nullptr);
    for (const TechData* tech : data.GetUnlockableTech(&player)) {
        float units = 0;
        // The lists of unlocks can hold null entries, which are skipped here and for improvements.
        // A unit counts once for each city.
        for (const UnitData* unit : tech->unitUnlocks)
            if (unit) units += GetBuildUnitScore(gameState, player, *unit, wishes, nullptr) * static_cast<float>(player.cities);
        const int32_t* need = needs.Find(tech->type());
        float score = (need ? static_cast<float>(*need * 3) : 0) + units;
        // Has to run before the loop over the cities, which reads the notes that it leaves there.
        for (const ImprovementData* improvement : tech->improvementUnlocks)
            if (improvement) score += RateImprovement(gameState, player, *improvement, tech->type()) / 5;
        score += static_cast<float>(5 * tech->abilityUnlocks.size());
        // Each city that the technology could help to grow adds a flat 20, however large the noted
        // population is.
        for (const TileData* city : own.cityTiles) {
            if (!city->CanTechUpgradeCity(tech->type())) continue;
            if (enableLog) Log::Verbose("{0} can upgrade {1}", tech->type(), city->improvement->name);
            score += 20;
        }
        options.push_back({std::make_shared<ResearchCommand>(player.Id, tech->type()),
                           score * getPriceFactor(data.GetTechPrice(tech, &player, gameState), player)});
    }
}

} // namespace AI
