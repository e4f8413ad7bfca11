/*
 * Takes points from one player through ActionUtils; an id that finds no player changes nothing.
 */
#include "logic/score/DecreaseScoreAction.h"

#include "logic/model/GameState.h"
#include "logic/rules/consequences/ActionUtils.h"

void DecreaseScoreAction::Execute(GameState& gameState)
{
    if (PlayerState* player = gameState.TryGetPlayer(PlayerId)) ActionUtils::RemoveScore(*player, Amount);
}

// The arguments given here fill the placeholders from {2} on.
std::string DecreaseScoreAction::ToString() const { return Text("{0} (PlayerId: {1}, Amount: {2})", Amount); }
