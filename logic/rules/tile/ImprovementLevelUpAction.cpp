/*
 * Raises an improvement by one level when its surroundings justify more than it has, and hands out
 * the rewards for growth. IsValid compares the stored level with the calculated one. Execute
 * writes the new level directly, while population and score come through pushed actions.
 */
#include "logic/rules/tile/ImprovementLevelUpAction.h"

#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/city/IncreasePopulationAction.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/score/IncreaseScoreAction.h"

bool ImprovementLevelUpAction::IsValid(const GameState& gameState) const
{
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    return tile && tile->improvement && gameState.GetGameLogicData().TryGetData(tile->improvement->type) &&
           tile->improvement->level < ActionUtils::CalculateImprovementLevel(gameState, *tile);
}

void ImprovementLevelUpAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!tile || !tile->improvement) return;
    // One action is one level. If 3 is calculated for an improvement at 1, it stands at 2
    // afterwards and IsValid still holds, so a further action can follow.
    ++tile->improvement->level;
    if (const ImprovementData* data = gameState.GetGameLogicData().TryGetData(tile->improvement->type))
        for (const GrowthRewards& reward : data->growthRewards) {
            // Population needs a city to live in, so a tile without a ruling city skips it; the
            // score below is given either way.
            if (tile->rulingCityCoordinates != WorldCoordinates::NULL_COORDINATES)
                for (int32_t left = reward.population; left > 0; --left)
                    PushAction<IncreasePopulationAction>(gameState, PlayerId, Coordinates, tile->rulingCityCoordinates);
            if (reward.score > 0) PushAction<IncreaseScoreAction>(gameState, PlayerId, reward.score, Coordinates, 0);
        }
    // Since then the buildings around follow.
    if (gameState.Version >= VersionManager::NAVAL_5) ActionUtils::CheckSurroundingArea(gameState, PlayerId, *tile);
}

std::string ImprovementLevelUpAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
