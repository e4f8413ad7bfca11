#pragma once

#include "logic/engine/TileCommand.h"

/// The passenger leaves the ship on a tile.
class DisembarkCommand : public Command<CommandType::Disembark, TileCommand> {
public:
    using Command::Command;

    void Execute(GameState& gameState) const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
