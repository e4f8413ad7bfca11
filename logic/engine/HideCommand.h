#pragma once

#include "logic/engine/TileCommand.h"

/// The unit on a tile hides.
class HideCommand : public Command<CommandType::Hide, TileCommand> {
public:
    using Command::Command;

    void Execute(GameState& gameState) const override;
    std::string ToString() const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
