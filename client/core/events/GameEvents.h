#pragma once

#include "base/Event.h"

/// What happens to the match on the screen, and to the game as a whole. The rooms of the client talk through hubs like this one:
/// who raises and who listens never know each other.
///
///     GameEvents::OnTurnStarted.Raise();
///     GameEvents::OnTurnStarted.Add(*this, &ReplayInterface::Refresh);
struct GameEvents {
    static inline Event<> OnStartupDone;   // once a run: the start screen is ready
    static inline Event<> OnRefreshBadges; // what waits for the player may have changed

    static inline Event<> OnMapLoaded;    // a match has been opened and its map stands
    static inline Event<> OnMatchStart;   // it begins
    static inline Event<> OnMatchResumed; // it had begun before; right after OnMapLoaded
    static inline Event<> OnSessionEnded; // it was left

    static inline Event<> OnTurnStarted;
    static inline Event<> OnTurnEnded;
    static inline Event<> OnPassPlayer; // the device has been handed to the next player

    static inline Event<> OnStartedProcessing;  // commands and actions begin to run
    static inline Event<> OnStateUpdated;       // a batch of them is done
    static inline Event<> OnFinishedProcessing; // right after that
    static inline Event<> OnCommandExecuted;
    static inline Event<bool> OnWaitingForServer; // a command went out, or its answer is back

    static inline Event<> OnRecapStarted; // what happened meanwhile is shown
    static inline Event<> OnRecapEnded;
    static inline Event<> OnReplayStarted; // the same when a finished match is watched
    static inline Event<> OnReplayEnded;
};
