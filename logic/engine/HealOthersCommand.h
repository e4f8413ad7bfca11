#pragma once

#include "logic/engine/TileCommand.h"

/// The unit on a tile heals those around it.
class HealOthersCommand : public Command<CommandType::HealOthers, TileCommand> {
public:
    using Command::Command;

    void Execute(GameState& gameState) const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
