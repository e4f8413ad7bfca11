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
