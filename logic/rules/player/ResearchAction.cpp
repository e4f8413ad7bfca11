/*
 * Hands the technology and its price to LearnTech, with the score going through a pushed action.
 * An unknown player is ignored.
 */
#include "logic/rules/player/ResearchAction.h"

#include "logic/model/GameState.h"
#include "logic/rules/consequences/ActionUtils.h"

void ResearchAction::Execute(GameState& gameState)
{
    if (PlayerState* player = gameState.TryGetPlayer(PlayerId)) ActionUtils::LearnTech(gameState, *player, Type, Cost, true);
}

std::string ResearchAction::ToString() const { return Format("ResearchAction(PlayerId: {0}, Type: {1})", PlayerId, Type); }
