#pragma once

#include "logic/engine/TileCommand.h"

/// What a unit does on the tile where it stands: rest, heal others, freeze the land, go under cover. These commands differ in who
/// may give them and in the actions that they push, and both stand in the table of UnitCommand.cpp.
class UnitCommand : public TileCommand {
public:
    using TileCommand::TileCommand;

    void Execute(GameState& gameState) const override;
    std::string ToString() const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};

/// The unit on a tile makes those around it stronger.
class BoostCommand : public Command<CommandType::Boost, UnitCommand> {
public:
    using Command::Command;
};

/// The unit on a tile breaks the ice around it.
class BreakIceCommand : public Command<CommandType::BreakIce, UnitCommand> {
public:
    using Command::Command;
};

/// Sends the unit on a tile away.
class DisbandCommand : public Command<CommandType::Disband, UnitCommand> {
public:
    using Command::Command;

    bool ShouldAlwaysAskForConfirmation() const override { return true; }
};

/// The passenger leaves the ship on a tile.
class DisembarkCommand : public Command<CommandType::Disembark, UnitCommand> {
public:
    using Command::Command;
};

/// The unit on a tile blows itself up.
class ExplodeCommand : public Command<CommandType::Explode, UnitCommand> {
public:
    using Command::Command;
};

/// The unit on a tile lets water over it.
class FloodCommand : public Command<CommandType::Flood, UnitCommand> {
public:
    using Command::Command;
};

/// The unit on a tile freezes all around it.
class FreezeAreaCommand : public Command<CommandType::FreezeArea, UnitCommand> {
public:
    using Command::Command;
};

/// The unit on a tile heals those around it.
class HealOthersCommand : public Command<CommandType::HealOthers, UnitCommand> {
public:
    using Command::Command;
};

/// The unit on a tile hides.
class HideCommand : public Command<CommandType::Hide, UnitCommand> {
public:
    using Command::Command;
};

/// Makes the unit on a tile a veteran.
class PromoteCommand : public Command<CommandType::Promote, UnitCommand> {
public:
    using Command::Command;
};

/// The unit on a tile rests and regains health.
class RecoverCommand : public Command<CommandType::Recover, UnitCommand> {
public:
    using Command::Command;
};

/// The unit on a tile does nothing in this turn.
class StayCommand : public Command<CommandType::Stay, UnitCommand> {
public:
    using Command::Command;
};
