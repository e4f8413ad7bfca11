#pragma once

#include "logic/engine/TileCommand.h"

/// The unit on a tile blows itself up.
class ExplodeCommand : public Command<CommandType::Explode, TileCommand> {
public:
    using Command::Command;

    void Execute(GameState& gameState) const override;
    std::string ToString() const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
