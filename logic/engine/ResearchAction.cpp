/*
 * Hands Type and Cost to ActionUtils::LearnTech for the player with PlayerId; if TryGetPlayer
 * finds none, nothing happens.
 */
#include "logic/engine/ResearchAction.h"

#include "logic/engine/ActionUtils.h"
#include "logic/model/GameState.h"

void ResearchAction::Execute(GameState& gameState)
{
    if (PlayerState* player = gameState.TryGetPlayer(PlayerId)) ActionUtils::LearnTech(gameState, *player, Type, Cost, true);
}

std::string ResearchAction::ToString() const { return Format("ResearchAction(PlayerId: {0}, Type: {1})", PlayerId, Type); }
