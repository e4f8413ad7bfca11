#include "logic/ai/Situation.h"

#include "logic/ai/AI.h"
#include "logic/ai/AIState.h"
#include "logic/ai/OpinionManager.h"
#include "logic/ai/Ratings.h"
#include "logic/data/DataExtensions.h"
#include "logic/engine/PlayerDiplomacyExtensions.h"
#include "logic/engine/PlayerExtensions.h"
#include "logic/engine/UnitDataExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/ImprovementDataExtensions.h"
#include "logic/model/MapDataExtensions.h"

namespace AI {

namespace {

using PlayerDiplomacyExtensions::HasPeaceWith;

/// One look at the whole map.
class Survey {
public:
    Survey(const GameState& gameState, const PlayerState& player)
        : gameState(gameState), data(gameState.GetGameLogicData()), player(player), notes(AIState::Of(player)),
          movements(data.GetUnlockedMovements(&player))
    {}

    void Run()
    {
        for (const TileData& tile : gameState.Map.tiles)
            if (tile.GetExplored(player.Id)) Visit(tile);
        notes.foundMissions = notes.missions;
        AddExplorations();
        AdjustMilitaryNeeds();
        AddNoise();
        SortByScore(notes.missions);
        SortByScore(notes.hitList);
    }

private:
    void Visit(const TileData& tile)
    {
        notes.exploredTiles += 1;
        LookForUnknownLand(tile);
        if (tile.HasImprovement(ImprovementData::Type::Ruin) && !tile.unit) AddMission(MissionType::None, tile, 30);
        if (tile.HasImprovement(ImprovementData::Type::City)) {
            MakeMissionsForCity(tile);
            if (tile.owner == player.Id && tile.CanCityBeUpgraded(gameState)) notes.upgradeableCities.push_back(tile.coordinates);
        }
        if (tile.GetResource(gameState, player.Id)) MakeMissionsForResource(tile);
        if (!tile.unit) return;
        CollectMilitaryStatsFromTile(gameState, notes.playerMilitaryStats, tile);
        if (tile.unit->owner == player.Id)
            notes.sightings.push_back({tile.unit.TryGet(), notes.missions.size()});
        else
            UpdateHitlistForUnit(tile);
    }

    void AddMission(MissionType type, const TileData& tile, float score) { notes.missions.push_back({type, &tile, score}); }

    void LookForUnknownLand(const TileData& tile)
    {
        if (!tile.CanBeAccessedWithMovements(gameState, movements)) return;
        const int32_t sight = tile.altitude > 1 ? 2 : 1;
        int32_t unknown = 0;
        for (const TileData* near : MapDataExtensions::GetArea(gameState.Map, tile.coordinates, sight, true, false))
            unknown += !near->GetExplored(player.Id);
        if (unknown >= 2) explorations.push_back({MissionType::None, &tile, static_cast<float>(5 * unknown)});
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
        if (player.opinions->GetOpinion(city.owner) < 0)
            notes.enemyPopulation += std::min<int32_t>(city.improvement->population, 5);
        const bool isHeld = city.unit && city.unit->owner != player.Id;
        AddMission(MissionType::Capture, city, aggression * (isHeld ? 0.005f : 0.06f));
    }

    /// Some resources are gathered by whoever stands there.
    void MakeMissionsForResource(const TileData& tile)
    {
        for (const ImprovementData* improvement : data.GetImprovementForResource(tile.resource->type))
            if (ImprovementDataExtensions::HasAbility(improvement, ImprovementAbility::Type::Manual) &&
                data.IsUnlocked(improvement->type(), &player))
                AddMission(MissionType::None, tile, 30);
    }

    void UpdateHitlistForUnit(const TileData& tile)
    {
        const UnitState& unit = *tile.unit;
        float score = 0;
        if (tile.HasImprovement(ImprovementData::Type::City))
            score = tile.owner == player.Id ? 100 : tile.owner == PlayerState::NO_PLAYER_ID ? 20 : 15;
        else if (tile.HasImprovement(ImprovementData::Type::Ruin))
            score = 20;

        const int32_t movement = UnitDataExtensions::GetMovement(unit, gameState);
        const bool isQuick = UnitDataExtensions::HasAbility(unit, UnitAbility::Type::Dash);
        const int32_t reach = unit.GetUnitData().range + (isQuick ? movement : 0);
        float threat = 0;
        for (const WorldCoordinates place : UnitDataExtensions::GetAttackOptions(unit, gameState, reach)) {
            const TileData& target = *MapDataExtensions::GetTile(gameState.Map, place);
            if (target.unit && target.unit->owner == player.Id) threat = std::max(threat, RateBattle(gameState, unit, target));
        }
        score += threat / 5;

        for (const WorldCoordinates place : UnitDataExtensions::GetMovementOptions(unit, gameState, movement)) {
            const TileData& target = *MapDataExtensions::GetTile(gameState.Map, place);
            if (!target.HasImprovement(ImprovementData::Type::City)) continue;
            if (target.owner == player.Id) score += 30;
            if (target.owner == PlayerState::NO_PLAYER_ID) score += 10;
        }
        if (score > 0) notes.hitList.push_back({&unit, score});
    }

