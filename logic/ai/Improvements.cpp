/*
 * Weighs what can be built on the player's land, and the roads that would join its cities to the
 * capital. RateConstruction adds up what a building brings; GetImprovementScore gives that for a
 * single tile, while AddPossibleImprovementCommands tries the unlocked buildings on the free
 * tiles, adds RateLevelUp and takes the price into account. AddPossibleRoadBuildingCommands scores
 * roads by another measure, a route for each unconnected city. Tiles, cities and upgradeable
 * cities are read from the AIState, which has to be filled before.
 */
#include "logic/ai/EmpireOptions.h"
#include "logic/ai/Situation.h"
#include "logic/commands/CommandUtils.h"
#include "logic/data/DataExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/model/support/ArrayExtensions.h"
#include "logic/paths/PathFinder.h"
#include "logic/rules/consequences/ActionUtils.h"

namespace AI {

using ImprovementDataExtensions::HasAbility;

// ---- What a building is worth

/// The more cities it connects, the better; the best ones hang on the capital already, and others would join them.
static float GetConnectionScore(const GameState& gameState, const PlayerState& player, WorldCoordinates center, int32_t range)
{
    float cities = 0;
    bool isAnyConnected = false;
    MapDataExtensions::ForEachInArea(gameState.Map, center, range, false, [&](const TileData& tile) {
        if (tile.owner != player.Id || !tile.HasImprovement(ImprovementData::Type::City)) return;
        const bool isConnected = tile.IsConnected();
        cities += isConnected ? 1 : 1.5f;
        isAnyConnected |= isConnected;
    });
    // Two connected cities and a loose one count 3.5, which gives 3.5 * 3.5 * 5 = 61.25. Three
    // loose ones count 4.5, but without a connected one just a tenth of 101.25 is left.
    return (isAnyConnected ? 1 : 0.1f) * (cities * cities) * 5;
}

static float GetImprovementAbilityScore(const GameState& gameState, const PlayerState& player, const ImprovementData& improvement,
                                        const TileData& tile)
{
    float score = 0;
    // A building with both abilities still gets the worth of the blocked tile once.
    if (HasAbility(&improvement, ImprovementAbility::Type::Embark) || HasAbility(&improvement, ImprovementAbility::Type::Bridge))
        score = RateBlockedTile(gameState, player, tile);
    if (HasAbility(&improvement, ImprovementAbility::Type::Network))
        score += GetConnectionScore(gameState, player, tile.coordinates, improvement.range);
    return score;
}

static bool HasRouteOpenerBeside(const GameState& gameState, const TileData& city)
{
    const auto area = MapDataExtensions::GetTileNeighbors(gameState.Map, city.coordinates);
    return std::any_of(area.begin(), area.end(), [&](const TileData* tile) { return tile->IsRouteOpener(gameState); });
}

/// It can be built there.
static float RateConstruction(const GameState& gameState, const PlayerState& player, const ImprovementData* improvement,
                              const TileData& tile)
{
    const GameLogicData& data = gameState.GetGameLogicData();
    const auto number = [](int32_t value) { return static_cast<float>(value); };

    int32_t population = DataExtensions::GetPopulation(improvement->rewards);
    const int32_t growth = DataExtensions::GetPopulation(improvement->growthRewards);
    float score = number(population * 25);
    score += number(2 * DataExtensions::GetCurrency(improvement->rewards));
    score += number(improvement->work * 20);
    if (HasAbility(improvement, ImprovementAbility::Type::Patina)) {
        score += number(growth * 100);
        // From here on the growth stands in for the population, so the test for the next level
        // below counts with it.
        population = growth;
    }
    if (const UnitData* unit = DataExtensions::GetUnit(improvement->creates))
        score += GetBuildUnitScore(gameState, player, *unit, GetDesiredUnitStats(gameState, player, &tile), &tile);
    if (!improvement->adjacencyImprovements.empty()) {
        int32_t bonus = ActionUtils::GetAdjacencyBonusAt(gameState, tile, *improvement);
        // Whole twenties count: 45 frozen tiles add 2 to the bonus, 19 add nothing.
        if (DataExtensions::Contains(improvement->adjacencyImprovements, ImprovementData::Type::VazoravClimate))
            bonus += AIState::Of(player).frozenTileCount / 20;
        // A bonus of 2 becomes 40, so a growth of 1 adds 40 and work of 3 another 120. With
        // neither, good neighbours are worth nothing here.
        bonus *= 20;
        score += number(bonus * growth);
        score += number(bonus * improvement->work);
    }
    // On land without a ruling city, the extras for levels and routes fall away.
    if (const TileData* city = MapDataExtensions::GetTile(gameState.Map, tile.rulingCityCoordinates)) {
        if (city->HasImprovement(ImprovementData::Type::City) &&
            population + city->improvement->xp > static_cast<int32_t>(city->improvement->level))
            score += number(200 / std::max(improvement->cost, 1));
        // The first route opener beside a city earns these extras, a second one doesn't. Both can
        // apply to the capital, 110 together.
        if (ImprovementDataExtensions::IsRouteOpener(improvement) && !HasRouteOpenerBeside(gameState, *city)) {
            if (!city->IsConnected()) score += 30;
            if (city->coordinates == player.startTile && player.cities >= 2) score += 80;
        }
    }
    if (gameState.Settings.rulesGameMode == GameMode::Perfection)
        score += number(DataExtensions::GetScore(improvement->rewards)) / 10;
    score += GetImprovementAbilityScore(gameState, player, *improvement, tile);

    // A road leaves before the resource is looked at, so it keeps its full score on top of one.
    if (improvement->type() == ImprovementData::Type::Road) return score;
    const ResourceState* resource = GetResource(gameState, player, tile);
    // Covering a resource that the building has no use for halves the whole sum, extras included:
    // 80 becomes 40.
    const bool isWasted = resource && !data.IsResourceRequiredByImprovement(resource->type, improvement);
    return isWasted ? score * 0.5f : score;
}

float GetImprovementScore(const GameState& gameState, const PlayerState& player, const ImprovementData* improvement,
                          const TileData& tile)
{
    // RateConstruction doesn't test this itself, so whoever calls it has to ask CanBuild first.
    const bool canBuild = gameState.GetGameLogicData().CanBuild(gameState, tile, &player, improvement);
    return canBuild ? RateConstruction(gameState, player, improvement, tile) : 0;
}

// ---- Buildings

/// What helps a city that could reach its next level by now.
static float RateLevelUp(const GameState& gameState, const PlayerState& player, const ImprovementData& improvement,
                         const TileData& tile, float score)
{
    const int32_t population = DataExtensions::GetPopulation(improvement.rewards);
    const int32_t growth = DataExtensions::GetPopulation(improvement.growthRewards);
    // Growth of 1 or more is enough by itself; without it, both a population and a score above 0
    // are required.
    if (!(score > 0 && population > 0) && growth < 1) return 0;
    const TileData* city = MapDataExtensions::GetTile(gameState.Map, tile.rulingCityCoordinates);
    if (!city || !ArrayExtensions::Contains(AIState::Of(player).upgradeableCities, city->coordinates)) return 0;
    const int32_t needed = city->PopulationNeededToUpgradeCity();
    // Also keeps the division below from meeting a zero.
    if (needed < 1) return 0;
    // A population of 2 at a cost of 5 for a city that lacks 3 gives 0.4 * 46 = 18.4; 140 / 3 is
    // cut to 46. The fewer are lacking, the more it is worth: with 1 lacking it would be 56.
    return static_cast<float>(population + growth) / static_cast<float>(improvement.cost) * static_cast<float>(140 / needed);
}

void AddPossibleImprovementCommands(const GameState& gameState, const PlayerState& player, Options& options)
{
    // As CommandUtils would list them, but only what is worth it becomes a command.
    const GameLogicData& data = gameState.GetGameLogicData();
    // Outside the player's own turn no building is offered.
    if (gameState.CurrentPlayer() != player.Id) return;
    std::vector<const ImprovementData*> improvements = data.GetUnlockedImprovements(&player);
    std::erase_if(improvements, [](const ImprovementData* i) { return HasAbility(i, ImprovementAbility::Type::Manual); });
    for (const TileData* tile : AIState::Of(player).PlayerMapData.empireTiles) {
        if (tile->improvement) continue;
        for (const ImprovementData* improvement : improvements) {
            if (!data.CanBuild(gameState, *tile, &player, improvement)) continue;
            float score = RateConstruction(gameState, player, improvement, *tile);
            score += RateLevelUp(gameState, player, *improvement, *tile, score);
            // The price weighs on the level-up part too, so it must come after the sum. A score of
            // 60 at a factor of 0.25 enters as 15, while 4 comes down to 1 and is dropped.
            score *= getPriceFactor(improvement->cost, player);
            if (score > 1)
                options.push_back({std::make_shared<BuildCommand>(player.Id, improvement->type(), tile->coordinates), score});
        }
    }
}

// ---- Roads

void AddPossibleRoadBuildingCommands(const GameState& gameState, const PlayerState& player, Options& options)
{
    const GameLogicData& data = gameState.GetGameLogicData();
    constexpr int32_t FAR = 1000;
    if (!DataExtensions::Contains(data.GetUnlockedImprovements(&player), ImprovementData::Type::Road)) return;
    for (const TileData* city : AIState::Of(player).PlayerMapData.cityTiles) {
        if (city->IsConnected()) continue;
        const auto settings = PathFinderSettings::CreateDefault(
            player, {data.TryGetData(TerrainData::Type::Forest), data.TryGetData(TerrainData::Type::Field)}, gameState.Version,
            gameState);
        auto route = PathFinder::GetPath(gameState.Map, player.startTile, city->coordinates, FAR, settings);
        // Places that have a road already cost nothing more, so only the gaps count for the score
        // and become commands.
        std::erase_if(route, [&](WorldCoordinates place) { return MapDataExtensions::GetTile(gameState.Map, place)->HasRoad(); });
        // Nothing is left to build, or no way was found; it also keeps the length from being 0 in
        // the division.
        if (route.empty()) continue;
        const auto potential = static_cast<float>(MapDataExtensions::GetCityPotential(gameState, *city, player));
        // A potential of 12 over 4 gaps gives 3 each. Once one is built, the same route has 3 gaps
        // at 4 each, so a road that has been begun gains on the other options. The price isn't
        // taken into account here.
        const float score = potential / static_cast<float>(route.size()); // the same for all of the way
        for (const WorldCoordinates place : route)
            options.push_back({std::make_shared<BuildCommand>(player.Id, ImprovementData::Type::Road, place), score});
    }
}

} // namespace AI
