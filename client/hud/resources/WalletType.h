#pragma once

#include "base/Enumeration.h"

/// What a player can gain: points, stars, people for a city, or more stars each turn.
ENUMERATION(WalletType, int32_t, Score = 0, Currency = 1, Population = 2, Production = 3);
