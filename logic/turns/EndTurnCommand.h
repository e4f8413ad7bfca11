#pragma once

#include "logic/engine/CommandBase.h"

/// The player has nothing more to do in this turn.
class EndTurnCommand : public Command<CommandType::EndTurn> {
public:
    using Command::Command;

    void Execute(GameState& gameState) const override;
    std::string ToString() const override;
};
