#pragma once

#include "backend/records/Lobby.h"

#include <array>
#include <span>

struct GameStateSummary;

/// Where the player's lobbies and online matches stand in the list. It points into what it was made of.
struct MatchSections {
    enum Kind { INVITATIONS, YOUR_TURN, THEIR_TURN, FINISHED, DEFEATED };

    struct Match {
        const GameSummaryViewModel* summary;
        const GameStateSummary* state; // null when it cannot be read
    };
    struct Section {
        const char* key;
        std::vector<const LobbyGameViewModel*> lobbies = {}; // they stand first
        std::vector<Match> matches = {};
    };

    std::array<Section, 5> sections{{{"onlineview.gameinvitations"},
                                     {"onlineview.yourturn"},
                                     {"onlineview.theirturn"},
                                     {"multiplayer.finishedgames"},
                                     {"onlineview.defeated"}}};
    bool hasNoGamesYet = false; // lost ones do not count

    /// One's own moves run from the least time left to the most, all others the other way. What cannot be read, and what the
    /// player has no part in, is left out.
    static MatchSections Of(std::span<const LobbyGameViewModel> lobbies, std::vector<Match> matches, DateTime now);
};
