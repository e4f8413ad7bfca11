/*
 * Ends a city's connection, which costs one person in the city and one at the start tile of the
 * player who held it. In newer versions IsValid lets this pass just while somebody holds the
 * connection.
 */
#include "logic/rules/city/DisconnectCityAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/city/DecreasePopulationAction.h"
#include "logic/rules/city/IncreasePopulationAction.h"

bool DisconnectCityAction::IsValid(const GameState& gameState) const
{
    // Before, nobody asked whether it is still connected.
    if (gameState.Version < VersionManager::SKIN_PACK_3_VERSION_2) return true;
    const TileData* city = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    return city && city->improvement && city->improvement->connectedToCapitalOfPlayer != PlayerState::NO_PLAYER_ID;
}

void DisconnectCityAction::Execute(GameState& gameState)
{
    TileData* city = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!city || !city->improvement) return;
    // The holder may be another player than PlayerId, so it is read from the city, before the
    // field is cleared below. If nobody holds it, the city alone loses a person.
    if (const PlayerState* holder = gameState.TryGetPlayer(city->improvement->connectedToCapitalOfPlayer))
        PushAction<DecreasePopulationAction>(gameState, PlayerId, holder->startTile,
                                             IncreasePopulationAction::DEFAULT_DELAY_MILLISECONDS);
    // Pushed last, so the city shrinks before the capital does.
    PushAction<DecreasePopulationAction>(gameState, PlayerId, Coordinates, IncreasePopulationAction::DEFAULT_DELAY_MILLISECONDS);
    city->improvement->connectedToCapitalOfPlayer = PlayerState::NO_PLAYER_ID;
}

std::string DisconnectCityAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
