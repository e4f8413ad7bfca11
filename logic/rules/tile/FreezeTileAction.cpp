/*
 * Freezes one tile for a player through ActionUtils::FreezeTile and then draws the shore lines
 * anew, as they depend on where water is left.
 */
#include "logic/rules/tile/FreezeTileAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"

bool FreezeTileAction::IsValid(const GameState& gameState) const
{
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    const PlayerState* player = gameState.TryGetPlayer(PlayerId);
    // FreezeAreaAction passes its OnlyOwnedTiles where false stands here. Ownership is therefore
    // settled when the area is chosen, and not asked for again.
    return tile && player && tile->IsFreezable(gameState, *player, false);
}

void FreezeTileAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    const PlayerState* player = gameState.TryGetPlayer(PlayerId);
    if (!tile || !player) return;
    ActionUtils::FreezeTile(gameState, *player, *tile);
    MapDataExtensions::GenerateShoreLines(gameState.Map);
}

std::string FreezeTileAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