    void AddExplorations()
    {
        SortByScore(explorations);
        const size_t cities = notes.PlayerMapData.cityTiles.size();
        explorations.resize(std::min(explorations.size(), cities == 0 ? 1 : 3 * cities));
        notes.missions.insert(notes.missions.end(), explorations.begin(), explorations.end());
    }

    /// Against archers one has to be quick, against the sturdy one has to hit hard, against the quick one has to hold out.
    void AdjustMilitaryNeeds()
    {
        MilitaryStats& needs = notes.militaryNeeds;
        for (const auto& [otherId, army] : notes.playerMilitaryStats) {
            const PlayerState* other = gameState.TryGetPlayer(otherId);
            if (otherId == player.Id || !other) continue;
            const float weight = PlayerDiplomacyExtensions::HasWarWith(player, *other, gameState) ? 2
                                 : HasPeaceWith(player, otherId)                                  ? 0
                                                                                                  : 1;
            needs.Movement += weight * std::max(0.0f, army.Range);
            needs.Range += weight * (std::max(0.0f, army.Defense) * 0.5f);
            needs.Attack += weight * std::max(0.0f, army.Defense);
            needs.Defense += weight * std::max(0.0f, army.Movement);
            needs.Defense += weight * (std::max(0.0f, army.Attack) * 0.25f);
        }
        const MilitaryStats* own = notes.playerMilitaryStats.Find(player.Id);
        if (!own) return;
        needs.Defense -= own->Defense;
        needs.Attack -= own->Attack;
        needs.Movement -= own->Movement;
        needs.Range -= own->Range;
    }

    void AddNoise()
    {
        int32_t counter = 501;
        for (Mission& mission : notes.missions) mission.score += StupidFactor(gameState, player, counter++, 0);
        for (UnitTarget& target : notes.hitList) target.score += StupidFactor(gameState, player, counter++, 0);
    }

    const GameState& gameState;
    const GameLogicData& data;
    const PlayerState& player;
    AIState& notes;
    std::vector<const TerrainData*> movements;
    std::vector<Mission> explorations;
};

} // namespace

void SurveyMap(const GameState& gameState, const PlayerState& player)
{
    if (enableLog) Log::Verbose("Make missions for {0}", player);
    AIState& notes = AIState::Of(player);
    notes.Clear();
    MapDataExtensions::GetPlayerUnits(gameState.Map, player.Id, notes.PlayerMapData.units);
    MapDataExtensions::GetPlayerEmpireTiles(gameState.Map, player.Id, notes.PlayerMapData.empireTiles);
    MapDataExtensions::GetPlayerCityTiles(gameState.Map, player.Id, notes.PlayerMapData.cityTiles);
    if (player.Id != PlayerState::NATURE_PLAYER_ID) Survey(gameState, player).Run();
}

void AnalyzeSituation(const GameState& gameState, const PlayerState& player)
{
    SurveyMap(gameState, player);
    for (const AIState::Sighting& sighting : AIState::Of(player).sightings)
        for (const TileData* tile : MapDataExtensions::GetTileNeighbors(gameState.Map, sighting.unit->coordinates))
            RateBlockedTile(gameState, player, *tile);
}

float RateBlockedTile(const GameState& gameState, const PlayerState& player, const TileData& tile)
{
    AIState& notes = AIState::Of(player);
    if (const float* known = notes.blockedTiles.Find(tile.coordinates)) return *known;
    float sum = 0;
    for (const auto& [unit, missionCount] : notes.sightings)
        if (MapDataExtensions::ChebyshevDistance(unit->coordinates, tile.coordinates) == 1)
            sum += RatePosition(gameState, player, *unit, tile, false, std::span(notes.foundMissions).first(missionCount));
    return notes.blockedTiles[tile.coordinates] = sum;
}

} // namespace AI
