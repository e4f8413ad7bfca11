#pragma once

#include "client/competitive/tournaments/TournamentManager.h"

/// One section of the tournament screen: its queues, then its tournaments.
struct TournamentSection {
    std::string headerKey;
    std::vector<SharedQueue> queues;
    std::vector<SharedTournament> tournaments;

    /// Those that have a row, in their order. A tournament that has come of a queue is reached by that queue's row.
    static std::vector<TournamentSection> Of(std::vector<SharedTournament> tournaments, const std::vector<SharedQueue>& queues,
                                             DateTime now);
};
