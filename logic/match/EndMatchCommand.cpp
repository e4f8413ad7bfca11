/*
 * Closes a match for good: validation lets the command through only in the final turn, and
 * execution sets the state to Ended before it pushes the action that marks the end.
 */
#include "logic/match/EndMatchCommand.h"

#include "logic/match/EndMatchAction.h"
#include "logic/model/GameState.h"

CommandError EndMatchCommand::Validate(const GameState& gameState) const
{
    if (const CommandError error = CommandBase::Validate(gameState)) return error;
    if (gameState.CurrentState != GameState::State::FinalTurn) return VALIDATION_ERROR_NOT_ENDABLE;
    return {};
}

void EndMatchCommand::Execute(GameState& gameState) const
{
    CommandBase::Execute(gameState);
    gameState.CurrentState = GameState::State::Ended;
    PushAction<EndMatchAction>(gameState);
}
