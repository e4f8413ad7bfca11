/*
 * Books the amount on the player's stars and checks the Wealth task afterwards, so the check sees
 * the new balance.
 */
#include "logic/rules/player/IncreaseCurrencyAction.h"

#include "logic/model/GameState.h"

void IncreaseCurrencyAction::Execute(GameState& gameState)
{
    PlayerState* player = gameState.TryGetPlayer(PlayerId);
    if (!player) return;
    player->SetCurrency(player->Currency() + Amount);
    gameState.CheckTask(*player, TaskData::Type::Wealth);
}

std::string IncreaseCurrencyAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Source: {2}, Amount: {3}, Delay: {4})", Source, Amount, Delay);
}
