#pragma once

#include "logic/engine/TileCommand.h"

/// The unit on a tile freezes all around it.
class FreezeAreaCommand : public Command<CommandType::FreezeArea, TileCommand> {
public:
    using Command::Command;

    void Execute(GameState& gameState) const override;
    std::string ToString() const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
