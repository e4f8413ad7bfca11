/*
 * Turns the map into the notes in the player's AIState. One pass over all tiles gathers the
 * player's units, land and cities; a second one over the explored tiles makes scored missions and
 * records the units met there as sightings. Targets, army needs and the worth of blocked tiles are
 * worked out from these sightings on request and then kept. So AnalyzeSituation has to come first.
 * The notes hold pointers to tiles and units of the given GameState and are of use only while that
 * stays in place.
 */
#include "logic/ai/Situation.h"

#include "logic/ai/AI.h"
#include "logic/ai/AIState.h"
#include "logic/ai/OpinionManager.h"
#include "logic/ai/Ratings.h"
#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/paths/Ground.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/UnitDataExtensions.h"

namespace AI {

using PlayerDiplomacyExtensions::HasPeaceWith;

// ---- Where to go

namespace {

/// The tiles that a player has not explored, a byte each, with a known rim around the map so that counting needs no checks.
class UnknownLand {
public:
    // A tile starts as 1 and drops to 0 when it is listed as explored, while the rim stays 0. With
    // a map 10 wide the stride is 14, and the tile (0, 0) lies at 2 + 2 * 14 = 30.
    UnknownLand(const MapData& map, const std::vector<const TileData*>& explored)
        : stride(map.width + 2 * RIM), cells(static_cast<size_t>(stride) * (map.height + 2 * RIM)), rows(cells.size())
    {
        for (int32_t y = 0; y < map.height; ++y) std::fill_n(&cells[IndexOf({0, y})], map.width, 1);
        for (const TileData* tile : explored) cells.at(IndexOf(tile->coordinates)) = 0;
        for (size_t i = 1; i + 1 < cells.size(); ++i) rows[i] = static_cast<uint8_t>(cells[i - 1] + cells[i] + cells[i + 1]);
    }

    /// The radius is 1 or 2.
    int32_t CountAround(WorldCoordinates center, int32_t radius) const
    {
        const size_t middle = IndexOf(center);
        // Three sums cover the nine cells of radius 1. Radius 2 adds the outer columns of these
        // rows, 6 cells, and then the full rows above and below, 10 cells, which makes 25 with
        // none counted twice.
        int32_t count = rows[middle - stride] + rows[middle] + rows[middle + stride];
        if (radius == 1) return count;
        for (int32_t y = -1; y <= 1; ++y) count += cells[middle + y * stride - 2] + cells[middle + y * stride + 2];
        for (int32_t x = -2; x <= 2; ++x) count += cells[middle + x - 2 * stride] + cells[middle + x + 2 * stride];
        return count;
    }

private:
    // It has to be at least as wide as the largest radius asked for, or counting at the map's edge
    // would read outside the vector or wrap into the next row.
    static constexpr int32_t RIM = 2;
    size_t IndexOf(WorldCoordinates place) const { return static_cast<size_t>(place.x + RIM + (place.y + RIM) * stride); }

    // The order of these members matters: stride gives the size of cells, and cells that of rows.
    int32_t stride;
    std::vector<uint8_t> cells;
    std::vector<uint8_t> rows; // the sum of each cell and of those beside it
};

/// One look at the whole map. It is taken before every move, so it asks the cheap questions first.
class Survey {
public:
    // Only adds to the lists, so the notes must have been cleared before. The player's units and
    // cities are taken from the whole map, not just from the explored tiles.
    Survey(const GameState& gameState, const PlayerState& player)
        : gameState(gameState), data(gameState.GetGameLogicData()), player(player), notes(AIState::Of(player)),
          movements(data.GetUnlockedMovements(&player))
    {
        for (const TileData& tile : gameState.Map.tiles) {
            if (tile.GetExplored(player.Id)) notes.exploredTiles.push_back(&tile);
            if (tile.unit && tile.unit->owner == player.Id) notes.PlayerMapData.units.push_back(tile.unit.TryGet());
            const bool isOwn = tile.owner == player.Id, isCity = tile.HasImprovement(ImprovementData::Type::City);
            if (isOwn) notes.PlayerMapData.empireTiles.push_back(&tile);
            if (isOwn && isCity) notes.PlayerMapData.cityTiles.push_back(&tile);
            // These are listed explored or not, because RateCitiesInReach asks later what the
            // unit's owner has explored, not what this player has.
            if (isCity && (isOwn || tile.owner == PlayerState::NO_PLAYER_ID)) notes.openCities.push_back(&tile);
        }
    }

