/*
 * Answers questions about units and improvements without changing the game state. WillUnitEmbark
 * decides whether a unit boards or leaves a vehicle on its target tile and asks CanPlayerEmbark
 * about the owner's technology. GetAdjacencyBonusAt adds up what the neighbours give an
 * improvement, and GetPopulationAt turns that bonus into people.
 */
#include "logic/data/DataExtensions.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/model/support/ArrayExtensions.h"
#include "logic/queries/TileDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"

namespace ActionUtils {

bool CanPlayerEmbark(const GameState& gameState, const PlayerState& player)
{
    const GameLogicData& data = gameState.GetGameLogicData();
    const TribeData* tribe = data.TryGetData(player.tribe);
    if (!tribe) return false;
    // The ability hangs on improvements, not on the technology itself, so the search goes through
    // what each unlocked technology offers this tribe. The first match is enough.
    for (const TechData* known : data.GetUnlockedTech(&player))
        for (const ImprovementData* improvement : data.GetImprovementsFromTech(known, tribe))
            if (ImprovementDataExtensions::HasAbility(improvement, ImprovementAbility::Type::Embark)) return true;
    return false;
}

EmbarkStatus WillUnitEmbark(const UnitState* unit, const TileData& target, const GameState& gameState)
{
    if (!unit) return EmbarkStatus::None;
    const UnitData& data = unit->GetUnitData();
    const bool needsShip = !UnitDataExtensions::IsAquatic(data) && !UnitDataExtensions::HasAbility(data, UnitAbility::Type::Fly);
    if (needsShip && (target.IsWater() || target.IsWetland()) && TileDataExtensions::HasEmbarkImprovement(target, gameState)) {
        const PlayerState* owner = gameState.TryGetPlayer(unit->owner);
        // This answer is final; the shore test below is not reached.
        if (!owner || !CanPlayerEmbark(gameState, *owner)) return EmbarkStatus::None;
        // On other ground the code falls through to the shore test, where water or wetland passes
        // only with a city on it.
        if (target.owner == unit->owner || PlayerDiplomacyExtensions::HasPeaceWith(*owner, target.owner))
            return EmbarkStatus::Embark;
    }
    // A city counts as shore whatever terrain it stands on.
    const bool isShore = target.HasImprovement(ImprovementData::Type::City) || (target.IsLand() && !target.IsWetland());
    return isShore && UnitDataExtensions::IsVehicle(data) ? EmbarkStatus::Disembark : EmbarkStatus::None;
}

int32_t GetAdjacencyBonusAt(const GameState& gameState, const TileData& tile, const ImprovementData& improvementData)
{
    const bool isPicky = ImprovementDataExtensions::HasAbility(&improvementData, ImprovementAbility::Type::Picky);
    ShortList<int32_t, 8> counted; // improvements and resources by their number, which may be the same
    int32_t level = 0;
    // Neighbours of one type with levels 1, 2 and 3 add 6, or just 1 if the improvement is picky.
    // A level below 1 still counts as 1.
    const auto count = [&](int32_t type, int32_t amount) {
        if (!isPicky)
            level += std::max(amount, 1);
        else if (ArrayExtensions::AddOnce(counted, type))
            ++level;
    };
    if (improvementData.adjacencyImprovements.empty()) return 0;
    for (const TileData* neighbor : MapDataExtensions::GetTileNeighbors(gameState.Map, tile.coordinates)) {
        if (neighbor->owner != tile.owner) continue;
        for (const auto& [improvement, resource] : improvementData.adjacencyImprovements) {
            if (improvement && neighbor->HasImprovement(improvement->type()))
                count(improvement->idx, neighbor->improvement->level);
            // A resource counts as long as nothing is built on its tile.
            if (resource && neighbor->HasResource(resource->type()) && !neighbor->improvement) count(resource->idx, 1);
        }
    }
    return level;
}

int32_t GetPopulationAt(const GameState& gameState, const TileData& tile, const ImprovementData& improvementData)
{
    // With 1 person as base reward, a bonus of 3 and 2 people per growth step this gives 1 + 3 * 2
    // = 7. The bonus is not capped by maxLevel here.
    return DataExtensions::GetPopulation(improvementData.rewards) +
           GetAdjacencyBonusAt(gameState, tile, improvementData) * DataExtensions::GetPopulation(improvementData.growthRewards);
}

} // namespace ActionUtils
