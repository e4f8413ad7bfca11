#pragma once

#include "logic/engine/TileCommand.h"

/// The unit on a tile rests and regains health.
class RecoverCommand : public Command<CommandType::Recover, TileCommand> {
public:
    using Command::Command;

    void Execute(GameState& gameState) const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
