/*
 * Goes through the listed players and has the links between each one's cities and the capital
 * checked.
 */
#include "logic/rules/city/UpdateCityConnectionsAction.h"

#include "logic/model/GameState.h"
#include "logic/rules/consequences/ActionUtils.h"

void UpdateCityConnectionsAction::Execute(GameState& gameState)
{
    // An id that finds no player is skipped, and the others are still handled.
    for (const uint8_t id : playersToUpdate)
        if (const PlayerState* player = gameState.TryGetPlayer(id)) ActionUtils::UpdateCityConnections(gameState, *player);
}

std::string UpdateCityConnectionsAction::ToString() const { return Text("{0} (PlayerId: {1}, OtherPlayers: {2})", "List"); }