    void Run()
    {
        FindGatherings();
        const UnknownLand unknown(gameState.Map, notes.exploredTiles);
        for (const TileData* tile : notes.exploredTiles) {
            LookForUnknownLand(*tile, unknown);
            Visit(*tile);
        }
        // A sighting remembers how many missions were known when its unit was met, which only fits
        // the list in the order of finding. A unit met after three missions has the count 3, and
        // RateBlockedTile gives it just those three. So the copy has to be made before
        // explorations and sorting change the list.
        notes.foundMissions = notes.missions;
        AddExplorations();
        int32_t counter = FIRST_MISSION_COUNTER;
        // Each mission gets its own number, and MakeHitlist goes on after the last one. With 40
        // missions these are 501 to 540, and the targets start at 541.
        for (Mission& mission : notes.missions) mission.score += StupidFactor(gameState, player, counter++, 0);
        SortByScore(notes.missions);
    }

    static constexpr int32_t FIRST_MISSION_COUNTER = 501;

private:
    void Visit(const TileData& tile)
    {
        if (tile.HasImprovement(ImprovementData::Type::Ruin) && !tile.unit) AddMission(MissionType::None, tile, 30);
        if (tile.HasImprovement(ImprovementData::Type::City)) MakeMissionsForCity(tile);
        if (tile.resource) MakeMissionsForResource(tile);
        if (tile.unit) notes.sightings.push_back({&tile, notes.missions.size()});
    }

    void AddMission(MissionType type, const TileData& tile, float score) { notes.missions.push_back({type, &tile, score}); }

    void LookForUnknownLand(const TileData& tile, const UnknownLand& land)
    {
        // An altitude above 1 widens the view to two tiles each way. The tile itself is explored
        // and adds nothing, so low ground gives at most 8 * 5 = 40 points and high ground 24 * 5 =
        // 120.
        const int32_t unknown = land.CountAround(tile.coordinates, tile.altitude > 1 ? 2 : 1);
        if (unknown >= 2 && tile.CanBeAccessedWithMovements(gameState, movements))
            explorations.push_back({MissionType::None, &tile, static_cast<float>(5 * unknown)});
    }

    void MakeMissionsForCity(const TileData& city)
    {
        if (city.owner == PlayerState::NO_PLAYER_ID) {
            if (!city.unit) AddMission(MissionType::Capture, city, 50);
            return;
        }
        if (city.owner == player.Id) {
            if (city.unit && city.unit->owner != player.Id) AddMission(MissionType::None, city, 200);
            return;
        }
        if (HasPeaceWith(player, city.owner)) return;
        const auto aggression = static_cast<float>(PlayerExtensions::GetAggression(player, city.owner, gameState));
        // Players at peace were sorted out above, so this counts only cities of others whom the
        // player thinks ill of, with at most 5 for each city. The sum feeds the wish for
        // infiltrating units in GetDesiredUnitStats.
        if (player.opinions->GetOpinion(city.owner) < 0)
            notes.enemyPopulation += std::min<int32_t>(city.improvement->population, 5);
        const bool isHeld = city.unit && city.unit->owner != player.Id;
        // A city held by somebody else's unit is worth a twelfth of an open one: an aggression of
        // 1000 gives 5 instead of 60. The player's own unit inside doesn't count as holding it.
        AddMission(MissionType::Capture, city, aggression * (isHeld ? 0.005f : 0.06f));
    }

