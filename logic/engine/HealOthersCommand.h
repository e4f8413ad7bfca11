#pragma once

#include "logic/engine/UnitCommand.h"

/// The unit on a tile heals those around it.
class HealOthersCommand : public Command<CommandType::HealOthers, UnitCommand> {
public:
    using Command::Command;
};
