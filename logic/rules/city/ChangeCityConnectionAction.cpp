/*
 * Moves a city's connection from one capital to another. The new holder's start tile gains one
 * person and the former holder's loses one, while the city's own population stays as it is.
 */
#include "logic/rules/city/ChangeCityConnectionAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/city/DecreasePopulationAction.h"
#include "logic/rules/city/IncreasePopulationAction.h"

void ChangeCityConnectionAction::Execute(GameState& gameState)
{
    TileData* city = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    const PlayerState* player = gameState.TryGetPlayer(PlayerId);
    if (!city || !city->improvement || !player) return;
    PushAction<IncreasePopulationAction>(gameState, PlayerId, player->startTile, player->startTile);
    // The former holder must be looked up before the field is overwritten below. Its loss is
    // pushed last and so runs before the gain.
    if (const PlayerState* formerHolder = gameState.TryGetPlayer(city->improvement->connectedToCapitalOfPlayer))
        PushAction<DecreasePopulationAction>(gameState, PlayerId, formerHolder->startTile,
                                             IncreasePopulationAction::DEFAULT_DELAY_MILLISECONDS);
    city->improvement->connectedToCapitalOfPlayer = PlayerId;
    gameState.CheckTask(*player, TaskData::Type::Network);
}

std::string ChangeCityConnectionAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
