#pragma once

#include "logic/engine/UnitCommand.h"

/// The unit on a tile rests and regains health.
class RecoverCommand : public Command<CommandType::Recover, UnitCommand> {
public:
    using Command::Command;
};
