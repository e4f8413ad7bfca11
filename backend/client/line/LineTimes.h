#pragma once

#include "base/DateTime.h"

#include <vector>

/// How long the client waits for the network. These are real times, which a frozen Clock does not stop; only the pauses go by it.
struct LineTimes {
    TimeSpan connect = TimeSpan::FromSeconds(15);
    TimeSpan answer = TimeSpan::FromSeconds(100); // to an HTTP request, all of it
    TimeSpan handshake = TimeSpan::FromSeconds(15);
    TimeSpan ping = TimeSpan::FromSeconds(15);    // after so long without sending
    TimeSpan silence = TimeSpan::FromSeconds(30); // of the server; then the line counts as dropped
    TimeSpan close = TimeSpan::FromSeconds(3);
    /// One before each attempt to reconnect.
    std::vector<TimeSpan> pauses = {TimeSpan(), TimeSpan::FromSeconds(2), TimeSpan::FromSeconds(10), TimeSpan::FromSeconds(30)};
};
