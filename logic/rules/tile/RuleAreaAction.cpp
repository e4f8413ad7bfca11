/*
 * Lets a city claim land for a player by handing both to ActionUtils::RuleArea.
 */
#include "logic/rules/tile/RuleAreaAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"

void RuleAreaAction::Execute(GameState& gameState)
{
    TileData* city = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    PlayerState* player = gameState.TryGetPlayer(PlayerId);
    // The improvement on the tile stands for the city here; without it, or without the player,
    // nothing is claimed.
    if (city && city->improvement && player) ActionUtils::RuleArea(gameState, *player, *city, true);
}

std::string RuleAreaAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
