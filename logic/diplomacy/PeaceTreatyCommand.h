/*
 * Describes one player's request for peace to another as a command, which is checked before it
 * joins the list of the match.
 */
#pragma once

#include "logic/engine/CommandBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// Asks another player for peace.
class PeaceTreatyCommand : public Command<CommandType::PeaceTreaty> {
public:
    WorldCoordinates Coordinates; // a city or unit of the opponent
    uint8_t OpponentId = 0;

    PeaceTreatyCommand() = default;
    PeaceTreatyCommand(uint8_t playerId, uint8_t opponentId, WorldCoordinates coordinates)
        : Command(playerId), Coordinates(coordinates), OpponentId(opponentId)
    {}

    // The order of the fields is that of their bytes: Coordinates come first here, though the
    // constructor takes them last. Swapping them would change the layout.
    FIELDS_OF_DERIVED(PeaceTreatyCommand, CommandBase, Coordinates, OpponentId)

    void Execute(GameState& gameState) const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
