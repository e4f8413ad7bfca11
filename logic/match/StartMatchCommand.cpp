#include "logic/match/StartMatchCommand.h"

#include "logic/match/StartMatchAction.h"
#include "logic/model/GameState.h"

CommandError StartMatchCommand::Validate(const GameState& gameState) const
{
    // A second start would open a finished match again and pay everybody once more.
    const bool hasStarted =
        gameState.CurrentState != GameState::State::Unknown && gameState.CurrentState != GameState::State::Lobby;
    return hasStarted ? CommandError("Match has already started") : std::nullopt;
}

void StartMatchCommand::Execute(GameState& gameState) const
{
    CommandBase::Execute(gameState);
    PushAction<StartMatchAction>(gameState, PlayerId);
}
