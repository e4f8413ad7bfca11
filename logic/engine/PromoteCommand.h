#pragma once

#include "logic/engine/TileCommand.h"

/// Makes the unit on a tile a veteran.
class PromoteCommand : public Command<CommandType::Promote, TileCommand> {
public:
    using Command::Command;

    void Execute(GameState& gameState) const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
