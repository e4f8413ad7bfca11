/*
 * Gives a tile a new climate together with the skin of the acting player. If that player's tribe
 * has the Flooded ability, a tile that can be flooded goes under water too.
 */
#include "logic/rules/tile/ClimateChangeAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"

bool ClimateChangeAction::IsValid(const GameState& gameState) const
{
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    // A tile that has this climate already is turned down, even if its skin would change.
    return tile && tile->climate != Climate;
}

void ClimateChangeAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!tile) return;
    tile->climate = Climate;
    const PlayerState* player = gameState.TryGetPlayer(PlayerId);
    // Without a player the new climate stays, but skin and water are left alone.
    if (!player) return;
    tile->skin = player->skinType;
    if (PlayerExtensions::HasTribeAbility(player, TribeAbility::Type::Flooded, gameState) && tile->isFloodable())
        tile->Flood(*player);
}

std::string ClimateChangeAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
