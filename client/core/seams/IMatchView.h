#pragma once

#include "base/Guid.h"

#include <cstdint>
#include <memory>
#include <optional>

class CommandBase;
struct GameState;
struct PlayerState;

/// The match that is played, as the map sees it. The answers are those of a program in which nobody plays.
struct IMatchView {
    virtual ~IMatchView() = default;

    /// None between two matches. Ask again in every frame: the state may be replaced.
    virtual GameState* State() { return nullptr; }
    /// None between two matches, and for one without an id.
    virtual std::optional<Guid> GameId() { return std::nullopt; }
    /// Through whose eyes the map is seen. None: everything is seen, in its own colours.
    virtual PlayerState* LocalPlayer() { return nullptr; }
    virtual bool IsViewing(uint8_t) { return false; } // it is that player whose eyes count
    virtual bool IsReplay() { return false; }
    virtual bool IsSpectating() { return false; } // nobody at this device plays
    virtual bool IsRecap() { return false; }
    /// Commands or their effects are still under way.
    virtual bool IsProcessing() { return false; }
    /// Gives the command if one may be given now; false otherwise.
    virtual bool Send(std::shared_ptr<CommandBase>) { return false; }
    /// The same for what was confirmed in a popup: it may also wait until the match is free for it.
    virtual bool Order(std::shared_ptr<CommandBase>) { return false; }
    virtual void LevelLoaded() {}
    virtual void EnsureGameStateSynced() {}
};
