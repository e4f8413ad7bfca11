#pragma once

#include "logic/engine/UnitCommand.h"

/// The unit on a tile does nothing in this turn.
class StayCommand : public Command<CommandType::Stay, UnitCommand> {
public:
    using Command::Command;
};
