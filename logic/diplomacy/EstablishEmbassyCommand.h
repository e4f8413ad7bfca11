#pragma once

#include "logic/engine/CommandBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// Builds an embassy in the capital of another player.
class EstablishEmbassyCommand : public Command<CommandType::EstablishEmbassy> {
public:
    WorldCoordinates Coordinates; // a city or unit of the opponent
    uint8_t OpponentId = 0;

    EstablishEmbassyCommand() = default;
    EstablishEmbassyCommand(uint8_t playerId, uint8_t opponentId, WorldCoordinates coordinates)
        : Command(playerId), Coordinates(coordinates), OpponentId(opponentId)
    {}

    FIELDS_OF_DERIVED(EstablishEmbassyCommand, CommandBase, Coordinates, OpponentId)

    void Execute(GameState& gameState) const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
