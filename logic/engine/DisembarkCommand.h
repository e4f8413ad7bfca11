#pragma once

#include "logic/engine/UnitCommand.h"

/// The passenger leaves the ship on a tile.
class DisembarkCommand : public Command<CommandType::Disembark, UnitCommand> {
public:
    using Command::Command;
};
