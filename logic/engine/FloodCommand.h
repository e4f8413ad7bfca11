#pragma once

#include "logic/engine/UnitCommand.h"

/// The unit on a tile lets water over it.
class FloodCommand : public Command<CommandType::Flood, UnitCommand> {
public:
    using Command::Command;
};
