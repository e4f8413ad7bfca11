#pragma once

#include "logic/engine/TileCommand.h"

/// The unit on a tile breaks the ice around it.
class BreakIceCommand : public Command<CommandType::BreakIce, TileCommand> {
public:
    using Command::Command;

    void Execute(GameState& gameState) const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
