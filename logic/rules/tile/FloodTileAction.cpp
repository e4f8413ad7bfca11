/*
 * Floods a tile in the way of the acting player, then has routes and city connections worked out
 * again, since water can cut or open them. IsValid answers whether the tile can be flooded at all;
 * Execute needs only the tile and the player.
 */
#include "logic/rules/tile/FloodTileAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/rules/city/UpdateCityConnectionsAction.h"
#include "logic/rules/city/UpdateRoutesAction.h"
#include "logic/rules/consequences/ActionUtils.h"

bool FloodTileAction::IsValid(const GameState& gameState) const
{
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    return tile && tile->isFloodable();
}

void FloodTileAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    const PlayerState* player = gameState.TryGetPlayer(PlayerId);
    if (!tile || !player) return;
    tile->Flood(*player);
    AddSubAction<UpdateRoutesAction>(PlayerId);
    AddSubAction<UpdateCityConnectionsAction>(PlayerId, std::vector<uint8_t>{PlayerId});
    // The tile is under water by now, which is what the check of the unit's bubble has to see.
    if (tile->unit && PlayerExtensions::HasAbility(*player, PlayerAbility::Type::Bubble, gameState))
        ActionUtils::CheckBubbleStep(*tile, *tile->unit, gameState);
    // Hands the two updates to the stack; without it they would be lost.
    CommitSubActionsToStack(gameState.ActionStack);
}

std::string FloodTileAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
