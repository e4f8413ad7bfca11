/*
 * Connects a city to its owner's capital, which gives one person to the player's start tile and
 * one to the city. IsValid turns away a repeated connection in newer versions, since Execute
 * itself does not ask and would pay again.
 */
#include "logic/rules/city/ConnectCityAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/city/IncreasePopulationAction.h"
#include "logic/rules/consequences/ActionUtils.h"

bool ConnectCityAction::IsValid(const GameState& gameState) const
{
    // Before, nobody asked whether it is connected already.
    if (gameState.Version < VersionManager::SKIN_PACK_3_VERSION_2) return true;
    const TileData* city = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    // A connection held by another player does not stand in the way; just one held by this same
    // player does.
    return city && city->improvement && city->improvement->connectedToCapitalOfPlayer != PlayerId;
}

void ConnectCityAction::Execute(GameState& gameState)
{
    TileData* city = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    const PlayerState* player = gameState.TryGetPlayer(PlayerId);
    if (!city || !city->improvement || !player) return;
    // Since then the first connection brings the task.
    if (gameState.Version >= VersionManager::NAVAL_1) ActionUtils::EnableTask(gameState, *player, TaskData::Type::Network);
    // Pushed before the city's own gain, so the capital grows second.
    PushAction<IncreasePopulationAction>(gameState, PlayerId, player->startTile, player->startTile);
    PushAction<IncreasePopulationAction>(gameState, PlayerId, Coordinates, Coordinates);
    // Set at once, before the pushed gains run, and before the Network task is checked.
    city->improvement->connectedToCapitalOfPlayer = PlayerId;
    gameState.CheckTask(*player, TaskData::Type::Network);
}

std::string ConnectCityAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
