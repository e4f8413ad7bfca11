/*
 * Gives points to one player through ActionUtils, which here also receives the game state. An id
 * that finds no player changes nothing.
 */
#include "logic/score/IncreaseScoreAction.h"

#include "logic/model/GameState.h"
#include "logic/rules/consequences/ActionUtils.h"

void IncreaseScoreAction::Execute(GameState& gameState)
{
    if (PlayerState* player = gameState.TryGetPlayer(PlayerId)) ActionUtils::AddScore(gameState, *player, Amount);
}

std::string IncreaseScoreAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Amount: {2}, Source: {3}, Delay: {4})", Amount, Source, Delay);
}
