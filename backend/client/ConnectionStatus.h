#pragma once

#include "base/Enumeration.h"

/// How the connection to the backend stands, as the game sees it.
ENUMERATION(ConnectionStatus, int32_t, None = 0, Connecting = 1, Reconnecting = 2, Connected = 3, ConnectionFailed = 4,
            Disconnected = 5, Reconnected = 6);
