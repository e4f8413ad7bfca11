#pragma once

#include "logic/engine/UnitCommand.h"

/// The unit on a tile hides.
class HideCommand : public Command<CommandType::Hide, UnitCommand> {
public:
    using Command::Command;
};
