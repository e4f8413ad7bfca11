/*
 * Carries a resignation from ResignCommand to the moment when it takes effect in the queue of
 * actions. The command fills it with the triggers it has popped, and Execute hands them back to
 * the match.
 */
#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/CommandTrigger.h"

/// A player has left, and the computer plays on. It keeps the open questions until the winner is known.
class ResignAction : public Action<ActionType::Resign> {
public:
    // Between the command and Execute these are held here alone, so dropping the action would lose
    // them.
    std::vector<CommandTrigger> PendingCommandTriggers;
    uint8_t ResignedPlayerId = 0;
    uint8_t KickerPlayerId = 0;
    bool WasKicked = false;

    ResignAction() = default;
    ResignAction(uint8_t playerId, uint8_t resignedPlayerId, uint8_t kickerPlayerId, bool wasKicked,
                 std::vector<CommandTrigger> pendingCommandTriggers)
        : Action(playerId), PendingCommandTriggers(std::move(pendingCommandTriggers)), ResignedPlayerId(resignedPlayerId),
          KickerPlayerId(kickerPlayerId), WasKicked(wasKicked)
    {}

    // Only the triggers belong to every version, with a 16 bit count; the other three fields start
    // with LOBBY_VERSION_4.
    FIELDS_OF_DERIVED(ResignAction, ActionBase, PendingCommandTriggers | Counted<uint16_t>(),
                      ResignedPlayerId | Since{VersionManager::LOBBY_VERSION_4},
                      KickerPlayerId | Since{VersionManager::LOBBY_VERSION_4}, WasKicked | Since{VersionManager::LOBBY_VERSION_4})

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