    /// Some resources are gathered by whoever stands there.
    void FindGatherings()
    {
        for (const auto& [type, improvement] : data.AllImprovementData()) {
            if (!ArrayExtensions::Contains(improvement.improvementAbilities, ImprovementAbility::Type::Manual)) continue;
            // An improvement with several terrain requirements can add the same resource more than
            // once. Two entries later give two missions of 30 on one tile.
            for (const TerrainRequirements& requirement : improvement.terrainRequirements)
                if (requirement.resource && requirement.resource->type() != ResourceData::Type::None &&
                    data.IsUnlocked(type, &player))
                    gatherings.push_back(requirement.resource->type());
        }
    }

    void MakeMissionsForResource(const TileData& tile)
    {
        for (const ResourceData::Type type : gatherings)
            if (type == tile.resource->type && IsResourceVisible(gameState, player, type))
                AddMission(MissionType::None, tile, 30);
    }

    void AddExplorations()
    {
        // Cutting keeps the front of the list, so sorting has to come first. Without a city one
        // exploration is left, with two cities up to six.
        SortByScore(explorations);
        const size_t cities = notes.PlayerMapData.cityTiles.size();
        explorations.resize(std::min(explorations.size(), cities == 0 ? 1 : 3 * cities));
        notes.missions.insert(notes.missions.end(), explorations.begin(), explorations.end());
    }

