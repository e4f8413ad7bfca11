#pragma once

#include "backend/records/Marks.h"
#include "base/DateTime.h"

/// The clocks of an online game.
struct TimerSettings {
    TimeSpan BaseTime; // for each turn
    bool UseDynamicTimeIncrements = false;
    bool UseTimebanks = false;
    bool UseBaseTimeInLobby = false;
    TimeSpan BaseTimeOld; // for older peers
    FIELDS_OF(TimerSettings, BaseTime, UseDynamicTimeIncrements, UseTimebanks, UseBaseTimeInLobby, BaseTimeOld);
};
