#pragma once

#include "logic/engine/UnitCommand.h"

/// The unit on a tile breaks the ice around it.
class BreakIceCommand : public Command<CommandType::BreakIce, UnitCommand> {
public:
    using Command::Command;
};
