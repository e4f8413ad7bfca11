#pragma once

#include "logic/engine/TileCommand.h"

/// Sends the unit on a tile away.
class DisbandCommand : public Command<CommandType::Disband, TileCommand> {
public:
    using Command::Command;

    bool ShouldAlwaysAskForConfirmation() const override { return true; }
    void Execute(GameState& gameState) const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
