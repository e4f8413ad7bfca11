#pragma once

#include "logic/engine/UnitCommand.h"

/// The unit on a tile freezes all around it.
class FreezeAreaCommand : public Command<CommandType::FreezeArea, UnitCommand> {
public:
    using Command::Command;
};
