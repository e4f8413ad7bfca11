/*
 * Holds the answer to which buttons a match popup offers, as plain values that can be compared; by
 * default nothing is offered, and Of adds what applies.
 */
#pragma once

#include "backend/records/Games.h"

struct GameStateSummary;

/// Which buttons the popup of a match has.
struct GameOffers {
    enum class Opening { Hidden, Disabled, Offered };
    enum class Leaving { Hidden, Resign, Delete };

    Opening open = Opening::Hidden;
    Leaving leave = Leaving::Hidden;
    bool share = false, timer = false;

    static GameOffers Of(const GameSummaryViewModel& summary, const GameStateSummary& state, bool isReplay);
    friend bool operator==(const GameOffers&, const GameOffers&) = default;
};
