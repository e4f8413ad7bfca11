#pragma once

#include "logic/engine/CommandBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// A command that is about one tile and nothing else, mostly about the unit there.
class TileCommand : public CommandBase {
public:
    WorldCoordinates Coordinates;

    TileCommand() = default;
    TileCommand(uint8_t playerId, WorldCoordinates coordinates) : CommandBase(playerId), Coordinates(coordinates) {}

    FIELDS_OF_DERIVED(TileCommand, CommandBase, Coordinates)
};
