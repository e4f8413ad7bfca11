#pragma once

#include "base/DateTime.h"

/// What time it is, for code that has to be tested. A frozen clock stands still until somebody turns it, so a test never waits
/// and two runs of a program are the same. May be asked from every thread.
class Clock {
public:
    static DateTime UtcNow();
    /// Runs evenly, whatever happens to the date; counts from the start of the program, or from the first Freeze.
    static double Seconds();
    /// Like Seconds, but goes on while the machine sleeps.
    static TimeSpan Uptime();

    /// The date by the clock of the server with which this program speaks: whatever has a date from there is compared with this. Until
    /// a server has told its time it is the own date; then it counts on by itself, whatever happens to that.
    static DateTime ServerNow();
    /// What the server has said at some moment after that Uptime.
    static void LearnServerTime(DateTime told, TimeSpan asked);

    static void Freeze(DateTime now);
    static void Advance(TimeSpan time);
    /// Runs on by itself again.
    static void Thaw();
    static bool IsFrozen();
};
