#pragma once

#include "logic/engine/CommandBase.h"

/// Ends the match for good, once somebody has won.
class EndMatchCommand : public Command<CommandType::EndMatch> {
public:
    using Command::Command;

    bool NeedServerConfirmation() const override { return true; }
    void Execute(GameState& gameState) const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
