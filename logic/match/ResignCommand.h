/*
 * Holds who sends the resignation, whom it concerns and whether it was a kick. Validate looks at
 * the sender, and Execute changes the player named by ResignedPlayerId.
 */
#pragma once

#include "logic/engine/CommandBase.h"

/// A player leaves the match, or is thrown out, and the computer plays on for it.
class ResignCommand : public Command<CommandType::Resign> {
public:
    uint8_t ResignedPlayerId = 0;
    uint8_t KickerPlayerId = 0;
    bool WasKicked = false;

    ResignCommand() = default;
    ResignCommand(uint8_t playerId, uint8_t resignedPlayerId, uint8_t kickerPlayerId = 0, bool wasKicked = false)
        : Command(playerId), ResignedPlayerId(resignedPlayerId), KickerPlayerId(kickerPlayerId), WasKicked(wasKicked)
    {}

    // ResignedPlayerId is part of every version here, while ResignAction carries it only from
    // LOBBY_VERSION_4 on.
    FIELDS_OF_DERIVED(ResignCommand, CommandBase, ResignedPlayerId, KickerPlayerId | Since{VersionManager::LOBBY_VERSION_4},
                      WasKicked | Since{VersionManager::LOBBY_VERSION_4})

    void Execute(GameState& gameState) const override;
    std::string ToString() const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
