#pragma once

#include "logic/engine/TileCommand.h"

/// The unit on a tile makes those around it stronger.
class BoostCommand : public Command<CommandType::Boost, TileCommand> {
public:
    using Command::Command;

    void Execute(GameState& gameState) const override;
    std::string ToString() const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
