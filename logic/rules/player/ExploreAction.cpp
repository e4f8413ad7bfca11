#include "logic/rules/player/ExploreAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/city/UpdateCityConnectionsAction.h"
#include "logic/rules/city/UpdateRoutesAction.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/tile/ImprovementLevelUpAction.h"
#include "logic/score/IncreaseScoreAction.h"
#include "logic/score/ScoreSheet.h"

namespace {

constexpr int32_t SCORE_DELAY = 20;

/// Land that was hidden may have roads. Later versions look at them once, when the command ends.
void UpdateRoutes(GameState& gameState, uint8_t playerId)
{
    // Now new routes are looked for at the end of the command; for a while at once, and at first not at all.
    if (gameState.Version >= VersionManager::SKIN_PACK_3_VERSION_2)
        gameState.HasFlaggedNeedForUpdateRoutes = true;
    else if (gameState.Version >= VersionManager::REFACTOR_VERSION) {
        PushAction<UpdateCityConnectionsAction>(gameState, playerId, std::vector<uint8_t>{playerId});
        PushAction<UpdateRoutesAction>(gameState, playerId);
    }
}

void FindLighthouseV99(GameState& gameState, const PlayerState& player, const TileData& tile)
{
    if (!ExploreLightHouseTask::EvaluateTile(tile, gameState)) return;
    ActionUtils::EnableTask(gameState, player, TaskData::Type::ExploreLighthouses);
    PushAction<ImprovementLevelUpAction>(gameState, player.Id, tile.coordinates);
    gameState.CheckTask(player, TaskData::Type::ExploreLighthouses);
}

} // namespace

bool ExploreAction::IsValid(const GameState& gameState) const
{
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    return tile && !tile->GetExplored(PlayerId);
}

void ExploreAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    PlayerState* player = gameState.TryGetPlayer(PlayerId);
    if (!tile || !player) return;
    tile->SetExplored(PlayerId, true);
    UpdateRoutes(gameState, PlayerId);
    PushAction<IncreaseScoreAction>(gameState, PlayerId, ScoreSheet::exploreValue, Coordinates, SCORE_DELAY);
    const TileData* const seen[] = {tile};
    ActionUtils::CheckTribeConnection(gameState, *player, seen);

    // The task of exploring gave way to the lighthouses, whose first version had its own way.
    if (gameState.Version < VersionManager::NAVAL_1)
        ActionUtils::CountExploredTile(gameState, *player);
    else if (gameState.Version == VersionManager::NAVAL_1)
        FindLighthouseV99(gameState, *player, *tile);
    else if (ExploreLightHouseTask::EvaluateTile(*tile, gameState))
        ActionUtils::OnRevealLighthouseTile(gameState, *player, Coordinates);
}

std::string ExploreAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
