#pragma once

#include "logic/engine/UnitCommand.h"

/// Makes the unit on a tile a veteran.
class PromoteCommand : public Command<CommandType::Promote, UnitCommand> {
public:
    using Command::Command;
};
