#pragma once

#include "logic/engine/UnitCommand.h"

/// The unit on a tile blows itself up.
class ExplodeCommand : public Command<CommandType::Explode, UnitCommand> {
public:
    using Command::Command;
};
