#pragma once

#include "logic/engine/TileCommand.h"

/// Lets the improvement on a tile decay.
class DecomposeCommand : public Command<CommandType::Decompose, TileCommand> {
public:
    using Command::Command;

    void Execute(GameState& gameState) const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
