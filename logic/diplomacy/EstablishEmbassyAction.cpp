/*
 * Takes the price from the guest, notes the embassy with the host and uncovers the land around the
 * host's capital.
 */
#include "logic/diplomacy/EstablishEmbassyAction.h"

#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/player/ExploreAction.h"

void EstablishEmbassyAction::Execute(GameState& gameState)
{
    PlayerState* player = gameState.TryGetPlayer(PlayerId);
    PlayerState* opponent = gameState.TryGetPlayer(OpponentId);
    if (!player || !opponent) return;
    // The balance is not checked here; EstablishEmbassyCommand::Validate compares it with the same
    // embassyCost.
    player->SetCurrency(player->currency - gameState.GetGameLogicData().GetDiplomacyData().embassyCost);
    // Kept in the host's relation towards the guest, where DestroyEmbassyAction clears it.
    DiplomacyRelation& relation = PlayerDiplomacyExtensions::GetRelation(*opponent, PlayerId);
    relation.EmbassyLevel = 1;
    relation.EmbassyBuildTurn = static_cast<int32_t>(gameState.CurrentTurn);
    // Tiles that the guest has explored already get no action.
    for (const TileData* tile : MapDataExtensions::GetTileNeighbors(gameState.Map, opponent->startTile))
        if (!tile->GetExplored(PlayerId)) PushAction<ExploreAction>(gameState, PlayerId, tile->coordinates);
}

std::string EstablishEmbassyAction::ToString() const { return Text("{0} (PlayerId: {1}, OpponentId: {2})", OpponentId); }