    const GameState& gameState;
    const GameLogicData& data;
    const PlayerState& player;
    AIState& notes;
    std::vector<const TerrainData*> movements;
    ShortList<ResourceData::Type, 8> gatherings; // once for each way in which a unit can gather them
    std::vector<Mission> explorations;
};

} // namespace

// For nature the survey is constructed too, which fills the lists of units, tiles and cities, but
// without Run there are no sightings and no missions.
void AnalyzeSituation(const GameState& gameState, const PlayerState& player)
{
    if (enableLog) Log::Verbose("Make missions for {0}", player);
    AIState::Of(player).Clear();
    Survey survey(gameState, player);
    if (player.Id != PlayerState::NATURE_PLAYER_ID) survey.Run();
}

// ---- Whom to fight

namespace {

/// Asks what each of the unit's attacks on the player's would be worth to it, until one says yes.
template<class F> bool AnyAttack(const GameState& gameState, const PlayerState& player, const UnitState& unit, F&& ask)
{
    const bool isQuick = UnitDataExtensions::HasAbility(unit, UnitAbility::Type::Dash);
    const int32_t reach = unit.GetUnitData().range + (isQuick ? UnitDataExtensions::GetMovement(unit, gameState) : 0);
    const auto& own = AIState::Of(player).PlayerMapData.units;
    const auto isNear = [&](const UnitState* other) {
        return MapDataExtensions::ChebyshevDistance(other->coordinates, unit.coordinates) <= reach;
    };
    if (std::none_of(own.begin(), own.end(), isNear)) return false;
    for (const WorldCoordinates place : UnitDataExtensions::GetAttackOptions(unit, gameState, reach)) {
        const TileData& target = *MapDataExtensions::GetTile(gameState.Map, place);
        // The answer of ask decides whether to go on: MakeHitlist says no each time to find the
        // highest worth, while CountTargets stops at the first above 0.
        if (target.unit && target.unit->owner == player.Id && ask(RateBattle(gameState, unit, target))) return true;
    }
    return false;
}

/// The cities that the unit could enter next: the player's own, and villages.
float RateCitiesInReach(const GameState& gameState, const PlayerState& player, const UnitState& unit)
{
    constexpr int32_t QUICKEST = Ground::STEP / Ground::QUICK_STEP; // tiles for a point of movement
    const TileData& here = *MapDataExtensions::GetTile(gameState.Map, unit.coordinates);
    const bool startsQuickly =
        here.terrain == TerrainData::Type::Ice || here.HasRoad() || here.HasRoadTo(here, gameState, unit.owner);
    const int32_t movement = UnitDataExtensions::GetMovement(unit, gameState);
    // As far as the unit could get if each step were a quick one, less one tile after a slow
    // start. It must not come out too small, since without a city inside it the score is 0 and the
    // real movement options are not asked for.
    const int32_t reach = std::max(1, movement * QUICKEST - (startsQuickly ? 0 : 1));
    const auto isNear = [&](const TileData* city) { // and free, as far as its player knows
        return MapDataExtensions::ChebyshevDistance(city->coordinates, unit.coordinates) <= reach &&
               city->GetExplored(unit.owner) && !city->GetUnit(gameState, unit.owner);
    };
    const std::vector<const TileData*>& cities = AIState::Of(player).openCities;
    float score = 0;
    if (std::none_of(cities.begin(), cities.end(), isNear)) return score;
    for (const WorldCoordinates place : UnitDataExtensions::GetMovementOptions(unit, gameState, movement)) {
        const TileData& tile = *MapDataExtensions::GetTile(gameState.Map, place);
        if (!tile.HasImprovement(ImprovementData::Type::City)) continue;
        if (tile.owner == player.Id) score += 30;
        if (tile.owner == PlayerState::NO_PLAYER_ID) score += 10;
    }
    return score;
}

/// What the unit holds or keeps others from.
float RateGuarded(const PlayerState& player, const TileData& tile)
{
    if (tile.HasImprovement(ImprovementData::Type::City))
        return tile.owner == player.Id ? 100 : tile.owner == PlayerState::NO_PLAYER_ID ? 20 : 15;
    return tile.HasImprovement(ImprovementData::Type::Ruin) ? 20 : 0;
}

// A unit in one of the player's cities whose best attack is worth 50, with one free village in
// reach, scores 100 + 50 / 5 + 10 = 120. Units that hold nothing and threaten nothing stay off the
// list.
void MakeHitlist(const GameState& gameState, const PlayerState& player)
{
    AIState& notes = AIState::Of(player);
    for (const auto& [tile, _] : notes.sightings) {
        if (tile->unit->owner == player.Id) continue;
        float threat = 0;
        AnyAttack(gameState, player, *tile->unit, [&](float worth) { return threat = std::max(threat, worth), false; });
        const float score = RateGuarded(player, *tile) + threat / 5 + RateCitiesInReach(gameState, player, *tile->unit);
        if (score > 0) notes.hitList.push_back({tile->unit.TryGet(), score});
    }
    int32_t counter = Survey::FIRST_MISSION_COUNTER + static_cast<int32_t>(notes.missions.size());
    for (UnitTarget& target : notes.hitList) target.score += StupidFactor(gameState, player, counter++, 0);
    SortByScore(notes.hitList);
}

/// Against archers one has to be quick, against the sturdy one has to hit hard, against the quick one has to hold out.
void AdjustMilitaryNeeds(const GameState& gameState, const PlayerState& player)
{
    if (enableLog) Log::Verbose("Adjust military needs");
    AIState& notes = AIState::Of(player);
    for (const auto& [tile, _] : notes.sightings) CollectMilitaryStatsFromTile(gameState, notes.playerMilitaryStats, *tile);
    MilitaryStats& needs = notes.militaryNeeds;
    for (const auto& [otherId, army] : notes.playerMilitaryStats) {
        const PlayerState* other = gameState.TryGetPlayer(otherId);
        if (otherId == player.Id || !other) continue;
        const float weight = PlayerDiplomacyExtensions::HasWarWith(player, *other, gameState) ? 2
                             : HasPeaceWith(player, otherId)                                  ? 0
                                                                                              : 1;
        // Each strength of another army raises the need for what answers it. An army at war with
        // the player and with a Defense of 6 adds 12 to Attack and 6 to Range. A negative strength
        // adds nothing.
        needs.Movement += weight * std::max(0.0f, army.Range);
        needs.Range += weight * (std::max(0.0f, army.Defense) * 0.5f);
        needs.Attack += weight * std::max(0.0f, army.Defense);
        needs.Defense += weight * std::max(0.0f, army.Movement);
        needs.Defense += weight * (std::max(0.0f, army.Attack) * 0.25f);
    }
    const MilitaryStats own = notes.playerMilitaryStats[player.Id];
    // What the player already has comes off, so a need can fall below 0 and then speaks against
    // more of the same.
    needs.Defense -= own.Defense;
    needs.Attack -= own.Attack;
    needs.Movement -= own.Movement;
    needs.Range -= own.Range;
}

} // namespace

void StudyTargets(const GameState& gameState, const PlayerState& player)
{
    // MakeHitlist adds to the list without emptying it, so a second run would enter each target
    // twice. The flag prevents that.
    if (!std::exchange(AIState::Of(player).knowsTargets, true)) MakeHitlist(gameState, player);
}

// Has to use the same three terms as MakeHitlist, or the number would change once StudyTargets has
// run. It doesn't keep its result.
size_t CountTargets(const GameState& gameState, const PlayerState& player)
{
    const AIState& notes = AIState::Of(player);
    if (notes.knowsTargets) return notes.hitList.size();
    // What is quickly known comes first: nothing that is added to a score is below 0.
    return static_cast<size_t>(std::ranges::count_if(notes.sightings, [&](const AIState::Sighting& sighting) {
        const UnitState& unit = *sighting.tile->unit;
        return unit.owner != player.Id && (RateGuarded(player, *sighting.tile) > 0 ||
                                           AnyAttack(gameState, player, unit, [](float worth) { return worth > 0; }) ||
                                           RateCitiesInReach(gameState, player, unit) > 0);
    }));
}

void StudyArmies(const GameState& gameState, const PlayerState& player)
{
    // The needs are running sums, so a second run would add the armies once more.
    if (!std::exchange(AIState::Of(player).knowsArmies, true)) AdjustMilitaryNeeds(gameState, player);
}

void StudyEmpire(const GameState& gameState, const PlayerState& player)
{
    AIState& notes = AIState::Of(player);
    notes.upgradeableCities.clear();
    for (const TileData* city : notes.PlayerMapData.cityTiles)
        if (city->CanCityBeUpgraded(gameState)) notes.upgradeableCities.push_back(city->coordinates);
}

// ---- Single tiles

float RateBlockedTile(const GameState& gameState, const PlayerState& player, const TileData& tile)
{
    AIState& notes = AIState::Of(player);
    if (const float* known = notes.blockedTiles.Find(tile.coordinates)) return *known;
    float sum = 0;
    for (const auto& [other, missionCount] : notes.sightings)
        if (other->unit->owner == player.Id && MapDataExtensions::ChebyshevDistance(other->coordinates, tile.coordinates) == 1)
            sum += RatePosition(gameState, player, *other->unit, tile, false, std::span(notes.foundMissions).first(missionCount));
    return notes.blockedTiles[tile.coordinates] = sum;
}

bool IsResourceVisible(const GameState& gameState, const PlayerState& player, ResourceData::Type type)
{
    auto& visible = AIState::Of(player).visibleResources;
    const bool* known = visible.Find(type);
    // The assignment belongs to the last branch only: a known answer is returned as it is, even
    // when it is false.
    return known ? *known : visible[type] = gameState.GetGameLogicData().IsResourceVisibleToPlayer(type, &player);
}

const ResourceState* GetResource(const GameState& gameState, const PlayerState& player, const TileData& tile)
{
    if (!tile.resource || tile.improvement || !tile.GetExplored(player.Id)) return nullptr;
    return IsResourceVisible(gameState, player, tile.resource->type) ? tile.resource.TryGet() : nullptr;
}

} // namespace AI
