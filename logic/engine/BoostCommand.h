#pragma once

#include "logic/engine/UnitCommand.h"

/// The unit on a tile makes those around it stronger.
class BoostCommand : public Command<CommandType::Boost, UnitCommand> {
public:
    using Command::Command;
};
