/*
 * Holds the order to end a peace: PlayerId of the base breaks it, OpponentId is the other side.
 */
#pragma once

#include "logic/engine/CommandBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// Ends the peace with another player.
class BreakPeaceCommand : public Command<CommandType::BreakPeace> {
public:
    WorldCoordinates Coordinates; // a city or unit of the opponent
    uint8_t OpponentId = 0;

    BreakPeaceCommand() = default;
    BreakPeaceCommand(uint8_t playerId, uint8_t opponentId, WorldCoordinates coordinates)
        : Command(playerId), Coordinates(coordinates), OpponentId(opponentId)
    {}

    FIELDS_OF_DERIVED(BreakPeaceCommand, CommandBase, Coordinates, OpponentId)

    bool ShouldAlwaysAskForConfirmation() const override { return true; }
    // Leaves the command itself unchanged; only the game state is altered, by way of the actions
    // pushed there.
    void Execute(GameState& gameState) const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
