/*
 * Takes levels off an improvement that stands higher than its surroundings now justify, and takes
 * the population back from the ruling city. IsValid compares the stored level with the calculated
 * one and changes nothing. Execute lowers the stored level at once, but leaves the loss of
 * population to actions that it pushes.
 */
#include "logic/rules/tile/ImprovementLevelDownAction.h"

#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/city/DecreasePopulationAction.h"
#include "logic/rules/consequences/ActionUtils.h"

bool ImprovementLevelDownAction::IsValid(const GameState& gameState) const
{
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    return tile && tile->improvement && gameState.GetGameLogicData().TryGetData(tile->improvement->type) &&
           ActionUtils::CalculateImprovementLevel(gameState, *tile) < tile->improvement->level;
}

void ImprovementLevelDownAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!tile || !tile->improvement || tile->improvement->level == 0) return;
    // The cut is capped at the present level, so the unsigned number cannot wrap: an Amount of 3
    // on level 2 takes 2 and leaves 0.
    tile->improvement->level -= std::min(Amount, tile->improvement->level);
    const ImprovementData* data = gameState.GetGameLogicData().TryGetData(tile->improvement->type);
    // Each point of population is an action of its own. Without a ruling city the level still
    // falls, but no population is taken.
    if (data && tile->rulingCityCoordinates != WorldCoordinates::NULL_COORDINATES)
        for (const GrowthRewards& reward : data->growthRewards)
            for (int32_t left = reward.population; left > 0; --left)
                PushAction<DecreasePopulationAction>(gameState, PlayerId, tile->rulingCityCoordinates);
    // Since then the buildings around follow.
    if (gameState.Version >= VersionManager::NAVAL_5) ActionUtils::CheckSurroundingArea(gameState, PlayerId, *tile);
}

std::string ImprovementLevelDownAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
