/*
 * Carries a player's yes or no to a request for peace, with the player it came from.
 */
#pragma once

#include "logic/engine/CommandBase.h"

/// Answers a request for peace.
class PeaceRequestResponseCommand : public Command<CommandType::PeaceRequestResponse> {
public:
    uint8_t OpponentId = 0; // who has asked
    // False still settles the request: the trigger is removed, and no routes or connections are
    // updated.
    bool Accepted = false;

    PeaceRequestResponseCommand() = default;
    PeaceRequestResponseCommand(uint8_t playerId, uint8_t opponentId, bool accepted)
        : Command(playerId), OpponentId(opponentId), Accepted(accepted)
    {}

    FIELDS_OF_DERIVED(PeaceRequestResponseCommand, CommandBase, OpponentId, Accepted)

    void Execute(GameState& gameState) const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
