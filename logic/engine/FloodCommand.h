#pragma once

#include "logic/engine/TileCommand.h"

/// The unit on a tile lets water over it.
class FloodCommand : public Command<CommandType::Flood, TileCommand> {
public:
    using Command::Command;

    void Execute(GameState& gameState) const override;
    std::string ToString() const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
