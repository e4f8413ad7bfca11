#pragma once

#include "logic/engine/UnitCommand.h"

/// Sends the unit on a tile away.
class DisbandCommand : public Command<CommandType::Disband, UnitCommand> {
public:
    using Command::Command;

    bool ShouldAlwaysAskForConfirmation() const override { return true; }
};
