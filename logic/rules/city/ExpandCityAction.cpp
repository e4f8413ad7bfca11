/*
 * Claims the tiles within a city's border that its owner does not have yet. The border size must
 * have been raised beforehand, as CityRewardAction does, because nothing here changes it.
 */
#include "logic/rules/city/ExpandCityAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/city/CityLand.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/score/IncreaseScoreAction.h"
#include "logic/score/ScoreExtensions.h"
#include "logic/score/ScoreSheet.h"

void ExpandCityAction::Execute(GameState& gameState)
{
    const TileData* city = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    PlayerState* player = gameState.TryGetPlayer(PlayerId);
    if (!city || !city->HasImprovement(ImprovementData::Type::City) || !player) return;

    std::vector<const TileData*> newTiles;
    for (TileData* tile : ActionUtils::GetCityArea(gameState, *city)) {
        // A tile the player already owns keeps its ruling city, even if that is another one, and
        // brings no score again.
        if (tile->owner == PlayerId) continue;
        newTiles.push_back(tile);
        const int32_t score = ScoreSheet::tileValue + ScoreExtensions::CalculateImprovementScore(gameState, *tile);
        PushAction<IncreaseScoreAction>(gameState, PlayerId, score, tile->coordinates, 100);
        tile->owner = PlayerId;
        tile->rulingCityCoordinates = Coordinates;
    }
    // Scores, population and land are handled in this order, so the actions they push run in the
    // reverse order.
    ActionUtils::AddPopulationForTiles(gameState, newTiles, PlayerId, Coordinates);
    CityLand::Settle(gameState, *player, *city);
}
