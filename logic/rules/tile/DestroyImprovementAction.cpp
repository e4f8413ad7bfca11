/*
 * Takes an improvement off its tile and undoes what it gave: score, population, roads, and the
 * resource it was built on. All that depends on the improvement is worked out while it still
 * stands, and only then is it removed. The lost score goes straight to the stack, the other losses
 * are gathered as sub actions first.
 */
#include "logic/rules/tile/DestroyImprovementAction.h"

#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/city/DecreasePopulationAction.h"
#include "logic/rules/city/UpdateCityConnectionsAction.h"
#include "logic/rules/city/UpdateRoutesAction.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/score/DecreaseScoreAction.h"
#include "logic/score/ScoreExtensions.h"

void DestroyImprovementAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!tile || !tile->improvement) return;
    PushAction<DecreaseScoreAction>(gameState, PlayerId, ScoreExtensions::CalculateImprovementScore(gameState, *tile));

    // If the type has no data, the improvement and its score still go, but people, resource and
    // routes are left as they are.
    if (const ImprovementData* data = gameState.GetGameLogicData().TryGetData(tile->improvement->type)) {
        if (MapDataExtensions::GetTile(gameState.Map, tile->rulingCityCoordinates)) {
            // The present level counts, not the one it was built with. If that level gives 3
            // people, three actions are added.
            int32_t people = ImprovementExtensions::CalculateImprovementPopulationAtLevel(*data, tile->improvement->level);
            for (; people > 0; --people) AddSubAction<DecreasePopulationAction>(PlayerId, tile->rulingCityCoordinates);
        }
        // If several requirements name a resource, the last one stays, because each replaces the
        // one before.
        for (const TerrainRequirements& required : data->terrainRequirements) // what it stood on is there again
            if (required.resource && required.resource->type() != ResourceData::Type::None)
                tile->resource.emplace(required.resource->type());
        if (ImprovementDataExtensions::IsRouteOpener(data) ||
            ImprovementDataExtensions::HasAbility(data, ImprovementAbility::Type::Bridge)) {
            AddSubAction<UpdateRoutesAction>(PlayerId);
            AddSubAction<UpdateCityConnectionsAction>(PlayerId, std::vector<uint8_t>{PlayerId});
            // The road goes at once, so the updates added above no longer find it when they run.
            tile->hasRoad = false;
        }
    }
    tile->improvement = nullptr;
    ActionUtils::CheckSurroundingArea(gameState, PlayerId, *tile);
    CommitSubActionsToStack(gameState.ActionStack);
}

std::string DestroyImprovementAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
