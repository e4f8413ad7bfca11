#pragma once

#include "base/DateTime.h"

/// What time it is, for code that has to be tested. A frozen clock stands still until somebody turns it, so a test never waits
/// and two runs of a program are the same. May be asked from every thread.
class Clock {
public:
    static DateTime UtcNow();
    /// Runs evenly, whatever happens to the date; counts from the start of the program, or from the first Freeze.
    static double Seconds();

    static void Freeze(DateTime now);
    static void Advance(TimeSpan time);
    /// Runs on by itself again.
    static void Thaw();
    static bool IsFrozen();
};
