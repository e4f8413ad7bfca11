#pragma once

#include "logic/engine/TileCommand.h"

/// The unit on a tile does nothing in this turn.
class StayCommand : public Command<CommandType::Stay, TileCommand> {
public:
    using Command::Command;

    void Execute(GameState& gameState) const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
