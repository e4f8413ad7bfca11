/*
 * Moves a decided match into its final turn. PushIfDecided pushes the action once there is a
 * winner, and IsValid turns it down when the final turn has begun or the match has ended.
 */
#include "logic/match/GameOverAction.h"

#include "logic/model/GameState.h"

bool GameOverAction::IsValid(const GameState& gameState) const
{
    return gameState.CurrentState != GameState::State::Ended && gameState.CurrentState != GameState::State::FinalTurn;
}

void GameOverAction::Execute(GameState& gameState)
{
    if (const PlayerState* winner = gameState.TryGetPlayer(WinningPlayerId))
        Log::Info("GAME OVER, {0}({1}) WINS!", winner->GetNameInternal(), winner->tribe);
    gameState.CurrentState = GameState::State::FinalTurn;
}

void GameOverAction::PushIfDecided(GameState& gameState, uint8_t playerId)
{
    const PlayerState* winner = nullptr;
    // Both tests are needed, as the winner's Id is read.
    if (gameState.TryGetWinner(winner) && winner) PushAction<GameOverAction>(gameState, playerId, winner->Id);
}
