/*
 * Works out which level an improvement should have and queues the single steps that lead there.
 * CalculateImprovementLevel reads the state and gives the target, UpdateImprovementLevel compares
 * it with the stored level, and PushLevels turns the difference into actions. The stored level is
 * not written here; it stays as it is until those actions run. CheckSurroundingArea repeats this
 * for the neighbourhood of a changed tile, CheckIceBankLevels for the ice banks of the whole map.
 */
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/tile/ImprovementLevelDownAction.h"
#include "logic/rules/tile/ImprovementLevelUpAction.h"

namespace ActionUtils {

/// The engine drops those that are too many by the time they run.
static void PushLevels(GameState& gameState, uint8_t playerId, const TileData& tile, int32_t level)
{
    // From level 1 to 3 this pushes two actions up, from 3 to 1 the next loop pushes two down, and
    // at equal levels neither loop runs.
    for (int32_t reached = tile.improvement->level; reached < level; ++reached)
        PushAction<ImprovementLevelUpAction>(gameState, playerId, tile.coordinates);
    for (int32_t reached = tile.improvement->level; reached > level; --reached)
        PushAction<ImprovementLevelDownAction>(gameState, playerId, tile.coordinates, 1);
}

void CheckSurroundingArea(GameState& gameState, uint8_t playerId, const TileData& tile)
{
    for (const TileData* near : MapDataExtensions::GetArea(gameState.Map, tile.coordinates, 1, true, true)) {
        if (!near->improvement) continue;
        const ImprovementData* data = gameState.GetGameLogicData().TryGetData(near->improvement->type);
        // Improvements without an adjacency list do not depend on their neighbours and are passed
        // over. The actions run in the name of playerId, even if the neighbour has another owner.
        if (data && !data->adjacencyImprovements.empty()) UpdateImprovementLevel(gameState, playerId, *near);
    }
}

// Returns the target level, not the stored one. A tile without an improvement yields 1 and pushes
// nothing.
int32_t UpdateImprovementLevel(GameState& gameState, uint8_t playerId, const TileData& tile, std::optional<int32_t> iceBankLevel)
{
    const int32_t level = CalculateImprovementLevel(gameState, tile, iceBankLevel);
    if (tile.improvement) PushLevels(gameState, playerId, tile, level);
    return level;
}

static int32_t GetPatinaLevel(const GameState& gameState, const ImprovementState& improvement, const ImprovementData& data)
{
    // A growth rate of 0 means no growth and must be caught before the division. The rest is cut
    // off: age 7 at a rate of 3 gives level 2.
    return data.growthRate == 0 ? 0 : improvement.GetAge(gameState) / data.growthRate;
}

/// Before NAVAL_5, neighbours counted without limit.
static int32_t CalculateImprovementLevelV104(const GameState& gameState, const TileData& tile,
                                             std::optional<int32_t> iceBankLevel)
{
    const ImprovementState& improvement = *tile.improvement;
    // Three explorers make level 4. This returns before maxLevel is looked at, so no cap applies
    // here.
    if (improvement.type == ImprovementData::Type::LightHouse) return static_cast<int32_t>(tile.explorers.size()) + 1;
    if (improvement.type == ImprovementData::Type::City) return improvement.level;
    const ImprovementData* data = gameState.GetGameLogicData().TryGetData(improvement.type);
    // Unknown improvements throw in these matches, while the newer calculation logs an error and
    // goes on with level 1.
    if (!data) throw DerevuvoWTFException("Congratulations");
    if (improvement.type == ImprovementData::Type::IceBank) return iceBankLevel ? *iceBankLevel : GetIceBankLevel(gameState);
    // Here a maxLevel of 0 keeps the stored level, whatever age or neighbours would give. In the
    // newer calculation it merely means that there is no cap.
    if (data->maxLevel == 0) return improvement.level;
    if (ImprovementDataExtensions::HasAbility(data, ImprovementAbility::Type::Patina))
        return std::min(GetPatinaLevel(gameState, improvement, *data), data->maxLevel);
    return data->adjacencyImprovements.empty() ? improvement.level : GetAdjacencyBonusAt(gameState, tile, *data);
}

int32_t CalculateImprovementLevel(const GameState& gameState, const TileData& tile, std::optional<int32_t> iceBankLevel)
{
    if (!tile.improvement) return 1;
    // Old matches count levels in a way of their own.
    if (gameState.Version < VersionManager::NAVAL_5) return CalculateImprovementLevelV104(gameState, tile, iceBankLevel);
    const ImprovementState& improvement = *tile.improvement;
    const ImprovementData* data = gameState.GetGameLogicData().TryGetData(improvement.type);
    if (!data) {
        Log::Error("No data found for improvement {0}", improvement.type);
        return 1;
    }
    // The stored level is the fallback. Each rule below that applies replaces the result of the
    // ones before, so their order decides: the ice bank comes last and wins.
    int32_t level = improvement.level;
    if (improvement.type == ImprovementData::Type::LightHouse) level = static_cast<int32_t>(tile.explorers.size()) + 1;
    if (ImprovementDataExtensions::HasAbility(data, ImprovementAbility::Type::Patina))
        level = GetPatinaLevel(gameState, improvement, *data);
    if (!data->adjacencyImprovements.empty()) level = GetAdjacencyBonusAt(gameState, tile, *data);
    if (improvement.type == ImprovementData::Type::IceBank) level = iceBankLevel ? *iceBankLevel : GetIceBankLevel(gameState);
    // A computed 7 becomes 5 with a maxLevel of 5, but stays 7 with a maxLevel of 0.
    return data->maxLevel >= 1 ? std::min(level, data->maxLevel) : level;
}

int32_t GetIcebankTilesPerLevel(const GameState&) { return 20; }

int32_t GetIceBankLevel(const GameState& gameState)
{
    // Whole levels count: 59 ice tiles at 20 per level give 2, and the 60th brings the third if
    // maxLevel allows it.
    return std::min(MapDataExtensions::CountIceTiles(gameState) / GetIcebankTilesPerLevel(gameState),
                    gameState.GetGameLogicData().GetImprovementData(ImprovementData::Type::IceBank).maxLevel);
}

void CheckIceBankLevels(GameState& gameState)
{
    // GetIceBankLevel reads this entry of the game data, so its presence is tested first.
    if (!gameState.GetGameLogicData().TryGetData(ImprovementData::Type::IceBank)) return;
    std::optional<int32_t> level;
    for (const TileData& tile : gameState.Map.tiles) {
        if (!tile.HasImprovement(ImprovementData::Type::IceBank)) continue;
        // The ice is counted when the first ice bank turns up and the result is reused, so a map
        // without ice banks needs no count. Pushing actions leaves the ice as it is, so the number
        // holds for the whole loop.
        if (!level) level = GetIceBankLevel(gameState);
        PushLevels(gameState, tile.owner, tile, *level);
    }
}

} // namespace ActionUtils
