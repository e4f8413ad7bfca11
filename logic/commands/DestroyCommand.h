/*
 * Declares the command that removes an improvement from a tile and always asks the player to
 * confirm it first.
 */
#pragma once

#include "logic/engine/TileCommand.h"

/// Tears down the improvement on a tile.
class DestroyCommand : public Command<CommandType::Destroy, TileCommand> {
public:
    using Command::Command;

    bool ShouldAlwaysAskForConfirmation() const override { return true; }
    void Execute(GameState& gameState) const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
