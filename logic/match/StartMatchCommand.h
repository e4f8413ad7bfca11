#pragma once

#include "logic/engine/CommandBase.h"

/// Begins the match. It is the first command of every match.
class StartMatchCommand : public Command<CommandType::StartMatch> {
public:
    using Command::Command;

    void Execute(GameState& gameState) const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
